import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, lose, test } from './orvane';

const reports = (page: Page) => page.locator('app-aireporting-list app-record-card');
const view = (page: Page) => page.locator('app-view-aireport');
const card = (page: Page, heading: string) =>
  view(page)
    .locator('app-label-card')
    .filter({ has: page.getByRole('heading', { name: heading, exact: true }) });

async function openList(page: Page): Promise<void> {
  await page.locator('#tab-button-air').click();
  await expect(reports(page).first()).toBeVisible();
}

test('the list comes in parts, also after a lost answer, and offers "Edit" to whom it may concern', async ({
  page,
  signIn,
}) => {
  await signIn('assignee@cedar.example');
  await lose(page, API.API_ACCIDENT_LIST);
  await openList(page);
  // Today is the last day of the third; nobody may investigate the second yet, and the time of the fourth is over.
  const editable = reports(page).filter({ has: page.getByRole('button', { name: 'Edit' }) });
  await expect(editable).toContainText(['Fire', 'Electric shock', 'Fall']);
  await expect(reports(page)).not.toHaveCount(25);
  await reports(page).last().scrollIntoViewIfNeeded();
  await expect(reports(page)).toHaveCount(25);
  await expect(page.getByText('End of List')).toBeVisible();
});

test('a notice opens its report, which shows what each investigator has found', async ({
  page,
  server,
  signIn,
}) => {
  const [user, head] = [await server.as('user@cedar.example'), await server.as('areahead@cedar.example')];
  const [report] = (await user(API.API_ACCIDENT_LIST, { page: 0 })).data.filter(
    (row: { accident_image: string | null }) => row.accident_image,
  );
  const visitor = { person_involved: 'Visitor', employee_name: 'Tara Bedi', dob: '3/5/2001', gender: null };
  await head(API.API_UPDATE_ACCIDENT_PIR, {
    Id: report.id,
    responsible_response: [{ witness: '-NA-', inc_resp: [{ ...visitor, body_parts: ['head'] }] }],
  });

  await signIn('areahead@cedar.example');
  await page.locator('app-notification-bell').first().click();
  await lose(page, API.API_GET_ACC_RESPONSE);
  await page.getByText('An accident is yours to investigate: Fire').click();
  // Until the responses have come nobody knows.
  await expect(card(page, 'Incident Details')).toContainText('No. of Injured people : 3', {
    timeout: 10_000,
  });
  await expect(view(page).getByRole('heading', { level: 2, name: /^Details submitted by/ })).toHaveText([
    'Details submitted by Asha Mathew',
    'Details submitted by Rohit Yadav',
  ]);
  await expect(card(page, 'Action Plan')).toContainText('Asha Mathew,Rohit Yadav');
  const figure = (heading: string) => card(page, heading).getByRole('img', { name: /^Body Parts/ });
  await expect(figure('Details of Injured Person - 2')).toHaveAccessibleName('Body Parts: Knee right');
  await expect(figure('Details of Injured Person')).toHaveAccessibleName('Body Parts: Head');
  await expect(card(page, 'Details of Injured Person')).toContainText(/Gender :\s*Contact.*05-03-2001/);
  await expect(card(page, 'Incident Cause Analysis')).toContainText([
    /lost : 21/,
    /Witness Statement :\s*Imm/,
  ]);
  await expect(
    card(page, 'Issue Images')
      .first()
      .getByAltText(/^(Picture|Document) \d/),
  ).toHaveCount(2);
  await expect(card(page, 'Issue Images').last()).toContainText('Images not uploaded');

  await view(page).getByRole('button', { name: 'Back' }).click();
  await expect(page).toHaveURL(/notifications/);
});
