import type { Page } from '@playwright/test';
import type { Page as ListPage } from '../src/app/core/rest-api';
import { API } from '../src/app/core/wire/endpoints';
import { clause, listQuery } from '../src/app/core/wire/list-query';
import type { IncidentReport } from '../src/app/core/wire/rows/incidents';
import { addPicture, expect, loseAnswer, pick, tap, test } from './orvane';

const cards = (page: Page) => page.locator('app-ir-list app-record-card');
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });
const sheet = (page: Page) => page.getByRole('contentinfo').getByRole('button', { name: 'Save' });

/** The next step, which has other fields. */
async function next(page: Page, shown: string): Promise<void> {
  await tap(page, 'Next');
  await expect(page.locator('app-step-frame').getByText(shown, { exact: true }).first()).toBeVisible();
}

async function tick(page: Page, list: string, ...names: string[]): Promise<void> {
  await tap(page, list);
  for (const name of names) await page.getByRole('checkbox', { name, exact: true }).click();
  await tap(page, 'Done');
  await expect(page.getByText('Please Select', { exact: true })).toBeHidden();
}

test('a fire is reported with somebody injured, a typed section and a photo; a lost answer makes no second one', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await page.locator('#tab-button-ir').click();
  await tap(page, 'Report an incident');
  await pick(page, 'Shift', 'Night');
  await pick(page, 'Incident Type', 'Fire');
  await field(page, 'Incident Description (Minimum 10 characters)').fill('Coal dust caught fire');
  await next(page, 'Section');

  await pick(page, 'Section', 'Others');
  await field(page, 'Other Section').fill('Ash Section');
  await pick(page, 'Area$', 'Boiler House');
  await pick(page, 'Department$', 'Safety');
  await pick(page, 'Department Head', 'Zoya Ansari');
  await pick(page, 'Unit Head', 'Nikhil Jain');
  await page.getByRole('radio', { name: 'Shift', exact: true }).click();
  await pick(page, 'Shift Incharge', 'Harish Naidu');
  await pick(page, 'Location', 'North side');
  await field(page, 'No. of Injured Person').fill('1');
  await field(page, 'Any Property / Equipment Damage').fill('Conveyor belt');
  await next(page, 'Reported By');

  for (const [i, name] of ['Kiran', 'Omar'].entries()) {
    await field(page, 'Name').nth(i).fill(name);
    // The first one has its shift by the second time.
    await page.getByRole('button', { name: 'Shift', exact: true }).first().click();
    await page.getByRole('radio', { name: 'Night', exact: true }).click();
    await expect(page.getByText('Please Select', { exact: true })).toBeHidden();
  }
  await next(page, 'Details of Injured Person');

  await tap(page, 'Add person');
  await field(page, 'Employee Name').fill('Bala');
  await field(page, 'Designation').fill('Fitter');
  await field(page, 'Age').fill('34');
  await pick(page, 'Gender', 'Male');
  // Unfolds the part that misses something.
  await sheet(page).click();
  await expect(page.getByText('Please select at least one injury caused by')).toBeVisible();
  await tick(page, 'Add Injury Caused By', 'Others', 'Hot surface');
  await field(page, 'Other Injury Caused By').fill('Hot ash');
  await pick(page, 'Select Yes / No', 'Yes');
  await tick(page, 'Add Nature and extent of injury/incident', 'Burn');
  await tick(
    page,
    'Add Nature and extent of injury/incident description',
    'Skin burnt by heat, steam or a chemical',
  );
  await field(page, 'Treatment Received in Details (Minimum 10 chars)').fill('Cooled and dressed');
  await page.getByText('Injured Body Parts', { exact: true }).click();
  await tick(page, 'Add Injured Body Parts', 'Face');
  await tick(page, 'Add Body Segments', 'Eyes');
  await sheet(page).click();
  await expect(page.getByText('Bala (Employee)')).toBeVisible();
  await next(page, 'Details of Equipment');

  await field(page, 'Details of Equipment').fill('Conveyor 2');
  await pick(page, 'Details of Building', 'Pipe Rack');
  await pick(page, 'Select Fire Extinguished By', 'Sprinkler');
  await pick(page, 'Select Fire Type', 'Minor');
  await field(page, 'Any external agency support taken').fill('None');
  await pick(page, 'Select Yes / No', 'No');
  await field(page, 'Reason for the Incident').fill('A seized roller');
  await page.getByLabel('Immediate Corrective Measures').fill('Area barricaded');
  await tap(page, 'Next');
  await expect(page.getByText('Please click on Plus button to save')).toBeVisible();
  await tap(page, 'Add');
  await next(page, 'Do you have a picture?');
  await addPicture(page, 'Take Photo');

  await loseAnswer(page, API.API_IR_SAVE_INCIDENT);
  await tap(page, 'Save');
  await expect(page.getByText('Unable to save incident report. Please try again.')).toBeVisible();
  await tap(page, 'Save');
  await expect(page).toHaveURL('/users/tabs/ir');
  expect(server.asked.filter((path) => path === API.API_IR_SAVE_OTHER_SECTION)).toHaveLength(1);

  await expect(cards(page).nth(0)).toContainText('Fire');
  await expect(cards(page).nth(1)).toContainText('Accident');
  await cards(page).first().locator('ion-card').click();
  const view = page.locator('app-view-ir-report');
  for (const [card, line] of [
    ['Description of Incident', 'Section: Ash Section'],
    ['Details of Injured Person', 'Injury Caused By: Hot surface, Hot ash'],
    ['Details of Incident', 'Fire Extinguished By: Sprinkler'],
  ]) {
    await view.getByRole('button', { name: card, exact: true }).click();
    await expect(view).toContainText(line);
  }
  await view.getByRole('button', { name: 'Images', exact: true }).click();
  await expect(view.locator('app-file-tiles img')).toHaveCount(1);
});

test('over a slow network that loses an answer, a report saved unchanged stays the same, its persons too', async ({
  page,
  server,
  signIn,
}) => {
  const ask = await server.as('plantadmin@cedar.example');
  const stored = async () => {
    const whereData = [clause('incident_report', 'id', 65)];
    const { data }: ListPage<IncidentReport> = await ask(API.API_FETCH_IR_LIST, {
      ...listQuery({ whereData }),
    });
    return [data, await ask(API.API_IR_GET_REPORT_DETAILS, { id: 65 })];
  };
  const before = await stored();
  await signIn('plantadmin@cedar.example');
  await page.locator('#tab-button-ir').click();
  await expect(cards(page).first()).toBeVisible();
  await page.route(/\/(incidentReport|emp|org|plant)\//, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500));
    await route.continue();
  });
  await page.route(`/${API.API_IR_GET_DETAILS}`, (route) => route.abort(), { times: 1 });
  await cards(page).first().getByRole('button', { name: 'Edit' }).click();
  await expect(page.getByText('Could not be loaded. Trying again...')).toBeVisible();
  await next(page, 'Section');
  await next(page, 'Reported By');
  await next(page, 'Details of Injured Person');
  for (const [number, name] of ['Bala Kumar', 'Ismail Khan'].entries()) {
    await tap(page, `Edit ${number + 1}`);
    await expect(page.getByLabel(/^(Employee|Injured Person's) Name$/)).toHaveValue(name);
    await sheet(page).click();
    await expect(sheet(page)).toBeHidden();
  }
  await next(page, 'Details of Equipment');
  await next(page, '2 Images already uploaded');
  await tap(page, 'Save');
  await expect(page).toHaveURL('/admin/tabs/ir');
  expect(await stored()).toEqual(before);
});
