/*
 * Runs the incident report requests, from the first save to the dashboard charts, against one app
 * that starts on a temporary data folder. Three people are signed in once, and the tests send
 * their requests through the functions that `signedIn` gives. The app's data is shared as well, so
 * a report saved in one test is still there in the next. A test that needs a new report therefore
 * gives it an `incident_report_id` of its own: a known one would only bring back the older report.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { clause } from '../src/app/core/wire/list-query';
import { createApp } from './app';
import { signedIn, temporaryFolder, upload } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

/**
 * The reporter in these tests, whom the server knows as employee 301.
 */
const user = await signedIn(app, 'user@cedar.example');
const plantadmin = await signedIn(app, 'plantadmin@cedar.example');
const orgadmin = await signedIn(app, 'orgadmin@cedar.example');

/**
 * A form as a request carries it. Its times have no zone and are plant time: 00:30 on 5 March is
 * stored as 19:00 UTC on 4 March. An id may be text or a number, as `plant_ref_id` and
 * `department_ref_id` show.
 */
const record = {
  incident_report_id: 'AIR-ABCDtest',
  incident_date_time: '2024-03-05 00:30:00',
  reported_by_date_time: '2024-03-05 01:00:00',
  reported_to_date_time: '2024-03-05 01:05:00',
  plant_ref_id: '31',
  incident_type: 3,
  department_ref_id: 311,
  department_head_id: 303,
  unit_head_id: 305,
  shift_incharge_id: 307,
  fire_type: 'Major',
  injured_person: '0',
  immediate_corrective: [{ immediate_corrective: 'Area barricaded' }],
  injured_response: [],
};

/**
 * Goes through the list, so it sees just what a row tells; without a match it gives undefined.
 */
const row = async (id: unknown) =>
  (await user('incidentReport/list', { page: 1, whereData: [clause('incident_report', 'id', id)] })).data[0];
const details = async (id: unknown) => (await user('incidentReport/details', { id })).data[0];

test('a report that is sent again is one report, its heads hear of it once, and its pictures follow', async () => {
  const first = await user('incidentReport/save', record);
  const again = await user('incidentReport/save', record);
  assert.equal(again.data, first.data);
  // Pictures come in a request of their own, which needs the id that the save answered with.
  await upload(app, 'users/incidentReport/image', { ir_ref_id: first.data, filetype: '1' }, [
    'a.jpg',
    'b.pdf',
  ]);

  const { incident_date_time, inc_type_name, department_name, status, reported_by_id } = await row(
    first.data,
  );
  assert.deepEqual(
    [incident_date_time, inc_type_name, department_name, status, reported_by_id],
    ['2024-03-04T19:00:00.000Z', 'Fire', 'Operations', 1, 301],
  );
  const { images } = await details(first.data);
  // The second address must lead to the second file, so the order of the upload has to be kept.
  assert.equal((await app.inject({ url: new URL(images[1]).pathname })).body, 'b.pdf');
  for (const who of ['areahead', 'plantadmin', 'superadmin2']) {
    const me = await signedIn(app, `${who}@cedar.example`);
    const notices: { ir_id: number }[] = (await me('notification/list')).data;
    // Other notices of the same person are left out by `ir_id`. A count of 2 would mean that the
    // repeated save told the heads again.
    assert.equal(notices.filter(({ ir_id }) => ir_id === first.data).length, 1, who);
  }
});

test('a change replaces what the form said and nothing else; only reporter and unit head may make it', async () => {
  const { data: all } = await user('incidentReport/list', { page: 0 });
  const investigated = all.find((one: { status: number }) => one.status === 6);
  const before = await details(investigated.id);
  const { fire_type, ...withoutFire } = record;
  // The change still carries the `incident_report_id` of the report from the first test. The row
  // read below shows that the investigated report keeps its own.
  const change = { ...withoutFire, incident_type: 2, updateId: String(investigated.id) };
  assert.equal((await plantadmin('incidentReport/save', change)).data, investigated.id);

  const after = await details(investigated.id);
  // The form is replaced whole, so a field that the change leaves out must be gone, not keep its
  // old value. The value taken out above serves as the message.
  assert.equal('fire_type' in after, false, fire_type);
  assert.deepEqual([after.status, after.signatures, after.images], [6, before.signatures, before.images]);
  const { incident_report_id, reported_by_id } = await row(investigated.id);
  // The change came from somebody else, yet the reporter is still 301.
  assert.deepEqual([incident_report_id, reported_by_id], [investigated.incident_report_id, 301]);

  const closed = all.find((one: { status: number }) => one.status === 7);
  assert.equal((await orgadmin('incidentReport/save', change)).success, 0);
  assert.equal((await user('incidentReport/save', { ...change, updateId: closed.id })).success, 0);
});

