import type { Page } from '@playwright/test';
import type { PermitPage } from '../src/app/core/rest-api';
import { API } from '../src/app/core/wire/endpoints';
import {
  addPicture,
  alterAnswers,
  draw,
  expect,
  lose,
  openPermits,
  permitCards,
  pick,
  signOut,
  tap,
  test,
} from './orvane';
import { answerAll, link, openPermit, permitIs, save, sheet, sign, sheetIsClosed } from './permits';

const links = (page: Page) => page.locator('app-view-general-eptw .links ion-button');

test('a general permit goes from new to closed on one phone, and offers each step to whom it belongs', async ({
  page,
  signIn,
}) => {
  test.slow();
  const form = sheet(page);
  /** What somebody is offered, the first of which they do. */
  const road: { who: string; links: string[]; fill?: () => Promise<void> }[] = [
    {
      who: 'plantadmin',
      links: ['Assign To Issuer', 'Cancel Permit'],
      fill: async () => {
        await pick(page, 'Select Issuer', 'Pooja Mehta');
        await pick(page, 'Select Toolkit Trainer', 'Zoya Ansari');
        await pick(page, 'Type of Work', 'Maintenance');
        await form.getByRole('checkbox', { name: 'Helmet' }).check();
      },
    },
    {
      who: 'superadmin',
      links: ['Issuer Action', 'Cancel Permit'],
      fill: async () => {
        await form.getByLabel('HIRA No.').fill('12');
        await answerAll(page);
      },
    },
    { who: 'user', links: ['Confirm Acceptance'] },
    {
      who: 'safety',
      links: ['TBT Talks'],
      fill: async () => {
        await form.getByLabel('Job Description').fill('Paint the handrails');
        await form.getByRole('checkbox', { name: 'Work At Height' }).check();
        await form.getByLabel('Control Measures').fill('Harness');
      },
    },
    // The talk was held, so it has to be reviewed before the work counts as completed.
    { who: 'user', links: ['Review TBT Talks'] },
    { who: 'user', links: ['Initiator Completion'] },
    { who: 'superadmin', links: ['Close Permit', 'Edit Issuer Details', 'Cancel Permit'] },
  ];
  let who = '';
  for (const step of road) {
    if (step.who !== who) {
      if (who) {
        await tap(page, 'Back');
        await signOut(page);
      }
      who = step.who;
      await signIn(`${who}@cedar.example`);
      await openPermit(page, 'General Work Permit', 'Kiran Thomas', /Status\s*(?!Cancelled)\w/);
    }
    await expect
      .poll(async () => (await links(page).allTextContents()).sort())
      .toEqual([...step.links].sort());
    await link(page, step.links[0]).click();
    await step.fill?.();
    await sign(page, 'Somebody');
    if (who === 'safety') await form.getByRole('button', { name: 'Add Signature' }).click();
    await save(page);
    await expect(form.filter({ visible: true })).toHaveCount(0);
  }
  await expect(page.getByRole('button', { name: 'Closed by issuer' })).toBeEnabled();
  await expect(links(page)).toHaveCount(0);
});

