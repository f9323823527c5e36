import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { ConnectionService } from '../core/connection';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import type { IncidentReport } from '../core/wire/rows/incidents';
import { missingIn } from '../ui/fields/form-fields';
import { IncidentDraft } from './draft';

/** A draft whose lists are empty but for the answers given here. */
function draftOf(edited?: IncidentReport, answers: object = {}): IncidentDraft {
  const api = new Proxy(answers as Record<string, unknown>, {
    get: (known, name: string) => known[name] ?? (async () => ({ data: [], areaIds: [] })),
  });
  const params = { plantID: '31', isEdit: edited ? '1' : '0', incDetails: JSON.stringify(edited ?? null) };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      IncidentDraft,
      provideRouter([]),
      { provide: Overlays, useValue: {} },
      { provide: RestApi, useValue: api },
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap(params) } } },
    ],
  });
  return TestBed.inject(IncidentDraft);
}

const type = (inc_type_name: string) => ({ id: 3, inc_type_name });

it('says what is missing, one thing after another', () => {
  const draft = draftOf();
  TestBed.tick();
  const { incident, place, reportedBy, reportedTo, facts } = draft.fields;
  const choose =
    ({ choice }: { choice: { chosen: { set: (row: never) => void } } }, row: object = { id: 1 }) =>
    () =>
      choice.chosen.set(row as never);
  const enter =
    ({ value }: { value: { set: (value: string) => void } }, text = 'Belt') =>
    () =>
      value.set(text);
  // What is said, and what the user does about it
  const steps: [object, [string, () => void][]][] = [
    [
      incident,
      [
        ['Please select Organization', choose(incident.organisation)],
        ['Please select Shift', choose(incident.shift, { shift_ref_id: 1 })],
        ['Please select Incident Type', choose(incident.type, type(' near miss'))],
        ['Please select Near Miss Category', choose(incident.category, { name: 'Minor' })],
        ['Please enter Incident Description', enter(incident.description, ' 9 letters ')],
        [
          'Incident Description should contain minimum 10 characters',
          enter(incident.description, '10 letters'),
        ],
      ],
    ],
    [
      place,
      [
        ['Please select Section', () => place.section.choice.type(' ')],
        ['Please enter Section', () => place.section.choice.text.set('Ash')],
        ['Please select Area', choose(place.area)],
        ['Please select Department', choose(place.department, { department_ref_id: 1 })],
        ['Please select Department Head', choose(place.departmentHead)],
        ['Please select Unit Head', choose(place.unitHead)],
        ['Please select In-Charge Applicable', enter(place.incharge, 'Shift')],
        ['Please select Shift Incharge', enter(place.incharge, 'Area')],
        ['Please select Area Incharge', choose(place.areaIncharge)],
        ['Please select Incident Location', () => place.location.choice.type('')],
        ['Please enter Incident Location', choose(place.location)],
        // A near miss hurts nobody.
        ['Please enter Property / Equipment Damage', choose(incident.type, type('Fire'))],
        ['Please enter Property / Equipment Damage', enter(place.injured, '')],
        ['Please enter number of injured Person', enter(place.injured, '2.5')],
        ['Please enter valid number of injured Person', enter(place.injured, '-1')],
        ['Please enter valid number of injured Person', enter(place.injured, '2')],
        ['Please enter Property / Equipment Damage', enter(place.damage)],
      ],
    ],
    [
      { ...reportedBy, toName: reportedTo.name, toShift: reportedTo.shift, toTime: reportedTo.time },
      [
        ['Please enter Reported By', enter(reportedBy.name)],
        ['Please select Reported By Shift', choose(reportedBy.shift, { shift_ref_id: 1 })],
        ['Please enter Reported To', enter(reportedTo.name)],
        ['Please select Reported To Shift', choose(reportedTo.shift, { shift_ref_id: 1 })],
      ],
    ],
    [
      facts,
      [
        ['Please enter Details of Equipment', enter(facts.equipment)],
        ['Please select Details of Building / Structure', () => facts.structure.choice.type('')],
        ['Please enter Other Structure', choose(facts.structure, { name: 'Hall' })],
        ['Please select Fire extinguished by', () => facts.extinguisher.choice.type('')],
        ['Please enter Other Fire extinguished by', () => facts.extinguisher.choice.text.set('Sand')],
        ['Please select Fire Type', choose(incident.type, type('Gas Leakage / Spillage '))],
        ['Please enter Gas Leakage Arrested by', enter(facts.arrestedBy)],
        ['Please enter Spillage controlled by', enter(facts.controlledBy)],
        ['Please enter Area Cordoned by', enter(facts.cordoned)],
        ['Please enter any external agency support taken', enter(facts.agency)],
        ['Please enter any Work permit issued', choose(facts.permit, { name: 'Yes' })],
        ['Please enter Work Permit No.', choose(facts.permit, { name: 'No' })],
        ['Please enter Reason for the Incident', enter(facts.reason)],
      ],
    ],
  ];
  for (const [fields, taps] of steps) {
    for (const [message, mend] of taps) {
      expect(missingIn(Object.values(fields))).toBe(message);
      mend();
    }
    expect(missingIn(Object.values(fields))).toBeUndefined();
  }

  const counts = [0, 1, 3].map((count) => {
    place.injured.value.set(String(count));
    draft.persons.set([{}, {}].slice(0, count || 2));
    return draft.wrongCount();
  });
  expect(counts).toEqual([
    'Only 0 injured people details shoule be entered. Please remove other details.',
    undefined,
    'Please enter Details of 3 Injured Persons.',
  ]);
});

