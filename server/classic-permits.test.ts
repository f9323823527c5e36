import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { clause } from '../src/app/core/wire/list-query';
import { createApp } from './app';
import { signedIn, temporaryFolder, upload } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

const plantadmin = await signedIn(app, 'plantadmin@aster.example');
const superadmin = await signedIn(app, 'superadmin@aster.example');
const superadmin2 = await signedIn(app, 'superadmin2@aster.example');

const record = {
  permit_id: 'PMTtest000001',
  permit_cat_ref_id: '1',
  permit_contract_type: '1',
  proposed_start_day_from: '2030-03-01',
  proposed_start_day_to: '2030-03-03',
  no_of_workers_expected: 3,
  medical_reports: 1,
  co_signer_1: '106',
  co_signer_1_valid: 1,
  co_signer_1_approve: 0,
  co_signer_2: '107',
  co_signer_2_valid: 1,
  co_signer_2_approve: 0,
  safety_officer: '',
  safety_officer_valid: 0,
  safety_officer_approve: 0,
};

const detailsOf = async (updateId: unknown) =>
  (await plantadmin('permit/permitDetails', { updateId })).data[0];

test('a permit is in progress when all its verifiers have approved, and only its initiator closes it', async () => {
  const forged = { co_signer_1_approve: 1, co_signer_2_approve: 1, co_signer2_approve: 1 };
  const { data: id } = await plantadmin('permit/save', {
    ...record,
    ...forged,
    co_signer_1_comment: 'Go ahead',
  });
  const { co_signer_1_approve, co_signer2_approve: second, co_signer_1_comment } = await detailsOf(id);
  assert.deepEqual([co_signer_1_approve, second, co_signer_1_comment], [0, 0, undefined]);
  assert.equal((await plantadmin('permit/save', record)).data, id, 'sent again it is the same permit');
  assert.equal((await superadmin('notification/list')).data[0].permit_id, id);

  const close = { id, type: 'close', close_comment: '' };
  assert.equal((await plantadmin('permit/close', close)).success, 0, 'nobody has approved it');
  await superadmin('permit/below/save', { id, approve: 1, comment: 'Fire watch agreed' });
  assert.equal((await detailsOf(id)).permit_status, 1);
  await superadmin2('permit/below/save', { id, approve: 1, comment: 'Go ahead' });
  const { permit_status, co_signer2_approve, co_signer2_comment, coSigner_2_officer_name } =
    await detailsOf(id);
  assert.deepEqual([permit_status, co_signer2_approve, co_signer2_comment], [2, 1, 'Go ahead']);
  assert.equal(coSigner_2_officer_name, 'Rahul Bose');

  assert.equal((await superadmin('permit/close', close)).success, 0);
  assert.equal((await plantadmin('permit/close', close)).success, 1);
  assert.equal((await detailsOf(id)).permit_status, 3);
});

test('an extension takes the place of the permit that it extends', async () => {
  const extension = {
    ...record,
    permit_id: 'PMTtest000002',
    permit_status: 2,
    updateId: Buffer.from('83').toString('base64'),
  };
  assert.equal((await superadmin('permit/save', extension)).success, 0);
  const { data: id } = await plantadmin('permit/save', extension);
  assert.equal((await detailsOf(id)).permit_status, 2);
  assert.equal((await detailsOf(83)).permit_status, 6);
  assert.equal((await plantadmin('permit/previousPermitDetails', { currentId: id })).data[0].id, 83);
  assert.deepEqual((await plantadmin('permit/previousPermitDetails', { currentId: 81 })).data, []);
});

test('the list holds the permits of one category whose days touch the range', async () => {
  await plantadmin('permit/save', { ...record, permit_id: 'PMTtest000003', permit_cat_ref_id: '2' });
  const count = async (category: string, dateRange: string[]) => {
    const whereData = [clause('work_permit', 'permit_cat_ref_id', category)];
    return (await plantadmin('permit/list', { page: 0, plant_Id: 11, dateRange, whereData })).data.length;
  };
  assert.equal(await count('2', []), 1);
  assert.equal(await count('2', ['2030-03-03', '2030-03-09']), 1);
  assert.equal(await count('2', ['2030-03-04', '2030-03-09']), 0);
});

test('documents add up, a signature replaces the one before, and a suspended permit takes none', async () => {
  const send = (path: 'users/documenImage/image' | 'users/signature/image', type: string, name: string) =>
    upload(app, path, { permitId: 88, filetype: '1', type }, [name]);
  const { link } = await send('users/documenImage/image', 'govId', 'a.pdf');
  await send('users/documenImage/image', 'govId', 'b.png');
  await send('users/signature/image', 'coSignerTwo', 'a.png');
  await send('users/signature/image', 'coSignerTwo', 'b.png');
  const { gov_id_img, co2_sign_img, medical_report_img } = await detailsOf(88);
  assert.equal(gov_id_img.split(',').length, 2);
  assert.ok(gov_id_img.startsWith(link));
  assert.equal(co2_sign_img.split(',').length, 1);
  assert.equal(medical_report_img, null);

  await plantadmin('permit/close', { id: 91, type: 'suspend', close_comment: '' });
  const late = { permitId: 91, filetype: '1', type: 'coSignerTwo' };
  const { message } = await upload(app, 'users/signature/image', late, ['a.png']);
  assert.equal(message, 'This permit has been suspended.');
});
