import type { Locator } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, lose, openPermits, tap, test } from './orvane';

test('the profile shows what the server has accepted, and nothing else', async ({ page, signIn }) => {
  await signIn('user@aster.example');
  await page.getByRole('tab', { name: 'Profile' }).click();
  const picture = page.getByRole('button', { name: 'Take a new profile picture' }).locator('img');
  const take = async () => {
    const chooser = page.waitForEvent('filechooser');
    await picture.click();
    await (await chooser).setFiles('src/assets/imgs/logo.png');
  };
  const rename = async (name: string) => {
    await page.getByLabel('User Name').fill(name);
    await page.getByRole('button', { name: 'UPDATE', exact: true }).click();
  };

  await lose(page, API.API_N_INC_USER_IMAGE);
  await take();
  await expect(page.getByText('Your new picture could not be saved.')).toBeVisible();
  await expect(picture).toHaveAttribute('src', /user-default/);
  await take();
  await expect(picture).toHaveAttribute('src', /^blob:/);

  await page.getByRole('button', { name: 'Update Profile' }).click();
  await rename('Ravi M. Menon');
  await expect(page.getByText('Profile updated successfully.')).toBeVisible();
  await rename('  ');
  await expect(page.getByText('Please enter a name.')).toBeVisible();
  await page.goBack();
  // What was refused is not saved.
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByRole('heading', { name: 'Ravi M. Menon' })).toBeVisible();

  await page.goto('/');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await expect(page.getByRole('heading', { name: 'Ravi M. Menon' })).toBeVisible();
  await expect(picture).toHaveAttribute('src', /uploads/);
});

test('a new password is the one that counts', async ({ page, server, signIn }) => {
  await signIn('user@aster.example');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'Update Profile' }).click();
  const change = async (old: string, fresh: string, again: string) => {
    await page.getByLabel('Old Password').fill(old);
    await page.getByLabel('New Password').fill(fresh);
    await page.getByLabel('Confirm Password').fill(again);
    await page.getByRole('button', { name: 'UPDATE PASSWORD' }).click();
  };
  await change('orvane', 'Steel-12', 'steel-12');
  await expect(page.getByText('Password not matching.')).toBeVisible();
  await change('guess', 'Steel-12', 'Steel-12');
  await expect(page.getByText('The old password is not right.')).toBeVisible();
  await change('orvane', 'Steel-12', 'Steel-12');
  await expect(page.getByText('Password updated successfully.')).toBeVisible();
  await server.as('user@aster.example', 'Steel-12');
});

test('what is said covers neither the tabs nor the buttons of the pages that come while it stands', async ({
  page,
  signIn,
}) => {
  await signIn('user@cedar.example');
  // Until the journey ends
  await page.evaluate(() =>
    document.addEventListener('ionToastWillPresent', ({ target }) => {
      (target as HTMLIonToastElement).duration = 0;
    }),
  );
  const text = page.getByText('Profile updated successfully.');
  // While a page comes or goes, there is nothing to measure.
  const isAbove = (needed: Locator) =>
    expect(async () => {
      const { y, height } = (await text.boundingBox())!;
      expect((await needed.boundingBox())!.y - y - height).toBeGreaterThan(8);
    }).toPass({ timeout: 20_000 });

  await page.getByRole('tab', { name: 'Profile' }).click();
  await tap(page, 'Update Profile');
  await tap(page, 'UPDATE');
  await expect(text).toBeVisible();
  await tap(page, 'Back');
  await isAbove(page.getByRole('tablist'));
  await openPermits(page);
  await isAbove(page.getByRole('button', { name: 'Raise a permit' }));
  await tap(page, 'Raise a permit');
  await isAbove(page.getByRole('button', { name: 'Save' }));
});

test('the bell counts the notices that came since their list was open', async ({ page, server, signIn }) => {
  const bell = page.locator('app-notification-bell');
  const leave = (screen: string) => page.locator(screen).getByRole('button', { name: 'Back' }).click();
  await signIn('areahead@cedar.example');
  await expect(bell).toHaveText(/\d/);
  await bell.click();
  await leave('app-notifications');
  await expect(bell).toHaveText('');

  const colleague = await server.as('user@cedar.example');
  for (const incident_description of ['Ladder on wet ground', 'Blocked exit']) {
    await colleague(API.API_SAVE_UAUC3, {
      observation_type: 3,
      what_happned: 'Unsafe Act',
      severity: 'High',
      date_time: '2024-03-05 10:30:00',
      incident_description,
      area_ref_id: 311,
      incident_category_ref_id: 31,
    });
  }
  await page.goto('/');
  await expect(bell).toHaveText('02');

  await bell.click();
  await page.locator('ion-card', { hasText: '(High) was reported' }).first().click();
  await expect(page).toHaveURL(/viewuauc3/);
  await leave('app-viewuauc3');
  await leave('app-notifications');
  await expect(page).toHaveURL('/users/tabs/uauc3');
  await expect(bell).toHaveText('');
});
