import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { createApp } from './app';
import type { Fields } from './call';
import { signedIn, temporaryFolder, upload, where } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

const report = (generation: number, more: Fields = {}): Fields => ({
  incident_id: `INC-${Math.random()}`,
  observation_type: generation,
  what_happned: 'Unsafe Act',
  severity: 'High',
  date_time: '2024-03-5 0:30:00',
  incident_description: 'Ladder <5 m from the line',
  type: 'others',
  plant_ref_id: `${generation}1`,
  area_ref_id: `${generation}11`,
  incident_category_ref_id: generation * 10 + 1,
  lat: 22.3,
  lang: 82.6,
  ...more,
});

test('generation 3 goes from the report to the closure, with its pictures, and everybody hears of it', async () => {
  const [user, head, assignee] = await Promise.all(
    ['user', 'areahead', 'assignee'].map((who) => signedIn(app, `${who}@cedar.example`)),
  );
  const bell = async () => (await assignee('notification/countlist')).data[0].count;
  const before = await bell();

  const { data: id } = await user('observation3/save', report(3, { location_ref_id: '3111' }));
  const view = async () => (await user('observation3/view/details', { incId: String(id) })).data[0];
  assert.deepEqual((await user('observation3/assignedId', { inc_ref_id: id })).data, []);
  await head('observation3/assign', { dept: 3111, inc_ref_id: id, assign_id: '302' });
  await head('observation3/recommendation', { incidentId: id, recommend: 'Use the lift' });
  assert.equal((await view()).status, 'open');
  assert.equal((await user('observation3/assignedId', { inc_ref_id: id })).data[0].assigned3_by, 303);

  const texts = { imc_action: 'Stopped', underlying_cause: 'Hurry', root_cause: 'No plan' };
  const { insertid } = await assignee('observation3/progress', { id, ...texts, is_update: 0 });
  await upload(app, 'users/observation3-progress-image', { id: insertid, filetype: 1, previous_image: '' }, [
    'p.jpg',
  ]);
  await assignee('observation3/review', {
    incidentId: id,
    short_desc: 'Done',
    review_lat: 1,
    review_long: 2,
  });
  await assignee('observation3/progress', { id, ...texts, root_cause: 'No time', is_update: 1 });
  assert.equal((await view()).status, 'review');
  await head('observation3/close', { id, ...texts, action_points: '', close_lat: 1, close_lang: 2 });
  await upload(app, 'users/observation3-close-image', { id, file_type: 1, type: 'user' }, ['c.png']);

  // Somebody's screen still shows the observation as open.
  assert.equal((await assignee('observation3/progress', { id, is_update: 0 })).success, 0);

  const closed = await view();
  assert.equal(closed.status, 'close');
  assert.equal(closed.areaHead_recommendation, 'Use the lift');
  assert.equal(closed.location_name, 'North side');
  assert.deepEqual(
    [closed.open_lat_long, closed.in_progress_lat_long, closed.review_lat_long],
    ['22.3,82.6', '', '1,2'],
  );
  assert.match(closed.images_by_org_a, /^http.+\.jpg$/);
  assert.match(closed.images_by_plant_a, /^http.+\.png$/);
  assert.ok(
    closed.org_a_date_time <= closed.plant_a_date_time && closed.plant_a_date_time <= closed.closed_at,
  );
  assert.equal((await bell()) - before, 2, 'told of the assignment and the closure, not of their own steps');
});

test('generations 1 and 2.0 share paths and differ in what a step stores', async () => {
  const safety = await signedIn(app, 'safety@birch.example');
  const admin = await signedIn(app, 'superadmin@aster.example');
  const texts = { imc_action: 'Stopped', underlying_cause: 'Hurry', root_cause: 'No plan' };

  const { data: second } = await safety('incident/save', report(2));
  await safety('incident/observation2response', { dept: 2112, inc_ref_id: second, empId: 202 });
  await safety('incident/progress', {
    id: second,
    ...texts,
    action_points: 'true~Check~202',
    assigned_to: 'X',
  });
  await safety('incident/observationreview', {
    incidentId: second,
    IncObj: { short_desc: 'Done', imc_action: '' },
  });
  await safety('incident/close', { id: second, ...texts, action_points: '', so_close_comment: 'Thanks' });
  const { soName, data: two } = await safety('incident/view2/details', { incId: second });
  assert.deepEqual(
    [soName, two[0].imc_action, two[0].short_desc, two[0].action_points, two[0].assigned_to],
    ['Farah Ali', 'Stopped', 'Done', 'true~Check~202', ''],
  );

  const { data: first } = await admin('incident/save', report(1, { observation_type: undefined }));
  await admin('incident/progress', {
    id: first,
    ...texts,
    action_points: 'false~Check~105',
    assigned_to: 'X',
  });
  const one = (await admin('incident/view2/details', { incId: first })).data[0];
  assert.deepEqual([one.by_plant_admin, one.by_org_admin, one.assigned_to], [106, 106, 'X']);
  assert.ok(one.plant_a_date_time && !one.org_a_date_time);
  const pointHolder = await signedIn(app, 'plantadmin@aster.example');
  assert.match((await pointHolder('notification/list')).data[0].title, /action point/);
});

