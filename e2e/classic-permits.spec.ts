import { type Page, type Route } from '@playwright/test';
import { API } from '../src/app/core/wire/endpoints';
import { expect, loseAnswer, tap, test } from './orvane';

const tab = (page: Page, name: string) => page.locator('ion-segment-button', { hasText: name }).click();

/** The permits of the first category, the newest first. */
async function hotWork(page: Page) {
  await page.locator('#tab-button-ptw').click();
  await page.locator('app-ptw').getByText('Hot Work').click();
  return page.locator('app-ptw-list app-record-card');
}

test('a verifier hears of a permit, comments, approves and signs, and what they have not saved stays', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('superadmin2@aster.example');
  await page.getByRole('button', { name: 'Notifications' }).click();
  await page.getByText('A permit waits for your approval: Hot Work').click();
  await tab(page, 'Actions');
  const comment = page.getByRole('textbox', { name: 'Comments' });
  const approve = page.getByRole('checkbox', { name: 'Approve' });
  const approval = page.locator('app-approval-card');

  await comment.fill('Wait for the gas test');
  await approval.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Comment added successfully.')).toBeVisible();
  await expect(comment).toBeEnabled();

  await comment.fill('Go ahead');
  await approve.click();
  await tab(page, 'Documents');
  await tab(page, 'Actions');
  await expect(approve).toBeChecked();
  await expect(comment).toHaveValue('Go ahead');

  // The network is gone for a moment.
  await page.route('**/permit/below/save', (route) => route.abort(), { times: 1 });
  await approval.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Unable to save the comment. Please try again.')).toBeVisible();
  await expect(comment).toHaveValue('Go ahead');
  await approval.getByRole('button', { name: 'Save' }).click();
  await expect(comment).toBeDisabled();

  const signature = page.locator('app-signature-card');
  await signature.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('You have not uploaded signature.')).toBeVisible();
  const picture = { name: 'signature.png', mimeType: 'image/png', buffer: Buffer.from('picture') };
  await signature.locator('input[type=file]').setInputFiles(picture);
  await signature.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Signature uploaded successfully')).toBeVisible();
  await expect(signature.getByRole('button')).toHaveCount(0);

  const ask = await server.as('plantadmin@aster.example');
  const { data } = await ask('permit/permitDetails', { updateId: 91 });
  expect(data[0]).toMatchObject({ co_signer2_approve: 1, co_signer2_comment: 'Go ahead', permit_status: 1 });
  expect(data[0].co2_sign_img).toMatch(/\.png$/);
});

test('entries are not lost by leaving, and a permit that was suspended meanwhile takes none', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('superadmin2@aster.example');
  await (await hotWork(page)).first().locator('ion-card').click();
  await tab(page, 'Actions');
  await page.getByRole('textbox', { name: 'Comments' }).fill('Go ahead');
  const view = page.locator('app-ptw-details');
  await view.getByRole('button', { name: 'Back' }).click();
  await tap(page, 'Cancel');

  const initiator = await server.as('plantadmin@aster.example');
  await initiator('permit/close', { id: 91, type: 'suspend', close_comment: '' });
  await page.locator('app-approval-card').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('This permit has been suspended.')).toBeVisible();
  await expect(view.locator('app-status-menu')).toHaveText('Suspended');
  await expect(view.getByRole('button', { name: 'Save' })).toHaveCount(0);
  await view.getByRole('button', { name: 'Back' }).click();
  await expect(page).toHaveURL(/ptw-list/);
});

test('an initiator finds their permit, changes an answer, and closes it', async ({
  page,
  server,
  signIn,
}) => {
  for (const who of ['superadmin', 'superadmin2', 'orgadmin']) {
    const verifier = await server.as(`${who}@aster.example`);
    await verifier('permit/below/save', { id: 91, approve: 1, comment: `Approved by ${who}` });
  }
  await signIn('plantadmin@aster.example');
  const permits = await hotWork(page);
  const newest = permits.first();
  await expect(newest).toContainText('In Progress');
  await newest.locator('ion-card').click();

  await tab(page, 'Actions');
  for (const who of ['superadmin', 'superadmin2', 'orgadmin']) {
    await expect(page.getByText(`Approved by ${who}`, { exact: true })).toBeVisible();
  }

  await tab(page, 'Questions');
  const watch = page.getByRole('radiogroup', { name: /fire watch/ });
  const no = watch.getByRole('radio', { name: 'No', exact: true });
  const yes = watch.getByRole('radio', { name: 'Yes' });
  await loseAnswer(page, API.API_N_PTW_Q_SAVE);
  await no.click();
  await expect(page.getByText('Unable to submit the answer. Please try again.')).toBeVisible();
  await expect(no).toBeChecked();
  // Nobody has to wait for it.
  const slow = async (route: Route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.continue();
  };
  await page.route('**/permit/question/response/save', slow, { times: 1 });
  await yes.click();
  await tab(page, 'Documents');
  await expect(page.getByText('Answer submitted successfully.')).toBeVisible();
  await tab(page, 'Questions');
  await expect(yes).toBeChecked();

  await tap(page, 'In Progress');
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  await page.getByPlaceholder('Enter Your Comment').fill('Done, area cleaned');
  await tap(page, 'Close Permit');
  await expect(page.locator('app-status-menu')).toHaveText('Closed');
  await expect(page.getByRole('button', { name: 'Closed' })).toBeHidden();
  await page.locator('app-ptw-details').getByRole('button', { name: 'Back' }).click();
  await expect(newest).toContainText('Closed');
});

test('every kind of document stands under its own heading, and a PDF downloads', async ({ page, signIn }) => {
  await signIn('superadmin@aster.example');
  const permits = await hotWork(page);
  await permits.first().locator('ion-card').click();
  await tab(page, 'Documents');
  for (const [heading, file] of [
    ['Medical Reports Images', 'medical-report.svg'],
    ['List of All Workers', 'list-of-workers.svg'],
    ['Gov Id Evidences', 'identity-card.svg'],
    ['Certificate of Tools Images', 'tool-certificate.svg'],
    ['Provident Fund Images', 'provident-fund.svg'],
    ['Worker State Insurance Documents', 'state-insurance.svg'],
    ['Worker Compensation Documents', 'worker-compensation.svg'],
    ['Safe Operating Procedures Documents', 'operating-procedure.svg'],
    ['Children below 14 years Documents', 'age-declaration.svg'],
  ]) {
    const card = page.locator('app-label-card', { hasText: heading });
    await expect(card.getByRole('img')).toHaveAttribute('src', new RegExp(`/${file}$`));
  }

  await tap(page, 'Back');
  await permits.nth(6).locator('ion-card').click();
  await tab(page, 'Documents');
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Document 1' }).first().click();
  expect((await download).suggestedFilename()).toBe('certificate.pdf');
  await expect(page.getByText('File downloaded successfully.')).toBeVisible();
});
