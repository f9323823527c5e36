import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { clause } from '../src/app/core/wire/list-query';
import { isGasTestingRequired, isPermitClosable, isReviewNextStatus } from '../src/app/eptw/flow';
import { statusText } from '../src/app/eptw/steps';
import { createApp } from './app';
import type { Fields } from './call';
import { signedIn, temporaryFolder, upload } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

const sign = (who: string) => signedIn(app, `${who}@cedar.example`);
const custodian = await sign('plantadmin');
const issuer = await sign('superadmin');
const initiator = await sign('user');
const trainer = await sign('safety');
const tester = await sign('areahead2');
const isolator = await sign('areahead');

const read = async (id: number) =>
  (await custodian('eptw/list', { page: 0, whereData: [clause('eptw_permit', 'id', id)] })).data[0];

const assignment = {
  issuer_id: 306,
  gastester_id: 304,
  trainer_id: 308,
  checklist_ref_id: 301,
  protection_required: {},
};
const accept = { form_type: 'Confirm Acceptance', initiator_comment: 'Fine', signer_name: 'Kiran' };
const complete = { ...accept, form_type: 'Completion by Initiator' };

test('a permit goes from hand to hand until it is closed', async () => {
  const eptwId = 61;
  await custodian('eptw/assign/save', { id: String(eptwId), ...assignment });
  assert.equal((await issuer('notification/list')).data[0].eptw_id, eptwId);
  await issuer('eptw/issuer/resp/save', {
    eptwId,
    question_for: 1,
    issuer_comment: 'Safe',
    signer_name: 'Pooja',
  });
  await initiator('eptw/initiator/review', { eptwId, ...accept });
  assert.ok(isReviewNextStatus(await read(eptwId)));

  const comments = JSON.stringify([{ comment: 'Understood' }]);
  await trainer('eptw/toolkit/checklist/save', { eptw_id: eptwId, toolkit_checklist_comment: comments });
  assert.equal(isReviewNextStatus(await read(eptwId)), false);
  await upload(app, 'users/initiator/toolkit/signature', { eptwId, initiator_toolkit_comment: 'Good' }, [
    'a.png',
  ]);
  await initiator('eptw/initiator/review', { eptwId, ...complete });
  const completed = await read(eptwId);
  assert.ok(isPermitClosable(completed));
  assert.deepEqual([completed.initiator_toolkit_comment, completed.isolator_resp_date], ['Good', null]);

  await issuer('eptw/close', { eptwId, closeDescription: 'Checked', signer_name: 'Pooja' });
  assert.equal(statusText(await read(eptwId)), 'Closed');
});

test('a late step never takes a permit back', async () => {
  await tester('eptw/issuer/resp/save', { eptwId: 70, question_for: 2, gas_tester_comment: 'No gas' });
  assert.equal(statusText(await read(70)), 'Confirm Acceptance');
  const { status } = await read(71);
  await custodian('eptw/assign/save', { id: 71, ...assignment, status });
  assert.ok(isPermitClosable(await read(71)));
});

test('gas tests add up, but an answer that is sent again does not', async () => {
  const [eptwId, question_ref_id] = [67, 30122];
  await issuer('eptw/issuer/resp/save', { eptwId, question_for: 1, issuer_comment: 'Safe' });
  const say = (input_answer: string) =>
    tester('eptw/checklist/response/save', { eptwId, question_ref_id, question_for: 2, input_answer });
  for (const reading of ['20.9 %', '20.7 %']) {
    const { data } = await say(reading);
    assert.equal((await say(reading)).data, data);
    await upload(app, 'users/trainer/checklist/image', { answerId: data }, [`${reading}.png`]);
    await tester('eptw/issuer/resp/save', { eptwId, question_for: 2, gas_tester_comment: 'No gas' });
  }
  assert.ok(isGasTestingRequired(await read(eptwId)));
  const asked = { checklistId: 301, eptw_id: eptwId, question_for: 2 };
  const { question, data } = await tester('eptw/quesAns', { ...asked, submitById: '304' });
  assert.equal(question[1].id, question_ref_id);
  assert.deepEqual(
    data.map((rows: { input_answer: string; image: string }[]) => rows.map((row) => row.input_answer)),
    [[], ['20.9 %', '20.7 %'], [], []],
  );
  assert.equal(data[1][1].image.split(',').length, 1);
  assert.deepEqual((await tester('eptw/checklist/users/answer', { ...asked, submitById: 301 })).data, []);
});

