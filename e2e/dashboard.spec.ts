import type { Page, Route } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, holdBack, lose, pick, tap, test } from './orvane';

/** By its label: the text of the whole button begins with blanks once the file of its icon has come. */
const tab = (page: Page, name: string) =>
  page.locator('ion-segment-button').filter({ has: page.getByText(name, { exact: true }) });

const total = (page: Page, count: number, options = {}) =>
  expect(page.getByRole('heading', { name: `UA/UC : ${count}`, exact: true })).toBeVisible(options);

test('the figures are those of the plant, area and days chosen last', async ({ page, signIn }) => {
  await signIn('orgadmin@cedar.example');
  await total(page, 75);

  const arrive = await holdBack(page, API.API_N_UAUC_DASHBOARD, 1);
  await pick(page, 'Site', 'Mundra Station');
  await pick(page, 'Site', 'Korba Station');
  await total(page, 75);
  const answer = page.waitForResponse(`/${API.API_N_UAUC_DASHBOARD}`);
  arrive();
  await (await answer).finished();
  // Time for it to show if it could, but none for the next reload to mend it.
  await page.waitForTimeout(500);
  await total(page, 75, { timeout: 1000 });

  await pick(page, 'Area', 'Switchyard');
  await total(page, 18);
  await pick(page, 'Site', 'Mundra Station');
  await total(page, 2);
  await expect(page.getByRole('button', { name: 'Area: All Areas' })).toBeVisible();

  const today = new Date().toLocaleDateString('en-GB', {
    dateStyle: 'long',
    timeZone: 'Asia/Kolkata',
  });
  await page.getByRole('button', { name: / - / }).click();
  await page.getByRole('button', { name: today, exact: true }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByText('Please change date and plant filter.')).toBeVisible();
  await page.getByRole('button', { name: 'All days' }).click();
  await total(page, 2);
  await expect(page.getByRole('button', { name: 'Select Date' })).toBeVisible();
});

for (const [organisation, plant] of [
  ['aster', 'Vizag Works'],
  ['birch', 'Cuddalore Plant'],
  ['cedar', 'Mundra Station'],
]) {
  test(`a severity leads to its observations in ${plant}, and back`, async ({ page, signIn }) => {
    await signIn(`orgadmin@${organisation}.example`);
    await pick(page, 'Site', plant);
    await page.getByRole('button', { name: 'Medium : 1' }).click();
    await page.locator('app-observation-card').click();
    await expect(page.getByText('Issue Details').first()).toBeVisible();
    await page.getByRole('button', { name: 'Back' }).last().click();
    await expect(page.getByText('Issue Details')).toHaveCount(0);
    await expect(page.locator('app-observation-card')).toHaveCount(1);
    // The list stands in the history once.
    await page.goBack();
    await expect(page.getByRole('button', { name: `Site: ${plant}` })).toBeVisible();
  });
}

test('what is reported meanwhile is counted, at a return and while the dashboard is watched', async ({
  page,
  server,
  signIn,
}) => {
  await page.clock.install();
  await signIn('plantadmin@cedar.example');
  await pick(page, 'Area', 'Switchyard');
  const askAsUser = await server.as('user@cedar.example');
  const report = (incident_id: string) =>
    askAsUser(API.API_SAVE_UAUC3, {
      incident_id,
      observation_type: 3,
      what_happned: 'Unsafe Act',
      severity: 'High',
      date_time: new Date().toISOString(),
      incident_description: 1,
      area_ref_id: 312,
      incident_category_ref_id: 31,
    });
  const high = page.getByRole('button', { name: /^High : / });
  const count = Number((await high.innerText()).match(/\d+/));
  await high.click();
  await expect(page.locator('app-observation-card')).toHaveCount(count);
  await report('INC-first');
  const counted = () => server.asked.filter((path) => path === API.API_N_UAUC_DASHBOARD).length;
  const before = counted();
  await page.clock.runFor(60_000);
  expect(counted(), 'counts asked for behind another page').toBe(before);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(high).toContainText(`High : ${count + 1}`);
  await report('INC-second');
  await page.clock.runFor(20_000);
  await expect(high).toContainText(`High : ${count + 2}`);
});

