/*
 * Drives the accident operations through a running app, as reporter, as investigators and through
 * the combined forms. The tests share one app and one data folder, and reports stay from one test
 * to the next. The dashboard test counts on that, so a test that is added, removed or moved can
 * change its numbers. Results are mostly read back through the list, which checks the stored
 * report and its translation into a row together.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { clause } from '../src/app/core/wire/list-query';
import { createApp } from './app';
import { decrypt } from './cipher';
import { signedIn, temporaryFolder, upload } from './testing';

/**
 * A folder of its own keeps these reports away from other data.
 */
const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

/**
 * Employee 301, who reports the accidents here. The next two are employees 302 and 303, who
 * investigate them.
 */
const user = await signedIn(app, 'user@cedar.example');
const assignee = await signedIn(app, 'assignee@cedar.example');
const areahead = await signedIn(app, 'areahead@cedar.example');

/**
 * What the app sends for a new report, under the request's own spelling. date_time is when it was
 * reported, incident_date_time when it happened. The unpadded '9:5:00' and the plant's number as
 * text are there to be normalised.
 */
const record = {
  incident_id: 'AIR-ABCDtest01',
  plant_ref_id: '31',
  area_ref_id: 311,
  incident_type: 1,
  criticality: 3,
  description: 'A loose plank',
  description_type: 'others',
  date_time: '2024-03-08 15:30',
  incident_date_time: '2024-03-07 9:5:00',
  cause: 'Fell through the scaffold',
  corrective_action: 'Scaffold closed',
  enviroment_damage: 'None',
  fatality: 2,
  investigate_further: 1,
};

/**
 * Asks the list for one identifier, so that the tests see a report as the app does.
 */
const row = async (id: unknown) =>
  (await user('accident/list', { page: 0, whereData: [clause('accident_incident', 'id', id)] })).data[0];

/**
 * Gives the addresses of the stored files, joined by commas, in the form in which a response names
 * them.
 */
async function send(names: string[], texts = {}): Promise<string> {
  const { res } = await upload(app, 'users/accident-image', { ...texts, filetype: '1' }, names);
  return JSON.parse(decrypt(res)).Image;
}

test('a report sent again is one report, and keeps what its reporter changed and when it was reported', async () => {
  const { data: id } = await user('accident/savenew', record);
  // The same incident_id leads to the report already there, so no second one is made.
  assert.equal((await user('accident/savenew', { ...record, cause: 'Fell' })).data, id);
  // The other date_time must not move the time of reporting, which is set only when the report is
  // first stored.
  const change = { ...record, updateId: String(id), date_time: '2024-03-07 9:5:00' };
  await user('accident/savenew', { ...change, cause: 'Fell two metres', criticality: 2 });
  // The assignee sends the old cause and criticality 3. The call succeeds, but only the reporter's
  // copy may change the details.
  await assignee('accident/savenew', change);

  const { cause, critical, acc_date, incident_date, incident_date_time, accident_description, env_damage } =
    await row(id);
  assert.deepEqual([cause, critical], ['Fell two metres', 'Medium']);
  // 15:30 becomes 03:30 PM and the unpadded 9:5 becomes 09:05 AM; the first is still the date_time
  // of the first sending.
  assert.deepEqual([acc_date, incident_date], ['2024-03-08 03:30 PM', '2024-03-07 09:05 AM']);
  assert.equal(incident_date_time, '2024-03-07T09:05:00');
  assert.deepEqual([accident_description, env_damage], ['A loose plank', 'None']);
});