test('once a permit has ended nobody acts on it, but what was sent twice is no failure', async () => {
  const cancel = { eptwId: 69, cancel_description: 'Rain' };
  assert.equal((await issuer('eptw/cancel', cancel)).success, 1);
  assert.equal((await issuer('eptw/cancel', cancel)).success, 1);
  const refused = [
    await issuer('eptw/cancel', { ...cancel, cancel_description: 'Snow' }),
    await custodian('eptw/assign/save', { id: 69, ...assignment }),
    await isolator('eptw/issuer/resp/save', { eptwId: 60, question_for: 3, isolator_comment: 'Late' }),
    await initiator('eptw/initiator/review', { eptwId: 72, ...accept }),
  ];
  for (const { success, message } of refused) assert.ok(success === 0 && message);
  assert.equal((await read(69)).cancelled_by_name, 'Pooja Mehta');
  const edit = { updateId: 60, company: 'New agency' };
  assert.equal((await custodian('eptw/custodian/edit', edit)).success, 1);
  assert.deepEqual([(await read(60)).status, (await read(60)).agency_name], [6, 'New agency']);
});

test('the lock-out of a permit: whether there is an isolator, answers and their remarks, both signatures', async () => {
  await custodian('eptw/assign/save', { id: 64, ...assignment });
  await issuer('eptw/isolator_required', { eptwId: 64, isolator: '4', isolator_id: '' });
  assert.deepEqual([(await read(64)).isolator_id, (await read(64)).isolator_name], [0, null]);

  const row = { eptwId: 68, question_for: 3, type: 'loto', question_ref_id: 2, is_loto_required: '1' };
  await isolator('eptw/loto_sequence/response/save', { ...row, selected_options: 'Yes' });
  await isolator('eptw/loto_sequence/response/save', {
    ...row,
    remarks: 'Told everybody',
    is_loto_required: '0',
  });
  const asked = { eptwId: '68', submitById: '303', question_for: '3' };
  const { data, loto_required } = await isolator('eptw/issuer/default/answer', asked);
  assert.deepEqual([data.length, loto_required], [1, 1]);
  assert.deepEqual([data[0].selected_options, data[0].remarks], ['Yes', 'Told everybody']);

  const signature = (permit_user_type: string, files: string[]) =>
    upload(app, 'users/isolator/signature/image', { eptwId: 68, permit_user_type }, files);
  await signature('3', ['a.png']);
  await signature('3', []);
  const { isolator_sign, isolator_energy_sign } = await read(68);
  assert.ok(isolator_sign && isolator_energy_sign === null);
});

