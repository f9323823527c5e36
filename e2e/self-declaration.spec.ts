import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, signOut, tap, test } from './orvane';

const notSubmitted = (page: Page) => page.getByText('You have not submitted Self Declaration');

/** "No" to all questions but the third. */
async function answer(page: Page, third: 'Yes' | 'No'): Promise<void> {
  const questions = page.locator('app-self-d').getByRole('radiogroup');
  await expect(questions).toHaveCount(5);
  for (const [i, question] of (await questions.all()).entries()) {
    await question.getByRole('radio', { name: i === 2 ? third : 'No', exact: true }).click();
  }
}

test('a declaration counts once all of it has arrived, and one "Yes" denies entry', async ({
  page,
  signIn,
}) => {
  await signIn('user@birch.example');
  await page.getByRole('tab', { name: 'Self D' }).click();
  await tap(page, 'Submit');
  await answer(page, 'Yes');
  let saves = 0;
  await page.route(`/${API.API_N_SAVE_ANSWER}`, (route) =>
    ++saves === 3 ? route.abort() : route.continue(),
  );
  await page.locator('ion-footer').getByText('Submit').click();
  await expect(page.getByText('Self Declaration could not be submitted.')).toBeVisible();
  await expect(page.getByRole('radio', { checked: true })).toHaveCount(5);

  await tap(page, 'Back');
  await tap(page, 'Yes');
  await expect(page.locator('app-self-d')).toBeHidden();
  await expect(notSubmitted(page)).toBeVisible();
  await tap(page, 'Submit');
  await answer(page, 'Yes');
  await page.locator('ion-footer').getByText('Submit').click();
  await expect(page.getByText('Self Declaration submitted successfully.')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Unsafe to Enter' })).toBeVisible();
  await tap(page, 'OK');
  await expect(page.getByText('Entry Denied. You are not allowed')).toBeVisible();

  await signOut(page);
  await signIn('plantadmin@birch.example');
  await page.getByRole('tab', { name: 'SD Reports' }).click();
  await page.locator('app-record-card').click();
  await expect(page.getByText('Entry Denied. Please don’t allow user')).toBeVisible();
});

test("yesterday's declaration lets nobody in, even when the app stayed open", async ({ page, signIn }) => {
  await page.clock.install();
  await signIn('user@birch.example');
  await page.getByRole('tab', { name: 'Self D' }).click();
  await tap(page, 'Submit');
  await answer(page, 'No');
  await page.locator('ion-footer').getByText('Submit').click();
  await tap(page, 'OK');
  await expect(page.getByText('Entry Granted.')).toBeVisible();

  await page.route(`/${API.API_N_CHECKLIST_ANS}`, (route) => route.abort());
  await page.clock.fastForward('24:00:00');
  await expect(page.getByText('Could not be loaded.')).toBeVisible();
  await expect(page.getByText('Entry Granted.')).toBeHidden();
  await page.unroute(`/${API.API_N_CHECKLIST_ANS}`);
  await expect(notSubmitted(page)).toBeVisible();
});