test('each investigator has one response, hears of it once, and their files stay', async () => {
  const { data: id } = await user('accident/savenew', { ...record, incident_id: 'AIR-ABCDtest02' });
  const assign = (who: unknown[]) =>
    user('accident/updateResposible', { Id: id, responsible_personel_id: who, target_date: '2030-01-31' });
  await assign([302]);
  // 302 comes again, now as text. It must be recognised as the same person, or the assignee would
  // be told twice.
  await assign(['302', 303]);
  const notices: { accident_id: number }[] = (await assignee('notification/list')).data;
  assert.equal(notices.filter(({ accident_id }) => accident_id === id).length, 1);
  const { responsible_name, responsible_personnel, target_date } = await row(id);
  assert.deepEqual(
    [responsible_name, responsible_personnel, target_date],
    ['Asha Mathew,Rohit Yadav', '302,303', '2030-01-31'],
  );

  // A response travels with a copy of the whole report, as the app sends it.
  const answer = (witness: string, image: string) => ({
    ...record,
    Id: id,
    responsible_response: [{ witness, image, no_injures: 0, inc_resp: [] }],
  });
  const first = await send(['a.jpg', 'b.pdf']);
  await assignee('accident/updateIncident', answer('First', first));
  // The same files named a second time must not be doubled.
  await assignee('accident/updateIncident', answer('Again', first));
  await areahead('accident/updateIncident', answer('Other', ''));
  // A later answer replaces the assignee's text, adds its file to the earlier ones and becomes the
  // newest response.
  await assignee('accident/updateIncident', answer('Last', await send(['c.jpg'])));
  // The reporter isn't among the responsible, so may not investigate.
  assert.equal((await user('accident/updateIncident', answer('Not mine', ''))).success, 0);

  const { data: all } = await user('accident/response/list', { airId: String(id) });
  // The assignee answered first but also last, and so stands at the end.
  assert.deepEqual(
    all.map((one: (typeof all)[0]) => [one.emp_name, one.accident_response[0].witness]),
    [
      ['Rohit Yadav', 'Other'],
      ['Asha Mathew', 'Last'],
    ],
  );
  // Two files of the first answer and one of the last make 3. The row shows the same ones, since
  // the other investigator sent none.
  const files = all[1].accident_response[0].image.split(',');
  assert.deepEqual([files.length, (await row(id)).accident_image.split(',')], [3, files]);
  // The upload helper writes a file's name as its content, which shows that the second address
  // leads to the second file.
  assert.equal((await app.inject({ url: new URL(files[1]).pathname })).body, 'b.pdf');
  const mine = await areahead('accident/response/list', { airId: id, responsible_personnel_id: 303 });
  assert.deepEqual([mine.data.length, mine.data[0].emp_name], [1, 'Rohit Yadav']);
});

test('the forms save report and investigation in one, and anybody may correct them', async () => {
  // In the forms date_time is when the accident happened, and the investigation lies flat beside
  // the report's own fields.
  const form = {
    incident_id: 'AIR-ABCDtest03',
    plant_ref_id: 31,
    incident_type: 2,
    criticality: 1,
    description: 1,
    description_type: 1,
    date_time: '2024-03-07 0:30:00',
    immediate_action_taken: 'Cooled',
    injures: 1,
    incident: [{ employee_name: 'Tara Bedi' }],
    witness_statement: 'Saw it',
    man_lost: 3,
    responsible_personel_id: 302,
    target_date: '2030-01-31',
  };
  // The injured persons must be a list of records; a bare text is refused.
  assert.equal((await user('accident/save', { ...form, incident: 'Tara Bedi' })).success, 0);
  const { data: id } = await user('accident/save', form);
  // With a report's id the file is attached at once, without a response that names it.
  await send(['a.jpg'], { id });
  const { responsible_personel_id, ...rest } = form;
  // Somebody else corrects the report and leaves out the responsible person, who must then stay as
  // before.
  assert.equal((await assignee('accident/save', { ...rest, updateId: id, man_lost: 5 })).data, id);

  const report = await row(id);
  assert.deepEqual(
    [report.incident_date, report.corrective_action, report.no_of_man_day_lost, report.responsible_personnel],
    ['2024-03-07 12:30 AM', 'Cooled', 5, String(responsible_personel_id)],
  );
  assert.equal(JSON.parse(report.accident_response)[0].employee_name, 'Tara Bedi');
  const [{ emp_name, accident_response }] = (await user('accident/response/list', { airId: id })).data;
  // The response still bears the name of the one who first saved the form, although the assignee
  // corrected it.
  assert.deepEqual([emp_name, accident_response[0].witness], ['Kiran Thomas', 'Saw it']);
  assert.equal(accident_response[0].image, report.accident_image);

  // What a form sends when these choices are left open. The row then shows null instead of a name.
  const open = { incident_type: 0, criticality: 0, description: '', description_type: '' };
  const { data: bare } = await user('accident/save', { ...form, ...open, incident_id: 'AIR-ABCDtest05' });
  const { name, critical, responsible_name } = await row(bare);
  assert.deepEqual([name, critical, responsible_name], [null, null, 'Asha Mathew']);
});

