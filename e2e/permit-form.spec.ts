import type { Page, Route } from '@playwright/test';
import type { PermitPage } from '../src/app/core/rest-api';
import { API } from '../src/app/core/wire/endpoints';
import { clause, listQuery } from '../src/app/core/wire/list-query';
import { draw, expect, holdBack, loseAnswer, openPermits, permitCards, pick, tap, test } from './orvane';
import { link, openPermit, save, sheet, sheetIsClosed } from './permits';

async function attach(page: Page, section: string, button = 'Upload File'): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  const box = page.locator('h3', { hasText: `Upload ${section}` }).locator('+ app-attachment-box');
  await box.getByRole('button', { name: button }).click();
  await (await chooser).setFiles('src/assets/imgs/logo.png');
  await expect(box.getByText('logo.png').or(box.getByAltText('Photo 1'))).toBeVisible();
}

/** What every type of permit asks. */
async function fillIn(page: Page, area: 'Campus Area' | 'CSE Location'): Promise<void> {
  const field = (label: string) => page.getByLabel(label, { exact: true });
  await field('JSA No').fill('J-15');
  await field('Agency / Company').fill('Delta Works');
  await field('Initiator Name').fill('Kiran');
  await field('Emergency Contact No. / Vendor Contact No.').fill('9876543210');
  await field('Location').fill('Bay 3');
  await pick(page, 'Campus(:|$)', 'North Block');
  await pick(page, area, 'Boiler Deck');
  await field('Description of the work').fill('Clean\n\tthe drum');
  await field('Equipment ID and Details').fill('Drum 2');
  await field('Signer  Name').fill('Kiran');
  await draw(page);
  await field('Enter Comment').fill('None');
}

test('raised without network, a permit arrives whole, and once', async ({ page, server, signIn }) => {
  // Nobody can raise a permit for today after 6 PM.
  await page.clock.setSystemTime(new Date().setUTCHours(4));
  await signIn('user@cedar.example');
  await openPermits(page);
  await tap(page, 'Raise a permit');
  await pick(page, 'Type of Work', 'Confined Space Permit');
  await page.context().setOffline(true);
  await fillIn(page, 'CSE Location');
  await page.getByPlaceholder('Name').fill('Ravi');
  await page.getByPlaceholder('Number').fill('9812345670');

  await tap(page, 'Save');
  await expect(page.getByText(/^Please upload at least one document for ESIC/)).toBeVisible();
  await attach(page, 'ESIC', 'Take Photo');
  for (const section of ['BP', 'Govt', 'Competency', 'Safety']) await attach(page, section);
  await tap(page, 'Save');
  await expect(page).toHaveURL('/users/tabs/eptw');
  await permitCards(page).first().click();
  await expect(page.getByText('Data is not synced yet.')).toBeVisible();

  const saved = page.waitForResponse(`/${API.API_SAVE_EPTW}`);
  await loseAnswer(page, API.API_SAVE_EPTW);
  await page.context().setOffline(false);
  await expect.poll(() => server.asked).toContain(API.API_SAVE_EPTW);
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await saved;
  await expect.poll(() => server.asked).toContain(API.API_EPTW_INITIATOR_GENERAL_SIGN);

  const ask = await server.as('user@cedar.example');
  const read = async (): Promise<PermitPage> =>
    ask(API.API_EPTW_LIST, { ...listQuery({ searchText: 'Delta Works' }) });
  await expect.poll(async () => (await read()).data[0].initiator_general_sign).toContain('/uploads/');
  const { data } = await read();
  expect(data).toHaveLength(1);
  expect(data[0].description).toBe('Clean\n\tthe drum');
  expect(data[0].permit_response).toContain('Ravi');
  expect(JSON.parse(data[0].permit_docs!)).toHaveLength(5);
});

test('a permit whose answer got lost is raised once, also where the phone keeps nothing', async ({
  page,
  server,
  signIn,
}) => {
  await page.clock.setSystemTime(new Date().setUTCHours(4));
  await signIn('user@cedar.example');
  await openPermits(page);
  await tap(page, 'Raise a permit');
  await fillIn(page, 'Campus Area');

  // The disk never says that it has written anything.
  await page.evaluate(() => (IDBObjectStore.prototype.put = () => ({}) as IDBRequest<IDBValidKey>));
  await loseAnswer(page, API.API_SAVE_EPTW);
  await tap(page, 'Save');
  await expect(page.getByText('The permit could not be saved. Please try again.')).toBeVisible();
  await tap(page, 'Save');
  await expect(page).toHaveURL('/users/tabs/eptw');
  const ask = await server.as('user@cedar.example');
  const { data }: PermitPage = await ask(API.API_EPTW_LIST, { ...listQuery({ searchText: 'Delta Works' }) });
  expect(data).toHaveLength(1);
});

