import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { addPicture, expect, lose, tap, test } from './orvane';

async function takeStep(page: Page, status: string, next: string): Promise<void> {
  await tap(page, status);
  await page.locator('ion-popover').getByText(next, { exact: true }).click();
  await expect(page.getByText('Issue Details')).toHaveCount(0);
}

/** Until then both pages are there. */
const formLeft = (page: Page) => expect(page.getByText('Issue Response')).toHaveCount(0);

test('an answer outlasts a broken network and is sent once', async ({ page, server, signIn }) => {
  await signIn('assignee@cedar.example');
  const card = page.locator('app-observation-card').first();
  await card.click();
  await takeStep(page, 'Open', 'In Progress');
  await tap(page, 'Update');
  await expect(page.getByText('Add Immediate Containment Action.')).toBeVisible();
  await page.getByLabel('Immediate Containment Action').fill('Switched it off');
  await page.getByLabel('Underlying Cause').fill('Worn cable');
  await addPicture(page, 'Take Photo');

  await lose(page, API.API_PROGRESS_UAUC3);
  await tap(page, 'Update');
  await expect(page.getByText('Unable to update status. Please try again.')).toBeVisible();
  await expect(page.getByLabel('Underlying Cause')).toHaveValue('Worn cable');
  await lose(page, API.API_PROGRESS_UAUC3_IMAGE);
  await page.getByRole('button', { name: 'Update' }).dblclick();
  await expect(page.getByText('Some files could not be sent.')).toBeVisible();
  expect(await page.locator('ion-loading').isVisible(), 'the busy form covers the question').toBe(false);
  await tap(page, 'Try again');
  await formLeft(page);
  await expect(page.getByText('Underlying cause : Worn cable')).toBeVisible();
  await expect(
    page.locator('app-label-card', { hasText: 'Images by Assigned User' }).locator('img'),
  ).toHaveCount(1);
  expect(server.asked.filter((path) => path === API.API_PROGRESS_UAUC3)).toHaveLength(1);

  await takeStep(page, 'In Progress', 'Review');
  await page.getByLabel('Short Description for Area Head').fill('New cable');
  await tap(page, 'Submit');
  await expect(page.getByText('Review Comment : New cable')).toBeVisible();
  await formLeft(page);
  await tap(page, 'Back');
  await expect(card).toContainText('Review from last 0 days');
});

test('the safety officer closes what is done, and nothing else', async ({ page, signIn }) => {
  await signIn('safety@birch.example');
  await page.getByRole('tab', { name: 'UA/UC 2.0' }).click();
  await page.locator('ion-segment-button', { hasText: 'Review/Closed' }).click();
  const cards = page.locator('app-observation-card:visible');
  await cards.filter({ hasText: 'High' }).first().click();
  await takeStep(page, 'Review', 'Close');
  await tap(page, 'Close');
  await expect(page.getByText('Action points not completed')).toBeVisible();
  await tap(page, 'Back');
  await formLeft(page);
  await tap(page, 'Back');

  await cards.filter({ hasText: 'Medium' }).filter({ hasText: 'Review from' }).first().click();
  await takeStep(page, 'Review', 'Close');
  await addPicture(page, 'Take Photo');
  await page.getByLabel('Closing Comment by Safety Officer (Optional)').fill('Thank you');
  await tap(page, 'Close');
  await expect(page.getByText('Closing Comment : Thank you')).toBeVisible();
  const closure = page.locator('app-label-card', { hasText: 'Images by Safety Officer (Closure)' });
  await expect(closure.locator('img')).toHaveCount(1);
});

test('an organisation may leave the underlying cause out', async ({ page, signIn }) => {
  await signIn('assignee@birch.example');
  await page.locator('app-observation-card', { hasText: 'Open from last 2 days' }).click();
  await takeStep(page, 'Open', 'In Progress');
  await page.getByLabel('Immediate Containment Action').fill('Put them away');
  await expect(page.getByLabel('Underlying Cause')).toBeHidden();
  await tap(page, 'Save');
  await expect(page.getByText('Immediate Containment Action : Put them away')).toBeVisible();
});

test('an issue closes once its action points are done', async ({ page, signIn }) => {
  await signIn('superadmin@aster.example');
  await page.getByRole('tab', { name: 'UA/UC List' }).click();
  await page.locator('app-observation-card').first().click();
  await takeStep(page, 'In Progress', 'Close');
  const own = page.getByRole('checkbox', { name: 'Paint the edge' });
  await lose(page, API.API_N_CHK_UCHK_VALUE);
  await own.click();
  await expect(page.getByText('Unable to update Action Points. Please try again.')).toBeVisible();
  await expect(own).not.toBeChecked();
  await own.click();
  await tap(page, 'Delete Fit a new handrail');

  // Typed, but not added
  await page.getByRole('textbox', { name: 'Action', exact: true }).fill('Sweep, then salt');
  await tap(page, 'Close');
  await expect(page.getByText('Action points not completed')).toBeVisible();
  await tap(page, 'Assign user');
  await page.getByRole('radio', { name: 'Kavita Singh' }).click();
  await page.getByRole('checkbox', { name: 'Sweep, then salt' }).click();
  await tap(page, 'Close');
  await expect(page.getByText('Sweep; then salt (Kavita Singh)')).toBeVisible();
  await expect(page.locator('app-status-menu')).toHaveText('Closed');
  await expect(page.getByRole('button', { name: 'Closed' })).toBeHidden();
  await expect(page.getByRole('checkbox')).toHaveCount(3);
});

test('who is second to take up an issue replaces nothing', async ({ page, server, signIn }) => {
  const first = await server.as('superadmin2@aster.example');
  await signIn('superadmin@aster.example');
  await page.getByRole('tab', { name: 'UA/UC List' }).click();
  await page.getByRole('searchbox').first().fill('INC-SAMPLE1001');
  await page.locator('app-observation-card:visible').first().click();
  await takeStep(page, 'Open', 'In Progress');
  const cause = page.getByLabel('Underlying Cause');
  await page.getByLabel('Immediate Containment Action').fill('Switched it off');
  await cause.fill('Worn cable');
  await page.getByLabel('Root Cause').fill('No plan');
  await first(API.API_N_UPDATE_STATUS, { id: 1001, imc_action: 'Fenced it off' });
  await tap(page, 'Update');
  await expect(page.getByText(/^Somebody has changed this observation meanwhile/)).toBeVisible();
  await expect(cause).toHaveValue('Worn cable');
});
