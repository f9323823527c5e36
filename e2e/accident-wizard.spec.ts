import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { listQuery } from '../src/app/core/wire/list-query';
import { addPicture, expect, holdBack, lose, loseAnswer, pick, signOut, tap, test } from './orvane';

const allReports = { ...listQuery() };
const box = (page: Page, label: string) => page.getByRole('textbox', { name: label, exact: true });
const step = (page: Page, title: string) =>
  expect(page.locator('app-step-frame').getByRole('heading', { name: title, exact: true })).toBeVisible();
const reports = (page: Page) => page.locator('app-aireporting-list app-record-card');
const said = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible();

async function openList(page: Page): Promise<void> {
  await page.locator('#tab-button-air').click();
  await expect(reports(page).first()).toBeVisible();
}

/** No page leads to the single forms. */
async function openAddress(page: Page, address: string): Promise<void> {
  await page.evaluate((url) => {
    history.pushState({}, '', url);
    dispatchEvent(new PopStateEvent('popstate', { state: {} }));
  }, address);
}

async function pickDay(page: Page, field: string, day: string): Promise<void> {
  await page.getByRole('button', { name: new RegExp(`^${field}`) }).click();
  await page.getByRole('button', { name: new RegExp(` ${day}$`) }).click();
  await tap(page, 'Done');
  await expect(page.locator('ion-datetime')).toBeHidden();
}

/** The day of the month where the plants are. */
const today = () => new Date().toLocaleDateString('en-GB', { timeZone: 'Asia/Kolkata', day: 'numeric' });

/** How many were injured, asked once it is known who investigates. */
async function declare(page: Page, count: string): Promise<void> {
  await said(page, 'Incident Injury Details');
  await expect(page.getByText('Assign Personnel')).toBeHidden();
  await box(page, 'No. of people injured:').fill(count);
  await tap(page, 'Save');
}

/** Somebody who was visiting. */
async function addVisitor(page: Page, name: string): Promise<void> {
  await tap(page, 'Add person');
  await pick(page, 'Person Involved', 'Visitor');
  await box(page, 'Injured Person Name:').fill(name);
  await pick(page, 'Gender', 'Female');
  await box(page, 'Contact No:').fill('9876543210');
  await pickDay(page, 'Date of Birth', '1');
  await box(page, 'Type of Injury:').fill('Burn');
  await box(page, 'Details of Injury:').fill('Left hand burned');
  await box(page, 'Details of First Aid Provided:').fill('Cold water');
  await page.getByRole('checkbox', { name: 'Hands left' }).click();
  await tap(page, 'Save');
  await expect(page.locator('app-people-list')).toContainText(`${name} (Visitor)`);
  await expect(page.locator('app-body-figure')).toBeHidden();
}

test('who investigates their own report loses neither it nor the injured, whatever they go back to', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openList(page);
  const ask = await server.as('user@cedar.example');
  const list = async () => (await ask(API.API_ACCIDENT_LIST, allReports)).data;
  const before = (await list()).length;
  await tap(page, 'Report an accident');
  await pick(page, 'Type of Incident', 'Burn');
  await pick(page, 'Criticality', 'High');
  await pick(page, 'Location of Accident', 'Boiler House');
  await page.getByRole('radio', { name: 'No Fatality' }).click();
  await tap(page, 'Next');
  await pick(page, 'Cause', 'Others');
  await box(page, 'Cause:').fill('A gust of wind');
  await box(page, 'Description:').fill('Burned at the boiler');
  await box(page, 'Immediate Corrective Action Taken:').fill('Valve closed');

  await loseAnswer(page, API.API_SAVE_AIREPORT_PIR);
  await tap(page, 'Save PIR');
  await tap(page, 'Yes');
  await said(page, 'Unable to save accident details. Please try again.');
  await tap(page, 'Save PIR');
  await tap(page, 'Yes');
  await pick(page, 'Responsible Department', 'Operations');
  await pick(page, 'Responsible Personnel', 'Kiran Thomas');
  await pickDay(page, 'Target Date', today());
  await tap(page, 'Save');
  await declare(page, '2');
  await step(page, 'Injured Person Details');
  await addVisitor(page, 'Meera');
  await tap(page, 'Next');
  await said(page, 'Please enter details for all the injured people');
  await addVisitor(page, 'Leela');

  const [{ incident_date }] = await list();
  await tap(page, 'Back');
  await box(page, 'Description:').fill('Burned at the second boiler');
  await tap(page, 'Save PIR');
  await tap(page, 'Save');
  await declare(page, '2');
  await step(page, 'Injured Person Details');
  for (const title of ['Investigation Details', 'Actions', 'Add Documents/Images']) {
    await tap(page, 'Next');
    await step(page, title);
  }
  await tap(page, 'Save');
  await expect(reports(page).first()).toBeVisible();
  const after = await list();
  expect(after).toHaveLength(before + 1);
  expect(after[0]).toMatchObject({
    accident_description: 'A gust of wind',
    cause: 'Burned at the second boiler',
    incident_date,
    no_of_injured: 2,
  });
  expect(JSON.parse(after[0].accident_response)).toMatchObject([
    { employee_name: 'Meera', contact: 9876543210, injured_part: ['Hands left'] },
    { employee_name: 'Leela' },
  ]);
});

