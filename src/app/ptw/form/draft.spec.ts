import type { ClassicPermit } from '../../core/wire/rows/ptw';
import { ClassicPermitDraft, hoursFrom, hoursOf, turn } from './draft';

const stored: ClassicPermit = {
  co_signer_1: 7,
  co_signer_1_valid: 1,
  coSigner_1_officer_name: 'Meera',
  // Left over from one who was taken out again.
  co_signer_2: 9,
  co_signer_2_valid: 0,
  safety_officer: null,
  safety_officer_valid: 0,
  owner_name: 'Ravi',
  contactor: 'Delta',
  owner_mob: '9876543210',
  contractor_name: 'Kiran',
  no_of_workers_expected: 4,
  contractor_mob: 9812345670,
  permit_contract_type: 1,
  medical_reports: 1,
  list_all_workers: 0,
  inspected_work: 1,
  brief_description_work: ' Weld',
  working_hours_from: '01:00',
  proposed_start_day_from: '2026-01-01',
};

const enter = (draft: ClassicPermitDraft, name: string, value: string) =>
  draft.fields.find((field) => field.name === name)!.value.set(value);

function timed(): ClassicPermitDraft {
  const draft = new ClassicPermitDraft();
  draft.days.set({ first: '2026-03-05', last: '2026-03-09' });
  draft.shift.set({ id: 3, name: 'Night', from: '22:00', to: '6:00' });
  draft.hours.set({ from: '22:00', to: '06:00' });
  return draft;
}

const always = {
  permit_id: expect.stringMatching(/^PMT\w{10}$/),
  suspender_comment: '',
  co_signer_1_approve: 0,
  co_signer_1_comment: '',
  co_signer_2_approve: 0,
  co_signer2_comment: '',
  safety_officer_approve: 0,
  safety_officer_comment: '',
  proposed_start_day_from: '2026-03-05',
  proposed_start_day_to: '2026-03-09',
  scheduled_work_day: '3',
  working_hours_from: '22:00',
  working_hours_to: '06:00',
  worker_compensation: 0,
  employees_state_insurance: 0,
  provident_fund: 0,
  gov_id_evidences: 0,
  below_14_years_children: 0,
  safe_operating_procedure: 0,
  ppe_equipment_tool: 0,
};

it('sends a new permit whole', () => {
  const draft = timed();
  draft.verifiers.set({ safety_officer: { id: 5, emp_name: 'Asha' } });
  enter(draft, 'owner_name', 'Ravi');
  enter(draft, 'contactor', 'Delta');
  enter(draft, 'owner_mob', '9876543210');
  enter(draft, 'contractor_name', '   ');
  enter(draft, 'no_of_workers_expected', '12');
  enter(draft, 'contractor_mob', '9812345670');
  draft.contractType.set({ id: 1, name: 'Internal' });
  draft.ticked.set({ list_all_workers: true, medical_reports: false });
  draft.declared.set({ inspected_work: true });
  draft.description.set(' Weld the drum');
  expect(draft.record()).toEqual({
    ...always,
    co_signer_1: '',
    co_signer_1_valid: 0,
    co_signer_2: '',
    co_signer_2_valid: 0,
    safety_officer: '5',
    safety_officer_valid: 1,
    owner_name: 'Ravi',
    contactor: 'Delta',
    owner_mob: 9876543210,
    contractor_name: '   ',
    no_of_workers_expected: 12,
    contractor_mob: 9812345670,
    permit_contract_type: '1',
    medical_reports: 0,
    list_all_workers: 1,
    inspected_work: 1,
    brief_description_work: ' Weld the drum',
  });
});

it('takes over what an extension keeps, as it came, and nobody who was taken out', () => {
  const draft = timed();
  draft.fill(stored);
  enter(draft, 'no_of_workers_expected', '5');
  expect(draft.record()).toEqual({
    ...always,
    co_signer_1: '7',
    co_signer_1_valid: 1,
    co_signer_2: '',
    co_signer_2_valid: 0,
    safety_officer: '',
    safety_officer_valid: 0,
    owner_name: 'Ravi',
    contactor: 'Delta',
    owner_mob: '9876543210',
    contractor_name: 'Kiran',
    no_of_workers_expected: 5,
    contractor_mob: 9812345670,
    permit_contract_type: '1',
    medical_reports: 1,
    list_all_workers: 0,
    inspected_work: 1,
    brief_description_work: ' Weld',
  });
});

it.each([
  ['owner_name', '   ', true],
  ['owner_name', 'Al', false],
  ['owner_mob', '9876543210', true],
  ['owner_mob', '987654321', false],
  ['owner_mob', '98765432101', false],
  ['contractor_mob', '-123456789', false],
  ['contractor_mob', '0123456789', false],
  ['no_of_workers_expected', '1', true],
  ['no_of_workers_expected', '0', false],
  ['no_of_workers_expected', '', false],
])('%s "%s" is accepted: %s', (name, text, accepted) => {
  const field = new ClassicPermitDraft().fields.find((one) => one.name === name)!;
  expect(!field.wrong?.(text)).toBe(accepted);
});

it('works on a clock of 24 hours', () => {
  const at = (hour: number, minute: number) => hoursFrom(new Date(2026, 2, 5, hour, minute));
  expect([at(9, 7), at(18, 40), at(23, 5)]).toEqual([
    { from: '09:07', to: '15:07' },
    { from: '18:40', to: '00:40' },
    { from: '23:05', to: '05:05' },
  ]);
  const before = { from: '09:00', to: '15:00' };
  const shifts = [
    ['22:00', '6:00'],
    ['22:00:00', '2026-01-05T06:00:00'],
    [null, ''],
  ].map(([from, to]) => hoursOf({ id: 1, name: 'Night', from: from!, to: to! }, before));
  expect(shifts).toEqual([{ from: '22:00', to: '06:00' }, { from: '22:00', to: '06:00' }, before]);
  expect([
    turn('23:10', 'hour', 1),
    turn('00:10', 'hour', -1),
    turn('09:10', 'hour', 1),
    turn('09:59', 'minute', 1),
    turn('09:00', 'minute', -1),
  ]).toEqual(['00:00', '23:59', '10:10', '09:00', '09:59']);
});
