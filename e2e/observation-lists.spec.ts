import { API } from '../src/app/core/wire/endpoints';
import { expect, lose, test } from './orvane';

test('a user finds their own observation below 60 others, and what became of it when they come back', async ({
  page,
  signIn,
  server,
}) => {
  await signIn('user@cedar.example');
  const cards = page.locator('app-observation-card');
  await expect(cards).toHaveCount(1);
  await expect(page.getByRole('button', { name: 'Edit' })).toBeVisible();
  await cards.getByRole('button', { name: 'Unsafe Condition' }).click();
  await expect(page.getByText('Kiran Thomas')).toBeVisible();

  const askAsHead = await server.as('areahead@cedar.example');
  await askAsHead('observation3/assign', { inc_ref_id: 3001, assign_id: 302, dept: 1 });
  // The list shows itself as it was, and asks again.
  await lose(page, API.API_UAUC3_LIST);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(cards).toContainText('Assigned to: Asha Mathew');
  await expect(page.getByRole('button', { name: 'Edit' })).toBeHidden();
});

test('"Assign" holds what is open or in progress in one plant alone', async ({ page, signIn }) => {
  await signIn('safety@birch.example');
  await page.getByRole('tab', { name: 'UA/UC 2.0' }).click();
  const list = page.locator('app-paged-list:visible');
  // The one belongs to the first plant, the other to the second.
  await list.getByRole('searchbox').fill('2073');
  await expect(list.locator('app-observation-card')).toContainText('In Progress');
  await list.getByRole('searchbox').fill('2072');
  await expect(list).toContainText('No results found');
});
