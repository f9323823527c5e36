import type { Page } from '@playwright/test';
import type { Answer, Rows } from '../src/app/core/rest-api';
import { API } from '../src/app/core/wire/endpoints';
import { listQuery } from '../src/app/core/wire/list-query';
import type { ClassicPermit, ClassicPermitAnswer } from '../src/app/core/wire/rows/ptw';
import { expect, lose, loseAnswer, tap, test } from './orvane';

const allOfPlant = { ...listQuery({ plant_Id: 11, sorttype: 'desc' }) };
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });

async function openHotWork(page: Page): Promise<void> {
  await page.locator('#tab-button-ptw').click();
  await page.getByText('Hot Work').click();
}

async function next(page: Page, heading: string): Promise<void> {
  await tap(page, 'Next');
  await expect(page.getByRole('heading', { name: heading, exact: true })).toBeVisible();
}

/** From the list behind a row of the form. */
async function choose(page: Page, row: string, name: string): Promise<void> {
  await tap(page, row);
  await page.getByRole('radio', { name, exact: true }).click();
  await expect(page.locator('app-emplist')).toBeHidden();
}

async function chooseTime(page: Page): Promise<void> {
  await tap(page, 'Start - End Date');
  await page.locator('app-range-calendar section button:enabled').first().click();
  await tap(page, 'Done');
  await expect(page.locator('app-range-calendar')).toBeHidden();
  await choose(page, 'Select Shift', 'Night');
}

async function answerAll(page: Page): Promise<void> {
  const questions = page.getByRole('radiogroup');
  await expect(questions).toHaveCount(3);
  for (const question of await questions.all()) await question.getByRole('radio', { name: 'Yes' }).click();
}

async function save(page: Page): Promise<void> {
  await tap(page, 'Save');
  await tap(page, 'Yes');
}

