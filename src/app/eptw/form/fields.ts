import { Signal, signal } from '@angular/core';
import { todayText } from '../../core/dates';
import {
  type Field,
  type Typed,
  missingIn,
  notZero,
  rule,
  tenDigits,
  time,
  typed,
} from '../../ui/fields/form-fields';
import { EnteredRows } from '../../ui/fields/row-editor';
import type { Ticks } from '../../ui/fields/tick-list';
import { localText } from '../../ui/fields/time-field';
import type { PermitKind, PermitType } from '../permit';
import type { PermitPlace } from '../place';

const onlyDigits = rule((text) => !/\D/.test(text));

const named = (name: Field['name'], label: string, thing: string, stop = '') =>
  typed('text', name, {
    label,
    missing: `Please enter ${thing}${stop}`,
    wrong: notZero(`Please enter valid ${thing}`),
  });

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
    emergency: typed('digits', 'emergency_no', {
      label: 'Emergency Contact No. / Vendor Contact No.',
      limit: 10,
      missing: 'Please enter Emergency Contact No.',
      wrong: tenDigits('Please enter valid Contact No.'),
    }),
    location: named('location', 'Location', 'Location'),
    campus: { kind: 'pick', label: 'Campus', choice: campus },
    area: place('Campus Area'),
    space: place('CSE Location'),
    date: time(
      { sent: 'date_time', stored: 'date_time_2' },
      {
        label: 'Permit Date',
        value: signal(localText(new Date())),
        missing: 'Please enter Date Time',
        pattern: 'MMM d, y HH:mm:ss',
        earliest: todayText,
      },
    ),
    description: typed('lines', 'description', {
      label: 'Description of the work',
      missing: 'Please enter Description',
    }),
    equipment: typed('lines', 'equipment_details', {
      label: 'Equipment ID and Details',
      missing: 'Please enter Equipment ID and Details',
    }),
  } satisfies Record<string, Field>;
}

/** What initiators say as they sign. */
export const signedFields = () => ({
  signer: typed('text', 'initiator_general_signer_name', {
    label: 'Signer  Name',
    missing: 'Please enter Signer Name',
  }),
  comment: typed('lines', 'initiator_general_comment', {
    label: 'Enter Comment',
    missing: 'Please enter Comment',
  }),
});

/** The times of day between which the work is done. */
export const periodFields = () => ({
  from: time('from_time', {
    label: 'From Time:',
    parts: 'time',
    value: signal(localText(new Date(), 'time')),
  }),
  to: time('to_time', { label: 'To Time:', parts: 'time', value: signal('18:00') }),
});

/** Boxes to tick; the last one, "Others", opens a text. */
function ticks(label: string, boxes: Record<string, string>, name: string, others: Partial<Typed>) {
  const ticked = signal<Ticks>({});
  const keys = Object.keys(boxes);
  return [
    { kind: 'ticks', label, ticks: keys.map((key) => ({ key, label: boxes[key] })), ticked },
    typed('lines', name, {
      label: 'Others',
      when: () => ticked()[keys.at(-1)!],
      kept: true,
      ...others,
    }),
  ] satisfies Field[];
}

/** What permits of one type say besides, in the order of the screen. */
interface Details {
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
    'others_source_desc',
    { missing: 'Please enter Other Source of Ignition Details' },
  );
  const equipment = ticks(
    'Work Equipment',
    {
      welding_rectifire: 'Welding Rectifier',
      da_cylinder: 'DA Cylinder',
      cutting_tols: 'Cutting/Grinding Tool',
      others_equipment: 'Others',
    },
    'others_equipment_desc',
    { missing: 'Please enter Other Work Equipment Details' },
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
    'others_desc',
    {
      hint: 'Please enter details',
      missing: 'Please enter Other Access Platform details',
    },
  );
  const work = typed('lines', 'description', {
    label: 'Brief Description of Work',
    missing: 'Please enter brief description',
  });
  const hot = [...ignition, ...equipment];
  return {
    'hot work': { heading: 'Hot Work Permit Details', fields: hot, checked: hot },
    electrical: {
      heading: 'Electrical and Loto Work Permit Details',
      fields: [
        typed('lines', 'description', { label: 'Description of the Work' }),
        typed('lines', 'work_eqp', { label: 'Work Equipment' }),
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
    typed('digits', name, {
      spoken,
      before,
      limit: 3,
      missing: 'Please enter staff Blood pressure',
      wrong: onlyDigits('Please enter valid BP.'),
    });
  const systolic = half('systolic', 'Systolic blood pressure');
  const diastolic = half('diastolic', 'Diastolic blood pressure', '/');
  const name = typed('text', 'emp_name', { hint: 'Name', missing: 'Please enter staff name' });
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
    typed('text', 'workers_name', { hint: 'Name', trimmed: true, missing: 'Please enter name' }),
    typed('digits', 'workers_phone_number', {
      hint: 'Number',
      limit: 10,
      trimmed: true,
      missing: 'Please enter number',
      wrong: tenDigits('Please enter valid number'),
    }),
  ];
  return new EnteredRows(fields, (rows) =>
    rows.length >= 50 ? 'Maximum 50 workers allowed' : missingIn(fields),
  );
}
