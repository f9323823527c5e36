import type { Page } from '@playwright/test';
import type { Rows } from '../src/app/core/rest-api';
import { API } from '../src/app/core/wire/endpoints';
import type { Assignment } from '../src/app/core/wire/rows/observations';
import { addPicture, alterAnswers, expect, lose, loseAnswer, pick, signOut, tap, test } from './orvane';

function wizard(page: Page) {
  const choose = (name: string) => page.getByRole('radio', { name, exact: true }).click();
  const forward = async (steps = 1) => {
    for (let step = 0; step < steps; step++) await tap(page, 'Next');
  };
  return {
    choose,
    forward,
    /** Opens it and goes on to the category. */
    report: async (kind: string, severity: string) => {
      await tap(page, 'Report an observation');
      await choose(kind);
      await forward();
      await choose(severity);
      await forward();
    },
  };
}

test('a report outlasts a broken network, and is sent once', async ({ page, server, signIn }) => {
  const { forward, report } = wizard(page);
  await signIn('user@cedar.example');
  // Denies the location: the report goes without a place.
  await page.context().clearPermissions();
  await report('Unsafe Condition', 'Low');
  await forward();
  await expect(page.getByText('Please select Category')).toBeVisible();
  await pick(page, 'Category', 'Others');
  await page.getByPlaceholder('Enter category').fill('Noise');
  await forward();
  for (let count = 0; count < 3; count++) await addPicture(page, 'Take Photo');
  for (let count = 0; count < 3; count++) await addPicture(page, 'Upload Picture');
  await expect(page.getByText('You can upload only 5 images.')).toBeVisible();
  await forward(2);
  await pick(page, 'Area', 'Boiler House');
  await pick(page, 'Location', 'Others');
  await page.getByPlaceholder('Enter location').fill(' NORTH SIDE');
  await pick(page, 'Description', 'Others');
  const words = page.getByPlaceholder('Enter detail description of issue');
  await words.fill('Steam escapes');

  await lose(page, API.API_SAVE_UAUC3);
  await tap(page, 'Save');
  await expect(page.getByText('Unable to save observation. Please try again.')).toBeVisible();
  await expect(words).toHaveValue('Steam escapes');
  await lose(page, API.API_N_INC_IMAGE);
  await page.getByRole('button', { name: 'Save' }).dblclick();
  await expect(page).toHaveURL(/\/users\/tabs\/uauc3/);
  await expect(page.getByText('Some files could not be sent.')).toBeVisible();
  const upload = page.waitForResponse(`/${API.API_N_INC_IMAGE}`);
  await tap(page, 'Try again');
  expect((await (await upload).json()).Image).toHaveLength(5);
  await expect(page.getByText('Unsafe Condition').first()).toBeVisible();
  expect(server.asked.filter((path) => path === API.API_SAVE_UAUC3)).toHaveLength(1);
  // Typed as it is listed, but for its capitals
  expect(server.asked).not.toContain(API.API_UAUC3_LOCATION_SAVE);
  expect(server.asked.filter((path) => path === API.API_UAUC1_SAVE_CAT)).toHaveLength(1);
});