test('an isolation that was done without network survives a restart and arrives once, with its files', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('areahead@cedar.example');
  await openPermit(page, 'Electrical And Loto Permit', 'Issuer action taken');
  await link(page, 'Isolator Action').click();
  const done = sheet(page).locator('#loto_isolation_section').getByRole('radio', { name: 'Yes' });
  await expect(done).toHaveCount(12);
  for (const step of await done.all()) await step.click();
  await sheet(page).getByRole('radio', { name: 'Electrical' }).click();
  await sheet(page).getByPlaceholder('Isolation details').fill('Feeder 4');
  await sheet(page).getByPlaceholder('LOTO No').fill('L-17');

  const questions = sheet(page).locator('app-question-list');
  await questions.getByRole('radio', { name: 'Yes' }).click();
  await addPicture(page, 'Take Photo', questions.locator('app-label-card').first());
  await questions.getByLabel('Answer').fill('Feeder 4');
  await questions.getByRole('checkbox', { name: 'Lock' }).check();
  await questions.getByRole('radio', { name: 'Picture 1' }).click();
  await sign(page, 'Rohit Yadav');

  await page.route('**/*', (route) =>
    route.request().method() === 'POST' ? route.abort() : route.continue(),
  );
  await save(page);
  await expect(page.getByText(/Make sure you have saved all text inputs/)).toBeVisible();
  await questions.getByRole('button', { name: 'Save' }).click();
  server.asked.length = 0;
  await save(page);
  await expect(page.getByText(/saved locally/).first()).toBeVisible();
  await expect(link(page, 'Isolator Action')).toBeHidden();

  await page.goto('/');
  await openPermits(page);
  await expect(permitCards(page).filter({ hasText: 'Area Isolated' })).toHaveCount(1);
  expect(server.asked).toEqual([]);

  // Closed before the network returns: a request that is cut off would go twice.
  await page.goto('about:blank');
  await page.unroute('**/*');
  await page.goto('/');
  const stage = /response\/save|resp\/save|image$/;
  await expect
    .poll(() => {
      const sent = server.asked.filter((path) => stage.test(path));
      // The answers go side by side.
      return [...sent.splice(0, 5).sort(), ...sent];
    })
    .toEqual([
      ...Array(4).fill(API.API_SAVE_CHECKLIST_RESPONSE),
      API.API_EPTW_LOTO_ANSWERS,
      API.API_SAVE_ISSUER_RESP,
      API.API_EPTW_UPLOAD_TRAINER_CHK_DOC,
      API.API_EPTW_UPLOAD_ISOLATOR_SIGN,
    ]);
  const ask = await server.as('areahead@cedar.example');
  const [{ isolator_id }] = (await ask(API.API_EPTW_LIST, { whereData: [permitIs(68)] })).data;
  const query = { eptw_id: 68, question_for: 3, submitById: isolator_id };
  await expect
    .poll(async () => (await ask(API.API_EPTW_VIEW_CHECKLIST_ANSWERS, query)).data)
    .toContainEqual(
      expect.objectContaining({ selected_options: 'Yes', image: expect.stringContaining('/uploads/') }),
    );
});

test('an isolator learns of the lock-out that the issuer asks for while their sheet is open', async ({
  page,
  server,
  signIn,
}) => {
  const issuer = await server.as('superadmin@cedar.example');
  const applyLockOut = (is_loto_required: string) =>
    issuer(API.API_EPTW_LOTO_ANSWERS, { eptwId: 68, question_for: 1, is_loto_required });
  await applyLockOut('0');
  await signIn('areahead@cedar.example');
  await openPermit(page, 'Electrical And Loto Permit', 'Issuer action taken');
  await link(page, 'Isolator Action').click();
  await answerAll(page);
  await sign(page, 'Rohit Yadav');
  await applyLockOut('1');
  await save(page);
  await expect(page.getByText(/^The issuer has changed whether LOTO is applicable/)).toBeVisible();
  await expect(sheet(page).getByRole('heading', { name: 'Loto Sequence' })).toBeVisible();
  await save(page);
  await expect(page.getByText('Please complete the LOTO sequence.')).toBeVisible();
});