const row = {
  id: 65,
  incident_report_id: 'AIR-ABCD0123456789',
  reported_by_id: 301,
  org_ref_id: 3,
  plant_ref_id: 31,
  incident_date_time: '2026-03-05 00:30:00',
  reported_by_date_time: '2026-03-05 01:00:00',
  reported_to_date_time: '2026-03-05 01:10:00',
  shift_ref_id: 2,
  incident_type: 2,
  eye_witness: '',
  description: 'A worker slipped',
  section_ref_id: 2,
  area_ref_id: 311,
  department_ref_id: 311,
  department_head_id: 303,
  unit_head_id: 305,
  shift_incharge_id: 307,
  area_incharge_id: null,
  location_ref_id: 3111,
  injured_person: '0',
  property_damage: 'None',
  reported_by_name: 'Kiran',
  reported_by_shift: 2,
  reported_to_name: 'Omar',
  reported_to_shift: 2,
};
const response = {
  equipment_details: 'Ladder 14',
  building_details: 'Pipe Rack',
  external_agency: 'None',
  permit_issue: 'No',
  permit_no: 'P-9',
  reason: 'Wet floor',
  injured_response: [] as object[],
  lattitude: 22.35,
  longitude: '82.68',
};
const measures = [{ immediate_corrective: ' Area barricaded ' }];

it.each([
  ['Accident', { injured_person: '1' }, { injured_response: [{ employee_name: 'Bala', age: '34' }] }],
  ['Near Miss', { injured_person: 0, near_miss_category: 'Minor' }, {}],
  [
    'Fire',
    { shift_incharge_id: null, area_incharge_id: 303 },
    { fire_type: 'Major', fire_extinguished_by: 'Sand' },
  ],
  [
    'Gas Leakage / Spillage',
    {},
    { gas_leakage_arrested_by: 'Team', spillage_controlled_by: 'Booms', area_cordoned: 'Yard' },
  ],
])(
  'saved unchanged, a stored "%s" stays the same, whatever its lists have lost',
  async (name, more, facts) => {
    const stored = { ...row, ...more };
    const report = { ...stored, inc_type_name: name, status: 1 };
    const details = { ...response, ...facts };
    const draft = draftOf(report, {
      getIRList: async () => ({ data: [report] }),
      nodeGetIncReportDetails: async () => ({
        data: [{ ...details, immediate_corrective: JSON.stringify(measures) }],
      }),
    });
    TestBed.tick();
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
    expect(draft.measures.rows()).toEqual(measures);
    expect(await draft.record()).toEqual({
      ...stored,
      id: undefined,
      ...details,
      immediate_corrective: measures,
      short_name: 'ABCD',
    });
  },
);