test('a custodian exchanges a document; a refusal costs them nothing', async ({ page, server, signIn }) => {
  const ask = await server.as('user@cedar.example');
  const stored = async (): Promise<PermitPage> =>
    ask(API.API_EPTW_LIST, { ...listQuery({ whereData: [clause('eptw_permit', 'id', 71)] }) });
  const before = await stored();
  const edit = async () => {
    await permitCards(page)
      .filter({ hasText: 'Work At Height Permit' })
      .filter({ has: page.getByRole('button', { name: 'Edit' }) })
      .first()
      .getByRole('button', { name: 'Edit' })
      .click();
    await page.getByText('Edit Documents').click();
  };
  const documents = page.locator('h3', { hasText: /^Safety harness/ }).locator('+ app-file-tiles');

  await signIn('plantadmin@cedar.example');
  await openPermits(page);
  await edit();
  await documents.getByRole('button', { name: 'Remove Picture 1' }).click();
  await page.getByText('Upload Documents').click();
  await attach(page, 'Safety', 'Take Photo');
  const refusal = { success: 0, message: 'The plant is closed today.' };
  await page.route(`/${API.API_EPTW_CUST_EDIT}`, (route) => route.fulfill({ json: refusal }), { times: 1 });
  await tap(page, 'Save');
  await expect(page.getByText(refusal.message)).toBeVisible();

  // On a slow network the photo arrives while they are at the form again.
  const arrive = await holdBack(page, API.API_EPTW_UPLOAD_SAFETY_HARNESS_FILES);
  await tap(page, 'Save');
  await expect(page).toHaveURL('/admin/tabs/eptw');
  await edit();
  await expect(documents.getByAltText(/./)).toHaveCount(1);
  const arrived = page.waitForResponse(`/${API.API_EPTW_UPLOAD_SAFETY_HARNESS_FILES}`);
  arrive();
  await arrived;
  await tap(page, 'Save');
  await expect(page).toHaveURL('/admin/tabs/eptw');

  await edit();
  await expect(documents.getByAltText(/^(Document 1|Picture 2)$/)).toHaveCount(2);
  await expect(documents.getByAltText(/./)).toHaveCount(2);
  const { oldData } = await stored();
  expect(oldData![0].permit_docs).toBe(before.oldData![0].permit_docs);
});

test('only the second of the two calls tells what becomes of an edit by a custodian, who can always try again', async ({
  page,
  server,
  signIn,
}) => {
  const ask = await server.as('plantadmin@cedar.example');
  const stored = (): Promise<PermitPage> =>
    ask(API.API_EPTW_LIST, { ...listQuery({ whereData: [clause('eptw_permit', 'id', 62)] }) });
  // No version of the initiator tells whose changes are whose.
  await page.route(`/${API.API_EPTW_LIST}`, async (route) =>
    route.fulfill({ json: { ...(await stored()), oldData: undefined } }),
  );
  await signIn('plantadmin@cedar.example');
  await openPermits(page);
  await permitCards(page).getByRole('button', { name: 'Edit' }).click();
  await page.getByLabel('JSA No').fill('J-7');
  const refusal = { success: 0, message: 'Not now.' };
  const refuse = (route: Route) => route.fulfill({ json: refusal });
  await page.route(`/${API.API_EPTW_CUST_EDIT}`, refuse, { times: 1 });
  await tap(page, 'Save');
  await expect(page.getByText(refusal.message)).toBeVisible();
  await page.route(`/${API.API_UPDATE_CSE_LOCATION}`, refuse);
  await loseAnswer(page, API.API_EPTW_CUST_EDIT);
  await tap(page, 'Save');
  await expect(page.getByText(/^There was problem editing record/)).toBeVisible();
  await tap(page, 'Save');
  await expect(page).toHaveURL('/admin/tabs/eptw');
  expect((await stored()).data[0].jsa_no).toBe('J-7');
});

async function editNew(page: Page, type: string): Promise<void> {
  await openPermits(page);
  const cards = permitCards(page).filter({ hasText: type }).filter({ hasText: 'Kiran Thomas' });
  const isNew = cards.filter({ hasText: /Status\s*Initiated/ });
  await isNew.getByRole('button', { name: 'Edit' }).click();
  await page.getByLabel('JSA No').fill('J-7');
}