test('a talk arrives with every answer and signature although its record got lost, and so does its review', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('safety@cedar.example');
  await openPermit(page, 'Electrical And Loto Permit', 'Issuer action taken');
  await link(page, 'TBT Talks').click();
  await sheet(page).getByLabel('Job Description').fill('Swap the breaker');
  await sheet(page).getByRole('button', { name: 'Cancel' }).click();
  await sheetIsClosed(page);
  await tap(page, 'Back');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await link(page, 'TBT Talks').click();
  await sheet(page).getByLabel('Control Measures').fill('Barriers and a watchman');
  await sheet(page).getByLabel('Electricity').check();
  const subject = sheet(page).locator('app-label-card').filter({ hasText: 'Hazardous Substance' });
  await subject.getByRole('radio', { name: 'Yes' }).click();
  const items = subject.getByRole('radio', { name: 'NA' });
  await expect(items).toHaveCount(1 + 8);
  for (const item of (await items.all()).slice(2)) await item.click();
  await save(page);
  await expect(page.getByText(/You have left a few answers empty/)).toBeVisible();
  await items.nth(1).click();
  for (const name of ['Bala Kumar', 'Ismail Khan']) {
    await sheet(page).getByLabel('Signer Name of Toolkit Trainer/Issuer').fill(name);
    await draw(page);
    await tap(page, 'Add Signature');
  }
  await lose(page, API.API_TBT_CHECKLIST_SAVE);
  const signed = page.waitForResponse(`/${API.API_EPTW_UPLOAD_TOOLTRAINER_SIGN}`);
  server.asked.length = 0;
  await save(page);
  await expect(link(page, 'TBT Talks')).toBeHidden();
  await expect
    .poll(() => server.asked.filter((path) => path.includes('toolkit')))
    .toEqual([
      ...Array(8).fill(API.API_TBT_RESP_SAVE),
      API.API_TBT_CHECKLIST_SAVE,
      API.API_EPTW_UPLOAD_TOOLTRAINER_SIGN,
    ]);
  await signed;

  await sheetIsClosed(page);
  await tap(page, 'Back');
  await signOut(page);
  await signIn('user@cedar.example');
  await openPermit(page, 'Electrical And Loto Permit', 'Issuer action taken');
  await link(page, 'Review TBT Talks').click();
  await expect(sheet(page).getByText('Barriers and a watchman')).toBeVisible();
  await expect(subject.getByText('NA', { exact: true })).toHaveCount(8);
  await sheet(page).getByLabel('Signer Name').fill('Kiran Thomas');
  await save(page);
  await expect(page.getByText('Signature pad is empty.')).toBeVisible();
  await draw(page);
  await page.context().setOffline(true);
  await save(page);
  await expect(page.getByText(/saved locally/).first()).toBeVisible();
  server.asked.length = 0;
  await page.context().setOffline(false);
  const sent = [API.API_EPTW_LIST, API.API_EPTW_UPLOAD_INITIATOR_TBT_SIGN];
  await expect.poll(() => server.asked).toEqual(expect.arrayContaining(sent));

  const ask = await server.as('user@cedar.example');
  const read = async () => (await ask(API.API_EPTW_LIST, { whereData: [permitIs(68)] })).data[0];
  await expect.poll(async () => (await read()).initiator_toolkit_signer_name).toBe('Kiran Thomas');
  const { toolkit_signer_name, toolkit_checklist_sign } = await read();
  expect(JSON.parse(toolkit_signer_name)).toHaveLength(2);
  expect(toolkit_checklist_sign.split(',')).toHaveLength(2);
  // What the page has read meanwhile may be older than the signature.
  await expect(link(page, 'Review TBT Talks')).toBeHidden();
});

