import { Signal, signal } from '@angular/core';
import { todayText } from '../../core/dates';
import { Field, missingIn } from '../../ui/form-fields';
import { EnteredRows } from '../../ui/row-editor';
import type { Ticks } from '../../ui/tick-list';
import { localText } from '../../ui/time-field';
import type { PermitKind, PermitType } from '../permit';
import type { PermitPlace } from '../place';

type Text = Extract<Field, { kind: 'text' | 'digits' | 'lines' }>;
type Time = Extract<Field, { kind: 'time' }>;

const text = <Name extends Text['name']>(kind: Text['kind'], name: Name, more: Partial<Text>) =>
  ({ kind, value: signal(''), ...more, name }) as Text & { name: Name };

/** A text that begins with a zero amount, such as "0" or "00A", names nothing. */
const named = (name: Text['name'], label: string, thing: string, stop = '') =>
  text('text', name, {
    label,
    missing: `Please enter ${thing}${stop}`,
    wrong: (value) => (Number.parseInt(value, 10) === 0 ? `Please enter valid ${thing}` : undefined),
  });

const time = (name: Time['name'], label: string, value: string, more: Partial<Time> = {}) =>
  ({ kind: 'time', name, label, value: signal(value), ...more }) as Time;

/**
 * What every permit says, in the order of the screen. Where a stored permit has another name for it than the record
 * that is sent, both stand here.
 */
export function generalFields({ campus, location }: PermitPlace, type: Signal<PermitType>) {
  const place = (label: PermitType['place']) =>
    ({
      kind: 'pick',
      label,
      othersHint: label,
      choice: location,
      when: () => type().place === label,
    }) satisfies Field;
  return {
    jsa: named('jsa_no', 'JSA No', 'JSA No', '.'),
    agency: named({ sent: 'company', stored: 'agency_name' }, 'Agency / Company', 'Agency / Company Name'),
    initiator: named('field_initiator_name', 'Initiator Name', 'Initiator Name', '.'),
    emergency: text('digits', 'emergency_no', {
      label: 'Emergency Contact No. / Vendor Contact No.',
      limit: 10,
      missing: 'Please enter Emergency Contact No.',
      wrong: (value) => (/^\d{10}$/.test(value) ? undefined : 'Please enter valid Contact No.'),
    }),
    location: named('location', 'Location', 'Location'),
    campus: { kind: 'pick', label: 'Campus', choice: campus },
    area: place('Campus Area'),
    space: place('CSE Location'),
    date: time({ sent: 'date_time', stored: 'date_time_2' }, 'Permit Date', localText(new Date()), {
      missing: 'Please enter Date Time',
      pattern: 'MMM d, y HH:mm:ss',
      earliest: todayText,
    }),
    description: text('lines', 'description', {
      label: 'Description of the work',
      missing: 'Please enter Description',
    }),
    equipment: text('lines', 'equipment_details', {
      label: 'Equipment ID and Details',
      missing: 'Please enter Equipment ID and Details',
    }),
  } satisfies Record<string, Field>;
}

/** What the initiator says as he signs. */
export const signedFields = () => ({
  signer: text('text', 'initiator_general_signer_name', {
    label: 'Signer  Name',
    missing: 'Please enter Signer Name',
  }),
  comment: text('lines', 'initiator_general_comment', {
    label: 'Enter Comment',
    missing: 'Please enter Comment',
  }),
});

/** The times of day between which the work is done. */
export const periodFields = () => ({
  from: time('from_time', 'From Time:', localText(new Date(), 'time'), { parts: 'time' }),
  to: time('to_time', 'To Time:', '18:00', { parts: 'time' }),
});

/** Boxes to tick; the last one, "Others", opens a text. */
function ticks(label: string, boxes: Record<string, string>, others: Partial<Text>): [Field, Text] {
  const ticked = signal<Ticks>({});
  const keys = Object.keys(boxes);
  return [
    { kind: 'ticks', label, ticks: keys.map((key) => ({ key, label: boxes[key] })), ticked },
    text('lines', others.name, {
      label: 'Others',
      when: () => ticked()[keys.at(-1)!],
      kept: true,
      ...others,
    }),
  ];
}

