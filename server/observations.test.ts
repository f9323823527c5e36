/*
 * Takes observations of all three generations through their steps over the server's endpoints and
 * checks what is stored, who may do what and who is told. One app on a temporary folder serves all
 * the tests in turn, so a later test meets the records of earlier ones. Signing somebody in gives
 * a function that sends a record to a path as that person. report() makes a valid report,
 * requestsOf() the records of the later steps, and roads the table of stages from which one test
 * per entry is made.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { createApp } from './app';
import type { Fields } from './call';
import { organisations, personId, type Who } from './seed/organisations';
import { signedIn, temporaryFolder, upload, where } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

/**
 * The numbers are built from the generation: 3 gives plant 31, area 311 and category 31. The
 * random incident_id makes each call a new observation, since a second save with the same one
 * counts as the same report. `more` is spread last, so it overrides what stands above it.
 */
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
  // Notices may be there already, so only the difference to the first count is checked.
  const bell = async () => (await assignee('notification/countlist')).data[0].count;
  const before = await bell();

  const { data: id } = await user('observation3/save', report(3, { location_ref_id: '3111' }));
  // The id goes as text here and as a number in the steps; both have to find the row.
  const view = async () => (await user('observation3/view/details', { incId: String(id) })).data[0];
  assert.deepEqual((await user('observation3/assignedId', { inc_ref_id: id })).data, []);
  await head('observation3/assign', { dept: 3111, inc_ref_id: id, assign_id: '302' });
  await head('observation3/recommendation', { incidentId: id, recommend: 'Use the lift' });
  // Assigning and recommending leave the status as it is; only with the assignee's answer does the
  // way to the review open.
  assert.equal((await view()).status, 'open');
  assert.equal((await user('observation3/assignedId', { inc_ref_id: id })).data[0].assigned3_by, 303);

  const texts = { imc_action: 'Stopped', underlying_cause: 'Hurry', root_cause: 'No plan' };
  // The answer gives back insertid, and the picture of this step is sent under it.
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
  // With is_update 1 the words change and the status stays: sent after the review, it must not
  // take the observation back a stage.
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
  // The progress records carried no position, so the middle one stays empty; the others are
  // latitude and longitude joined by a comma.
  assert.deepEqual(
    [closed.open_lat_long, closed.in_progress_lat_long, closed.review_lat_long],
    ['22.3,82.6', '', '1,2'],
  );
  // In generation 3 the picture of the answer is kept under org_a and that of the closure under
  // plant_a; the different extensions show that they were not swapped.
  assert.match(closed.images_by_org_a, /^http.+\.jpg$/);
  assert.match(closed.images_by_plant_a, /^http.+\.png$/);
  assert.ok(
    closed.org_a_date_time <= closed.plant_a_date_time && closed.plant_a_date_time <= closed.closed_at,
  );
  assert.equal((await bell()) - before, 2, 'told of the assignment and the closure, not of their own steps');
});

test('generations 1 and 2.0 share paths and differ in what a step stores', async () => {
  const [safety, assignee] = await Promise.all(
    ['safety', 'assignee'].map((who) => signedIn(app, `${who}@birch.example`)),
  );
  const admin = await signedIn(app, 'superadmin@aster.example');
  const texts = { imc_action: 'Stopped', underlying_cause: 'Hurry', root_cause: 'No plan' };

  const { data: second } = await safety('incident/save', report(2));
  await safety('incident/observation2response', { dept: 2112, inc_ref_id: second, empId: 202 });
  // Generation 2.0 does not keep assigned_to, so the X must not come back in the details;
  // generation 1 keeps it.
  const answer = { id: second, ...texts, action_points: 'true~Check~202', assigned_to: 'X' };
  await assignee('incident/progress', { ...answer, imc_action: 'Stop' });
  // The first answer got lost, and a word was changed before the next try.
  await assignee('incident/progress', answer);
  await assignee('incident/observationreview', {
    incidentId: second,
    IncObj: { short_desc: 'Done', imc_action: '' },
  });
  // The empty action_points must not wipe those of the answer: "true~Check~202" is still expected
  // afterwards.
  await safety('incident/close', { id: second, ...texts, action_points: '', so_close_comment: 'Thanks' });
  const { soName, data: two } = await safety('incident/view2/details', { incId: second });
  assert.deepEqual(
    [soName, two[0].imc_action, two[0].short_desc, two[0].action_points, two[0].assigned_to],
    ['Farah Ali', 'Stopped', 'Done', 'true~Check~202', ''],
  );

  // The undefined type leaves the generation unsaid, while plant 11, area 111 and category 11
  // still come from the 1.
  const { data: first } = await admin('incident/save', report(1, { observation_type: undefined }));
  await admin('incident/progress', {
    id: first,
    ...texts,
    action_points: 'false~Check~105',
    assigned_to: 'X',
  });
  const one = (await admin('incident/view2/details', { incId: first })).data[0];
  // The one admin, 106, is entered in both places, yet only plant_a_date_time is set by this step.
  assert.deepEqual([one.by_plant_admin, one.by_org_admin, one.assigned_to], [106, 106, 'X']);
  assert.ok(one.plant_a_date_time && !one.org_a_date_time);
  // The action point ends in 105, the person it is given to, who has to find a notice of it at the
  // top of the list.
  const pointHolder = await signedIn(app, 'plantadmin@aster.example');
  assert.match((await pointHolder('notification/list')).data[0].title, /action point/);
});