for (const { who, shown } of [
  { who: 'user@birch.example', shown: '31/12/24 12:30 AM' },
  { who: 'user@cedar.example', shown: '31-12-2024 | 00:30' },
]) {
  test(`${who} changes a report, and the rest of it stays`, async ({ page, signIn }) => {
    const { choose, forward, report } = wizard(page);
    const card = page.locator('app-observation-card').first();
    const description = page.getByRole('button', { name: /^Description/ });
    await page.clock.setFixedTime('2025-01-02T00:30:00+05:30');
    await signIn(who);
    await report('Unsafe Act', 'High');
    await pick(page, 'Category', 'Electrical');
    await forward();
    for (let count = 0; count < 3; count++) await addPicture(page, 'Upload Picture');
    await forward();
    await choose('December 31 Tuesday');
    await forward();
    const area = who.includes('birch') ? 'Tank Farm' : 'Switchyard';
    await pick(page, 'Area', area);
    if (who.includes('cedar')) await pick(page, 'Location', 'West side');
    await pick(page, 'Description', 'Others');
    await page.getByPlaceholder('Enter detail description of issue').fill('No gloves');
    await tap(page, 'Save');
    await expect(card).toContainText(shown);

    await card.getByRole('button', { name: 'Edit' }).click();
    await forward(3);
    await expect(page.getByText('3 Images already uploaded')).toBeVisible();
    for (let count = 0; count < 3; count++) await addPicture(page, 'Upload Picture');
    await expect(page.getByText('You can upload only 5 images.')).toBeVisible();
    await forward();
    await expect(page.getByRole('radio', { checked: true })).toHaveAccessibleName('December 31 Tuesday');
    await forward();
    await expect(page.getByPlaceholder('Enter detail description of issue')).toHaveValue('No gloves');
    await pick(page, 'Description', 'Working on live equipment without isolation');
    await tap(page, 'Back');
    await forward();
    await expect(description).toHaveText('Working on live equipment without isolation');

    for (let step = 5; step > 1; step--) await tap(page, 'Back');
    await choose('Low');
    await forward(4);
    await tap(page, 'Save');
    await expect(page.getByText('Please select Description')).toBeVisible();
    await pick(page, 'Description', 'Not wearing safety glasses');
    await tap(page, 'Save');
    await expect(card).toContainText(shown);
    await expect(card).toContainText(area);
  });
}

test('a report that somebody has by now stays as it is, and a lost answer turns nobody away', async ({
  page,
  server,
  signIn,
}) => {
  const { forward } = wizard(page);
  await signIn('user@cedar.example');
  await tap(page, 'Edit');
  await forward(5);
  await pick(page, 'Description', 'Others');
  const words = page.getByPlaceholder('Enter detail description of issue');
  await words.fill('Loose rail');
  await loseAnswer(page, API.API_SAVE_UAUC3);
  await tap(page, 'Save');
  await expect(page.getByText('Unable to save observation. Please try again.')).toBeVisible();

  const head = await server.as('areahead@cedar.example');
  await head(API.API_ASSIGN_OBS_UAUC3, { inc_ref_id: 3001, assign_id: 302 });
  await words.fill('No rail');
  await tap(page, 'Save');
  await expect(page.getByText('Somebody has this observation by now.')).toBeVisible();
  await expect(words).toHaveValue('No rail');
  await words.fill('Loose rail');
  await tap(page, 'Save');
  await page.locator('app-observation-card', { hasText: 'Assigned to: Asha Mathew' }).click();
  await expect(page.getByText('Loose rail')).toBeVisible();
});

/** Of generation 2.0 */
const looseRail = {
  incident_id: 'INC-rail',
  observation_type: 2,
  what_happned: 'Unsafe Act',
  severity: 'Low',
  area_ref_id: 211,
  incident_category_ref_id: 21,
  incident_description: 'Loose rail',
  date_time: '2026-03-05 10:00:00',
};

test('a reporter undoes nothing of what the safety officer has changed', async ({ page, server, signIn }) => {
  const [reporter, officer] = await Promise.all([
    server.as('user@birch.example'),
    server.as('safety@birch.example'),
  ]);
  const { data: updateId } = await reporter(API.API_N_SAVE_INC, looseRail);
  const change = (severity: string) => officer(API.API_N_SAVE_INC, { ...looseRail, updateId, severity });
  const words = page.getByPlaceholder('Enter detail description of issue');
  const edit = async () => {
    await tap(page, 'Edit');
    await wizard(page).forward(5);
    await words.fill('Loose rail at the stairs');
  };
  const isToldOfIt = async () => {
    await tap(page, 'Save');
    await expect(page.getByText(/^Somebody has changed this observation meanwhile/)).toBeVisible();
    await expect(words).toHaveValue('Loose rail at the stairs');
  };
  await signIn('user@birch.example');
  await expect(page.getByRole('button', { name: 'Edit' })).toBeVisible();
  // The form shows what the list still says.
  await change('Medium');
  await edit();
  await isToldOfIt();
  await page.goto('/');
  await edit();
  await change('High');
  await isToldOfIt();
});

