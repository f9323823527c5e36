import type { ChecklistAnswer, ChecklistQuestion } from '../core/wire/rows/checklists';
import { AnswerDraft } from './answer-draft';
import { joinAnswers, measured } from './questions';
import { ResponseDraft } from './response-draft';

const question = (question_type: string, more = {}): ChecklistQuestion => ({
  id: Number(question_type),
  question: `Question ${question_type}`,
  question_type,
  ...more,
});
const columns = [
  { table_heading: 'Extinguisher', input_type: 'text' },
  { table_heading: 'Pressure', input_type: 'number' },
];
const table = question('4', { dynamicTables: JSON.stringify(columns) });
const stored: ChecklistAnswer = {
  question_ref_id: '1',
  selected_options: 'Yes',
  images: '',
  dynamic_resp: '[]',
};

it.each([
  ['-5,5', '-5,5'],
  ['5-7', '5-7'],
  ['5–7', '5–7'],
  ['<5', '<5'],
  ['+1,234.5', '+1,234.5'],
  ['120/80', '120/80'],
  ['10 20', '10 20'],
  ['5 bar', '5 '],
])('of %s a number keeps %s', (text, kept) => {
  expect(measured(text)).toBe(kept);
});

describe('joinAnswers', () => {
  it.each([
    ['the first of two answers', [stored, { ...stored, selected_options: 'No' }], { answer: stored }],
    ['none where there is none', [{ ...stored, question_ref_id: 2 }], { answer: undefined, pictures: [] }],
    ['pictures', [{ ...stored, images: '/a.jpg,/b.jpg' }], { pictures: ['/a.jpg', '/b.jpg'] }],
    ['no picture for blanks', [{ ...stored, images: ' ' }], { pictures: [] }],
    ['no picture for a word', [{ ...stored, images: 'null' }], { pictures: [] }],
    // Only tables have responses.
    ['an answer whose responses are no JSON', [{ ...stored, dynamic_resp: '-' }], { responses: [] }],
  ])('gives a question %s', (_, answers, expected) => {
    expect(joinAnswers([question('1')], answers)).toMatchObject([expected]);
  });

  it('gives a table its columns and responses, and none where they are no JSON', () => {
    const dynamic_resp = '[{"0":"CO2","file":["a.pdf"]}]';
    const [whole, broken] = [dynamic_resp, '[{'].map(
      (text) => joinAnswers([table], [{ question_ref_id: 4, dynamic_resp: text }])[0],
    );
    expect(whole).toMatchObject({ columns, responses: [{ 0: 'CO2', file: ['a.pdf'] }] });
    expect(broken.responses).toEqual([]);
  });
});

describe('AnswerDraft', () => {
  const select = 'Please select your answer.';
  const enter = 'Please enter your answer.';

  it.each([
    ['1', 'Yes', select, { selected_options: 'Yes', input_answer: '' }],
    ['2', 'Valve leaks', enter, { selected_options: '', input_answer: 'Valve leaks' }],
    ['3', '12', enter, { selected_options: '', input_answer: '12' }],
  ])('of kind %s asks for an answer and holds it in its field', (kind, text, missing, held) => {
    const draft = new AnswerDraft(question(kind));
    draft.answer.set('  ');
    expect(draft.missing([])).toBe(missing);
    draft.answer.set(text);
    expect(draft.missing([])).toBeUndefined();
    expect(draft.record('7', [])).toEqual({
      ...held,
      images: '',
      comments: '',
      dynamic_resp: [],
      checklist_ref_id: '7',
      question_ref_id: Number(kind),
    });
  });

  it('of a table asks for a response', () => {
    const draft = new AnswerDraft(table);
    expect([[], [{ 0: 'CO2' }]].map((responses) => draft.missing(responses))).toEqual([enter, undefined]);
  });
});

describe('ResponseDraft', () => {
  const all = 'Please fill all the answers';
  const one = 'Please fill at least one answer';
  const first = { 0: 'CO2', 1: '57', file: ['a.pdf', 'b.jpg'] };
  const second = { 0: 'Foam' };

  it.each([
    ['a new first one', [], undefined, ['CO2', ' '], all],
    ['the first one', [first, second], 0, ['CO2', ''], all],
    ['a new later one', [first], undefined, [' ', ''], one],
    ['a later one', [first, second], 1, ['', ''], one],
    ['a later one with one column', [first, second], 1, ['', '9'], undefined],
  ])('knows what %s misses', (_, responses, position, cells, missing) => {
    const draft = new ResponseDraft(columns, responses, position);
    cells.forEach((cell, i) => draft.cells[i].set(cell));
    expect(draft.missing()[0]?.[1]).toBe(missing);
  });

  it('does not wait for a column that offers nothing to choose', () => {
    const draft = new ResponseDraft(columns, []);
    draft.cells[0].set('CO2');
    expect(draft.missing((position) => position === 0)).toEqual([]);
  });

  it('changes a copy, and takes its place among the others', () => {
    const draft = new ResponseDraft(columns, [first, second], 0);
    draft.cells[1].set('60');
    draft.files.set(['b.jpg']);
    expect(first).toMatchObject({ 1: '57', file: ['a.pdf', 'b.jpg'] });
    expect(draft.joined()).toEqual([{ 0: 'CO2', 1: '60', file: ['b.jpg'] }, second]);
  });

  it('has files only once something was attached', () => {
    const draft = new ResponseDraft(columns, [first]);
    draft.cells[0].set('Foam');
    expect(draft.joined()).toEqual([first, { 0: 'Foam', 1: '' }]);
  });
});
