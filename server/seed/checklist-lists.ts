/*
 * Builds the sample checklists with their categories and dropdowns. Small helpers make one
 * question of each kind, the samples put them together by hand, and the last step gives checklists
 * and questions their ids by position. The order of both is therefore part of the data: moving an
 * entry changes its id.
 */
import type {
  Checklist,
  ChecklistQuestion,
  DynamicColumn,
  DynamicDropdown,
} from '../../src/app/core/wire/rows/checklists';

/**
 * Narrows the wire type: ids, organisation and questions are certain to be there, so seeding code
 * needs no checks.
 */
export interface SampleChecklist extends Checklist {
  id: number;
  organization_ref_id: number;
  cat_id: number;
  questions: (ChecklistQuestion & { id: number })[];
}

const organization_ref_id = 2;

export const categories = ['Fire Safety', 'Machines', 'Health'].map((cat_name, i) => ({
  id: i + 1,
  organization_ref_id,
  cat_name,
}));

const conditions = ['Good', 'Dented', 'Empty'];

/**
 * The values are kept as JSON text, a list of objects such as {"drop_values":"Good"}. Table
 * columns point here by `checklist_drop_ref_id`.
 */
export const dropdowns: DynamicDropdown[] = [
  {
    checklist_drop_ref_id: 1,
    drop_values: JSON.stringify(conditions.map((drop_values) => ({ drop_values }))),
  },
  {
    checklist_drop_ref_id: 2,
    drop_values: JSON.stringify(['Tank Farm', 'Chlorine Unit'].map((drop_values) => ({ drop_values }))),
  },
];

/**
 * Questions are written without an id, as it follows from their place in the checklist.
 */
type Question = Omit<ChecklistQuestion, 'id'>;

/**
 * Fills `option_a` to `option_f` in order. Yes and No become a and b, and c to f are null; a
 * seventh option would be dropped silently.
 */
const choice = (question: string, options: string[], accept_file = 0, description = ''): Question => ({
  question,
  question_type: '1',
  ...Object.fromEntries('abcdef'.split('').map((letter, i) => [`option_${letter}`, options[i] ?? null])),
  description,
  accept_file,
});
/**
 * The samples pass '3' where the answer is a number, and otherwise keep '2'.
 */
const typed = (question: string, accept_file = 0, question_type: '2' | '3' = '2'): Question => ({
  question,
  question_type,
  description: '',
  accept_file,
});
/**
 * Columns are kept as JSON text. Their order matters, because answers refer to a column by its
 * position, counted from 0.
 */
const table = (question: string, columns: DynamicColumn[], accept_file = 0): Question => ({
  question,
  question_type: '4',
  description: '',
  accept_file,
  dynamicTables: JSON.stringify(columns),
});

const yesOrNo = ['Yes', 'No'];

/** Five questions for each of eight hydrants. */
const hydrants = Array.from({ length: 8 }, (_, i) => `Hydrant ${i + 1}`).flatMap((hydrant) => [
  choice(`${hydrant}: is the way to it free?`, [...yesOrNo, 'Partly'], 1),
  choice(`${hydrant}: in what condition are cap, valve and couplings?`, ['Good', 'Worn', 'Leaking'], 1),
  typed(`${hydrant}: what did the pressure gauge do while the valve was opened?`, 1),
  typed(`${hydrant}: flow in litres a minute`, 1, '3'),
  table(
    `${hydrant}: which hoses hang beside it?`,
    [
      { table_heading: 'Hose number', input_type: 'text' },
      { table_heading: 'Length in metres', input_type: 'number' },
    ],
    1,
  ),
]);

/**
 * The name has to be unique, since the assignments look a checklist up by it. An empty list of
 * questions is allowed, as for the crane.
 */
const samples: [name: string, cat_id: number, questions: Question[], identifier?: string][] = [
  [
    'Daily fire round',
    1,
    [
      table(
        'Which extinguishers did you check?',
        [
          { table_heading: 'Extinguisher', input_type: 'text' },
          { table_heading: 'Pressure in bar', input_type: 'number' },
          { table_heading: 'Condition', input_type: 'dropdown', checklist_drop_ref_id: 1 },
        ],
        1,
      ),
      choice('Are all emergency exits free?', yesOrNo),
      choice(
        'In what condition is the hose reel of your area?',
        ['Good', 'Leaking', 'Missing'],
        1,
        'Unroll the first two metres before you answer.',
      ),
      typed('What has to be repaired before the next shift?', 1),
      typed('How many smoke detectors blink?', 0, '3'),
    ],
  ],
  ['Hydrant test', 1, hydrants],
  ['Forklift check', 2, [choice('Do brakes, horn and lights work?', yesOrNo, 1)]],
  ['Crane inspection', 2, []],
  [
    'Guards of rotating machines',
    2,
    [choice('Are all guards in place?', yesOrNo), typed('Which machines did you look at?')],
  ],
  ['First-aid boxes', 3, [choice('Is the box complete?', yesOrNo, 1), typed('What has to be ordered?')]],
  ['Emergency showers', 3, [choice('Does the water run clear within ten seconds?', yesOrNo)]],
  [
    'Self declaration',
    3,
    [
      'Do you have a fever or a cough?',
      'Has anybody in your household been ill in the last two weeks?',
      'Have you been near somebody with an infection?',
      'Do you take medicine that makes you drowsy?',
      'Have you drunk alcohol in the last twelve hours?',
    ].map((question) => choice(question, yesOrNo)),
    'SD',
  ],
];

/**
 * Question ids start at a hundred times the checklist's id: the 40 questions of "Hydrant test",
 * the second checklist, get 201 to 240. More than 100 questions would run into the ids of the next
 * checklist.
 */
export const sampleChecklists: SampleChecklist[] = samples.map(
  ([name, cat_id, questions, identifier], i) => ({
    id: i + 1,
    organization_ref_id,
    cat_id,
    name,
    identifier: identifier ?? null,
    questions: questions.map((question, position) => ({ id: (i + 1) * 100 + position + 1, ...question })),
  }),
);
