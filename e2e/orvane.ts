import { type Page, expect, test as base } from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createApp } from '../server/app';
import { decrypt } from '../server/cipher';
import { signedIn } from '../server/testing';
import type { Endpoint } from '../src/app/core/wire/endpoints';

export { expect };

interface Orvane {
  /** A back end with fresh sample data of the journey's own, which notes the paths that it is asked for. */
  server: {
    url: string;
    asked: string[];
    /** Signs somebody in without a browser, and gives their way of asking. */
    as: (email: string, password?: string) => ReturnType<typeof signedIn>;
  };
  /** Signs in as a new user would, and waits for the first screen. */
  signIn: (email: string) => Promise<void>;
}

export const test = base.extend<Orvane>({
  server: async ({}, use) => {
    const dataDir = await mkdtemp(join(tmpdir(), 'orvane-'));
    const app = await createApp({ dataDir, fresh: true });
    const asked: string[] = [];
    app.addHook('onRequest', async ({ method, url }) => {
      if (method === 'POST') asked.push(url.slice(1));
    });
    await use({ url: await app.listen({ port: 0 }), asked, as: (...who) => signedIn(app, ...who) });
    await app.close();
    await rm(dataDir, { recursive: true });
  },

  baseURL: async ({ server }, use) => use(server.url),

  page: async ({ page }, use) => {
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(String(error)));
    page.on('console', (line) => {
      // The browser notes each request that a journey lets fail, and keeps the journey's own scripts out of the
      // frame in which documents are laid out.
      if (line.type() === 'error' && !/^(Failed to load resource|Blocked script execution)/.test(line.text()))
        errors.push(line.text());
    });
    await use(page);
    expect(errors, 'errors in the console').toEqual([]);
  },

  signIn: async ({ page }, use) =>
    use(async (email) => {
      await page.goto('/');
      await page.getByText('Continue').click();
      await page.getByLabel('Email ID / Mobile Number').fill(email);
      await page.getByLabel('Password').fill('orvane');
      await page.getByRole('button', { name: 'Sign in' }).click();
      await page.getByRole('button', { name: 'Continue' }).click();
      await page.waitForURL(/\/tabs\//);
    }),
});

export const tap = (page: Page, button: string) =>
  page.getByRole('button', { name: button, exact: true }).click();

/** From a page of the tab bar. */
export async function signOut(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText('Logout').click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL('/landing');
}

/** Chooses from the list behind a field. */
export async function pick(page: Page, field: string, row: string): Promise<void> {
  await page.getByRole('button', { name: new RegExp(`^${field}`) }).click();
  await page.getByRole('radio', { name: row, exact: true }).click();
  await expect(page.getByText('Please Select', { exact: true })).toBeHidden();
}

/** `box` tells which, where a page has several. */
export async function addPicture(
  page: Page,
  button: 'Take Photo' | 'Use Camera' | 'Upload Picture' | 'Upload File',
  box = page.locator('body'),
): Promise<void> {
  const photos = page.getByAltText(/^Photo \d/);
  const before = await photos.count();
  const chooser = page.waitForEvent('filechooser');
  await box.getByRole('button', { name: button, exact: true }).click();
  await (await chooser).setFiles('src/assets/imgs/logo.png');
  // The camera hands its picture over a moment later.
  if (!button.startsWith('Upload')) await expect(photos).toHaveCount(before + 1);
}

/** Signs on the first empty pad. */
export async function draw(page: Page, box = page.locator('body')): Promise<void> {
  const pads = box.getByRole('img', { name: 'No signature yet' });
  const empty = await pads.count();
  // It takes strokes from a first tap on.
  await pads.first().click();
  const { x, y } = (await pads.first().boundingBox())!;
  await page.mouse.move(x + 40, y + 40);
  await page.mouse.down();
  await page.mouse.move(x + 200, y + 90, { steps: 5 });
  await page.mouse.up();
  await expect(pads).toHaveCount(empty - 1);
}

/** The next request to this path gets lost. */
export const lose = (page: Page, path: Endpoint) =>
  page.route(`/${path}`, (route) => route.abort(), { times: 1 });

/** The server gets the next request to this path, but its answer gets lost. */
export const loseAnswer = (page: Page, path: Endpoint) =>
  page.route(`/${path}`, async (route) => (await route.fetch(), route.abort()), { times: 1 });

/** Another server may answer otherwise than the stand-in. */
export const alterAnswers = <Given extends object>(
  page: Page,
  path: Endpoint,
  alter: (answer: Given) => object,
) =>
  page.route(`/${path}`, async (route) => {
    const { res } = await (await route.fetch()).json();
    await route.fulfill({ json: alter(JSON.parse(decrypt(res))) });
  });

/** Answers to this path wait until what this gives is called. */
export async function holdBack(page: Page, path: Endpoint, times?: number): Promise<() => void> {
  let release!: () => void;
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(`/${path}`, (route) => released.then(() => route.continue()), { times });
  return release;
}

/** The list of electronic permits, from a page of the tab bar. */
export const openPermits = (page: Page) => page.getByRole('tab', { name: 'ePTW', exact: true }).click();
export const permitCards = (page: Page) => page.locator('app-permit-card');

/** Puts records on the device, where the app's next start finds them. */
export async function saveOffline(page: Page, records: object[]): Promise<void> {
  const value = JSON.stringify(records);
  const folder = '/LIBRARY_NO_CLOUD/store';
  const file = { folder, path: `${folder}/unsaved_data_array.1`, type: 'file' };
  await page.evaluate(
    (entry) =>
      new Promise<void>((resolve, reject) => {
        const opening = indexedDB.open('Disc');
        opening.onsuccess = () => {
          const writing = opening.result.transaction('FileStorage', 'readwrite');
          writing.objectStore('FileStorage').put(entry);
          writing.oncomplete = () => resolve();
          writing.onerror = reject;
        };
      }),
    { ...file, content: JSON.stringify({ version: 1, value }) },
  );
}
