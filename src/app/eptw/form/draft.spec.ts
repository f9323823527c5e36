import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { fillFrom } from '../../ui/fields/form-fields';
import type { Signature } from '../../ui/fields/signature-pad';
import { PERMIT_TYPES, Permit, PermitKind } from '../permit';
import { PermitPlace } from '../place';
import { PermitDraft } from './draft';

const picture = new Blob(['x'], { type: 'image/png' });
const line = [{ points: [] }] as unknown as ReturnType<Signature['strokes']>;

function draftOf(kind: PermitKind, role = 'initiator'): PermitDraft {
  const none = async () => ({ data: [] });
  const api = { getEPTWCampusList: none, getEPTWCSELocationList: none, getEPTWCSEList: none };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      PermitDraft,
      PermitPlace,
      { provide: Overlays, useValue: {} },
      { provide: RestApi, useValue: api },
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({ role }) } } },
    ],
  });
  const draft = TestBed.inject(PermitDraft);
  draft.type.set(PERMIT_TYPES.find((type) => type.kind === kind)!);
  return draft;
}

const enter = (field: object | undefined, value: string) => () =>
  (field as PermitDraft['fields']['jsa']).value.set(value);

const named = <Named extends { name?: unknown }>(fields: readonly Named[], name: string) =>
  fields.find((field) => field.name === name);

it.each([
  ['today', undefined, '2026-03-05'],
  ['the days that somebody has chosen', '2026-03-04', '2026-03-04'],
])('is for %s, also when the form stands open over midnight', (_, chosen, day) => {
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 23, 57) });
  const { days } = draftOf('general');
  expect(days()).toEqual({ first: '2026-03-04', last: '2026-03-04' });
  if (chosen) days.set({ first: chosen, last: chosen });
  vi.advanceTimersByTime(6 * 60_000);
  expect(days()).toEqual({ first: day, last: day });
  vi.useRealTimers();
});

it('says what is missing, one thing after another', () => {
  const draft = draftOf('at height');
  const { fields, place, days, times, signature, signed, staff, workers, details, documents } = draft;
  const { fields: atHeight } = details['at height']!;
  const period = (from: string, to: string) => () => {
    days.set({ first: '2026-03-05', last: '2026-03-05' });
    times.from.value.set(from);
    times.to.value.set(to);
  };
  const attach = (sl_no: string) => () =>
    documents()
      .find(({ section }) => section.sl_no === sl_no)!
      .added.set([picture]);
  // What is said, and what the user does about it
  const taps: [string, () => unknown][] = [
    ['Please enter JSA No.', enter(fields.jsa, '0A')],
    ['Please enter valid JSA No', enter(fields.jsa, 'A0')],
    ['Please enter Initiator Name.', enter(fields.initiator, ' 000')],
    ['Please enter valid Initiator Name', enter(fields.initiator, 'Kiran')],
    ['Please enter Emergency Contact No.', enter(fields.emergency, '987654321')],
    ['Please enter valid Contact No.', enter(fields.emergency, '9876543210')],
    ['Please enter Agency / Company Name', enter(fields.agency, '007 Works')],
    ['Please enter Location', enter(fields.location, 'Bay 3')],
    ['Please select Campus', () => place.campus.chosen.set({ id: 1, campus_name: 'North Block' })],
    ['Please select Campus Area', () => place.location.type(' ')],
    ['Please enter Campus Area', () => place.location.type('Behind the gate')],
    ['Please enter Description', enter(fields.description, 'Paint')],
    ['Please enter Equipment ID and Details', enter(fields.equipment, 'Roof')],
    ['Please enter expected period of Work.', period('18:00', '18:00')],
    ['Start Time and End Time can not be same', period('18:05', '19:00')],
    ['Permit Start Time cannot be after 6 PM', period('11:00', '10:59')],
    ['Please enter valid Start Time and End Time', period('10:30', '10:10')],
    ['Please enter Signer Name', enter(signed.signer, 'Kiran')],
    ['Please enter Signature', () => signature.strokes.set(line)],
    ['Please enter Comment', enter(signed.comment, 'None')],
    ['At least one staff BP info is mandatory', enter(named(staff.fields, 'emp_name'), 'Anita')],
    [
      'You have unsaved data in staff BP details. Please click on save button besides BP details you entered',
      () => {
        enter(named(staff.fields, 'systolic'), '120')();
        enter(named(staff.fields, 'diastolic'), '80')();
        staff.add();
      },
    ],
    ['Please enter brief description', enter(named(atHeight, 'description'), 'Paint')],
    ['Please enter Other Access Platform details', enter(named(atHeight, 'others_desc'), 'Rope')],
    ['Please enter number', enter(named(workers.fields, 'workers_phone_number'), '9876543210')],
    ['Please upload at least one document for ESIC/PF/Workmen compensation policy', attach('1')],
    [
      'Please upload at least one document for BP, Diabetic, vision test, vertigo, epilepsy, acrophobia',
      attach('2'),
    ],
    ['Please upload at least one document for Govt id proof', attach('3')],
    ['Please upload at least one document for Competency certificate of workers', attach('9')],
    ['Please upload at least one document for Safety harness test certificate', attach('10')],
  ];
  days.set(undefined);
  for (const field of atHeight) if (field.kind === 'ticks') field.ticked.set({ others: true });
  enter(named(workers.fields, 'workers_name'), ' Ravi ')();
  for (const [message, mend] of taps) {
    expect(draft.missing()).toBe(message);
    mend();
  }
  expect(draft.missing()).toBeUndefined();
  expect(workers.rows()).toEqual([{ workers_name: 'Ravi', workers_phone_number: '9876543210' }]);
});

