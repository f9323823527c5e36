import type { Page } from '@playwright/test';
import { clause } from '../src/app/core/wire/list-query';
import { draw, expect, openPermits, permitCards } from './orvane';

export const sheet = (page: Page) => page.locator('ion-modal');

/** While a sheet closes, it has a way back of its own. */
export const sheetIsClosed = (page: Page) => expect(sheet(page).filter({ visible: true })).toHaveCount(0);

/** What an open permit offers. */
export const link = (page: Page, name: string) =>
  page.locator('app-view-general-eptw').getByRole('button', { name, exact: true });

/** The one in the list whose card shows all of these texts */
export async function openPermit(page: Page, ...texts: (string | RegExp)[]): Promise<void> {
  await openPermits(page);
  await texts.reduce((found, hasText) => found.filter({ hasText }), permitCards(page)).click();
  await expect(page.getByText('ePTW Progress Status')).toBeVisible();
}

export const permitIs = (id: number) => clause('eptw_permit', 'id', id);

export const save = (page: Page) =>
  sheet(page).locator('ion-footer').getByRole('button', { name: 'Save' }).click();

export async function sign(page: Page, name: string): Promise<void> {
  await sheet(page).getByLabel('Signer Name').fill(name);
  await draw(page);
}

/** One question of each kind. */
export async function answerAll(page: Page): Promise<void> {
  const questions = sheet(page).locator('app-question-list');
  await questions.getByRole('radio', { name: 'Yes' }).click();
  await questions.getByLabel('Answer').fill('Feeder 4');
  await questions.getByRole('checkbox').first().check();
  await questions.getByRole('radio', { name: 'Picture 1' }).click();
  await questions.getByRole('button', { name: 'Save' }).click();
}
