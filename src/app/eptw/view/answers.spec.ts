import type { StageChecklistQuestion, StoredAnswer } from '../../core/wire/rows/eptw';
import { answersOf, gasTests } from './answers';

const asked = (id: number, question_type: number | string): StageChecklistQuestion => ({
  id,
  question: `Question ${id}`,
  question_type,
  option_a: 'Yes',
  option_b: 'No',
  option_c: '',
  options: 'Lock,Tag',
});
const questions = [asked(1, 1), asked(2, '2'), asked(3, 3), asked(4, 4), asked(5, 5)];
const ticked = (...options: string[]) =>
  JSON.stringify([{ Lock: false }, { Tag: false }, ...options.map((option) => ({ [option]: true }))]);

describe('what was answered to a checklist', () => {
  it('finds the answer to each question, whatever their order', () => {
    const rows: StoredAnswer[] = [
      { eptw_question_ref_id: '3', check_options: ticked('Tag') },
      { eptw_question_ref_id: '2', input_answer: 'Feeder 4', image: 'a.pdf,b.png' },
      { eptw_question_ref_id: '1', selected_options: 'No' },
      { eptw_question_ref_id: '4', selected_options: 'panel.png' },
    ];
    const answers = answersOf(questions, rows);
    expect(answers.map(({ options }) => options.length)).toEqual([2, 0, 2, 2, 0]);
    expect(answers.map(({ answers: [{ text, picture }] }) => picture ?? text)).toEqual([
      'No',
      'Feeder 4',
      '',
      'panel.png',
      '',
    ]);
    expect(answers[1].answers[0].files).toEqual(['a.pdf', 'b.png']);
    expect(answers[2].ticked).toEqual({ Lock: false, Tag: true });
  });

  it('says "-" where there is no answer, and tells that from one that cannot be read', () => {
    const answers = answersOf(questions, [{ eptw_question_ref_id: 3, check_options: '{"Lock":true' }]);
    expect(answers.map(({ answers: [{ text }] }) => text)).toEqual(['-', '-', 'could not be read', '', '']);
    expect(answers[2].ticked).toEqual({});
  });

  it('tells every gas test with its time and its own files', () => {
    const row = { eptw_question_ref_id: 0, created_at: '2024-03-07T09:05:00' };
    const later = { ...row, created_at: '2024-03-07T16:30:00', image: 'meter.png' };
    const data = [
      [
        { ...row, selected_options: 'Yes' },
        { ...later, selected_options: 'No' },
      ],
      [],
      [{ ...row, check_options: ticked('Lock', 'Tag') }],
      [{ ...row, selected_options: 'panel.png' }],
    ];
    const [first, second, third, fourth, fifth] = gasTests(questions, data);
    expect(first.answers.map(({ text, files }) => [text, files])).toEqual([
      ['Yes on 2024-3-7 at 9:05', []],
      ['No on 2024-3-7 at 16:30', ['meter.png']],
    ]);
    expect(third.answers[0].text).toBe('Lock, Tag,  on 2024-3-7 at 9:05');
    expect(fourth.answers[0]).toMatchObject({ picture: 'panel.png', text: 'on 2024-3-7 at 9:05' });
    expect([second.answers, third.ticked, fifth.answers]).toEqual([[], undefined, []]);
  });
});
