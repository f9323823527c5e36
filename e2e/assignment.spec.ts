import type { Route } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, holdBack, lose, pick, tap, test } from './orvane';

test('what another head has given to somebody by now stays theirs', async ({ page, server, signIn }) => {
  const otherHead = await server.as('areahead2@cedar.example');
  await signIn('areahead@cedar.example');
  await page.getByRole('searchbox').first().fill('INC-SAMPLE3001');
  await page.locator('app-observation-card:visible').first().click();
  await tap(page, 'Assign User');
  await pick(page, 'Department', 'Maintenance');
  await pick(page, 'Employee', 'Asha Mathew');
  await otherHead(API.API_ASSIGN_OBS_UAUC3, { inc_ref_id: 3001, assign_id: 301 });
  await tap(page, 'Save');
  await expect(page.getByText('Kiran Thomas has this observation already.')).toBeVisible();
  await expect(page.locator('app-assignment')).toContainText('Assigned To: Kiran Thomas');
  // Nobody asks about entries that can no longer be seen.
  await tap(page, 'Back');
  await expect(page.getByRole('tab', { name: 'Profile' })).toBeVisible();
});

test('an area head gives an observation to somebody and closes it in the end', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('areahead@cedar.example');
  const card = page.locator('app-observation-card', { hasText: 'Switchyard' }).first();
  await card.click();
  // A reporter's own words are no markup.
  await expect(page.getByText('Steam valve hisses when the line is <5 bar')).toBeVisible();

  await tap(page, 'Assign User');
  await pick(page, 'Department', 'Operations');
  await pick(page, 'Employee', 'Rohit Yadav');
  await tap(page, 'Cancel');
  // Who has only been picked may do nothing yet.
  await expect(page.locator('app-status-menu')).toHaveText('Open');
  await expect(page.getByRole('button', { name: 'Open', exact: true })).toBeHidden();

  await tap(page, 'Assign User');
  await pick(page, 'Department', 'Maintenance');
  await tap(page, 'Save');
  await expect(page.getByText('Please select employee name')).toBeVisible();
  await pick(page, 'Employee', 'Asha Mathew');
  await page.getByRole('textbox').fill('Take the long ladder');
  await lose(page, API.API_ASSIGN_OBS_UAUC3);
  const refuse = (route: Route) => route.fulfill({ json: { success: 0 } });
  await page.route(`/${API.API_AreaHead_RECOMMENDATION}`, refuse, { times: 1 });
  await tap(page, 'Save');
  await expect(page.getByText('Unable to assign observation. Please try again.')).toBeVisible();
  await tap(page, 'Assign User');
  await tap(page, 'Save');
  await expect(
    page.getByText('Observation assigned, but the recommendation could not be saved. Please try again.'),
  ).toBeVisible();
  await tap(page, 'Assign User');
  await tap(page, 'Save');
  await expect(page.locator('app-assignment')).toContainText('Assigned To: Asha Mathew');
  await expect(page.getByText('Area Head Recommendation : Take the long ladder')).toBeVisible();

  // The list asks as its page is left, and at the visit unless that answer is still on its way.
  const arrive = await holdBack(page, API.API_UAUC3_LIST);
  server.asked.length = 0;
  await tap(page, 'Back');
  await expect(card).toBeVisible();
  arrive();
  await expect(card).toContainText('Assigned to: Asha Mathew');
  // Once for each of the two tabs.
  expect(server.asked.filter((path) => path === API.API_UAUC3_LIST)).toHaveLength(2);

  const asha = await server.as('assignee@cedar.example');
  await asha(API.API_PROGRESS_UAUC3, { id: 3076, imc_action: 'Closed the valve', underlying_cause: 'Wear' });
  await asha(API.API_REVIEW_UAUC3, { incidentId: 3076, short_desc: 'Valve replaced' });
  await card.click();
  await tap(page, 'Review');
  await tap(page, 'Close');
  await page.locator('ion-footer').getByRole('button', { name: 'Close' }).click();
  await expect(page.getByText('Issue Closed successfully')).toBeVisible();

  // Behind the view lies the list, and neither the form nor an older view.
  await page.goBack();
  await expect(page.getByRole('tab', { name: 'Review/Closed' })).toBeVisible();
});
