import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, holdBack, lose, test } from './orvane';

const reports = (page: Page) => page.locator('app-ir-list app-record-card');
const card = (page: Page, heading: string) =>
  page.locator('app-view-ir-report app-label-card').filter({
    has: page.getByRole('button', { name: heading, exact: true }),
  });
const unfold = (page: Page, heading: string) =>
  page.locator('app-view-ir-report').getByRole('button', { name: heading, exact: true }).click();

const back = (page: Page, from: string) => page.locator(from).getByRole('button', { name: 'Back' }).click();

async function openList(page: Page): Promise<void> {
  await page.locator('#tab-button-ir').click();
  await expect(reports(page).first()).toBeVisible();
}

test('no report is missing from the list after a lost page, and a search knows the statuses', async ({
  page,
  signIn,
}) => {
  await signIn('user@cedar.example');
  await openList(page);
  await expect(reports(page)).toHaveCount(50);
  await lose(page, API.API_FETCH_IR_LIST);
  await reports(page).last().scrollIntoViewIfNeeded();
  await expect(reports(page)).toHaveCount(64);

  await page.locator('app-ir-list').getByRole('searchbox').fill('team');
  await expect(reports(page)).toHaveText([/Team Formed/, /Team Lead Action/]);
});

test('each report shows the cards of its kind and stage', async ({ page, signIn }) => {
  const first = ['Preliminary Incident Report', 'Description of Incident'];
  const rest = ['Details of Incident', 'Images'];
  const injured = 'Details of Injured Person';
  const team = 'Team (Korba incident team)';
  const findings = (form: string) => [team, `${form} Investigation Report`, 'Corrective Actions'];
  const expected = [
    [...first, injured, ...rest],
    [...first, injured, ...rest, team, 'Investigation Report'],
    [...first, ...rest, team],
    [...first, ...rest, ...findings('Near Miss High Potential Incident')],
    [...first, injured, ...rest, ...findings('Accident')],
    [...first, injured, ...rest, ...findings('Fire Incident')],
    [...first, injured, ...rest, ...findings('Spillage/Gas Leakage Incident'), 'Signatures'],
  ];
  await signIn('plantadmin@cedar.example');
  await openList(page);
  for (const [i, headings] of expected.entries()) {
    await reports(page).nth(i).locator('ion-card').click();
    await expect(page.locator('app-view-ir-report .fold')).toHaveText(headings);
    await back(page, 'app-view-ir-report');
    await expect(page.locator('app-view-ir-report')).toBeHidden();
  }
});

test('names come with their lists, however late, and corrective actions open as far as they have come', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('plantadmin@cedar.example');
  await openList(page);
  const arrive = await holdBack(page, API.API_N_EMP_LIST);
  const asked = server.asked.length;
  await reports(page).nth(4).locator('ion-card').click();
  await unfold(page, 'Description of Incident');
  await expect(card(page, 'Description of Incident')).toContainText('Area: Boiler House');
  await expect(card(page, 'Description of Incident')).toContainText('Area Incharge: -NA-');
  arrive();
  await expect(card(page, 'Description of Incident')).toContainText('Area Incharge: Rohit Yadav');
  expect(server.asked.slice(asked).filter((path) => path === API.API_N_AREA_LIST_UAUC3)).toHaveLength(1);
  await unfold(page, 'Accident Investigation Report');
  await expect(card(page, 'Accident Investigation Report')).toContainText('Duty Reported: Rohit Yadav');

  await unfold(page, 'Corrective Actions');
  const actions = card(page, 'Corrective Actions').getByRole('button', { name: 'Action:' });
  await expect(actions.nth(0)).toBeDisabled();
  const details = page.locator('app-ir-corrective-details app-label-card');
  for (const [place, shown] of [
    [1, ['In-Progress']],
    [2, ['In-Progress', 'Close']],
  ] as const) {
    await actions.nth(place).click();
    await expect(details.getByRole('heading')).toHaveText([...shown]);
    await back(page, 'app-ir-corrective-details');
    await expect(actions.nth(place)).toBeVisible();
  }
});

test('a notice opens its report, and the way back leads to the notices', async ({ page, signIn }) => {
  await signIn('plantadmin@cedar.example');
  await page.locator('app-notification-bell').first().click();
  await page.getByText('An incident was reported: Accident').click();
  await expect(page.getByRole('banner').getByText('AIR-ABCDSAMPLE0065')).toBeVisible();
  await back(page, 'app-view-ir-report');
  await expect(page).toHaveURL(/notifications/);
});