test('a permit is raised once, with all its answers and documents, whatever gets lost on the way', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('plantadmin@aster.example');
  await openHotWork(page);
  // The safety questions can't be had for a while.
  await page.route(`/${API.API_N_PTW_Q_LIST}`, (route) => route.abort());
  await tap(page, 'Raise a permit');

  // The browser's back button closes what lies over the page.
  await tap(page, 'Select Co Signer 1');
  await expect(page.getByRole('radio', { name: 'Meera Nair' })).toBeVisible();
  await page.goBack();
  await expect(page.locator('app-emplist')).toBeHidden();
  await choose(page, 'Select Co Signer 1', 'Meera Nair');
  await tap(page, 'Back');
  await tap(page, 'Cancel');
  await choose(page, 'Select Co Signer 2', 'Kavita Singh');
  await choose(page, 'Select Safety Officer', 'Kavita Singh');
  await expect(page.getByText('Safety officer and co-signers can not be same.')).toBeVisible();
  await next(page, 'Contractor Details');

  await tap(page, 'Next');
  await expect(page.getByText('Please enter correct Owner Contact')).toBeVisible();
  await field(page, 'Process Owner Name').fill('Ravi');
  await field(page, 'Department/Company (Contactor)').fill('Delta');
  await field(page, 'Owner Contact no').fill('9876543210');
  await field(page, 'Site co-ordinator/ Contractor Name').fill('Kiran');
  await field(page, 'No. of workers expected').fill('4');
  await field(page, 'Contractor Contact no').fill('9812345670');
  await next(page, 'Date/Time Selection');
  await chooseTime(page);
  await next(page, 'Worker Details');

  await choose(page, 'Select Contractor Type', 'Un-Register Vendor');
  for (const box of await page.getByRole('checkbox').all()) await box.check();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Upload File' }).first().click();
  await (await chooser).setFiles('src/assets/imgs/logo.png');
  await next(page, 'Questions');

  await tap(page, 'Next');
  await expect(page.getByText('The questions have not been loaded yet.')).toBeVisible();
  await page.unroute(`/${API.API_N_PTW_Q_LIST}`);
  await answerAll(page);
  await next(page, 'Description');
  await page.getByPlaceholder('Brief Description of Work').fill('Weld the drum');
  await page.getByRole('checkbox').check();

  await loseAnswer(page, API.API_N_PTW_SAVE);
  await save(page);
  await expect(page.getByText('Unable to create PTW. Please try again.')).toBeVisible();
  // What it shows is what is stored.
  await expect(page.getByText('Until then nothing can be changed.')).toBeVisible();
  await page.getByRole('heading', { name: 'Description' }).focus();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Back' })).toBeFocused();

  // Where one finds no answer, the others wait for the next try.
  await lose(page, API.API_N_PTW_Q_SAVE);
  await save(page);
  await expect(page.getByText('Could not be sent: Answer 1, Medical Reports Images, List of')).toBeVisible();
  await lose(page, API.API_N_PTW_UPLOAD_IMAGE);
  await tap(page, 'Try again');
  await expect(page.getByText('Could not be sent: Answer 1, Medical Reports Images')).toBeVisible();
  server.asked.length = 0;
  await tap(page, 'Try again');
  await expect(page).toHaveURL(/ptw-list/);
  const sent = (path: string) => server.asked.filter((asked) => asked === path).length;
  expect([sent(API.API_N_PTW_Q_SAVE), sent(API.API_N_PTW_UPLOAD_IMAGE)]).toEqual([1, 9]);

  const ask = await server.as('plantadmin@aster.example');
  const { data: permits }: Rows<{ id: number }> = await ask(API.API_N_PTW_LIST, allOfPlant);
  const [first, second] = permits.map(({ id }) => id);
  expect(second).toBe(91);
  const { data }: Rows<ClassicPermit> = await ask(API.API_N_PTW_DETAILS, { updateId: first });
  expect(data[0]).toMatchObject({
    co_signer_2_valid: 1,
    safety_officer: '',
    safety_officer_valid: 0,
    working_hours_from: '22:00',
    worker_compensation_img: expect.stringContaining('.png'),
  });
  const answers: Answer<ClassicPermitAnswer[]> = await ask(API.API_N_PTW_Q_ANS, { work_permit_id: first });
  expect(answers.data).toHaveLength(3);
});

test('an extension keeps verifiers and ticks, and takes the place of its permit', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('plantadmin@aster.example');
  await openHotWork(page);
  await page.getByRole('button', { name: 'Extend PTW' }).last().click();

  await tap(page, 'Remove Co-Signer 1');
  await expect(page.getByText('You cannot change co-signer while extending PTW.')).toBeVisible();
  await next(page, 'Contractor Details');
  await next(page, 'Date and Time');
  await chooseTime(page);
  const hour = page.getByRole('group', { name: 'Start Time' }).getByRole('group', { name: 'Hour' });
  await hour.getByRole('button', { name: 'Later' }).click();
  // Nothing else is chosen, so the hours and the ticks stay.
  await tap(page, 'Night');
  await page.locator('app-emplist').getByRole('button', { name: 'Back' }).click();
  await expect(page.locator('app-emplist')).toBeHidden();
  await expect(hour.getByText('23')).toBeVisible();
  await next(page, 'Worker Details');
  await tap(page, 'Internal');
  await page.locator('app-emplist').getByRole('button', { name: 'Back' }).click();
  await expect(page.locator('app-emplist')).toBeHidden();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);
  await next(page, 'Questions');
  await answerAll(page);
  await next(page, 'Description');
  await save(page);
  await expect(page.getByText('PTW extended successfully.')).toBeVisible();
  await expect(page).toHaveURL(/ptw-list/);

  const ask = await server.as('plantadmin@aster.example');
  const { data: permits }: Rows<{ id: number; permit_status: number }> = await ask(
    API.API_N_PTW_LIST,
    allOfPlant,
  );
  expect(permits[0].permit_status).toBe(2);
  expect(permits.find(({ id }) => id === 83)?.permit_status).toBe(6);
});