test('nobody takes the steps of others', async () => {
  const stranger = await sign('assignee');
  const answer = { question_ref_id: 30122, input_answer: 'Fine' };
  const steps: [Endpoint, Fields][] = [
    ['eptw/assign/save', { id: 62, ...assignment }],
    ['eptw/custodian/edit', { updateId: 62 }],
    ['eptw/custodian/update', { updateId: 62 }],
    ['eptw/issuer/rescue', { eptwId: 70, is_rescue_required: 0 }],
    ['eptw/isolator_required', { eptwId: 70, isolator: '4' }],
    ['eptw/issuer/comment/update', { eptwId: 70, issuer_comment: 'Fine' }],
    ...[1, 2, 3, 4].flatMap((question_for): [Endpoint, Fields][] => [
      ['eptw/checklist/response/save', { eptwId: 70, question_for, ...answer }],
      ['eptw/loto_sequence/response/save', { eptwId: 70, question_for, type: 'desc' }],
      ['eptw/issuer/resp/save', { eptwId: 70, question_for, signer_name: 'Nobody' }],
    ]),
    ['eptw/toolkit/response/save', { eptw_id: 70, type: 'Check' }],
    ['eptw/toolkit/checklist/save', { eptw_id: 70, toolkit_checklist_comment: '[]' }],
    ['eptw/initiator/review', { eptwId: 70, ...accept }],
    ['eptw/cancel', { eptwId: 70, cancel_description: 'Rain' }],
    ['eptw/close', { eptwId: 70, closeDescription: 'Checked' }],
  ];
  const before = [await read(62), await read(70)];
  for (const [path, record] of steps) assert.equal((await stranger(path, record)).success, 0, path);
  assert.deepEqual([await read(62), await read(70)], before);
});

test('a permit that one custodian has edited or assigned takes nothing from another', async () => {
  const other = await sign('superadmin2');
  assert.equal((await other('eptw/custodian/update', { updateId: 63, company: 'Rope & Co' })).success, 1);
  await custodian('eptw/custodian/edit', { updateId: 63, company: 'Sky Works' });
  for (const id of [63, 71]) {
    const steps: [Endpoint, Fields][] = [
      ['eptw/assign/save', { id, ...assignment }],
      ['eptw/custodian/update', { updateId: id, company: 'Rope & Co' }],
      ['eptw/custodian/edit', { updateId: id, company: 'Rope & Co' }],
      ['eptw/cancel', { eptwId: id, cancel_description: 'Rain' }],
    ];
    const before = await read(id);
    for (const [path, record] of steps) {
      assert.equal((await other(path, record)).message, 'Somebody else has this permit by now.', path);
    }
    assert.deepEqual(await read(id), before);
    for (const [path, record] of steps) assert.equal((await custodian(path, record)).success, 1, path);
  }
  assert.equal((await other('eptw/cancel', { eptwId: 63, cancel_description: 'Rain' })).success, 0);
});

test('an assignment that is sent again changes nothing that was done since', async () => {
  const record = { id: 66, ...assignment, status: 1, date_time: '2024-03-07 09:05', signer_name: 'Nikhil' };
  await custodian('eptw/assign/save', record);
  await issuer('eptw/issuer/resp/save', { eptwId: 66, question_for: 1, issuer_comment: 'Safe' });
  const issued = await read(66);
  assert.equal((await custodian('eptw/assign/save', record)).data, 66);
  assert.deepEqual(await read(66), issued);
  await issuer('eptw/cancel', { eptwId: 66, cancel_description: 'Rain' });
  assert.equal((await custodian('eptw/assign/save', record)).success, 1);
  assert.equal((await custodian('eptw/assign/save', { ...record, signer_name: 'N. Jain' })).success, 0);
  const { status, custodian_signer_name } = await read(66);
  assert.deepEqual([status, custodian_signer_name], [0, 'Nikhil']);
});

test('a place that is sent again is one place', async () => {
  const location = { campus_id: 311, cse_location_name: 'Coal chute', latitude: 1, longitude: 2 };
  const first = await custodian('eptw/custodian/location/save', location);
  const again = await custodian('eptw/custodian/location/save', { ...location, latitude: 1.1 });
  assert.deepEqual([first.status, again.data], [200, first.data]);
  const space = { location_id: first.data, cse_name: 'Hopper', cse_no: '7' };
  const { data } = await custodian('eptw/custodian/cse/save', space);
  assert.equal((await custodian('eptw/custodian/cse/save', { ...space, cse_no: '8' })).data, data);
  const listed = await custodian('eptw/cse/list', { page: 0, whereData: [clause('eptw_cse', 'id', data)] });
  assert.equal(listed.data[0].cse_no, '7,8');
});