test('what others have done to a permit since stays, whichever custodian saves on a page that stood open', async ({
  page,
  server,
  signIn,
}) => {
  test.slow();
  const other = await server.as('superadmin2@cedar.example');
  await signIn('plantadmin@cedar.example');
  await editNew(page, 'Hot Work Permit');
  await other(API.API_EPTW_CUST_EDIT, { updateId: 62, jsa_no: 'J-8' });
  await tap(page, 'Save');
  await expect(page.getByText('Somebody else has this permit by now.')).toBeVisible();
  await expect(page.getByLabel('JSA No')).toHaveValue('J-7');
  await page.goto('/');

  await editNew(page, 'Electrical And Loto Permit');
  const initiator = await server.as('user@cedar.example');
  await initiator(API.API_SAVE_EPTW, { updateId: 64, emergency_no: '9812300009' });
  await tap(page, 'Save');
  await expect(page.getByText(/^The initiator has changed this permit meanwhile/)).toBeVisible();
  await page.goto('/');

  await openPermit(page, 'General Work Permit', 'Kiran Thomas', /Status\s*Initiated/);
  await initiator(API.API_SAVE_EPTW, { updateId: 61, campus_id: 312, location_id: 3121 });
  await link(page, 'Assign To Issuer').click();
  await expect(sheet(page).getByRole('button', { name: 'Campus Area: Switch Room' })).toBeVisible();
  await tap(page, 'Cancel');
  await sheetIsClosed(page);
  await link(page, 'Cancel Permit').click();
  const reason = sheet(page).getByLabel('Reason for Cancellation');
  await reason.fill('Rain');
  await other(API.API_EPTW_ASSIGN_USER, { id: 61, issuer_id: 306, checklist_ref_id: 301 });
  await save(page);
  await expect(page.getByText('Somebody else has this permit by now.')).toBeVisible();
  await expect(reason).toHaveValue('Rain');
  const whereData = [62, 61].map((id) => clause('eptw_permit', 'id', id, 'OR'));
  const { data }: PermitPage = await other(API.API_EPTW_LIST, { ...listQuery({ whereData }) });
  expect(data.map(({ jsa_no, status }) => [jsa_no, status])).toEqual([
    ['J-8', null],
    ['J-160', 1],
  ]);
});

test('an initiator replaces nothing that a custodian has changed while their form stood open', async ({
  page,
  server,
  signIn,
}) => {
  const other = await server.as('superadmin2@cedar.example');
  await signIn('user@cedar.example');
  for (const jsa_no of ['J-8', 'J-9']) {
    await editNew(page, 'Work At Height Permit');
    await draw(page);
    await other(API.API_EPTW_CUST_EDIT, { updateId: 65, jsa_no });
    await tap(page, 'Save');
    await expect(page.getByText(/^A custodian has changed this permit meanwhile/)).toBeVisible();
    await page.goto('/');
  }
  await editNew(page, 'Work At Height Permit');
  await draw(page);
  await tap(page, 'Save');
  await expect(page).toHaveURL('/users/tabs/eptw');
  const whereData = [clause('eptw_permit', 'id', 65)];
  const { data }: PermitPage = await other(API.API_EPTW_LIST, { ...listQuery({ whereData }) });
  expect(data[0].jsa_no).toBe('J-7');
});

test('people in a hurry choose nothing by a second tap, and lose nothing on a way back', async ({
  page,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openPermits(page);
  await tap(page, 'Raise a permit');
  const campus = page.getByRole('button', { name: 'Campus', exact: true });
  // The second tap of a finger, on the page's own clock: it lands where the list's first name has come by then.
  await campus.evaluate((field: HTMLElement) => {
    const tapAgain = () => (document.elementFromPoint(100, 150) as HTMLElement).click();
    document.addEventListener('ionModalWillPresent', () => setTimeout(tapAgain, 400), { once: true });
    field.click();
  });
  await page.getByRole('radio', { name: 'North Block' }).click();

  const question = page.getByText('You will lose unsaved data.');
  const ways = [() => tap(page, 'Back'), () => page.evaluate(() => history.back())];
  for (const leave of ways) {
    await leave();
    await expect(question).toBeVisible();
    await tap(page, 'Cancel');
    await expect(question).toBeHidden();
    await expect(page.getByRole('button', { name: 'Campus: North Block' })).toBeVisible();
  }
  await page.evaluate(() => history.back());
  await tap(page, 'Yes');
  await expect(page).toHaveURL('/users/tabs/eptw');
});

test('an edit waits for what was saved before, which would bring back the old permit', async ({
  page,
  signIn,
}) => {
  await signIn('plantadmin@cedar.example');
  await openPermits(page);
  const card = permitCards(page).filter({ hasText: 'Hot Work Permit' }).filter({ hasText: 'Approved by' });
  await card.click();
  await tap(page, 'Edit Details');
  await page.getByRole('checkbox', { name: 'Gum Boots' }).check();
  const path = `/${API.API_EPTW_ASSIGN_USER}`;
  await page.route(path, (route) => route.fulfill({ status: 502 }));
  await page.locator('ion-modal').getByRole('button', { name: 'Save' }).last().click();
  await expect(page.getByText(/saved locally/)).toBeVisible();
  await sheetIsClosed(page);
  await tap(page, 'Back');

  await card.getByRole('button', { name: 'Edit' }).click();
  const reason = page.getByText('What was saved for this permit before has to be sent first.');
  await expect(reason).toBeVisible();
  await expect(page.getByRole('button', { name: 'Save' })).toBeHidden();
  await page.unroute(path);
  await expect(page.getByRole('button', { name: 'Save' })).toBeVisible({ timeout: 40_000 });
  await expect(reason).toBeHidden();
});