test('a report sent again is one observation, an edit keeps what was done', async () => {
  const head = await signedIn(app, 'areahead@cedar.example');
  const record = report(3);
  const { data: id } = await head('observation3/save', record);
  assert.equal((await head('observation3/save', { ...record, severity: 'Low' })).data, id);
  assert.equal((await head('observation3/view/details', { incId: id })).data[0].severity, 'Low');

  await head('observation3/assign', { inc_ref_id: id, assign_id: 302 });
  await upload(app, 'users/incident-issue-image', { id, filetype: '1' }, ['one.jpg']);
  const edit = {
    ...record,
    updateId: id,
    type: 1,
    incident_description: 1,
    date_time: '2024-03-04T19:00:00.000Z',
  };
  assert.equal((await head('observation3/save', edit)).data, id);
  await upload(app, 'users/incident-issue-image', { id, filetype: '1' }, ['two.jpg']);
  const row = (await head('observation3/list', { page: 1, limit: 1, whereData: [where('plant_ref_id', 31)] }))
    .data[0];
  assert.deepEqual([row.id, row.assigned3_to, row.emp_name], [id, 302, 'Asha Mathew']);
  assert.equal(row.description, 'Working at height without a harness');
  assert.equal((await head('incident/images', { incId: id })).data.length, 2);
});

test("times are read on the plant's clock", async () => {
  const me = await signedIn(app, 'user@cedar.example');
  const cases = [
    ['2024-03-5 0:30:00', '2024-03-04T19:00:00.000Z'],
    ['2024-12-31 23:05:00', '2024-12-31T17:35:00.000Z'],
    ['2024-03-05T09:00:00Z', '2024-03-05T09:00:00.000Z'],
  ];
  for (const [date_time, stored] of cases) {
    const { data: incId } = await me('observation3/save', report(3, { date_time }));
    assert.equal((await me('observation3/view/details', { incId })).data[0].date_time, stored);
  }
  assert.equal((await me('observation3/save', report(3, { date_time: 'yesterday' }))).success, 0);
});

test('a list holds its own generation and organisation, newest first, by the page', async () => {
  const me = await signedIn(app, 'orgadmin@birch.example');
  const query = { page: 1, limit: 0, whereData: [where('plant_ref_id', 21), where('severity', 'High')] };
  const { data, pages } = await me('incident/observation2list', query);
  assert.deepEqual([data.length, pages], [50, 2]);
  assert.ok(data[0].id > data[49].id);

  const group = [
    where('plant_ref_id', 21),
    where('status', 'open', 'AND', '('),
    where('status', 'in progress', 'OR', ')'),
  ];
  const open = await me('incident/observation2list', { page: 0, whereData: group });
  assert.deepEqual(
    new Set(open.data.map((row: { status: string }) => row.status)),
    new Set(['open', 'in progress']),
  );
  assert.equal(
    (await me('observation3/list', { page: 0, whereData: [where('plant_ref_id', 31)] })).data.length,
    0,
  );
  assert.equal((await me('observation3/view/details', { incId: 3001 })).success, 0);
});

test('typed names make one row each', async () => {
  const me = await signedIn(app, 'user@aster.example');
  const typed = { category_name: 'Dust', area_name: '', plant_ref_id: 11 };
  const { categoryId, areaId } = await me('incident/cat/save-others', typed);
  assert.equal(areaId, 0);
  assert.equal(
    (await me('incident/cat/save-others', { ...typed, category_name: ' DUST ' })).data,
    categoryId,
  );
  const { cat } = await me('org/org-categories', { orgId: 1, plant_ref_id: 11 });
  assert.equal(cat.filter((row: { id: number }) => row.id === categoryId).length, 1);
});

test('a refused record changes nothing', async () => {
  const me = await signedIn(app, 'user@cedar.example');
  const all = () => me('observation3/list', { page: 0, whereData: [] }).then((answer) => answer.data.length);
  const before = await all();
  const refused: [Endpoint, Fields][] = [
    ['observation3/save', report(3, { area_ref_id: 111 })],
    ['observation3/save', report(3, { incident_category_ref_id: null })],
    ['observation3/save', [] as unknown as Fields],
    ['observation3/close', { id: 1001 }],
  ];
  for (const [path, record] of refused) assert.notEqual((await me(path, record)).success, 1);
  assert.equal(await all(), before);
});
