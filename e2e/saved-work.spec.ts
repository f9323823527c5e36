import { API } from '../src/app/core/wire/endpoints';
import { addPicture, expect, openPermits, permitCards, saveOffline, signOut, tap, test } from './orvane';
import { answerAll, link, openPermit, permitIs, save, sheet, sheetIsClosed, sign } from './permits';

test('a gas test arrives whole and once, whenever the app is closed after "Save"', async ({
  page,
  server,
  signIn,
}) => {
  test.slow();
  const late = async (ms: number) => {
    for (const path of [API.API_SAVE_CHECKLIST_RESPONSE, API.API_SAVE_ISSUER_RESP]) {
      await page.route(`/${path}`, async (route) => {
        const response = await route.fetch();
        await new Promise((resolve) => setTimeout(resolve, ms));
        await route.fulfill({ response }).catch(() => undefined);
      });
    }
  };
  const ask = await server.as('areahead2@cedar.example');
  /** How often each question was answered, and how many photos are with them */
  const tests = async () => {
    const [permit] = (await ask(API.API_EPTW_LIST, { whereData: [permitIs(70)] })).data;
    const query = {
      checklistId: permit.checklist_id,
      eptw_id: 70,
      question_for: 2,
      submitById: permit.gas_tester_id,
    };
    const rows: { image: string | null }[][] = (await ask(API.API_EPTW_VIEW_CHECKLIST_QUE_ANSWERS, query))
      .data;
    return {
      answers: rows.map((answers) => answers.length),
      photos: rows.flat().flatMap(({ image }) => image?.split(',') ?? []).length,
      date: permit.gas_tester_date,
      signature: permit.gas_tester_sign,
    };
  };

  await signIn('areahead2@cedar.example');
  const before = await tests();
  for (const [done, seconds] of [1, 3, 8, 12].entries()) {
    const last = await tests();
    await openPermit(page, 'Confined Space Permit', 'Confirm Acceptance');
    await link(page, 'Gas Tester Action').click();
    await answerAll(page);
    await addPicture(page, 'Take Photo', sheet(page).locator('app-question-list app-label-card').first());
    await sign(page, 'Divya Sharma');
    await late(5000);
    const isSent = page.waitForRequest(`/${API.API_SAVE_CHECKLIST_RESPONSE}`);
    await save(page);
    // The phone keeps the whole test before its first part goes out.
    await isSent;
    await page.waitForTimeout(1000 * seconds);
    await page.goto('about:blank');
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    await page.goto('/');
    await expect
      .poll(async () => {
        const { answers, date, photos, signature } = await tests();
        // A photo that was on its way when the app closed goes once more: nothing tells whether it had arrived.
        return [answers, photos > last.photos, date !== last.date, signature !== last.signature];
      })
      .toEqual([before.answers.map((count) => count + done + 1), true, true, true]);
  }
});

test('a step back while a gas test is being saved closes nothing, so that a refusal loses nothing', async ({
  page,
  signIn,
}) => {
  await signIn('areahead2@cedar.example');
  await openPermit(page, 'Confined Space Permit', 'Confirm Acceptance');
  await link(page, 'Gas Tester Action').click();
  await answerAll(page);
  await sign(page, 'Divya Sharma');
  let refuse!: () => void;
  const refused = new Promise<void>((resolve) => (refuse = resolve));
  const refusal = { success: 0, message: 'Not now.' };
  await page.route(`/${API.API_SAVE_ISSUER_RESP}`, (route) =>
    refused.then(() => route.fulfill({ json: refusal })),
  );
  await save(page);
  await expect(page.getByText('Saving details')).toBeVisible();
  await page.evaluate(() => history.back());
  await page.waitForTimeout(1000);
  refuse();
  await expect(page.getByText(refusal.message)).toBeVisible();
  await expect(sheet(page).getByLabel('Signer Name')).toHaveValue('Divya Sharma');
});