it('forgets what another type hides, and keeps the number of a permit', async () => {
  const draft = draftOf();
  const { incident, place, facts } = draft.fields;
  incident.type.choice.chosen.set(type('Fire'));
  facts.fireType.choice.chosen.set({ name: 'Major' });
  place.injured.value.set('1');
  draft.persons.set([{ employee_name: 'Bala' }]);
  facts.permitNumber.value.set('P-9');
  for (const name of ['Near Miss', 'Fire']) {
    incident.type.choice.chosen.set(type(name));
    TestBed.tick();
  }
  const record = await draft.record();
  expect(record).toMatchObject({ fire_type: undefined, injured_person: '0', permit_no: 'P-9' });
  expect(draft.persons()).toEqual([]);
});

it('sends as an edit what has changed since a save whose answer got lost', async () => {
  const sent: Record<string, unknown>[] = [];
  const answers = [new TypeError('no network'), { data: 90 }, new TypeError('no network'), {}];
  const draft = draftOf(undefined, {
    saveIncidentIR: async (record: Record<string, unknown>) => {
      sent.push(record);
      const answer = answers.shift();
      if (answer instanceof Error) throw answer;
      return answer;
    },
  });
  const enter = (text: string) => draft.fields.incident.witness.value.set(text);
  enter('Kiran');
  await expect(draft.save()).rejects.toThrow();
  enter('Omar');
  // The server takes the second record for the first one, and the edit gets lost.
  await expect(draft.save()).rejects.toThrow();
  enter('Leela');
  expect(await draft.save()).toMatchObject({ data: 90 });
  expect(sent.map(({ eye_witness, updateId }) => [eye_witness, updateId])).toEqual([
    ['Kiran', undefined],
    ['Omar', undefined],
    ['Omar', 90],
    ['Leela', 90],
  ]);
});

it('turns an edit away that would undo what somebody else has changed, but not its own repetition', async () => {
  const report = { ...row, eye_witness: null as string | null, inc_type_name: 'Accident', status: 1 };
  const sent: Record<string, unknown>[] = [];
  const details = {
    ...response,
    injured_response: [{ employee_name: 'Bala', age: '34' }],
    immediate_corrective: JSON.stringify(measures),
  };
  const open = async () => {
    const draft = draftOf(report, {
      getIRList: async () => ({ data: [{ ...report }] }),
      nodeGetIncReportDetails: async () => ({ data: [{ ...details }] }),
      saveIncidentIR: async (record: Record<string, unknown>) => {
        sent.push(record);
        details.reason = String(record['reason']);
        throw new TypeError('no answer');
      },
    });
    TestBed.tick();
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
    draft.fields.facts.reason.value.set('No rail');
    return draft;
  };
  const late = await open();
  details.reason = 'Wet floor, no rail';
  expect(await late.save()).toMatchObject({ success: 0, message: expect.stringContaining('open it again') });
  expect(sent).toEqual([]);

  const draft = await open();
  // A team was formed meanwhile, and the other editor has saved the form as it was: nothing that an edit would undo.
  Object.assign(report, { status: 2, eye_witness: '', injured_person: 0 });
  details.injured_response = [{ age: '34', employee_name: 'Bala' }];
  await expect(draft.save()).rejects.toThrow();
  await expect(draft.save()).rejects.toThrow();
  expect(sent).toHaveLength(2);
});

it('still asks what others have changed after a save that changed nothing: refused, or without network', async () => {
  const report = { ...row, inc_type_name: 'Accident' };
  const details = { ...response, immediate_corrective: JSON.stringify(measures) };
  let isOnline = true;
  const draft = draftOf(report, {
    getIRList: async () => (isOnline ? { data: [report] } : Promise.reject(new TypeError('offline'))),
    nodeGetIncReportDetails: async () => ({ data: [{ ...details }] }),
    saveIncidentIR: async () =>
      isOnline ? { success: 0, message: 'Not now.', data: 0 } : Promise.reject(new TypeError('offline')),
  });
  TestBed.tick();
  await new Promise((resolve) => setTimeout(resolve));
  TestBed.tick();
  const { connectionState } = TestBed.inject(ConnectionService);
  expect(await draft.save()).toMatchObject({ message: 'Not now.' });
  connectionState.next((isOnline = false));
  await expect(draft.save()).rejects.toThrow('offline');
  connectionState.next((isOnline = true));
  details.reason = 'Wet floor, no rail';
  expect(await draft.save()).toMatchObject({ message: expect.stringContaining('open it again') });
});