/** What permits of one type say besides, in the order of the screen. */
export interface Details {
  heading: string;
  fields: readonly Field[];
  /** What has to be filled in, in the order in which it is asked for */
  checked: readonly Field[];
}

/** The keys of the fields are the server's, misspelt ones too. */
export function detailsByKind(): Partial<Record<PermitKind, Details>> {
  const ignition = ticks(
    'Source of Ignition',
    {
      arc_welding: 'Arc Welding',
      gas_cutting: 'Gas Cutting',
      gas_welding: 'Gas Welding',
      brazing: 'Brazing',
      flame_kit: 'Work Equipment - Maxyflame Kit',
      others_source: 'Others',
    },
    { name: 'others_source_desc', missing: 'Please enter Other Source of Ignition Details' },
  );
  const equipment = ticks(
    'Work Equipment',
    {
      welding_rectifire: 'Welding Rectifier',
      da_cylinder: 'DA Cylinder',
      cutting_tols: 'Cutting/Grinding Tool',
      others_equipment: 'Others',
    },
    { name: 'others_equipment_desc', missing: 'Please enter Other Work Equipment Details' },
  );
  const platforms = ticks(
    'Access Platform Used',
    {
      scaffolding: 'Scaffolding',
      craddle: 'Craddle',
      aerial_work: 'Aerial Work Platform',
      mechanical_elevated: 'Mechanical Elevated Platform',
      others: 'Others',
    },
    {
      name: 'others_desc',
      hint: 'Please enter details',
      missing: 'Please enter Other Access Platform details',
    },
  );
  const work = text('lines', 'description', {
    label: 'Brief Description of Work',
    missing: 'Please enter brief description',
  });
  const hot = [...ignition, ...equipment];
  return {
    'hot work': { heading: 'Hot Work Permit Details', fields: hot, checked: hot },
    electrical: {
      heading: 'Electrical and Loto Work Permit Details',
      fields: [
        text('lines', 'description', { label: 'Description of the Work' }),
        text('lines', 'work_eqp', { label: 'Work Equipment' }),
      ],
      checked: [],
    },
    'at height': {
      heading: 'Work At Height Permit Details',
      fields: [...platforms, work],
      checked: [work, ...platforms],
    },
  };
}

/** Somebody's blood pressure. It travels as one text, "120/80". */
export interface Staff {
  emp_name: string;
  systolic: string;
  diastolic: string;
}

export function staffRows(): EnteredRows<Staff> {
  const half = <Name extends 'systolic' | 'diastolic'>(name: Name, spoken: string, before?: string) =>
    text('digits', name, {
      spoken,
      before,
      limit: 3,
      missing: 'Please enter staff Blood pressure',
      wrong: (value) => (/\D/.test(value) ? 'Please enter valid BP.' : undefined),
    });
  const systolic = half('systolic', 'Systolic blood pressure');
  const diastolic = half('diastolic', 'Diastolic blood pressure', '/');
  const name = text('text', 'emp_name', { hint: 'Name', missing: 'Please enter staff name' });
  const tooHigh = () => {
    if (Number(systolic.value()) > 120) return 'BP is high, please check and enter correct value.';
    if (Number(diastolic.value()) > 80) return 'BP is beyond normal range. Please enter correct value.';
    return undefined;
  };
  const fields = [name, systolic, diastolic];
  return new EnteredRows(fields, () => {
    const missing = missingIn(fields);
    if (missing) return missing;
    const high = tooHigh();
    // It has to be measured again.
    if (high) for (const { value } of [systolic, diastolic]) value.set('');
    return high;
  });
}

export interface Worker {
  workers_name: string;
  workers_phone_number: string;
}

export function workerRows(): EnteredRows<Worker> {
  const fields = [
    text('text', 'workers_name', { hint: 'Name', trimmed: true, missing: 'Please enter name' }),
    text('digits', 'workers_phone_number', {
      hint: 'Number',
      limit: 10,
      trimmed: true,
      missing: 'Please enter number',
      wrong: (value) => (/^\d{10}$/.test(value) ? undefined : 'Please enter valid number'),
    }),
  ];
  return new EnteredRows(fields, (rows) =>
    rows.length >= 50 ? 'Maximum 50 workers allowed' : missingIn(fields),
  );
}
