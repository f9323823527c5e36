import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { clause } from '../src/app/core/wire/list-query';
import type {
  ChecklistAnswer,
  ChecklistAssignment,
  ChecklistPerson,
} from '../src/app/core/wire/rows/checklists';
import { createApp } from './app';
import { plantDay } from './plant-time';
import { sampleChecklists } from './seed/checklist-lists';
import { daysFromNow } from './seed/observations';
import { signedIn, temporaryFolder, upload } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());
const user = await signedIn(app, 'user@birch.example');
const assignee = await signedIn(app, 'assignee@birch.example');
const plantadmin = await signedIn(app, 'plantadmin@birch.example');

const daily = sampleChecklists.find(({ name }) => name === 'Daily fire round')!;
const declaration = sampleChecklists.find(({ identifier }) => identifier === 'SD')!;
const today = plantDay(daysFromNow(0));
const idOf = async (who: typeof user): Promise<number> => (await who('emp/user-details')).data[0].id;

/** How far the user is with the daily checklist. */
async function progress(): Promise<number> {
  const whereData = [clause('employee', 'emp_type_ref_id', '1')];
  const { data, data_percent } = await plantadmin('checklist/assignlist', { whereData });
  const own = await idOf(user);
  const position = (data as ChecklistAssignment[]).findIndex(
    (row) => row.emp_id === own && row.checklist_id === daily.id,
  );
  return data_percent[position].percent;
}

const names = (rows: ChecklistPerson[]) => rows.map((row) => row.emp_name);

test('an inspection is submitted once, when all its questions are answered', async () => {
  const save = (position: number, answer: object) =>
    user('checklist/answer/save', {
      checklist_ref_id: daily.id,
      question_ref_id: daily.questions[position].id,
      ...answer,
    });
  const submit = () => user('checklist/answer/finalSubmit', { checklistId: daily.id, is_final_submit: 1 });

  assert.equal(await progress(), 40);
  const { answerId } = await save(2, { selected_options: 'Good' });
  await upload(app, 'users/answer/image', { answerId }, ['reel.jpg']);
  assert.equal((await save(2, { selected_options: 'Leaking', images: '' })).answerId, answerId);
  const { data } = await user('checklist/answer/assignedchecklist', { checklistId: daily.id });
  const reel = (data as ChecklistAnswer[]).find((row) => row.question_ref_id === daily.questions[2].id)!;
  assert.equal(reel.selected_options, 'Leaking');
  assert.match(reel.images!, /^http.*jpg$/);
  assert.equal((await submit()).success, 0);

  await save(3, { input_answer: 'Nothing' });
  await save(4, { input_answer: '12' });
  assert.equal(await progress(), 100);
  const open = await plantadmin('checklist/progress', { checklist_id: daily.id });
  assert.deepEqual(names(open.data), ['Deepak Shah']);
  assert.equal((await submit()).success, 1);
  assert.equal((await save(4, { input_answer: '13' })).success, 0);
  assert.deepEqual((await plantadmin('checklist/progress', { checklist_id: daily.id })).data, []);
});

test('administrators read what was answered on a day, plant staff only their own', async () => {
  const userId = await idOf(assignee);
  const { datapast } = await plantadmin('checklist/users/view', { checklistId: daily.id, date: '' });
  assert.deepEqual(names(datapast), ['Lakshmi Pillai']);
  const read = async (who: typeof user, date: string): Promise<ChecklistAnswer[]> =>
    (await who('checklist/users/answer', { checklistId: daily.id, userId, date })).data;
  const unpadded = today.replaceAll('-0', '-');
  assert.equal((await read(plantadmin, unpadded))[3].input_answer, 'Nothing');
  assert.equal(
    (await read(plantadmin, plantDay(datapast[0].updated_at)))[3].input_answer,
    'The hose reel beside the lift',
  );
  assert.deepEqual(await read(user, today), []);
});

test('a declaration needs no assignment, and is made with its last answer', async () => {
  const declared = async () => {
    const { data } = await plantadmin('checklist/users/view', { checklistId: declaration.id, date: today });
    return names((data as ChecklistPerson[]).filter(({ id }) => id));
  };
  for (const { id } of declaration.questions) {
    assert.deepEqual(await declared(), []);
    const answer = { selected_options: 'No', checklist_ref_id: declaration.id, question_ref_id: id };
    assert.equal((await user('checklist/answer/save', answer)).success, 1);
  }
  assert.deepEqual(await declared(), ['Deepak Shah']);
});

test('the dashboard counts a plant, and longer periods name their end first', async () => {
  const ask = (path: Parameters<typeof user>[0], id?: number, plant_ref_id = 21) =>
    plantadmin(path, { id, plant_ref_id, orgId: 2 });
  assert.equal((await ask('checklist/category/homelist')).data.length, 3);
  assert.deepEqual((await ask('checklist/category/homelist', undefined, 22)).data, []);
  assert.match((await ask('checklist/category/checklist', daily.cat_id)).data_percent, /^\d+,\d+$/);
  const { date, data } = await ask('checklist/last/records', daily.id);
  assert.deepEqual([date.length, date.at(-1), data.length], [7, today, 7]);
  const weekly = sampleChecklists.find(({ name }) => name === 'Forklift check')!;
  const [last, first] = (await ask('checklist/last/records', weekly.id)).date.at(-1).split('_');
  assert.equal(Date.parse(last) - Date.parse(first), 6 * 86_400_000);
});
