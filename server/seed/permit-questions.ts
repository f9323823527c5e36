/** What a permit's work is: each type has questions of its own for every stage. */
export const workTypes = [
  { id: 301, organization_ref_id: 3, checklist_name: 'Maintenance', is_toolkit: 0 },
  { id: 302, organization_ref_id: 3, checklist_name: 'Construction', is_toolkit: 0 },
  { id: 303, organization_ref_id: 3, checklist_name: 'Tool Box Talk', is_toolkit: 1 },
];

interface QuestionSet {
  choice: [question: string, ...options: string[]];
  words: string;
  ticks: [question: string, options: string];
  picture: string;
}

/** By the code of the stage: issuer, gas tester, isolator, energy restoration. */
const stages: Record<number, QuestionSet> = {
  1: {
    choice: ['Is the area barricaded?', 'Yes', 'No', 'Not needed'],
    words: 'Who supervises the work?',
    ticks: ['What stands ready?', 'Fire extinguisher,First aid box,Stretcher'],
    picture: 'Which sign hangs at the entrance?',
  },
  2: {
    choice: ['Is the oxygen between 19.5 and 23.5 %?', 'Yes', 'No'],
    words: 'What does the meter read?',
    ticks: ['Which gases were tested?', 'Oxygen,Methane,Carbon monoxide,Hydrogen sulphide'],
    picture: 'What does the display look like?',
  },
  3: {
    choice: ['Was the line tested dead?', 'Yes', 'No'],
    words: 'Which feeder is isolated?',
    ticks: ['What is in place?', 'Lock,Tag,Earthing'],
    picture: 'How does the panel look?',
  },
  4: {
    choice: ['Are all people clear of the line?', 'Yes', 'No'],
    words: 'Who was told that it is live again?',
    ticks: ['What was removed?', 'Lock,Tag,Earthing'],
    picture: 'How does the panel look now?',
  },
};

const noOptions = { option_a: '', option_b: '', option_c: '', option_d: '', options: '' };

/** One question of each kind. */
export function questionsOf(checklist: number, stage: number, fileUrl: (name: string) => string) {
  const asked = stages[stage];
  if (!asked || !workTypes.some(({ id, is_toolkit }) => id === checklist && !is_toolkit)) return [];
  const [question, option_a, option_b = '', option_c = ''] = asked.choice;
  const pictures = { option_a: fileUrl('report.svg'), option_b: fileUrl('closure.svg') };
  return [
    { question, option_a, option_b, option_c },
    { question: asked.words },
    { question: asked.ticks[0], options: asked.ticks[1] },
    { question: asked.picture, ...pictures },
  ].map((row, i) => ({
    ...noOptions,
    id: checklist * 100 + stage * 10 + i + 1,
    question_type: i + 1,
    is_file_upload: i % 2 ? 0 : 1,
    ...row,
  }));
}
