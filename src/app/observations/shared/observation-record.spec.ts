import type { Observation } from '../../core/wire/rows/observations';
import { generation1 } from '../gen1/generation-1';
import { generation2 } from '../gen2/generation-2';
import { generation3 } from '../gen3/generation-3';
import { observationRecord } from './observation-record';

const edited = { id: 7, incident_id: 'INC-old', employee_ref_id: 12 } as Observation;
const report = {
  when: { day: new Date(2024, 2, 5), hour: 11, minute: 30, half: 0 },
  position: { latitude: 23.5, longitude: 86 },
  edited: null,
  user_id: '34',
  incident_id: 'INC-new',
  severity: 'High',
};
const always = {
  severity: 'High',
  date_time: '2024-03-5 0:30:00',
  is_injury_involved: 0,
  explanation_of_event_by_w: '--',
  incident_type_ref_id: 1,
};
const made = { incident_id: 'INC-new', employee_ref_id: '34' };
const changed = { incident_id: 'INC-old', employee_ref_id: 12, updateId: 7 };
const subcategories = (value: unknown) => ({
  incident_sub_category_ref_id: value,
  incident_ss_category_ref_id: value,
});
const second = {
  observation_type: 2,
  immediate_action_taken: 1,
  leave_the_workplace: 1,
  lat: 23.5,
  lang: 86,
};
const third = {
  ...second,
  observation_type: 3,
  immediate_action_taken: 0,
  leave_the_workplace: 0,
  status: 'open',
  user_id: '34',
};

it.each([
  [
    'a new issue',
    generation1,
    null,
    {
      ...made,
      ...subcategories(null),
      immediate_action_taken: 1,
      leave_the_workplace: 1,
      body_parts: '',
      status: 'open',
      user_id: '34',
    },
  ],
  ['a new observation 2.0', generation2, null, { ...made, ...subcategories(''), ...second }],
  [
    'a changed observation 2.0',
    generation2,
    edited,
    { ...changed, ...subcategories(0), ...second, date_time: new Date(2024, 2, 5, 0, 30).toISOString() },
  ],
  ['a new observation 3', generation3, null, { ...made, ...subcategories(''), ...third }],
  ['a changed observation 3', generation3, edited, { ...changed, ...subcategories(0), ...third }],
])('the record of %s', (_, { wizard }, edited, own) => {
  expect(observationRecord(wizard, { ...report, edited })).toEqual({ ...always, ...own });
});

const stored = new Date(2024, 2, 5, 0, 30, 17).toISOString();

it.each([
  ['an observation 2.0', generation2, stored, stored],
  ['an observation 3', generation3, stored, '2024-03-5 0:30:00'],
  ['an observation 3', generation3, 'soon', 'soon'],
])('an edit of %s leaves its time alone: %#', (_, { wizard }, date_time, sent) => {
  const left = { ...report, when: undefined, edited: { ...edited, date_time } };
  expect(observationRecord(wizard, left)).toMatchObject({ date_time: sent });
});
