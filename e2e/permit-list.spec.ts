import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, openPermits, permitCards, signOut, test } from './orvane';

/** Permit 61: general work, new, raised by the user. */
const newest = (page: Page) =>
  permitCards(page)
    .filter({ hasText: 'General Work Permit' })
    .filter({ hasText: 'Kiran Thomas' })
    .filter({ has: page.getByText('Initiated', { exact: true }) });

test('who raises permits finds their own, also those that only the server knows', async ({
  page,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openPermits(page);
  await expect(newest(page)).toBeVisible();
  // The last one stands on the second page, below 39 of a colleague.
  await permitCards(page).last().scrollIntoViewIfNeeded();
  await expect(permitCards(page)).toHaveCount(12);
  await expect(permitCards(page).filter({ hasText: 'Asha Mathew' })).toHaveCount(0);

  const search = page.locator('app-eptw').getByRole('searchbox');
  await search.fill('hot work');
  await expect(permitCards(page)).toHaveCount(2);
  // Numbers of permits are made where they are shown.
  await search.fill('ConfinedSpace/');
  await expect(permitCards(page).first()).toContainText('Confined Space Permit');
  await expect(permitCards(page)).toHaveCount(2);
  await search.fill('');
  await expect(permitCards(page)).toHaveCount(12);
});

test('the first custodian who edits a new permit keeps it; its initiator goes on editing it', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('superadmin2@cedar.example');
  await openPermits(page);
  const edit = newest(page).getByRole('button', { name: 'Edit' });
  await expect(edit).toBeVisible();
  const ask = await server.as('plantadmin@cedar.example');
  await ask(API.API_EPTW_CUST_EDIT, { updateId: 61, company: 'North Star Rigging' });
  await page.getByRole('tab', { name: 'Profile' }).click();
  await openPermits(page);
  await expect(newest(page)).toContainText('North Star Rigging');
  await expect(edit).toBeHidden();

  await signOut(page);
  await signIn('user@cedar.example');
  await openPermits(page);
  await edit.click();
  await expect(page).toHaveURL('/edit-eptw;id=61;role=initiator');
});

test('without network the list tells what the server said last, to nobody but this user', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openPermits(page);
  await expect(newest(page)).toBeVisible();
  const ask = await server.as('plantadmin@cedar.example');
  await ask(API.API_EPTW_CUST_EDIT, { updateId: 61, company: 'North Star Rigging' });
  await page.getByRole('tab', { name: 'Profile' }).click();
  await openPermits(page);
  await expect(newest(page)).toContainText('North Star Rigging');
  // It follows to the disk, on a busy machine some seconds later.
  const onDisk = async () => JSON.stringify(await page.context().storageState({ indexedDB: true }));
  await expect.poll(onDisk).toContain('North Star Rigging');

  await page.route(`/${API.API_EPTW_LIST}`, (route) => route.abort());
  await page.goto('/');
  await openPermits(page);
  await expect(newest(page)).toContainText('North Star Rigging');

  await signOut(page);
  await signIn('assignee@cedar.example');
  await openPermits(page);
  await expect(page.getByText('List not available')).toBeVisible();
  await expect(permitCards(page)).toHaveCount(0);
});

test('with permits as the only feature, who raises them has the bell', async ({ page, signIn }) => {
  const data = [{ eptw_permit_selected: 1 }];
  await page.route(`/${API.API_N_USER_ACCESS}`, (route) => route.fulfill({ json: { success: 1, data } }));
  await signIn('user@cedar.example');
  await expect(page).toHaveURL('/users/tabs/eptw');
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(page).toHaveURL('/notifications;fromEPTW=1');
});
