import { signal } from '@angular/core';
import { isOn, storedJson, storedList } from '../core/stored';
import type { LockOutRow } from '../core/wire/rows/eptw';
import type { Tick, Ticks } from '../ui/fields/tick-list';

/** Answers to what is asked about lock-out, and in tool-box talks. */
export const YES_NO_NA = ['Yes', 'No', 'NA'];

/** In any letter case, as servers keep it. */
export const isYes = (answer: string): boolean => answer.toLowerCase() === 'yes';

/** What the issuer says about the work. */
const DESCRIPTIONS = [
  'Live work required',
  'Warning Signs & barriers erected',
  'Isolation Required',
  'Connected to ground/earth',
];

/** What the isolator does, one after the other. */
const SEQUENCE = [
  'Main Switch/Breaker Off',
  'All affected stakeholders are informed',
  'Is stored or residual energy dissipated or restrained?',
  'Are equipment and pipelines depressurised, vents opened, and process material emptied and drained?',
  'Are the energy isolating devices deactivated from the primary energy sources?',
  'Is it made sure that nobody is exposed to hazardous energy?',
  'Is the emergency stop button in working condition?',
  'Is each energy isolating device locked and tagged with the assigned individual lock and tag?',
  'Has the isolation been verified by operating the push button or another normal operating control?',
  'Does the authorised employee know the type and size of the energy, its hazards and how to control it?',
  'Is the machine or equipment locked out and tagged out?',
  'Has test before touch been carried out with calibrated equipment?',
];

/** What the issuer has people wear. Keys and labels are the server's, misspelt ones too. */
export const LOCK_OUT_EQUIPMENT: readonly Tick[] = [
  { key: 'helmet', label: 'Helmet' },
  { key: 'hearing', label: 'Hearing Protectors' },
  { key: 'gas_mask', label: 'Gas Mask' },
  { key: 'gloves', label: 'Dielectric Gloves' },
  { key: 'safety_boot', label: 'Rubber Safety Boots' },
  { key: 'safety_glass', label: 'Safety Glasses' },
  { key: 'isolation_mats', label: 'Insolation Mats' },
  { key: 'safety_harness', label: 'Full Body Safety Harness' },
];

/** The ticked equipment as it travels, with its keys in the order that the server is used to. */
export function equipmentText(ticked: Ticks): string {
  const keys = [
    'helmet',
    'hearing',
    'gas_mask',
    'isolation_mats',
    'safety_glass',
    'safety_boot',
    'safety_harness',
    'gloves',
  ];
  return JSON.stringify(Object.fromEntries(keys.map((key) => [key, ticked[key] ? 1 : 0])));
}

/** Something that was locked out. */
export interface ControlDevice {
  /** Type of energy */
  control_device: string;
  /** Isolation details */
  feeder_no: string;
  loto_no: string;
}

/** What the issuer has said of lock-out; nothing without rows. */
export function issuersLockOut(rows: readonly LockOutRow[] = []) {
  const stored = rows.findLast(({ type }) => type === 'protection')?.individual_protection_response;
  const equipment = storedJson<Record<string, unknown>>(stored);
  const descriptions = DESCRIPTIONS.map((text, i) => ({
    id: i + 1,
    text,
    answer: signal(answerIn(rows, 'desc', i + 1)?.selected_options ?? ''),
  }));
  return {
    descriptions,
    /** False when the equipment is there, but can't be read */
    isEquipmentKnown: equipment !== undefined,
    /** The one that decides whether there is anything for an isolator to do */
    isolationRequired: descriptions[2],
    equipment: signal<Ticks>(
      Object.fromEntries(LOCK_OUT_EQUIPMENT.map(({ key }) => [key, isOn(equipment?.[key])])),
    ),
  };
}

/** What the isolator has said of it; nothing without rows. */
export function isolatorsLockOut(rows: readonly LockOutRow[] = []) {
  const devices = storedList<ControlDevice>(
    rows.findLast(({ type }) => type === 'protection')?.control_device,
  );
  return {
    sequence: SEQUENCE.map((text, i) => {
      const row = answerIn(rows, 'loto', i + 1);
      return {
        id: i + 1,
        text,
        answer: signal(row?.selected_options ?? ''),
        remark: signal(row?.remarks ?? ''),
      };
    }),
    /** Undefined when they are there, but can't be read */
    devices: devices === null ? [] : devices,
  };
}

const answerIn = (rows: readonly LockOutRow[], type: string, id: number) =>
  rows.findLast((row) => row.type === type && Number(row.eptw_question_ref_id) === id);