it('refuses blood pressure above 120/80, and has it measured again', () => {
  const { staff } = draftOf('at height');
  const values = () => Object.fromEntries(staff.fields.map(({ name, value }) => [name, value()]));
  const add = (systolic: string, diastolic: string) => {
    fillFrom({ emp_name: 'Anita', systolic, diastolic }, staff.fields);
    return staff.add();
  };
  const remeasured = { emp_name: 'Anita', systolic: '', diastolic: '' };
  expect(add('120', '')).toBe('Please enter staff Blood pressure');
  expect(add('121', '80')).toBe('BP is high, please check and enter correct value.');
  expect(values()).toEqual(remeasured);
  expect(add('80', '120')).toBe('BP is beyond normal range. Please enter correct value.');
  expect(values()).toEqual(remeasured);
});

describe('a stored permit', () => {
  const same = {
    permit_no: 'EPTW-0123456789',
    issue_date: '2026-03-01',
    initiator_id: 301,
    initiator_name: 'Kiran Rao',
    field_initiator_name: 'Kiran',
    jsa_no: 'J-15',
    emergency_no: '9876543210',
    location: 'Bay 3',
    description: 'Paint\n\tthe roof',
    equipment_details: 'Roof',
    initiator_general_signer_name: 'Kiran',
    initiator_general_comment: '',
    latitude: '21.1',
    longitude: '82.3',
    campus_id: 1,
    location_id: 311,
    cse_id: 4,
    cse_no: '7',
    date_time_2: '2026-03-05 10:30:00',
    expected_work_period:
      '{"from_date":"2026-03-05","to_date":"2026-03-06","from_time":"10:30","to_time":"18:00"}',
  };
  const workers = [{ workers_name: 'Ravi', workers_phone_number: '9876543210' }];
  const ticks = { brazing: false, flame_kit: false, others_source: false, welding_rectifire: true };
  const details: object[] = [
    {},
    {
      ...{
        count: 16,
        hot_permit_no: 'H1',
        arc_welding: true,
        gas_cutting: false,
        gas_welding: false,
        ...ticks,
      },
      ...{ others_source_desc: 'Torch', da_cylinder: false, cutting_tols: false },
      ...{ others_equipment: true, others_equipment_desc: 'Saw\nand "drill"' },
    },
    { count: 17, csPermit_no: '', csDescription: 'Tank', csNo: '3', workers },
    { count: 18, description: 'Lines', work_eqp: '' },
    {
      ...{ count: 19, scaffolding: true, craddle: false, aerial_work: false, mechanical_elevated: false },
      ...{ others: false, others_desc: '', description: 'Roof' },
      ...{ empBp: [{ emp_name: ' Anita', emp_bp: '120/80' }], workers },
    },
  ];

  const permit = (type: number): Permit => ({
    ...same,
    id: 61,
    agency_name: '007 Works',
    permit_type: type,
    // As the server leaves them
    permit_response: JSON.stringify(details[type - 1]).replaceAll('\\n', '\n'),
  });

  it.each([1, 2, 3, 4, 5])('of type %i is sent as it came when nothing was changed', async (type) => {
    const draft = draftOf('general');
    expect(draft.fill(permit(type), {})).toBe(true);
    expect(await draft.record()).toEqual({
      ...same,
      ...{ id: 61, updateId: 61, permitId: 61, org_ref_id: '', plant_ref_id: '' },
      company: '007 Works',
      date_time: same.date_time_2,
      permit_type: type,
      response: details[type - 1],
    });
  });

  it('without a date or details has neither the present time nor the number of the next permit', () => {
    const draft = draftOf('hot work');
    draft.place.count.set(90);
    draft.fill({ id: 61, permit_type: 2, campus_id: 1, campus_name: 'North', location_id: 2 }, {});
    const times = [draft.fields.date, draft.times.from, draft.times.to];
    expect([draft.number(), ...times.map(({ value }) => value())]).toEqual(['', '', '', '']);
  });

  it('that cannot be read whole says so', () => {
    expect(draftOf('general').fill({ ...permit(4), permit_response: '{"count":18' }, {})).toBe(false);
  });

  it('loses the documents that the custodian took out, and no others', async () => {
    // The same file may stand in two sections.
    const others = [{ sl_no: 3, doc: [null, 'a.pdf'], by: 7 }];
    const version = {
      medical_files: 'a.pdf,b.png',
      id_proof_files: 'a.pdf',
      certificate_files: 'null',
      permit_docs: JSON.stringify([{ sl_no: '1', doc: ['a.pdf', 'null', 'b.png'] }, ...others]),
    };
    const kept = async (type: number) => {
      const draft = draftOf('general', 'custodian');
      draft.fill(permit(type), version);
      draft.takeOut(draft.documents()[0].section, 'a.pdf');
      return draft.record();
    };
    expect(await kept(2)).toMatchObject({ medical_records: 'b.png', id_proof: 'a.pdf', certificate: '' });
    const permit_docs = JSON.stringify([{ sl_no: '1', doc: ['b.png'] }, ...others]);
    expect(await kept(5)).toMatchObject({ permit_docs });
  });
});