test('the details tell all that the form said, whatever its fields, and nothing that is not for it to say', async () => {
  // The server has no rule for `wind`, which must get through all the same. `seen_date_time` is
  // converted for the ending of its name alone: 02:00 becomes 20:30 UTC on the day before.
  const asked = { wind: 'North', seen_date_time: '2024-03-05 02:00:00' };
  const forged = { id: 1, status: 7, reported_by_id: 305, org_ref_id: 1, signatures: [{ name: 'Nobody' }] };
  const { data: id } = await user('incidentReport/save', {
    ...record,
    ...asked,
    ...forged,
    incident_report_id: 'AIR-ABCDnews',
  });
  const told = { wind: 'North', seen_date_time: '2024-03-04T20:30:00.000Z', fire_type: 'Major' };
  const [response] = (await user('incidentReport/response/details', { ir_ref_id: id })).data;
  // The comparison is strict, so one forged field slipping through would fail it. Here the
  // corrective actions are JSON text, while the details below give them as a list.
  assert.deepEqual(response, {
    ...told,
    immediate_corrective: JSON.stringify(record.immediate_corrective),
    injured_response: [],
  });
  assert.deepEqual(await details(id), {
    ...told,
    id,
    status: 1,
    images: [],
    immediate_corrective: record.immediate_corrective,
    injured_response: [],
  });
  const { status, reported_by_id, org_ref_id, wind } = await row(id);
  assert.deepEqual([status, reported_by_id, org_ref_id, wind], [1, 301, 3, undefined]);
});

test('a text in place of a list is refused, so that it breaks no chart', async () => {
  // A text, an object, a list of texts and a list holding null: a list passes only if its entries
  // are records.
  for (const injured_response of ['Nobody', {}, ['Tara Bedi'], [null]]) {
    const answer = await user('incidentReport/save', {
      ...record,
      incident_report_id: 'AIR-ABCDtext',
      injured_response,
    });
    assert.equal(answer.success, 0, JSON.stringify(injured_response));
  }
});

test('a typed entry joins its list once, for its plant, and a typed location has no area', async () => {
  const save = (other_section: string, plant_ref_id: number) =>
    user('incidentReport/others/section/save', { org_ref_id: 3, plant_ref_id, other_section });
  const { data: id } = await save(' Ash Handling ', 31);
  // Other capitals and outer blanks make no new entry, but another plant does.
  assert.equal((await save('ASH HANDLING', 31)).data, id);
  assert.notEqual((await save('Ash Handling', 32)).data, id);
  const sections = await user('incidentReport/section/list', {
    whereData: [clause('ir_section', 'org_ref_id', 3), clause('ir_section', 'plant_ref_id', '31')],
  });
  // The entry for plant 32 was added later; it would be last here if the plant clause were
  // ignored.
  assert.deepEqual(sections.data.at(-1), { id, section: 'Ash Handling' });

  const typed = await user('incidentReport/others-location/save', {
    plant_ref_id: 32,
    other_location: 'Pier',
  });
  const places = await user('incident/location/list', { plant_id: '32', whereData: [] });
  assert.deepEqual(places.data.at(-1).id, typed.data);
  assert.ok(places.data.every((place: { plant_ref_id: number }) => place.plant_ref_id === 32));
});

test('the dashboard counts the reports of a plant, their injured persons and their corrective actions', async () => {
  const ask = async (chart: string, plant_ref_id: number) => {
    const path = `incidentReport/dashboard/${chart}` as Endpoint;
    const { data, count } = await orgadmin(path, { org_ref_id: 3, plant_ref_id });
    // Charts with names answer with two parallel lists, which become one object: 'Near Miss' and 1
    // give { 'Near Miss': 1 }. Charts without names give their bare counts.
    return data ? Object.fromEntries(data.map((name: string, i: number) => [name, count[i]])) : count;
  };
  assert.deepEqual(await ask('incidentType', 32), { 'Near Miss': 1 });
  assert.deepEqual(await ask('department', 32), { Operations: 1 });
  // An empty list of names is still a list, so this is an empty object and not an empty count.
  assert.deepEqual(await ask('bodyParts', 32), {});
  assert.deepEqual(await ask('personInvolved', 32), [0, 0, 0]);
  assert.deepEqual(await ask('accident-severity', 31), [0, 1, 0]);
  assert.deepEqual(await ask('corrective', 31), [2, 2, 4]);
  const { Ankles, Face } = await ask('bodyParts', 31);
  assert.deepEqual([Ankles, Face], [1, 2]);
});
