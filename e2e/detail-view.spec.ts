import { API } from '../src/app/core/wire/endpoints';
import { expect, lose, tap, test } from './orvane';

test('a detail view comes right by itself when its first answers got lost', async ({ page, signIn }) => {
  await signIn('areahead@cedar.example');
  for (const path of [API.API_INC_DETAILS_OBS3, API.API_GET_UAUC3_ASSIGNEDTO]) await lose(page, path);
  // The pictures are asked for twice.
  for (let count = 0; count < 2; count++) await lose(page, API.API_N_INC_IMAGES);
  await page.locator('app-observation-card', { hasText: 'Switchyard' }).first().click();
  await expect(page.getByText('Could not be loaded. Trying again...')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Assign User' })).toBeVisible();
  await expect(page.locator('app-label-card', { hasText: 'Issue Images' }).locator('img')).toHaveCount(1);
});

test('pictures on a slow network are on their way until they are there', async ({ page, signIn }) => {
  await signIn('plantadmin@aster.example');
  await page.getByRole('tab', { name: 'UA/UC List' }).click();
  await page
    .locator('app-observation-card', { hasText: 'Open from' })
    .filter({ hasText: 'Low' })
    .first()
    .click();
  await tap(page, 'Open');
  await page.locator('ion-popover').getByText('In Progress', { exact: true }).click();
  await page.getByLabel('Immediate Containment Action').fill('Swept');
  await page.getByLabel('Underlying Cause').fill('Wind');
  await page.locator('input[type=file]').first().setInputFiles('src/assets/imgs/logo.png');
  const pictures = page.locator('app-observation-pictures').nth(1);
  await page.route(`/${API.API_N_INC_IP_IMAGE}`, async (route) => {
    await pictures.getByText('Images are on their way...').waitFor();
    await route.continue();
  });
  await tap(page, 'Update');
  await expect(pictures.locator('img')).toHaveCount(1);
});