test('the dashboard counts the newest response of each report of a plant', async () => {
  const orgadmin = await signedIn(app, 'orgadmin@cedar.example');
  const ask = (chart: string, plantid = 31) =>
    orgadmin(`accident/dashboard/${chart}` as Endpoint, { orgId: 3, plantid });
  const persons = await ask('person_involved');
  assert.deepEqual([persons.employee, persons.contractor, persons.visitor], [1, 1, 0]);
  // Taken beforehand, so that man-days of other reports drop out of the comparison.
  const before = await ask('downtime');
  const { data: id } = await user('accident/savenew', { ...record, incident_id: 'AIR-ABCDtest04' });
  await user('accident/updateResposible', { Id: id, responsible_personel_id: [302, 303], target_date: '' });
  // The second response is the newest, so 2 days are added, neither 40 nor 42.
  for (const [who, man_day_lost] of [
    [assignee, 40],
    [areahead, 2],
  ] as const) {
    await who('accident/updateIncident', { ...record, Id: id, responsible_response: [{ man_day_lost }] });
  }
  const { data, manDayLost } = await ask('downtime');
  const place = data.indexOf('Fall');
  assert.equal(manDayLost[place] - before.manDayLost[place], 2);
  const { month, data: counts } = await ask('incTrend');
  // The months run from newest to oldest, so March 2024 is last. Its 5 reports are one from each
  // of the first two tests, two from the forms and the one above.
  assert.deepEqual([month.at(-1), counts.at(-1)], ['Mar-24', 5]);
  assert.deepEqual((await ask('inc_type', 32)).count, [1]);
});

test('a report keeps every field that it is told, and nobody says whose it is', async () => {
  // Fields that the server sets itself. Sent with a report or a response, they must have no effect
  // on the row.
  const claim = { id: 1, accident_id: 'AIR-1', created_by: 302, organization_ref_id: 1, name: 'Burn' };
  const told = { ...record, ...claim, incident_id: 'AIR-ABCDtest06', weather: 'Rain' };
  const { data: id } = await user('accident/savenew', told);
  await user('accident/updateResposible', { Id: id, responsible_personel_id: [302], target_date: '' });
  // weather is told by report and response alike, and the report's wins; guards is told only here
  // and so shows.
  const response = { ...claim, weather: 'Fog', guards: 'Two', responsible_personnel: '303' };
  await assignee('accident/updateIncident', { Id: id, responsible_response: [response] });
  const read = async () => {
    const { weather, guards, responsible_personnel, ...report } = await row(id);
    const own = Object.keys(claim).map((name) => report[name]);
    return [weather, guards, responsible_personnel, ...own];
  };
  // In the order of read(): the responsible person first, then the fields of claim with the
  // server's own values.
  const own = ['302', id, 'AIR-ABCDtest06', 301, 3, 'Fall'];
  assert.deepEqual(await read(), ['Rain', 'Two', ...own]);
  await user('accident/save', { ...told, updateId: id, weather: 'Snow' });
  assert.deepEqual(await read(), ['Snow', 'Two', ...own]);
});
