import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, holdBack, lose, openPermits, permitCards, tap, test } from './orvane';

const cards = (page: Page) => page.locator('app-eptw-timeline-detail ion-card');
const answers = (page: Page) => page.locator('app-eptw-checklist-view');
const back = (page: Page) => page.getByRole('button', { name: 'Back' }).last().click();

async function openStage(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name }).click();
  await expect(cards(page).first()).toBeVisible();
}

test('a closed permit tells who did what at its stages, and nothing of an answer that has not come', async ({
  page,
  signIn,
}) => {
  await signIn('assignee@cedar.example');
  await openPermits(page);
  const electrical = permitCards(page).filter({ hasText: 'Electrical And Loto Permit' });
  await electrical.filter({ hasText: 'Closed' }).first().click();
  await openStage(page, 'Issuer Action Taken');
  await expect(cards(page)).toContainText('Issuer Name: Pooja Mehta');
  await expect(cards(page)).toContainText('Comment: Work is safe to initiate');

  // Who doesn't wait for the answers isn't taken to them later.
  const release = await holdBack(page, API.API_EPTW_VIEW_CHECKLIST_ANSWERS);
  await tap(page, 'View Checklist');
  await expect(page.getByRole('button', { name: 'View Checklist' })).toBeDisabled();
  await back(page);
  await expect(page).toHaveURL(/view-general-eptw/);
  const late = page.waitForResponse(`/${API.API_EPTW_VIEW_CHECKLIST_ANSWERS}`);
  release();
  await late;
  await openStage(page, 'Issuer Action Taken');
  await expect(page).toHaveURL(/eptw-timeline-detail/);

  await lose(page, API.API_GET_LOTO_ANSWERS);
  await tap(page, 'View Checklist');
  await expect(answers(page)).toContainText('Unable to load details. Please check network connection.');
  await expect(answers(page)).not.toContainText('LOTO');
  await expect(answers(page)).toContainText('Is LOTO Required? Yes');
  await expect(answers(page)).toContainText('Input Answer : The shift engineer');
  await expect(answers(page).getByRole('checkbox', { name: 'Dielectric Gloves' })).toBeChecked();
  await expect(answers(page)).not.toContainText('Loto Sequence');
  await back(page);
  await expect(answers(page)).toHaveCount(0);
  await back(page);

  await openStage(page, 'Isolator Action Taken');
  await tap(page, 'View Checklist');
  await expect(answers(page)).toContainText('Remarks: Breaker 4 racked out');
  await expect(answers(page)).toContainText('Loto No: L-17');
});

test("a custodian's changes stand beside what the initiator has said, with the papers of both", async ({
  page,
  server,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openPermits(page);
  const atHeight = permitCards(page).filter({ hasText: 'Work At Height Permit' });
  await atHeight.filter({ has: page.getByText('Initiated', { exact: true }) }).click();
  await openStage(page, 'Eptw-Permit Created');
  await expect(cards(page)).toHaveCount(2);
  await back(page);

  const ask = await server.as('plantadmin@cedar.example');
  await ask(API.API_EPTW_CUST_EDIT, { updateId: 65, jsa_no: 'J-999' });
  // The permit is read anew at each visit.
  const read = page.waitForResponse(`/${API.API_EPTW_LIST}`);
  await openStage(page, 'Eptw-Permit Created');
  await back(page);
  await read;
  await openStage(page, 'Eptw-Permit Created');
  const [, initiators, custodians] = await cards(page).all();
  await expect(custodians).toContainText('Permit Details Updated By Custodian (Nikhil Jain)');
  await expect(custodians).toContainText('JSA No : J-999');
  await expect(initiators).toContainText('JSA No : J-164');
  await expect(initiators.getByRole('link', { name: 'Document 2' })).toHaveCount(5);

  await custodians.getByRole('button', { name: 'Picture 1' }).first().click();
  await expect(page).toHaveURL(/imagepreview/);
  await tap(page, 'Close');
  await expect(custodians).toBeVisible();
});