test('an observation that nobody has is changed, assigned and taken up, whatever words the server has for that', async ({
  page,
  server,
  signIn,
}) => {
  await alterAnswers<Rows<Assignment>>(page, API.API_GET_OBSERVATION_ASSIGNEDTO, ({ data: [row] }) =>
    row ? { data: [{ ...row, assigned3_to: '' }] } : { success: 0, message: 'No data found.' },
  );
  const reporter = await server.as('user@birch.example');
  await reporter(API.API_N_SAVE_INC, looseRail);
  const card = page.locator('app-observation-card:visible');
  await signIn('safety@birch.example');
  await page.getByRole('tab', { name: 'UA/UC 2.0' }).click();
  await card.filter({ hasText: 'Loose rail' }).getByRole('button', { name: 'Edit' }).click();
  await wizard(page).forward(5);
  await page.getByPlaceholder('Enter detail description of issue').fill('No rail');
  await tap(page, 'Save');
  await card.filter({ hasText: 'No rail' }).click();
  await tap(page, 'Assign User');
  await pick(page, 'Department', 'Maintenance');
  await pick(page, 'Employee', 'Lakshmi Pillai');
  await tap(page, 'Save');
  await expect(page.locator('app-assignment')).toContainText('Assigned To: Lakshmi Pillai');
  await tap(page, 'Back');
  await signOut(page);

  await signIn('assignee@birch.example');
  await card.filter({ hasText: 'No rail' }).click();
  await expect(page.getByRole('button', { name: 'Open', exact: true })).toBeVisible();
});

test('who is told of a change finds it in the list by severity', async ({ page, server, signIn }) => {
  const reporter = await server.as('plantadmin@birch.example');
  const { forward } = wizard(page);
  const words = page.getByPlaceholder('Enter detail description of issue');
  await signIn('safety@birch.example');
  await page.getByRole('button', { name: /^Low : / }).click();
  await expect(page.getByRole('button', { name: 'Edit' })).toBeVisible();
  await reporter(API.API_N_SAVE_INC, {
    updateId: 2076,
    what_happned: 'Unsafe Act',
    severity: 'Low',
    area_ref_id: 212,
    incident_category_ref_id: 21,
    incident_description: 'Steam valve leaks',
    date_time: '2026-03-05 10:00:00',
  });
  await tap(page, 'Edit');
  await forward(5);
  await words.fill('Valve is loud');
  await tap(page, 'Save');
  await expect(page.getByText(/^Somebody has changed this observation meanwhile/)).toBeVisible();
  await page.goBack();
  await tap(page, 'Yes');
  await tap(page, 'Edit');
  await forward(5);
  await expect(words).toHaveValue('Steam valve leaks');
});

test('only the names that still stand are created with an issue', async ({ page, signIn }) => {
  const { forward, report } = wizard(page);
  await signIn('user@aster.example');
  await report('Unsafe Act', 'Low');
  await pick(page, 'Category', 'Others');
  await page.getByPlaceholder('Enter category').fill('Odour');
  await pick(page, 'Category', 'Machines');
  await forward(3);
  await pick(page, 'Area', 'Others');
  await page.getByPlaceholder('Enter area').fill('Gate 4');
  await tap(page, 'Save');
  await expect(page.getByText('Please enter Description')).toBeVisible();
  await page.getByLabel('Description').fill('He ran');
  await tap(page, 'Save');
  await expect(page.locator('app-observation-card').first()).toContainText('Gate 4');

  await report('Unsafe Act', 'Low');
  await tap(page, 'Category');
  await expect(page.getByRole('radio', { name: 'Machines' })).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Odour' })).toBeHidden();
});

test('an observation of another plant stays there when it is changed', async ({ page, signIn }) => {
  const { forward } = wizard(page);
  const card = page.locator('app-observation-card').first();
  await signIn('orgadmin@cedar.example');
  await page.getByRole('tab', { name: 'UA/UC List' }).click();
  await expect(card).toBeVisible();
  await pick(page, 'Site', 'Mundra Station');
  await expect(card).toContainText('Coal Yard');
  await card.getByRole('button', { name: 'Edit' }).click();
  await forward(5);
  await expect(page.getByRole('button', { name: 'Site: Mundra Station' })).toBeVisible();
  await pick(page, 'Area', 'Turbine Hall');
  await pick(page, 'Location', 'East side');
  await tap(page, 'Save');
  await expect(card).toContainText('Turbine Hall');
});
