import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { storedJson } from '../src/app/core/stored';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { clause } from '../src/app/core/wire/list-query';
import { createApp } from './app';
import { signedIn, temporaryFolder, upload } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

type Ask = Awaited<ReturnType<typeof signedIn>>;

const user = await signedIn(app, 'user@cedar.example');
const plantadmin = await signedIn(app, 'plantadmin@cedar.example');

/** The permit as it stands, with its initiator's and its custodian's version. */
const read = async (me: Ask, id: unknown) => {
  const { data, oldData, newData } = await me('eptw/list', {
    page: 0,
    whereData: [clause('eptw_permit', 'id', String(id))],
  });
  return [data[0], oldData[0], newData[0]];
};

const record = {
  permit_no: 'EPTW-test1',
  permit_type: 2,
  campus_id: 311,
  location_id: 3111,
  company: 'Rope & Co',
};

test('a permit that is sent again because its answer got lost is one permit, of whoever sends it', async () => {
  const first = await user('eptw/save', { ...record, initiator_id: '302' });
  const again = await user('eptw/save', { ...record, initiator_id: '302' });
  assert.equal(again.data, first.data);
  const [permit] = await read(user, first.data);
  assert.deepEqual(
    [permit.initiator_id, permit.initiator_name, permit.agency_name, permit.status, permit.isolator_id],
    [301, 'Kiran Thomas', 'Rope & Co', null, null],
  );
  const notices = (await plantadmin('notification/list')).data;
  assert.equal(notices[0].eptw_id, first.data);
});

test('texts within the details come back as they were typed', async () => {
  const response = { description: 'First this,\nthen\t"that" in C:\\new' };
  const { data } = await user('eptw/save', { ...record, permit_no: 'EPTW-test2', response });
  const { permit_response } = (await read(user, data))[0];
  assert.ok(permit_response.includes('\n'));
  assert.deepEqual(storedJson(permit_response), response);
});

test('the initiator may change a permit until a stage has acted on it, others may not', async () => {
  const change = (me: Ask, updateId: number) => me('eptw/save', { ...record, updateId, company: 'New' });
  assert.equal((await change(user, 61)).success, 1);
  for (const refused of [await change(plantadmin, 61), await change(user, 67)]) {
    assert.equal(refused.success, 0);
    assert.ok(refused.message);
  }
  assert.equal((await read(user, 67))[0].agency_name === 'New', false);
});

test("a custodian's edit replaces documents in the custodian's own version, and uploads go to whose they are", async () => {
  const sections = (version: { permit_docs: string }) =>
    Object.fromEntries(
      JSON.parse(version.permit_docs).map(({ sl_no, doc }: { sl_no: string; doc: string[] }) => [sl_no, doc]),
    );
  const [permit, raised, none] = await read(plantadmin, 65);
  assert.equal(none, undefined);
  const docs = JSON.parse(permit.permit_docs);
  const [kept] = docs[0].doc.splice(1);
  docs[0].doc = [kept];
  const edited = await plantadmin('eptw/custodian/edit', {
    updateId: '65',
    permit_docs: JSON.stringify(docs),
  });
  const texts = { eptwId: edited.data, sl_no: '1', doc_name: 'ESIC', is_custodian_update: 'true' };
  await upload(app, 'users/eptw/upload/compensation_docs', texts, ['new.pdf']);

  const [now, asRaised, asEdited] = await read(plantadmin, 65);
  assert.equal(asRaised.permit_docs, raised.permit_docs);
  assert.equal(now.permit_docs, asEdited.permit_docs);
  assert.equal(sections(now)['1'].length, 2);
  assert.equal(sections(now)['1'][0], kept);
  assert.equal((await app.inject({ url: new URL(sections(now)['1'][1]).pathname })).body, 'new.pdf');
  assert.equal(now.custodian_update_initiator, 305);
});

test('the list tells its pages newest first, each row beside the version of its initiator', async () => {
  const query = {
    limit: 50,
    whereData: [clause('eptw_permit', 'org_ref_id', 3), clause('eptw_permit', 'plant_ref_id', 31)],
  };
  const { data, oldData, pages } = await user('eptw/list', { ...query, page: 2 });
  assert.equal(pages, 2);
  assert.equal(data.at(-1).id, 1);
  assert.deepEqual(
    data.map((row: { id: number }) => row.id),
    oldData.map((row: { id: number }) => row.id),
  );
  const found = await user('eptw/list', { ...query, page: 1, searchText: 'KorbaStation/Confined' });
  assert.ok(found.data.length && found.data.every((row: { permit_type: number }) => row.permit_type === 3));
});

test('a data folder from before a feature keeps its people and gets their parts, the new ones and the flag', async () => {
  const dataDir = temporaryFolder();
  await (await createApp({ dataDir })).close();
  const file = join(dataDir, 'data.json');
  const data = JSON.parse(readFileSync(file, 'utf8'));
  delete data.permits;
  delete data.incidentReports;
  data.employees = data.employees.filter((row: { id: number }) => row.id !== 351);
  for (const person of data.employees) delete person.eptw_type;
  for (const { features } of data.organisations) delete features.eptw_permit_selected;
  data.employees.find((row: { id: number }) => row.id === 305).emp_name = 'Renamed';
  writeFileSync(file, JSON.stringify(data));

  const later = await createApp({ dataDir });
  const me = await signedIn(later, 'plantadmin@cedar.example');
  assert.deepEqual((await me('eptw/eptw_type')).data, [{ eptw_type: 1 }]);
  assert.equal((await me('emp/user-details')).data[0].emp_name, 'Renamed');
  assert.equal((await me('org/limit/details')).data[0].eptw_permit_selected, 1);
  assert.ok((await me('eptw/list', { page: 0 })).data.length);
  assert.ok((await me('incidentReport/list', { page: 0 })).data.length);
  assert.equal((await me('emp/user-details', { user_id: 351 })).data[0].head_type, 3);
  await later.close();
});

test('the dashboard counts the permits of a plant where they stand, and the days on which they moved', async () => {
  const ask = async (path: Endpoint, plant_ref_id: number) =>
    (await signedIn(app, 'orgadmin@cedar.example'))(path, { org_ref_id: 3, plant_ref_id });
  const { success, message, ...counts } = await ask('eptw/dashboard/count', 32);
  assert.deepEqual([success, message], [1, '']);
  assert.deepEqual(
    Object.entries(counts).filter(([, count]) => count),
    [
      ['create', 1],
      ['issuer_approval', 1],
      ['closed', 1],
    ],
  );
  assert.deepEqual((await ask('eptw/dashboard/permitType', 32)).data, [1, 1, 0, 0, 1]);
  const { date, activity } = await ask('eptw/dashboard/activity', 31);
  assert.equal(date.length, 10);
  assert.deepEqual(
    activity.map((days: number[]) => days.length),
    Array(8).fill(10),
  );
});