test('a place that no list has yet is created once, although the first try fails halfway', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('plantadmin@cedar.example');
  await openPermit(page, 'Confined Space Permit', /Status\s*Initiated/);
  await link(page, 'Assign To Issuer').click();
  await pick(page, 'Select Issuer', 'Pooja Mehta');
  await pick(page, 'Select Toolkit Trainer', 'Zoya Ansari');
  await pick(page, 'Select Gas Tester', 'Divya Sharma');
  await pick(page, 'Type of Work', 'Maintenance');
  await pick(page, 'CSE Location', 'Others');
  await sheet(page).getByPlaceholder('CSE Location').fill('Acid tank');
  await sheet(page).getByLabel('CSE Name').fill('Tank 3');
  await sheet(page).getByLabel('CSE No').fill('00');
  await sheet(page).getByLabel('Helmet').check();
  await sign(page, 'Nikhil Jain');
  await save(page);
  await expect(page.getByText('Please enter valid CSE Number')).toBeVisible();
  await sheet(page).getByLabel('CSE No').fill('7');

  await lose(page, API.API_SAVE_CUSTODIAN_CSE);
  server.asked.length = 0;
  await save(page);
  await expect(page.getByText(/We can not update new location/)).toBeVisible();
  await save(page);
  await expect(link(page, 'Edit Details')).toBeVisible();
  expect(server.asked.filter((path) => /custodian|assign/.test(path))).toEqual([
    API.API_SAVE_CUSTODIAN_LOCATION,
    API.API_SAVE_CUSTODIAN_CSE,
    API.API_UPDATE_CSE_LOCATION,
    API.API_EPTW_ASSIGN_USER,
  ]);
  const ask = await server.as('plantadmin@cedar.example');
  const permit = async (id: number) => (await ask(API.API_EPTW_LIST, { whereData: [permitIs(id)] })).data[0];
  await expect
    .poll(() => permit(63))
    .toMatchObject({
      status: 1,
      location_name: 'Acid tank',
      cse_name: 'Tank 3',
      cse_no: '7',
      custodian_signature: expect.stringContaining('/uploads/'),
    });

  // Whatever the custodian changes later, nobody has to act again.
  await page.goto('/');
  await openPermit(page, 'Work At Height Permit', 'Initiator Completion');
  await link(page, 'Edit Details').click();
  await sheet(page).getByLabel('Gum Boots').check();
  await save(page);
  await expect
    .poll(() => permit(71))
    .toMatchObject({ status: 3, individual_protection: expect.stringContaining('"gum_boot":1') });
});

const rescuePlan = (page: Page) => sheet(page).filter({ hasText: 'ANNEXURE' });

async function fillPlan(page: Page): Promise<void> {
  const plan = rescuePlan(page);
  await plan.getByLabel('Contact No.').first().fill('9812300001');
  await addPicture(page, 'Take Photo', plan);
  await plan.getByLabel('Prepared By Name').fill('Leela Bhat');
  await plan.getByLabel('Designation', { exact: true }).fill('Safety engineer');
  await draw(page, plan);
  await plan.getByLabel('Reviewed By Name').fill('Omar Sait');
  await plan.getByLabel('Designations').fill('Shift in charge');
  await draw(page, plan);
}

test('the issuer needs the rescue plan that they ask for, and writes it also without network', async ({
  context,
  page,
  server,
  signIn,
}) => {
  const custodian = await server.as('plantadmin@cedar.example');
  await custodian(API.API_EPTW_ASSIGN_USER, { id: 63, issuer_id: 306, checklist_ref_id: 301 });
  await signIn('superadmin@cedar.example');
  await openPermit(page, 'Confined Space Permit', 'Approved by Custodian');
  await link(page, 'Issuer Action').click();
  const yes = sheet(page)
    .getByRole('radiogroup', { name: 'Rescue Plan required?' })
    .getByRole('radio', { name: 'Yes' });
  const plan = rescuePlan(page);
  const requirePlan = async () => {
    await yes.click();
    await plan.getByRole('button', { name: 'Cancel' }).click();
    await expect(plan).toBeHidden();
  };
  // The server turns down what was answered without network. The answer still shows, and a tap on it gives it again.
  const notNow = { success: 0, message: 'Not now.' };
  await page.route(`/${API.API_SAVE_ISSUER_RESCUE_PLAN_INFO}`, (route) => route.fulfill({ json: notNow }), {
    times: 1,
  });
  await context.setOffline(true);
  await requirePlan();
  await context.setOffline(false);
  await tap(page, 'OK');
  await requirePlan();
  await save(page);
  await expect(page.getByText('Please upload rescue plan.')).toBeVisible();

  await tap(page, 'Rescue Plan');
  await fillPlan(page);
  const nameIssuer = (issuer_id: number) => custodian(API.API_EPTW_ASSIGN_USER, { id: 63, issuer_id });
  await nameIssuer(308);
  await plan.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Somebody else has this permit by now.')).toBeVisible();
  await nameIssuer(306);
  const refusal = { success: 0, message: 'This permit was cancelled.' };
  await page.route(`/${API.API_EPTW_RESCUE_PREPARED_SIGN}`, (route) => route.fulfill({ json: refusal }), {
    times: 1,
  });
  await plan.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText(refusal.message)).toBeVisible();

  await context.setOffline(true);
  await plan.getByRole('button', { name: 'Save' }).click();
  await expect(plan).toBeHidden();
  await save(page);
  await expect(page.getByText('Please enter HIRA No')).toBeVisible();

  await context.setOffline(false);
  await expect
    .poll(async () => (await custodian(API.API_EPTW_LIST, { whereData: [permitIs(63)] })).data[0])
    .toMatchObject({
      is_rescue_required: 1,
      rescue_contact_no: JSON.stringify(['9812300001', '', '', '', '', '']),
      rescue_docs: expect.stringContaining('/uploads/'),
      rescue_prepared_signature: expect.stringContaining('/uploads/'),
      rescue_review_signature: expect.stringContaining('/uploads/'),
      review_by_name: 'Omar Sait',
    });
});

