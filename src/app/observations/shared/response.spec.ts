import { generation1 } from '../gen1/generation-1';
import { generation2 } from '../gen2/generation-2';
import { generation3 } from '../gen3/generation-3';
import { editing } from '../gen3/edit-issue-response-obs3.page';
import { ResponseDraft, approvalOf, responseChecks } from './response-draft';

const draft: ResponseDraft = {
  id: '7',
  severity: 'High',
  answer: { imc_action: 'Stopped it ', root_cause: ' No plan', underlying_cause: 'Rust ' },
  causeHidden: false,
  short_desc: 'Repaired ',
  so_close_comment: ' Well done',
  place: { latitude: 23.5, longitude: 86.1 },
  action_points: 'true~Mend it~105~[{"id":0,"image":"a"}]',
  approval: { assigned_to: 'Asha', due_date: '2030-03-05' },
};

describe('records of a response', () => {
  const { answer, action_points, approval } = draft;
  const unused = { action_points: '', assigned_to: '', due_date: '' };

  it.each([
    [
      '1, progress',
      generation1.response.steps['In Progress'],
      { id: '7', ...answer, action_points, ...approval, progress_lat: '', progress_lang: '' },
    ],
    [
      '1, closure',
      generation1.response.steps['Close'],
      { id: '7', ...answer, action_points, close_lat: '', close_lang: '' },
    ],
    [
      '2.0, progress',
      generation2.response.steps['In Progress'],
      { id: '7', ...answer, action_points, ...approval, progress_lat: 23.5, progress_lang: 86.1 },
    ],
    [
      '2.0, review',
      generation2.response.steps['Review'],
      {
        incidentId: '7',
        IncObj: { imc_action: '', short_desc: 'Repaired ', review_lat: 23.5, review_long: 86.1 },
      },
    ],
    [
      '2.0, closure',
      generation2.response.steps['Close'],
      {
        id: '7',
        ...unused,
        observation_type: 2,
        imc_action: 'Stopped it',
        root_cause: 'No plan',
        underlying_cause: 'Rust ',
        so_close_comment: 'Well done',
        close_lat: 23.5,
        close_lang: 86.1,
      },
    ],
    [
      '3, progress',
      generation3.response.steps['In Progress'],
      { id: '7', ...answer, progress_lat: 23.5, progress_lang: 86.1, is_update: 0, images_by_org_a: '' },
    ],
    [
      '3, edited progress',
      editing.steps['In Progress'],
      { id: '7', ...answer, progress_lat: 23.5, progress_lang: 86.1, is_update: 1, images_by_org_a: '' },
    ],
    [
      '3, review',
      generation3.response.steps['Review'],
      { incidentId: '7', short_desc: 'Repaired ', review_lat: 23.5, review_long: 86.1, is_update: 0 },
    ],
    [
      '3, closure',
      generation3.response.steps['Close'],
      { id: '7', ...answer, ...unused, observation_type: 3, close_lat: 23.5, close_lang: 86.1 },
    ],
  ])('%s', (_, step, record) => {
    expect(step.record(draft)).toEqual(record);
  });
});

describe('what a response misses', () => {
  const blank: ResponseDraft = {
    ...draft,
    answer: { imc_action: ' ', root_cause: '\n', underlying_cause: '' },
    short_desc: ' ',
    action_points: 'true,false~Mend it,Paint it~105,NA',
    approval: { assigned_to: ' ', due_date: '' },
  };
  const mended: Record<string, (now: ResponseDraft) => Partial<ResponseDraft>> = {
    'Add Immediate Containment Action.': ({ answer }) => ({ answer: { ...answer, imc_action: 'x' } }),
    'Add Underlying cause.': ({ answer }) => ({ answer: { ...answer, underlying_cause: 'x' } }),
    'Add Root Cause.': ({ answer }) => ({ answer: { ...answer, root_cause: 'x' } }),
    'Add Assign Name.': () => ({ approval: { assigned_to: 'x', due_date: '' } }),
    'Add Due Date.': () => ({ approval: { assigned_to: 'x', due_date: 'x' } }),
    'Add Description.': () => ({ short_desc: 'x' }),
    'Action points not completed': () => ({ action_points: 'true,true~Mend it,Paint it~105,NA' }),
    Unassigned: () => ({ action_points: 'true,false~Mend it,Paint it~105,106' }),
  };
  const both = ['Add Immediate Containment Action.', 'Add Underlying cause.'];
  const approval = ['Add Assign Name.', 'Add Due Date.'];

  it.each([
    ['In Progress', {}, [...both, ...approval, 'Add Root Cause.', 'Unassigned']],
    ['In Progress', { severity: 'Medium', approval: undefined }, [...both, 'Unassigned']],
    ['In Progress', { action_points: '~~', approval: undefined }, [...both, 'Add Root Cause.']],
    ['Close', {}, [...both, 'Add Root Cause.', 'Action points not completed']],
    ['Close', { severity: 'Low', causeHidden: true }, ['Add Immediate Containment Action.']],
    ['Review', {}, ['Add Description.']],
  ])('%s %o: one thing after the other', (step, rest, expected) => {
    let now: ResponseDraft = { ...blank, ...rest };
    const said: string[] = [];
    const missing = () => responseChecks(step, now, 'Unassigned').find(([, text]) => text)?.[1];
    for (let text; said.length < 9 && (text = missing());) {
      said.push(text);
      now = { ...now, ...mended[text](now) };
    }
    expect(said).toEqual(expected);
  });

  it.each([
    [{ assigned_to: null, due_date: '' }, undefined],
    [
      { assigned_to: '', due_date: '2030-03-05' },
      { assigned_to: '', due_date: '2030-03-05' },
    ],
    [
      { assigned_to: 'Asha', due_date: null },
      { assigned_to: 'Asha', due_date: '' },
    ],
  ])('an approval of %o', (details, expected) => {
    expect(approvalOf(details)).toEqual(expected);
  });
});
