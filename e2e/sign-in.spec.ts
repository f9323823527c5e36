import type { Page } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, lose, saveOffline, test } from './orvane';

for (const [email, firstScreen] of [
  ['user@aster.example', '/users/tabs/home'],
  ['user@birch.example', '/users/tabs/homemod'],
  ['user@cedar.example', '/users/tabs/uauc3'],
  ['plantadmin@aster.example', '/admin/tabs/action'],
  ['superadmin@birch.example', '/admin/tabs/action'],
  ['safety@birch.example', '/admin/tabs/action'],
  ['orgadmin@cedar.example', '/admin/tabs/action'],
]) {
  test(`${email} begins at ${firstScreen}, also after a restart`, async ({ page, signIn }) => {
    await signIn(email);
    await expect(page).toHaveURL(firstScreen);
    await page.goto('/');
    await expect(page).toHaveURL(firstScreen);
  });
}

test('a sign-in that fails says why and keeps what was typed', async ({ page }) => {
  await page.goto('/');
  await page.getByText('Continue').click();
  const name = page.getByLabel('Email ID / Mobile Number');
  const button = page.getByRole('button', { name: 'Sign in' });

  await button.click();
  await expect(page.getByText('This field is required.')).toBeVisible();
  await expect(page.getByText('Password is required.')).toBeVisible();

  await name.fill('user@aster.example');
  await page.getByLabel('Password').fill('guess');
  await button.click();
  await expect(page.getByText('Sorry! Invalid Password')).toBeVisible();

  await name.fill('nobody@aster.example');
  await button.click();
  await expect(page.getByText('Sorry! This email does not exists')).toBeVisible();
  await lose(page, API.API_N_USER_LOGIN);
  await button.click();
  await expect(page.getByText('Unable to sign in. Please try again.')).toBeVisible();
  await expect(name).toHaveValue('nobody@aster.example');
});

test('the tabs come with the next answer when the first one gets lost', async ({ page, signIn }) => {
  await page.clock.install();
  const silence = () => new Promise<void>(() => undefined);
  await page.route(`/${API.API_N_USER_ACCESS}`, silence, { times: 1 });
  const signedIn = signIn('user@cedar.example');
  await page.waitForURL('/get-started');
  await page.clock.runFor(15_000);
  await signedIn;
  await expect(page).toHaveURL('/users/tabs/uauc3');
});

test('a sign-out gives what waits a moment to go, and each record arrives once', async ({
  page,
  server,
  signIn,
}) => {
  const path = API.API_UAUC3_LOCATION_SAVE;
  const arrived = () => server.asked.filter((asked) => asked === path).length;
  await signIn('user@aster.example');
  await saveOffline(
    page,
    ['Gate 7', 'Gate 8'].map((location_name) => ({
      url: path,
      params: { plant_ref_id: 11, area_ref_id: 111, location_name },
      sync_status: '0',
    })),
  );
  // The server has the first one, but its answer comes after the server has signed the user out.
  await page.route(
    `/${path}`,
    async (route) => {
      const response = await route.fetch();
      await page.waitForResponse(`/${API.API_N_LOGOUT}`);
      await route.fulfill({ response });
    },
    { times: 1 },
  );
  await page.goto('/');

  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText('Logout').click();
  await expect(page.getByText('What has not been sent goes out when you sign in here again.')).toBeVisible();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL('/landing');
  expect(arrived()).toBe(2);

  await signIn('assignee@aster.example');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'Sync' }).click();
  await expect(page.getByText('Data already synced')).toBeVisible();
  expect(arrived()).toBe(2);
});

test('signing out needs neither a server nor room on the disk, and nothing personal stays', async ({
  page,
  server,
  signIn,
}) => {
  const path = API.API_UAUC3_LOCATION_SAVE;
  const arrived = () => server.asked.filter((asked) => asked === path).length;
  await signIn('user@aster.example');
  const names = ['Gate 1', 'Gate 2', 'Gate 3', 'Gate 4'];
  const params = { plant_ref_id: 11, area_ref_id: 111 };
  await saveOffline(
    page,
    names.map((location_name) => ({ url: path, params: { ...params, location_name }, sync_status: '0' })),
  );
  const silence = () => new Promise<void>(() => undefined);
  await page.route(`/${path}`, silence);
  await page.route(`/${API.API_N_LOGOUT}`, silence);
  await page.goto('/');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText('Logout').click();
  const personal = /access_token|Ravi|user@aster/;
  expect(await stored(page)).toMatch(personal);
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('The disk is full.', 'QuotaExceededError');
    };
  });
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL('/landing');
  expect(await stored(page)).not.toMatch(personal);

  await page.unroute(`/${path}`);
  await signIn('assignee@aster.example');
  await expect(page.getByText('Data synced with server.')).toBeVisible();
  expect(arrived()).toBe(4);
});

/** All that is on the device. */
const stored = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string>((resolve) => {
        const opening = indexedDB.open('Disc');
        opening.onsuccess = () => {
          const reading = opening.result.transaction('FileStorage').objectStore('FileStorage').getAll();
          reading.onsuccess = () => resolve(JSON.stringify(reading.result));
        };
      }),
  );