type Step = 'change' | 'assign' | 'recommend' | 'progress' | 'changeAnswer' | 'review' | 'close';

/** What the app sends for each step. */
function requestsOf(
  generation: number,
  id: number,
  words: string,
  to: Who = 'assignee',
): Record<Step, [Endpoint, Fields]> {
  // The same words go into all three fields, so reading one of them is enough to tell which step
  // wrote last.
  const answer = { id, imc_action: words, underlying_cause: words, root_cause: words };
  // report() draws a new incident_id here, so the edit has to be found by updateId.
  const change = report(generation, { updateId: id, incident_description: words });
  // Generations 1 and 2 share their paths and wrap the recommendation and the review in IncObj;
  // generation 3 sends them flat and names the assignee assign_id instead of empId.
  if (generation < 3) {
    return {
      change: ['incident/save', change],
      assign: ['incident/observation2response', { inc_ref_id: id, empId: personId(generation, to) }],
      recommend: ['incident/observationrecommendation', { incidentId: id, IncObj: { recommend: words } }],
      progress: ['incident/progress', answer],
      changeAnswer: ['incident/progress', { ...answer, is_update: 1 }],
      review: ['incident/observationreview', { incidentId: id, IncObj: { short_desc: words } }],
      close: ['incident/close', answer],
    };
  }
  return {
    change: ['observation3/save', change],
    assign: ['observation3/assign', { inc_ref_id: id, assign_id: personId(generation, to) }],
    recommend: ['observation3/recommendation', { incidentId: id, recommend: words }],
    progress: ['observation3/progress', { ...answer, is_update: 0 }],
    changeAnswer: ['observation3/progress', { ...answer, is_update: 1 }],
    review: ['observation3/review', { incidentId: id, short_desc: words }],
    close: ['observation3/close', answer],
  };
}

/** Who may do what, from stage to stage. The first of each leads on to the next, by the first who may. */
const roads: { generation: number; severity: string; stages: Partial<Record<Step, Who[]>>[] }[] = [
  {
    generation: 1,
    severity: 'High',
    stages: [{ progress: ['superadmin', 'superadmin2', 'orgadmin'] }, { close: ['superadmin'] }, {}],
  },
  {
    generation: 1,
    severity: 'Low',
    stages: [{ progress: ['plantadmin', 'areahead2'] }, { close: ['areahead2', 'plantadmin'] }, {}],
  },
  {
    generation: 2,
    severity: 'High',
    stages: [
      { assign: ['safety'], recommend: ['safety'], change: ['user', 'safety'] },
      { progress: ['assignee'], recommend: ['safety'] },
      { review: ['assignee'] },
      { close: ['safety'] },
      {},
    ],
  },
  {
    generation: 3,
    severity: 'High',
    stages: [
      { assign: ['areahead', 'areahead2'], recommend: ['areahead', 'areahead2'], change: ['user'] },
      { progress: ['assignee'], recommend: ['areahead'] },
      { review: ['assignee'], changeAnswer: ['assignee'] },
      { close: ['areahead'], changeAnswer: ['assignee'], review: ['assignee'] },
      {},
    ],
  },
];