test('what waits counts, and what the server turns down later comes back to who saved it', async ({
  page,
  server,
  signIn,
}) => {
  test.slow();
  const custodian = await server.as('plantadmin@cedar.example');
  await signIn('user@cedar.example');
  await page.route(`/${API.API_REVIEW_EPTW}`, (route) => route.fulfill({ status: 502 }));
  await openPermit(page, 'Electrical And Loto Permit', 'Issuer action taken');
  await link(page, 'Confirm Acceptance').click();
  await sign(page, 'Kiran Thomas');
  await save(page);
  await expect(page.getByText(/saved locally/)).toBeVisible();
  await expect(link(page, 'Confirm Acceptance')).toBeHidden();
  await sheetIsClosed(page);
  await tap(page, 'Back');
  await page.getByRole('tab', { name: 'Profile' }).click();
  // The list asks anew, and the server knows nothing of it.
  await openPermit(page, 'Electrical And Loto Permit', 'Confirm Acceptance', 'Bright Spark Services');
  await expect(link(page, 'Confirm Acceptance')).toBeHidden();
  await tap(page, 'Back');

  await custodian(API.API_CANCEL_EPTW, { eptwId: 68, cancel_description: 'The feeder is needed' });
  await page.unroute(`/${API.API_REVIEW_EPTW}`);
  // Who has not read it hears it again after a restart.
  await page.reload();
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText(
    'Permit EPTW-SAMPLE0068, Confirm Acceptance: This permit has been cancelled.',
  );
  await alert.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('tab', { name: 'Profile' }).click();
  await tap(page, 'Sync');
  await alert.getByRole('button', { name: 'Delete' }).click();
  await tap(page, 'Sync');
  await expect(page.getByText('Data already synced')).toBeVisible();
});

test('a new permit that the server turns down keeps its card until it is deleted', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('user@cedar.example');
  const ask = await server.as('user@cedar.example');
  const [{ initiator_id }] = (await ask(API.API_EPTW_LIST, { whereData: [permitIs(61)] })).data;
  const params = { permit_no: 'EPTW-7', initiator_id, permit_type: 2 };
  await saveOffline(page, [{ url: API.API_SAVE_EPTW, params, sync_status: '0' }]);
  const refusal = { success: 0, message: 'The campus is closed.' };
  await page.route(`/${API.API_SAVE_EPTW}`, (route) => route.fulfill({ json: refusal }));
  await page.goto('/');
  await expect(page.getByRole('alertdialog')).toContainText('Permit EPTW-7: The campus is closed.');
  await tap(page, 'OK');
  await openPermits(page);
  const card = permitCards(page).filter({ hasText: 'Not accepted: The campus is closed.' });
  await expect(card).toHaveCount(1);
  await page.getByRole('tab', { name: 'Profile' }).click();
  await tap(page, 'Sync');
  await tap(page, 'Delete');
  await openPermits(page);
  await expect(card).toHaveCount(0);
});

test('a cancellation without network waits for who made it, whoever signs in meanwhile', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('superadmin@cedar.example');
  await openPermit(page, 'Confined Space Permit', 'Confirm Acceptance');
  await page.context().setOffline(true);
  await link(page, 'Cancel Permit').click();
  await sheet(page).getByLabel('Reason for Cancellation').fill('Gas');
  await save(page);
  await expect(page.getByText(/saved locally/)).toBeVisible();
  await page.route(`/${API.API_CANCEL_EPTW}`, (route) => route.abort());
  await page.context().setOffline(false);
  await sheetIsClosed(page);
  await tap(page, 'Back');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText('Logout').click();
  await expect(page.getByRole('alertdialog')).toContainText(
    'Permit EPTW-SAMPLE0070 is not cancelled yet. Are you sure you want to logout? What has not been sent goes out when you sign in here again.',
  );
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL('/landing', { timeout: 10_000 });
  await page.unroute(`/${API.API_CANCEL_EPTW}`);

  server.asked.length = 0;
  await signIn('plantadmin@cedar.example');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await tap(page, 'Sync');
  await expect(page.getByText('Data already synced')).toBeVisible();
  expect(server.asked).not.toContain(API.API_CANCEL_EPTW);
  await signOut(page);

  await signIn('superadmin@cedar.example');
  const ask = await server.as('superadmin@cedar.example');
  await expect
    .poll(async () => (await ask(API.API_EPTW_LIST, { whereData: [permitIs(70)] })).data[0])
    .toMatchObject({ status: 0, cancelled_by_name: 'Pooja Mehta' });
});

test('an edit on a page that stood open leaves the permit as far as it has come', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('plantadmin@cedar.example');
  await openPermit(page, 'Hot Work Permit', 'Approved by Custodian', 'Kiran Thomas');
  const issuer = await server.as('superadmin@cedar.example');
  const read = async () => (await issuer(API.API_EPTW_LIST, { whereData: [permitIs(67)] })).data[0];
  await issuer(API.API_SAVE_ISSUER_RESP, { eptwId: 67, question_for: 1, issuer_comment: 'Go ahead' });
  await link(page, 'Edit Details').click();
  await sheet(page).getByLabel('Gum Boots').check();
  await save(page);
  await expect
    .poll(read)
    .toMatchObject({ status: 2, individual_protection: expect.stringContaining('"gum_boot":1') });
});
