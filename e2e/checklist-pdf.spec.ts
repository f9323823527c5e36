import { readFile } from 'node:fs/promises';
import { expect, tap, test } from './orvane';

test('a long report becomes a PDF that shows all of it', async ({ page, signIn }) => {
  await signIn('plantadmin@birch.example');
  await page.getByRole('tab', { name: 'Inspection' }).last().click();
  await page.locator('ion-segment-button', { hasText: 'In-progress/Complete' }).click();
  await page.getByText('Hydrant test').click();
  await tap(page, 'View Report');
  await page.getByText('Submitted By : Lakshmi Pillai').click();
  await tap(page, 'Download PDF');
  await expect(page.getByText('40 . ')).toBeVisible();

  // Those that can't be had don't hold up the others.
  await page.route('**/progress.svg', (route) => route.abort());
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download PDF' }).last().click();
  const file = await download;
  await expect(page.getByText(/^PDF downloaded. Pictures that could not be loaded: 1?\d$/)).toBeVisible();
  expect(file.suggestedFilename()).toBe('Hydrant test.pdf');
  const pdf = await readFile(await file.path(), 'latin1');
  expect(pdf.match(/\/Type \/Page\n/g)?.length).toBeGreaterThan(5);
  // Empty pages would take a tenth of it.
  expect(pdf.length).toBeGreaterThan(1_000_000);
  expect(pdf).toMatch(/\/URI \(http.*certificate\.pdf\)/);
});