for (const { generation, severity, stages } of roads) {
  test(`steps come from those whose they are, in their turn: ${severity}, generation ${generation}`, async () => {
    // Relies on the organisations standing in the order of the generations: generation 3 reads
    // index 2.
    const { domain } = organisations[generation - 1];
    const named = stages.flatMap((allowed) => Object.values(allowed).flat());
    const people = new Map<Who, Awaited<ReturnType<typeof signedIn>>>();
    // The four fixed people are tried even where a road does not name them, so that refusals are
    // tested too. The Set drops whoever is named twice.
    for (const who of new Set<Who>(['user', 'plantadmin', 'superadmin', 'safety', ...named])) {
      people.set(who, await signedIn(app, `${who}@${domain}`));
    }
    const { data: id } = await people.get('user')!(
      generation < 3 ? 'incident/save' : 'observation3/save',
      report(generation, { severity }),
    );
    let taken = '';
    // At each stage everybody tries every step, and only then is the leading step taken. In stage
    // 0 of generation 3 "assign" leads: areahead and areahead2 may do it and are passed over, the
    // other five must get 0. Both heads may recommend and get 1. Then areahead assigns, and in
    // stage 1 a recommendation by areahead2 is refused.
    for (const [stage, allowed] of stages.entries()) {
      // Keys come in the order in which they were written, so the order within a stage of roads
      // matters. The last stage is empty and gives undefined.
      const [lead] = Object.keys(allowed) as Step[];
      for (const step of Object.keys(requestsOf(generation, id, '')) as Step[]) {
        for (const [who, ask] of people) {
          // A step that a stage does not mention is open to nobody there.
          const may = !!allowed[step]?.includes(who);
          // Who has led here may still change a word of it.
          if ((may && step === lead) || `${step} by ${who}` === taken) continue;
          // The words differ with each try, so no request passes as a repeat of an earlier one;
          // they also serve as the message when the check fails.
          const words = `${step} by ${who} in stage ${stage}`;
          // These tries assign to the user, while the leading step below assigns to the assignee.
          // A refused assignment that took effect in a later stage would therefore show, as the
          // assignee could not go on.
          const { success } = await ask(...requestsOf(generation, id, words, 'user')[step]);
          assert.equal(success, Number(may), words);
        }
      }
      // Nothing leads on from the last stage; the tries above have shown that it is closed to
      // further steps.
      if (!lead) continue;
      const [who] = allowed[lead]!;
      // Kept for the next stage, where the same person sending the same step is not counted as a
      // refusal.
      taken = `${lead} by ${who}`;
      assert.equal((await people.get(who)!(...requestsOf(generation, id, taken)[lead])).success, 1, taken);
    }
  });
}

test('who sends a step again is let through, and changes nothing that was done since', async () => {
  const [user, head, assignee] = await Promise.all(
    ['user', 'areahead', 'assignee'].map((who) => signedIn(app, `${who}@cedar.example`)),
  );
  // Kept in a variable because another call of report() would draw another incident_id, and the
  // save would no longer be a repeat.
  const record = report(3);
  const { data: id } = await user('observation3/save', record);
  // The notification counts belong to the state: a repeat that told people a second time would
  // change them though the observation stayed the same.
  const stored = async () => [
    (await user('observation3/view/details', { incId: id })).data,
    ...(await Promise.all([user, head, assignee].map((ask) => ask('notification/countlist')))),
  ];
  const sent = [() => user('observation3/save', record)];
  // In the order in which the server accepts them; each step needs what the ones before it left
  // behind.
  const steps: [typeof user, Step][] = [
    [user, 'change'],
    [head, 'assign'],
    [head, 'recommend'],
    [assignee, 'progress'],
    [assignee, 'changeAnswer'],
    [assignee, 'review'],
    [head, 'close'],
  ];
  for (const [ask, step] of steps) {
    // Built once, outside send, so that a repeat is the very same record, down to the random
    // incident_id of the change.
    const request = requestsOf(3, id, `Words to ${step}`)[step];
    const send = () => ask(...request);
    assert.equal((await send()).success, 1, step);
    // Added before the repeats start, so the newest step is repeated as well. After the closure
    // all eight requests go out again, from the first save to the close.
    sent.push(send);
    const before = await stored();
    for (const again of sent) assert.equal((await again()).success, 1, `again after ${step}`);
    assert.deepEqual(await stored(), before, `sent again after ${step}`);
  }
  const [[closed]] = await stored();
  // The answer, its change and the closure all write imc_action. The words of the closure must
  // stand, although the older ones were sent again after them.
  assert.deepEqual([closed.description, closed.imc_action], ['Words to change', 'Words to close']);
});

