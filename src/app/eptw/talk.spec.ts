import { type Attendee, itemRecords, recordedTalk, talkOf, talkRecord } from './talk';
import { TALK_SECTIONS } from './talk-sections';

const subjectOf = (talk: ReturnType<typeof talkOf>, type: string) =>
  talk.subjects.find((subject) => subject.type === type)!;

/** As the server keeps what was sent. */
const stored = (talk: ReturnType<typeof talkOf>, attendees: Attendee[] = []) => [
  ...itemRecords(talk, 61, 306),
  { type: 'Check', ...talkRecord(talk, attendees) },
];

it('has 18 subjects with 79 items, none of them touched at first', () => {
  const talk = talkOf();
  expect(TALK_SECTIONS).toHaveLength(18);
  expect(talk.subjects.flatMap(({ items }) => items)).toHaveLength(79);
  expect(new Set(talk.subjects.map(({ answer }) => answer()))).toEqual(new Set(['No']));
  expect(itemRecords(talk, 61, 306)).toEqual([]);
});

it('sends each subject under the name that its answer has, and the items of those that the work touches', () => {
  const talk = talkOf();
  subjectOf(talk, 'electric').answer.set('NA');
  subjectOf(talk, 'electric').items[0].answer.set('Yes');
  const hazardous = subjectOf(talk, 'hazardous_substance');
  const touched = () => JSON.parse(talkRecord(talk, []).selected_question);
  expect(touched()).toMatchObject({ electric: 2, hazardous_substance: 0 });
  hazardous.answer.set('Yes');
  hazardous.items.forEach(({ answer }) => answer.set('No'));
  expect(touched()).toMatchObject({ hazard: 1 });
  expect(Object.keys(touched())).toHaveLength(18);
  const records = itemRecords(talk, 61, 306);
  expect(records).toHaveLength(8);
  expect(records[7]).toEqual({
    eptw_id: 61,
    question_ref_id: 8,
    selected_option: 'No',
    trainer_id: 306,
    type: 'hazardous_substance',
  });
});

it('reads back what was sent', () => {
  const talk = talkOf();
  talk.job.set('Weld\nthe "lid"');
  talk.hazards.set({ work_at_heigth: true });
  subjectOf(talk, 'hazardous_substance').answer.set('Yes');
  subjectOf(talk, 'hazardous_substance').items.forEach(({ answer }) => answer.set('NA'));
  subjectOf(talk, 'noise').answer.set('NA');
  const read = talkOf(stored(talk));
  expect(stored(read)).toEqual(stored(talk));
  expect([read.job(), read.hazards()['work_at_heigth'], read.hazards()['electricity']]).toEqual([
    'Weld\nthe "lid"',
    true,
    false,
  ]);
});

it('reads what the server holds in other ways, and passes over what it does not know', () => {
  const talk = talkOf([
    { type: 'fire', question_ref_id: '2', selected_option: 'No' },
    { type: 'fire', question_ref_id: 2, selected_option: 'Yes' },
    { type: 'fire', question_ref_id: 9, selected_option: 'Yes' },
    { type: 'weather', question_ref_id: 1, selected_option: 'Yes' },
    {
      type: 'Check',
      major_hazards: 'undefined',
      selected_question: '{"fire":"1","noise":"2","ppe":3,"weather":1}',
    },
  ]);
  const answers = ['fire', 'noise', 'ppe'].map((type) => subjectOf(talk, type).answer());
  expect(answers).toEqual(['Yes', 'NA', 'No']);
  expect(subjectOf(talk, 'fire').items.map(({ answer }) => answer())).toEqual(['', 'Yes', '', '', '']);
});

it('takes neither what is cut off nor what is missing for a "No"', () => {
  const talk = recordedTalk([
    { type: 'Check', selected_question: '{"fire":1,"noi', major_hazards: '{"ele' },
  ])!;
  expect(new Set(talk.subjects.map(({ answer }) => answer()))).toEqual(new Set(['could not be read']));
  expect(talk.isHazardKnown).toBe(false);
  expect(recordedTalk([])).toBeNull();
});