test('an issuer goes on where the staff comes late and no permit tells who has prepared its rescue plan', async ({
  page,
  server,
  signIn,
}) => {
  const custodian = await server.as('plantadmin@cedar.example');
  for (const id of [63, 64]) {
    await custodian(API.API_EPTW_ASSIGN_USER, { id, issuer_id: 306, checklist_ref_id: 301 });
  }
  await alterAnswers<PermitPage>(page, API.API_EPTW_LIST, (answer) => ({
    ...answer,
    data: answer.data.map((permit) => ({ ...permit, prepared_by_name: null })),
  }));
  const staff = `/${API.API_N_EMP_LIST}`;
  await page.route(staff, (route) => route.abort());
  await signIn('superadmin@cedar.example');
  await openPermit(page, 'Electrical And Loto Permit', 'Approved by Custodian');
  await link(page, 'Issuer Action').click();
  const answer = (question: string) =>
    sheet(page).getByRole('radiogroup', { name: question }).getByRole('radio', { name: 'Yes' }).click();
  await answer('Is Isolator required?');
  await tap(page, 'Select Isolator');
  await expect(page.getByText('There is nothing to choose from.')).toBeVisible();
  await page.unroute(staff);
  await pick(page, 'Select Isolator', 'Rohit Yadav');
  await page.goto('/');

  await openPermit(page, 'Confined Space Permit', 'Approved by Custodian');
  await link(page, 'Issuer Action').click();
  await answer('Rescue Plan required?');
  await fillPlan(page);
  const taken = page.waitForResponse(`/${API.API_EPTW_RESCUE_REVIEW_SIGN}`);
  await rescuePlan(page).getByRole('button', { name: 'Save' }).click();
  await taken;
  await page.waitForResponse(`/${API.API_EPTW_LIST}`);
  await expect(rescuePlan(page)).toBeHidden();
  await save(page);
  await expect(page.getByText('Please enter HIRA No')).toBeVisible();
});

test('another type of work asks the issuer its own questions, also after they have answered the old ones', async ({
  page,
  server,
  signIn,
}) => {
  const custodian = await server.as('plantadmin@cedar.example');
  await signIn('superadmin@cedar.example');
  await openPermit(page, 'Hot Work Permit', 'Approved by Custodian');
  await link(page, 'Issuer Action').click();
  await answerAll(page);
  await sheet(page).getByLabel('HIRA No.').fill('7');
  await sign(page, 'Pooja Mehta');

  await custodian(API.API_EPTW_ASSIGN_USER, { id: 67, checklist_ref_id: 302 });
  await save(page);
  await expect(page.getByText('The type of work has changed.')).toBeVisible();
  expect(server.asked).not.toContain(API.API_SAVE_CHECKLIST_RESPONSE);
  await answerAll(page);
  await save(page);
  await expect(page.getByText('Response saved successfully.')).toBeVisible();
});