test('a report sent again is one observation, an edit keeps what was done', async () => {
  const [user, head, otherHead] = await Promise.all(
    ['user', 'areahead', 'areahead2'].map((who) => signedIn(app, `${who}@cedar.example`)),
  );
  // Area 312 has areahead for a head but not areahead2; in the usual 311 both may assign.
  const record = report(3, { area_ref_id: 312 });
  const { data: id } = await user('observation3/save', record);
  // The same incident_id with another severity gives the same id back and still takes the change,
  // as long as nobody has acted on the report.
  assert.equal((await user('observation3/save', { ...record, severity: 'Low' })).data, id);
  assert.equal((await user('observation3/view/details', { incId: id })).data[0].severity, 'Low');

  await upload(app, 'users/incident-issue-image', { id, filetype: '1' }, ['one.jpg']);
  // Spreading the record brings the severity back to High. Type 1 with description 1 picks an
  // offered text instead of a free one, and the date is the same moment as in the record, written
  // in UTC.
  const edit = {
    ...record,
    updateId: id,
    type: 1,
    incident_description: 1,
    date_time: '2024-03-04T19:00:00.000Z',
  };
  assert.equal((await user('observation3/save', edit)).data, id);
  await upload(app, 'users/incident-issue-image', { id, filetype: '1' }, ['two.jpg']);
  const assignment = { inc_ref_id: id, assign_id: 302 };
  assert.equal((await otherHead('observation3/assign', assignment)).success, 0, 'the head of another area');
  await head('observation3/assign', assignment);
  // Once somebody is assigned, a differing report is turned away, so Medium must not appear in the
  // row below.
  const late = await user('observation3/save', { ...record, severity: 'Medium' });
  assert.match(late.message, /moved on meanwhile/);
  // The newest comes first, so a page of one row holds the observation made by this test.
  const row = (await head('observation3/list', { page: 1, limit: 1, whereData: [where('plant_ref_id', 31)] }))
    .data[0];
  assert.deepEqual([row.id, row.assigned3_to, row.emp_name], [id, 302, 'Asha Mathew']);
  assert.deepEqual([row.severity, row.description], ['High', 'Working at height without a harness']);
  // The picture sent before the edit is still there beside the one sent after it.
  assert.equal((await head('incident/images', { incId: id })).data.length, 2);
});

test("times are read on the plant's clock", async () => {
  const me = await signedIn(app, 'user@cedar.example');
  // The plant's clock is 5:30 ahead of UTC: 0:30 on 5 March becomes 19:00 on the 4th, and 23:05
  // becomes 17:35. One-digit days and hours are read too. A time that ends in Z is a moment
  // already and stays.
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
  // A limit of 0 still gives pages of 50, and the second page shows that more rows match than fit
  // on one.
  assert.deepEqual([data.length, pages], [50, 2]);
  assert.ok(data[0].id > data[49].id);

  // Reads as plant 21 AND (open OR in progress); the brackets travel with the first and the last
  // condition of the group.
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
  // Details look only among the rows of the caller's organisation, so an id from elsewhere fails
  // instead of being shown.
  assert.equal((await me('observation3/view/details', { incId: 3001 })).success, 0);
});

test('typed names make one row each', async () => {
  const me = await signedIn(app, 'user@aster.example');
  const typed = { category_name: 'Dust', area_name: '', plant_ref_id: 11 };
  const { categoryId, areaId } = await me('incident/cat/save-others', typed);
  // No area was typed, so none is made and its id is 0.
  assert.equal(areaId, 0);
  // Spaces around the name and its case do not count, so " DUST " finds the row of "Dust".
  assert.equal(
    (await me('incident/cat/save-others', { ...typed, category_name: ' DUST ' })).data,
    categoryId,
  );
  const { cat } = await me('org/org-categories', { orgId: 1, plant_ref_id: 11 });
  assert.equal(cat.filter((row: { id: number }) => row.id === categoryId).length, 1);
});

test('a refused record changes nothing', async () => {
  const me = await signedIn(app, 'user@cedar.example');
  // The empty whereData matters: without it the list would hold the caller's own plant alone.
  const all = () => me('observation3/list', { page: 0, whereData: [] }).then((answer) => answer.data.length);
  const before = await all();
  // An area that belongs to generation 1, a missing category, a list in place of a record, and a
  // closure by somebody who may not close.
  const refused: [Endpoint, Fields][] = [
    ['observation3/save', report(3, { area_ref_id: 111 })],
    ['observation3/save', report(3, { incident_category_ref_id: null })],
    ['observation3/save', [] as unknown as Fields],
    ['observation3/close', { id: 1001 }],
  ];
  for (const [path, record] of refused) assert.notEqual((await me(path, record)).success, 1);
  assert.equal(await all(), before);
});
