import { signal } from '@angular/core';
import type { Named } from '../../core/wire/rows/shared';
import { Choice } from './choice';
import {
  Field,
  emptyFields,
  fillFrom,
  missingIn,
  notZero,
  recordOf,
  tenDigitNumber,
  tenDigits,
} from './form-fields';
import { Ticks } from './tick-list';

/** One field of each kind, some of them in several records. */
function form() {
  const ticked = signal<Ticks>({});
  const agency = signal('');
  const shift = new Choice<Named>({ idField: 'id', textField: 'name', missing: 'Please select Shift' });
  const happened = signal('');
  const description = signal('');
  const fields: Field[] = [
    {
      kind: 'text',
      name: { stored: 'agency_name', sent: 'company' },
      value: agency,
      missing: 'Please enter Agency',
      wrong: (text) => (parseInt(text) === 0 ? 'Please enter valid Agency' : undefined),
      trimmed: true,
    },
    { kind: 'pick', name: 'shift_ref_id', textName: 'shift_name', choice: shift },
    { kind: 'time', name: 'date_time', value: happened, missing: 'Please enter Date Time' },
    {
      kind: 'ticks',
      ticks: [
        { key: 'brazing', label: 'Brazing' },
        { key: 'others', label: 'Others' },
      ],
      ticked,
    },
    {
      kind: 'lines',
      name: 'others_desc',
      value: description,
      when: () => ticked()['others'],
      missing: 'Please enter other details',
    },
    {
      kind: 'digits',
      name: { stored: 'count' },
      value: signal(''),
      locked: () => true,
      missing: 'Never said',
    },
  ];
  return { fields, ticked, agency, shift, happened, description };
}

it('asks for the first field that is missing, and for none that is hidden or locked', () => {
  const { fields, ticked, agency, shift, happened, description } = form();
  const steps: [string | undefined, () => void][] = [
    ['Please enter Agency', () => agency.set('  ')],
    ['Please enter Agency', () => agency.set(' 0A ')],
    ['Please enter valid Agency', () => agency.set('Acme')],
    ['Please select Shift', () => shift.chosen.set({ id: 3, name: 'Night' })],
    ['Please enter Date Time', () => happened.set('2024-03-05T14:07:00')],
    [undefined, () => ticked.set({ others: true })],
    ['Please enter other details', () => description.set('Sparks')],
    [undefined, () => undefined],
  ];
  for (const [text, next] of steps) {
    expect(missingIn(fields)).toBe(text);
    next();
  }
});

it('gives back what it was filled from, each value under the name of the record', async () => {
  const { fields, shift, description } = form();
  const stored = {
    agency_name: ' Acme ',
    company: 'an other meaning',
    shift_ref_id: 3,
    shift_name: 'Night',
    date_time: '2024-03-05 14:07:00',
    brazing: true,
    others: false,
    others_desc: null,
  };
  fillFrom(stored, fields, 'stored');
  // Its list hasn't come yet.
  expect(shift.entries()).toEqual([{ id: 3, name: 'Night' }]);
  description.set('hidden, so not sent');
  expect(await recordOf(fields, 'sent')).toEqual({
    company: 'Acme',
    shift_ref_id: 3,
    date_time: '2024-03-05 14:07:00',
    brazing: true,
    others: false,
  });
});

it('sends a time as a clock without a zone, whatever the server told', async () => {
  const { fields, happened } = form();
  vi.stubEnv('TZ', 'Asia/Kolkata');
  fillFrom({ date_time: '2024-03-05T09:00:00.000Z' }, fields, 'stored');
  expect(happened()).toBe('2024-03-05T14:30:00');
  expect(await recordOf(fields, 'sent')).toMatchObject({ date_time: '2024-03-05 14:30:00' });
  vi.unstubAllEnvs();
});

it('gives a time back as it came where nobody can read it, until it is emptied', async () => {
  const { fields, happened } = form();
  fillFrom({ date_time: 'soon' }, fields, 'stored');
  expect(happened()).toBe('');
  expect(await recordOf(fields, 'sent')).toMatchObject({ date_time: 'soon' });
  emptyFields(fields);
  expect(await recordOf(fields, 'sent')).toMatchObject({ date_time: '' });
});

it('keeps what a record says nothing about, and leaves open what it has no value for', () => {
  const { fields, agency, shift, happened } = form();
  agency.set('Acme');
  happened.set('2024-03-05T14:07:00');
  fillFrom({ shift_ref_id: 0, date_time: null }, fields, 'stored');
  expect([agency(), shift.chosen(), happened()]).toEqual(['Acme', undefined, '']);
});

it.each([
  ['9876543210', []],
  ['0123456789', ['number']],
  ['987654321', ['digits', 'number']],
  ['98765432101', ['digits', 'number']],
  ['+919876543', ['digits', 'number']],
  ['0', ['digits', 'number', 'name']],
  ['00A', ['digits', 'number', 'name']],
  ['A0', ['digits', 'number']],
])('says what is wrong with "%s": %s', (text, wrong) => {
  const rules = [tenDigits('digits'), tenDigitNumber('number'), notZero('name')];
  expect(rules.flatMap((rule) => rule(text) ?? [])).toEqual(wrong);
});
