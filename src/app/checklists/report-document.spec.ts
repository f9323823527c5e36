import type { ChecklistAnswer, ChecklistQuestion } from '../core/wire/rows/checklists';
import { joinAnswers } from './questions';
import { reportDocument } from './report-document';

/** What a reader of the document sees. */
function printed(name: string, questions: Partial<ChecklistQuestion>[], answers: Partial<ChecklistAnswer>[]) {
  const joined = joinAnswers(questions as ChecklistQuestion[], answers as ChecklistAnswer[]);
  return new DOMParser().parseFromString(reportDocument(name, joined), 'text/html').body;
}

const lines = (body: HTMLElement) => Array.from(body.querySelectorAll('h1, p'), (line) => line.textContent);

describe('the document of a checklist', () => {
  it('prints what people have typed, letter for letter', () => {
    const typed = `<5 bar & "rising" <img src=x onerror=alert(1)>`;
    const questions = [{ id: 1, question: typed, question_type: '2', description: typed }];
    const answers = [{ question_ref_id: '1', input_answer: typed, comments: 'OK', images: '/a".png' }];
    const body = printed(typed, questions, answers);
    expect(lines(body).slice(1)).toEqual([
      typed,
      `1 . ${typed}`,
      `Recommendation : ${typed}`,
      `Input Answer : ${typed}`,
      'Comments : OK',
      'Uploaded Images :',
    ]);
    const pictures = Array.from(body.querySelectorAll('img'), (picture) => picture.getAttribute('src'));
    expect(pictures).toEqual(['assets/imgs/logo.png', '/a".png']);
  });

  it('tells an empty cell from none, and documents from pictures', () => {
    const dynamicTables = JSON.stringify([{ table_heading: 'Hose' }, { table_heading: 'Metres' }]);
    const responses = [
      { 0: '', file: ['/hose.jpg', '/report.doc.png', '/test.PDF'] },
      { 0: 57, 1: 0 },
    ];
    const body = printed(
      'Hoses',
      [
        { id: 1, question: 'Which?', question_type: 4, dynamicTables },
        { id: 2, question: 'Where?', question_type: 4, dynamicTables },
        { id: 3, question: 'Why?', question_type: 1 },
      ],
      [{ question_ref_id: 1, dynamic_resp: JSON.stringify(responses) }],
    );
    expect(lines(body).slice(2)).toEqual([
      '1 . Which?',
      'Answers: ',
      'Response 1:',
      'Hose: ',
      'Metres: No response added',
      'Uploaded Images :',
      'Uploaded Documents :',
      '/test.PDF',
      'Response 2:',
      'Hose: 57',
      'Metres: 0',
      '2 . Where?',
      'Answers: No response added',
      '3 . Why?',
      'Selected Answer : N/A',
      'Comments : N/A',
    ]);
    expect(body.querySelectorAll('.card')).toHaveLength(2);
  });
});