test('a report without investigators gets some, and one of them tells what they found over a bad network', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openList(page);
  const ask = await server.as('user@cedar.example');
  const { data } = await ask(API.API_ACCIDENT_LIST, allReports);
  const open = data.findIndex(
    (report: { investigate_further: number; responsible_personnel: string | null }) =>
      report.investigate_further === 1 && !report.responsible_personnel,
  );
  const { id } = data[open];
  await openAddress(page, `/edit-aireport-pir-new;id=${id}`);
  await tap(page, 'Next');
  await tap(page, 'Save PIR');
  await tap(page, 'Save');
  await said(page, 'Please select Responsible Personnel');
  await pick(page, 'Responsible Department', 'Operations');
  await pick(page, 'Responsible Personnel', 'Rohit Yadav');
  await pick(page, 'Responsible Personnel', 'Divya Sharma');
  await pick(page, 'Responsible Department', 'Maintenance');
  await pick(page, 'Responsible Personnel', 'Asha Mathew');
  await tap(page, 'Remove Divya Sharma from Operations');
  await pickDay(page, 'Target Date', today());
  await tap(page, 'Save');
  await said(page, 'Saved details.');
  await page.locator('#tab-button-profile').click();
  await signOut(page);

  await signIn('assignee@cedar.example');
  await openList(page);
  // The causes are late, so none can be chosen: the report's own has to do.
  const arrive = await holdBack(page, API.API_ACC_DESC_LIST);
  await openAddress(page, `/edit-aireport-pir-new;id=${id}`);
  await tap(page, 'Next');
  await expect(box(page, 'Description:')).toBeDisabled();
  await tap(page, 'Save PIR');
  await declare(page, '0');
  await step(page, 'Investigation Details');
  arrive();
  await box(page, 'Witness Statement:').fill('Heard a bang');
  await tap(page, 'Next');
  await box(page, 'No. of Man Days lost:').fill('3');
  await tap(page, 'Next');
  await addPicture(page, 'Upload File');
  await lose(page, API.API_ACCIDENT_IMAGE);
  await lose(page, API.API_UPDATE_ACCIDENT_PIR);
  await tap(page, 'Save');
  await said(page, 'Unable to save accident details. Please try again.');
  await expect(page.getByText('logo.png')).toBeVisible();
  await tap(page, 'Save');
  await said(page, '1 Image already uploaded');
  await tap(page, 'Save');
  await expect(reports(page).first()).toBeVisible();
  expect(server.asked.filter((path) => path === API.API_ACCIDENT_IMAGE)).toHaveLength(1);
  const { data: responses } = await ask(API.API_GET_ACC_RESPONSE, { airId: id });
  expect(responses).toMatchObject([
    {
      emp_name: 'Asha Mathew',
      accident_response: [{ witness: 'Heard a bang', man_day_lost: 3, no_injures: 0, inc_resp: [] }],
    },
  ]);
  expect(responses[0].accident_response[0].image).toMatch(/^[^,]+\.png$/);
});

test('a report of the single form is the same after it was opened and saved unchanged', async ({
  page,
  server,
  signIn,
}) => {
  const ask = await server.as('user@cedar.example');
  const latest = async () => (await ask(API.API_ACCIDENT_LIST, allReports)).data[0];
  await signIn('user@cedar.example');
  await openAddress(page, '/create-aireport');
  await pick(page, 'Type of Incident', 'Fall');
  await pick(page, 'Criticality', 'Low');
  await pick(page, 'Description', 'Slippery or uneven floor');
  await tap(page, 'Next');
  await box(page, 'No. of people injured:').fill('1');
  await tap(page, 'Add person');
  await pick(page, 'Person Involved', 'Employee');
  await pick(page, 'Department Name', 'Maintenance');
  await pick(page, 'Employee Name', 'Asha Mathew');
  await expect(box(page, 'Designation:')).toHaveValue('Fitter');
  await pick(page, 'Gender', 'Female');
  await pickDay(page, 'Date of Birth', '1');
  await box(page, 'Type of Injury:').fill('Bruise');
  await pick(page, 'Location of Accident', 'Boiler House');
  await box(page, 'Details of Injury:').fill('Knee');
  await box(page, 'Details of First Aid Provided:').fill('Cold pack');
  await page.getByRole('checkbox', { name: 'Knee left' }).click();
  await tap(page, 'Save');
  await expect(page.locator('app-people-list')).toContainText('Asha Mathew (Employee)');
  await expect(page.locator('app-body-figure')).toBeHidden();
  for (let i = 0; i < 3; i++) await tap(page, 'Next');
  await tap(page, 'Take Photo');
  await addPicture(page, 'Use Camera');
  await tap(page, 'Save');
  await expect(reports(page).first()).toBeVisible();

  const before = await latest();
  expect(before).toMatchObject({ incident_date: expect.stringContaining('01:00 AM'), no_of_injured: 1 });
  expect(before.accident_image).toMatch(/^[^,]+$/);
  await openAddress(page, `/edit-aireport;id=${before.id}`);
  await step(page, 'Incident Accident Details');
  for (let i = 0; i < 4; i++) await tap(page, 'Next');
  await tap(page, 'Save');
  await expect(reports(page).first()).toBeVisible();
  expect(await latest()).toEqual(before);
});
