import { API } from '../src/app/core/wire/endpoints';
import { expect, loseAnswer, tap, test } from './orvane';

test('an inspection outlasts lost answers, and is submitted only once the server says so', async ({
  page,
  signIn,
  server,
}) => {
  const next = page.getByRole('button', { name: 'Next' });
  const submit = async () => {
    await page.getByRole('button', { name: 'Submit' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
  };
  await signIn('user@birch.example');
  await page.locator('ion-tab-button', { hasText: 'Inspection' }).click();
  await page.locator('ion-segment-button', { hasText: 'In-progress' }).click();
  await page.getByText('Daily fire round').click();

  // Without the stored answers there is nothing to answer.
  await page.route('**/answer/assignedchecklist', (route) => route.abort());
  await page.getByText('Continue Inspection').click();
  await expect(page.getByText('Could not be loaded.')).toBeVisible();
  await expect(next).toBeHidden();
  await page.unroute('**/answer/assignedchecklist');

  await expect(page.getByText('3. In what condition')).toBeVisible();
  await next.click();
  await expect(page.getByText('Please select your answer.')).toBeVisible();
  await page.getByRole('radio', { name: 'Leaking' }).click();
  await page.getByLabel('Upload Picture').setInputFiles('src/assets/imgs/logo.png');
  // Only `success` 1 says that it was saved.
  await page.route('**/answer/save', (route) => route.fulfill({ json: {} }), { times: 1 });
  await next.click();
  await expect(page.getByText('Unable to save your answer.')).toBeVisible();
  await expect(page.getByText('logo.png')).toBeVisible();

  // The reload that follows a save is late: what is typed meanwhile stays.
  await page.route('**/answer/assignedchecklist', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500));
    await route.continue().catch(() => undefined);
  });
  await next.click();
  const reloaded = page.waitForResponse('**/answer/assignedchecklist');
  await page.getByLabel('Answer *').fill('The lamp over gate 2');
  await reloaded;
  await page.getByRole('button', { name: 'Back' }).last().click();
  await expect(page.getByAltText('Picture 1')).toBeVisible();
  await next.click();
  await expect(page.getByLabel('Answer *')).toHaveValue('The lamp over gate 2');
  await next.click();

  await page.getByLabel('Answer *').fill('12');
  await page.route('**/answer/finalSubmit', (route) => route.abort(), { times: 1 });
  await submit();
  await expect(page.getByText('Unable to submit inspection.')).toBeVisible();
  const asAdmin = await server.as('plantadmin@birch.example');
  const open = async () => (await asAdmin('checklist/progress', { checklist_id: 1 })).data.length;
  expect(await open()).toBe(1);
  await submit();
  await expect(page.getByText('Inspection Already Submitted')).toBeVisible();
  expect(await open()).toBe(0);
});

test('a response to a table is changed as a copy, and stays open until it is saved', async ({
  page,
  signIn,
}) => {
  const save = page.getByRole('button', { name: 'Save' });
  await signIn('user@birch.example');
  await page.locator('ion-tab-button', { hasText: 'Inspection' }).click();
  await page.locator('ion-segment-button', { hasText: 'In-progress' }).click();
  await page.getByText('Daily fire round').click();
  await page.getByText('Continue Inspection').click();
  for (const question of ['3.', '2.']) {
    await expect(page.getByRole('heading', { name: question })).toBeVisible();
    await page.getByRole('button', { name: 'Back' }).last().click();
  }

  const pressure = page.getByLabel('2. Pressure in bar');
  await page.getByRole('button', { name: 'Edit 1' }).click();
  await pressure.fill('');
  await save.click();
  await expect(page.getByText('Please fill all the answers')).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByRole('button', { name: 'Edit 1' }).click();
  await expect(pressure).toHaveValue('57');
  await page.getByRole('button', { name: 'Back' }).click();

  await page.getByText('Add Response').click();
  await page.getByLabel('1. Extinguisher').fill('Foam, lift');
  await page.route('**/answer/save', (route) => route.abort(), { times: 1 });
  await save.click();
  await expect(page.getByText('Unable to save your answer.')).toBeVisible();
  await save.click();
  await expect(page.getByText('Extinguisher: Foam, lift')).toBeVisible();
});

test('an administrator starts what a notice speaks of, and reads what was answered last week', async ({
  page,
  signIn,
}) => {
  const back = page.getByRole('button', { name: 'Back' }).last();
  await signIn('plantadmin@birch.example');
  await page.getByRole('button', { name: /notification/i }).click();
  await page.getByText('"First-aid boxes" was assigned to you').click();
  await page.getByText('Start Inspection').click();
  await expect(page.getByText('Is the box complete?')).toBeVisible();
  await back.click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByText('"First-aid boxes" was assigned to you')).toBeVisible();
  await back.click();

  await page.locator('ion-tab-button', { hasText: 'Inspection' }).click();
  await page.locator('ion-segment-button', { hasText: 'In-progress' }).click();
  await page.locator('ion-card', { hasText: 'Daily fire round' }).filter({ hasText: 'Lakshmi' }).click();
  await page.getByText('View Report').click();
  await page.locator('ion-segment-button', { hasText: 'Past' }).click();
  await page.getByText('Submitted By : Lakshmi Pillai').click();
  await expect(page.getByText('The hose reel beside the lift')).toBeVisible();
  await back.click();
  await expect(page.locator('ion-segment-button', { hasText: 'Past' })).toHaveClass(/segment-button-checked/);
});

test('the final submit finds what is open since midnight, and an earlier one whose answer got lost', async ({
  page,
  signIn,
}) => {
  const next = page.getByRole('button', { name: 'Next' });
  const submit = async () => {
    await tap(page, 'Submit');
    await tap(page, 'Yes');
  };
  await signIn('user@birch.example');
  await page.getByRole('tab', { name: 'Inspection' }).click();
  await page.locator('ion-segment-button', { hasText: 'In-progress' }).click();
  await page.getByText('Daily fire round').click();
  await page.getByText('Continue Inspection').click();
  await page.getByRole('radio', { name: 'Good' }).click();
  await next.click();
  await page.getByLabel('Answer *').fill('Nothing');
  await next.click();
  await page.getByLabel('Answer *').fill('11.5');

  // The server counts the others for yesterday.
  const none = { success: 1, data: [] };
  await page.route('**/answer/assignedchecklist', (route) => route.fulfill({ json: none }), { times: 1 });
  await submit();
  await expect(page.getByRole('heading', { name: '1. Which extinguishers' })).toBeVisible();
  await expect(page.getByText('Response 1:')).toBeHidden();

  await tap(page, 'Back');
  await page.getByText('Continue Inspection').or(page.getByText('Final submit not done')).click();
  for (const question of ['1.', '2.', '3.', '4.']) {
    await expect(page.getByRole('heading', { name: question })).toBeVisible();
    await next.click();
  }
  await expect(page.getByLabel('Answer *')).toHaveValue('11.5');
  await loseAnswer(page, API.API_INSPECTION_FINAL_SUBMIT);
  await submit();
  await expect(page.getByText('Unable to submit inspection.')).toBeVisible();
  // Nothing can be changed any more, and nobody is told that it was.
  await page.getByLabel('Answer *').fill('12');
  await submit();
  await expect(page.getByText('submitted already, without your last change.')).toBeVisible();
  await expect(page.getByLabel('Answer *')).toHaveValue('11.5');
  await tap(page, 'Close');
  await expect(page.getByText('Inspection Already Submitted')).toBeVisible();
});
