import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import type { InjuredPerson } from '../core/wire/rows/incidents';
import { InjuredForm } from './person-fields';

const natures = [
  { injury_type_name: 'Burn', injury_details: 'Burnt skin' },
  { injury_type_name: 'Cut', injury_details: 'Open wound' },
  { injury_type_name: 'Bite', injury_details: 'Open wound' },
];

async function form(saveOtherInjuryCausedBy = vi.fn(async () => ({ success: 1, data: 9 }))) {
  const said: string[] = [];
  const overlays = {
    ask: async () => true,
    dismissLoading: async () => undefined,
    showLoadingForDuration: () => undefined,
    toastMsgLong: (text: string) => {
      said.push(text);
      return () => undefined;
    },
  };
  const api = {
    getIRInjuryCausedByList: async () => ({ data: [{ injury_type: 1, injury_cause_name: 'Hot surface' }] }),
    getIRInjuryNatureList: async () => ({ data: natures }),
    saveOtherInjuryCausedBy,
  };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      InjuredForm,
      provideRouter([]),
      { provide: Overlays, useValue: overlays },
      { provide: RestApi, useValue: api },
    ],
  });
  const injured = TestBed.inject(InjuredForm);
  injured.load();
  await new Promise((resolve) => setTimeout(resolve));
  return { injured, said, saveOtherInjuryCausedBy };
}

const bala: InjuredPerson = {
  person_involved: 'Employee',
  employee: '',
  contractor_name: '',
  others: '',
  employee_name: ' Bala Kumar',
  degination: 'Fitter',
  gender: 'Male',
  age: '034',
  caused_by: ['Hot surface', 'A cause that has left the list'],
  wear_ppe: 'Yes',
  injury_type: ['Bruise', 'Cut'],
  injury_details: ['Open wound'],
  treatment_details: 'Wound dressed',
  injured_body: ['Face', 'Nervous system '],
  body_segments: ['Eyes'],
  additional_body_area: ['Left eye'],
};

it.each([
  ['an employee', {}],
  ['a contractor', { person_involved: 'Contractor', contractor_name: 'Bright Spark', degination: '' }],
  ['somebody else', { person_involved: 'others', others: 'Student', degination: '' }],
])('gives %s back as stored, one after the other', async (_, more) => {
  const { injured } = await form();
  injured.start({ ...bala, employee_name: 'Somebody before' });
  injured.start({ ...bala, ...more });
  TestBed.tick();
  expect(injured.check()).toBeUndefined();
  expect(await injured.entry()).toEqual({ ...bala, ...more });
});

it('says what is missing of somebody new, one thing after another', async () => {
  const { injured } = await form();
  injured.start();
  const { kind, name, contractor, others, employeeName, designation, age, gender } = injured.person;
  const [equipment] = injured.equipment;
  const [treatment] = injured.treatment;
  const enter =
    ({ value }: Pick<typeof name, 'value'>, text: string) =>
    () =>
      value.set(text);
  const choose = (field: typeof kind, name: string) => () => field.choice.chosen.set({ name });
  const taps: [string, () => void][] = [
    ['Please enter employee name', enter(employeeName, 'Bala')],
    ['Please enter designation', enter(designation, 'Fitter')],
    ['Please enter age', choose(kind, 'Contractor')],
    ['Please enter injured Person Name', enter(name, 'Ismail')],
    ['Please enter contractor/agency name', enter(contractor, 'Bright Spark')],
    ['Please enter age', choose(kind, 'Others')],
    ['Please enter others', enter(others, 'Student')],
    ['Please enter age', enter(age, '2.5')],
    ['Please enter valid age', enter(age, '0')],
    ['Please select gender', choose(gender, 'Male')],
    ['Please select at least one injury caused by', () => injured.causes.add(['Hot surface'])],
    ['Please select person wear PPE', choose(equipment, 'No')],
    ['Please select at least one injury/incident', () => injured.natures.add(['Cut'])],
    [
      'Please select at least one injury/incident description',
      () => injured.descriptions.add(['Open wound']),
    ],
    ['Please enter details of treatment received', enter(treatment, ' 9 letters ')],
    ['Details of treatment received should contain minimum 10 characters', enter(treatment, '10 letters')],
  ];
  for (const [message, mend] of taps) {
    expect(injured.check()).toBe(message);
    mend();
  }
  expect(injured.check()).toBeUndefined();
  // Other kinds have no designation: what was typed for it is gone.
  TestBed.tick();
  choose(kind, 'Employee')();
  enter(employeeName, 'Bala')();
  expect(injured.check()).toBe('Please enter designation');
});

it('offers what belongs to what is chosen, and takes it away with it', async () => {
  const { injured } = await form();
  const { natures, descriptions, parts, segments, areas } = injured;
  injured.start(bala);
  parts.add(['nervous SYSTEM', 'Chest']);
  expect(parts.names()).toEqual(['Face', 'Nervous system ', 'Chest']);
  expect(segments.offered()).toEqual(['Forehead', 'Eyes', 'Ears', 'Nose', 'Mouth']);
  expect(areas.offered()).toEqual(['Left eye', 'Right eye', 'including orbit and optic nerve']);
  parts.remove(['Face']);
  expect([segments.names(), areas.names(), segments.offered()]).toEqual([[], [], []]);

  natures.add(['Burn']);
  expect(descriptions.offered()).toEqual(['Open wound', 'Burnt skin']);
  // Two natures may share a description.
  natures.add(['Bite']);
  natures.remove(['Bite']);
  expect(descriptions.names()).toEqual(['Open wound']);
  natures.remove(['Cut']);
  expect([descriptions.names(), descriptions.offered()]).toEqual([[], ['Burnt skin']]);
});

it('saves a typed cause with its person, and keeps the form when that fails', async () => {
  const save = vi.fn(async () => ({ success: 1, data: 9 })).mockRejectedValueOnce(new Error('lost'));
  const { injured, said } = await form(save);
  injured.start({ ...bala, caused_by: [] });
  injured.causes.take(['Others', 'Hot surface']);
  injured.causes.typed.text.set(' Hot ash ');
  expect(await injured.entry()).toBeUndefined();
  expect(said).toEqual(['Unable to save Injury caused by. Please try again.']);
  expect((await injured.entry())?.caused_by).toEqual(['Hot surface', 'Hot ash']);
  expect(save).toHaveBeenLastCalledWith({ other_caused_by: 'Hot ash' });

  // The list has it already.
  injured.start({ ...bala, caused_by: [] });
  injured.causes.take(['Others']);
  injured.causes.typed.text.set('hot SURFACE');
  expect((await injured.entry())?.caused_by).toEqual(['Hot surface']);
  expect(save).toHaveBeenCalledTimes(2);
});