test('without network the dashboard says so and knows its plants; with it the figures come', async ({
  page,
  signIn,
}) => {
  await signIn('orgadmin@cedar.example');
  await total(page, 75);
  // What the server gave follows to the disk, on a busy machine some seconds later.
  const onDisk = async () => JSON.stringify(await page.context().storageState({ indexedDB: true }));
  await expect.poll(onDisk).toContain('/plant_list.');

  await page.route(
    (url) => !/\.\w+$|\/$/.test(url.pathname),
    (route) => (route.request().method() === 'POST' ? route.abort() : route.continue()),
  );
  await page.addInitScript(() =>
    Object.defineProperty(navigator, 'onLine', { value: false, writable: true }),
  );
  await page.goto('/');
  await expect(page.getByText('You are in offline mode')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Site: Korba Station' })).toBeVisible();
  await expect(page.getByText('Dashboard data not found.', { exact: true })).toBeVisible();

  await page.unrouteAll();
  await page.evaluate(() => {
    Object.assign(navigator, { onLine: true });
    dispatchEvent(new Event('online'));
  });
  await total(page, 75);
  await expect(page.getByText('You are in offline mode')).toBeHidden();
});

test('charts that were drawn out of sight have their size when their section is opened', async ({
  page,
  signIn,
}) => {
  const data = [{ observation2_selected: 1, observation4_selected: 1 }];
  await page.route(`/${API.API_N_USER_ACCESS}`, (route) => route.fulfill({ json: { success: 1, data } }));
  const arrive = await holdBack(page, API.API_N_UAUC_DASHBOARD);
  await signIn('orgadmin@cedar.example');
  await tab(page, 'UA-UC').click();
  await expect(page.getByRole('heading', { name: 'Observation 3.0 dashboard' })).toBeVisible();
  arrive();
  const chart = page.locator('canvas').first();
  await expect(chart).toBeAttached();
  await tab(page, 'UA/UC').click();
  await expect.poll(async () => (await chart.boundingBox())?.width).toBeGreaterThan(100);
});

test('permits are counted plant by plant, also without network, and their charts can be handed on', async ({
  page,
  signIn,
}) => {
  await signIn('orgadmin@cedar.example');
  await tab(page, 'EPTW').click();
  const figures = page.locator('app-stat-tile, app-chart-card li').filter({ visible: true });
  const generalPermits = page.getByRole('button', { name: /^General Permit/ });
  await expect(page.getByRole('button', { name: /^Download/ })).toHaveCount(2);
  await expect(figures.filter({ hasText: '–' })).toHaveCount(0);
  const atFirst = await figures.allInnerTexts();
  await pick(page, 'Site', 'Mundra Station');
  await expect(generalPermits).toHaveText(/\D1$/);
  expect(await figures.allInnerTexts()).not.toEqual(atFirst);

  await page.context().setOffline(true);
  await pick(page, 'Site', 'Korba Station');
  await expect(figures).toHaveText(atFirst, { useInnerText: true });
  await page.context().setOffline(false);

  await page.route('**/logo.png', (route) => route.abort());
  const download = page.waitForEvent('download');
  await tap(page, 'Download By Category');
  expect((await download).suggestedFilename()).toBe('category_dashboard_chart.pdf');
  await expect(page.getByText('PDF downloaded successfully')).toBeVisible();
});

test('a chart shows when it has figures, also when its first answer got lost', async ({ page, signIn }) => {
  const answer = (data: object) => (route: Route) => route.fulfill({ json: { success: 1, ...data } });
  await page.route(`/${API.API_N_USER_ACCESS}`, answer({ data: [{ ir_selected: 1 }] }));
  await page.route('/incidentReport/dashboard/*', answer({ data: ['Fall'], count: ['0', 0, 0] }));
  await page.route(`/${API.API_GET_IRDB_INCTYPE}`, answer({ data: ['Fire', 'Accident'], count: [0, 2] }));
  await lose(page, API.API_GET_IRDB_INCTYPE);
  await signIn('orgadmin@cedar.example');
  await expect(page.getByText('Please change plant filter.')).toBeVisible();
  await expect(page.getByRole('heading', { level: 2 })).toHaveText(['By Incident Type']);
  await expect(page.locator('app-chart-card li')).toHaveText([/Accident\s*2/]);
});

test('a new incident report is counted within a minute, each plant for itself', async ({
  page,
  server,
  signIn,
}) => {
  await page.clock.install();
  await signIn('orgadmin@cedar.example');
  await tab(page, 'IR').click();
  const charts = page.locator('app-chart-section app-chart-card');
  await expect(charts).toHaveCount(10);
  const section = charts.filter({ hasText: 'By Incident Type' });
  await expect(section).toContainText('Fire');

  await pick(page, 'Site', 'Mundra Station');
  await expect(section).toContainText('Near Miss');
  await expect(section).not.toContainText('Fire');
  const happened = '2024-03-05 00:30:00';
  const me = await server.as('orgadmin@cedar.example');
  await me(API.API_IR_SAVE_INCIDENT, {
    incident_report_id: 'AIR-ABCDtest',
    incident_date_time: happened,
    reported_by_date_time: happened,
    reported_to_date_time: happened,
    plant_ref_id: 32,
    incident_type: 3,
    department_ref_id: 321,
  });
  await page.clock.runFor(60_000);
  await expect(section).toContainText('Fire');
});

test('accidents are counted by type, cause, person, month and man-days lost, each plant for itself', async ({
  page,
  signIn,
}) => {
  await signIn('orgadmin@cedar.example');
  await tab(page, 'AIR').click();
  const charts = page.locator('app-chart-section app-chart-card');
  await expect(charts).toContainText([
    /By Incident Type.*Fall\s*5/,
    /By Incident Cause Category.*Others\s*1/,
    /By Person Involved\s*Contractors\s*1\s*Employees\s*1\s*$/,
    /By Incident Trend/,
    /By Downtime\s*Fire\s*21/,
    /By Location\s*Boiler House\s*21/,
  ]);
  await pick(page, 'Site', 'Mundra Station');
  await expect(charts.getByRole('heading')).toHaveText([
    'By Incident Type',
    'By Incident Cause Category',
    'By Incident Trend',
  ]);
});

test('the counts of inspections are those of the checklist chosen last', async ({ page, signIn }) => {
  await signIn('orgadmin@birch.example');
  const section = page.locator('app-checklist-section');
  const counts = (...numbers: number[]) =>
    expect(section.locator('app-stat-tile b')).toHaveText(numbers.map(String));
  await tab(page, 'Inspection').click();
  await counts(2, 1, 1);

  const arrive = await holdBack(page, API.API_N_CHK_DETAIL_LIST, 1);
  await section.getByRole('button', { name: 'Machines' }).click();
  await section.getByRole('button', { name: 'Health' }).click();
  await pick(page, 'Inspection', 'Emergency showers');
  await counts(1, 0, 1);
  const answer = page.waitForResponse(`/${API.API_N_CHK_DETAIL_LIST}`);
  arrive();
  await (await answer).finished();
  await page.waitForTimeout(500);
  await counts(1, 0, 1);
  // A tap on the tile begins with its first checklist again.
  await section.getByRole('button', { name: 'Health' }).click();
  await counts(2, 0, 2);

  await pick(page, 'Site', 'Cuddalore Plant');
  await counts(0, 0, 0);
  await expect(section.getByRole('button', { name: 'Health' })).toHaveCount(0);
  await expect(section.locator('app-chart-card')).toHaveCount(0);
});
