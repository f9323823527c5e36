import { signal } from '@angular/core';
import { todayText } from '../core/dates';
import type { Id } from '../core/identifiers';
import type { Department, Employee, Named, Organisation } from '../core/wire/rows/shared';
import { type Field, type Typed, pick, pickName, rule, time, typed } from '../ui/fields/form-fields';
import { EnteredRows } from '../ui/fields/row-editor';
import { localText } from '../ui/fields/time-field';
import { isFire, isNearMiss, isSpillage } from './incident';
import { lookups } from './lookups';

/** A department that has heads. */
export type HeadedDepartment = Department & { heads: readonly Employee[] };

/** Creates an entry that was typed because its list lacks it. */
export type SaveTyped = Record<
  'section' | 'location' | 'structure' | 'extinguisher',
  (text: string) => Promise<Id>
>;

export interface Measure {
  immediate_corrective: string;
}

/** Unless `more` has a better hint, the field repeats what stands over it. */
export const text = <Name extends string>(
  kind: Typed['kind'],
  name: Name,
  label: string,
  missing?: string,
  more: Partial<Typed> = {},
) => typed(kind, name, { label, missing, hint: label, trimmed: true, ...more });

export const tenCharacters = (thing: string) =>
  rule((text) => text.length >= 10)(`${thing} should contain minimum 10 characters`);

/** From 0 on. */
export const wholeNumber = rule((text) => /^\+?\d+(\.0*)?$/.test(text));

/**
 * What a report asks for, in the order of the screen, without persons, measures and pictures. An edit leaves as they
 * were the fields that say which report it is and who answers for it.
 *
 * Checks, request and edit follow this table. A new field is also named in `IncidentFacts`, and has a row in
 * `report-rows.ts` where the view shows it.
 */
export function reportFields(isEdit: boolean, save: SaveTyped) {
  const fixed = { locked: () => isEdit };

  const moment = (name: string, missing: string, label?: string) =>
    time(name, {
      label,
      missing,
      value: signal(localText(new Date())),
      latest: todayText,
      ...fixed,
    });
  const shift = (name: string, missing: string, more = {}) =>
    pick(name, 'Shift', { ...lookups.shifts, missing }, more);
  const employee = (name: string, label: string, when?: () => boolean) =>
    pick(name, label, { ...lookups.employees, missing: `Please select ${label}` }, { when, ...fixed });
  const contact = (way: 'By' | 'To') => {
    const [name, label] = [`reported_${way.toLowerCase()}`, `Reported ${way}`];
    return {
      name: text('text', `${name}_name`, 'Name', `Please enter ${label}`, { hint: label }),
      shift: shift(`${name}_shift`, `Please select ${label} Shift`, fixed),
      time: moment(`${name}_date_time`, `Please select ${label} Date Time`),
    };
  };

  const type = pick(
    'incident_type',
    'Incident Type',
    { ...lookups.types, missing: 'Please select Incident Type' },
    { textName: 'inc_type_name', ...fixed },
  );
  const typeName = () => type.choice.chosen()?.inc_type_name;
  const nearMiss = () => isNearMiss(typeName());
  const fire = { when: () => isFire(typeName()) };
  const spillage = { when: () => isSpillage(typeName()) };

  const incharge = {
    kind: 'one-of',
    label: 'In-Charge Applicable',
    answers: ['Area', 'Shift'],
    value: signal(''),
    missing: 'Please select In-Charge Applicable',
    ...fixed,
  } satisfies Field;

  const permit = pickName(
    'permit_issue',
    'Any work permit issued for the activity',
    ['Yes', 'No'],
    'Please enter any Work permit issued',
    { hint: 'Select Yes / No' },
  );

  return {
    incident: {
      organisation: pick<Organisation>(
        'org_ref_id',
        'Organization',
        { idField: 'id', textField: 'org_name', missing: 'Please select Organization' },
        { textName: 'org_name', ...fixed },
      ),
      site: pick<Named>(
        'plant_ref_id',
        'Site',
        { idField: 'id', textField: 'name', missing: 'Please select Plant' },
        { textName: 'plant_name', ...fixed },
      ),
      time: moment('incident_date_time', 'Please select Incident Date Time', 'Incident Date Time'),
      shift: shift('shift_ref_id', 'Please select Shift'),
      type,
      category: pickName(
        'near_miss_category',
        'Near Miss Category',
        ['High Potential', 'Minor'],
        'Please select Near Miss Category',
        { hint: 'Select Category', when: nearMiss },
      ),
      witness: text('text', 'eye_witness', 'Eye Witness', undefined, { hint: 'Enter Eye Witness' }),
      description: text(
        'lines',
        'description',
        'Incident Description (Minimum 10 characters)',
        'Please enter Incident Description',
        { rows: 3, wrong: tenCharacters('Incident Description') },
      ),
    },

    place: {
      section: pick(
        'section_ref_id',
        'Section',
        {
          ...lookups.sections,
          others: '-1',
          missing: 'Please select Section',
          untyped: 'Please enter Section',
          save: save.section,
        },
        { othersLabel: 'Other Section', othersHint: 'Enter Section' },
      ),
      area: pick('area_ref_id', 'Area', { ...lookups.areas, missing: 'Please select Area' }, fixed),
      department: pick<HeadedDepartment>(
        'department_ref_id',
        'Department',
        {
          idField: 'department_ref_id',
          textField: 'department_name',
          missing: 'Please select Department',
        },
        { textName: 'department_name', ...fixed },
      ),
      departmentHead: employee('department_head_id', 'Department Head'),
      unitHead: employee('unit_head_id', 'Unit Head'),
      incharge,
      shiftIncharge: employee('shift_incharge_id', 'Shift Incharge', () => incharge.value() === 'Shift'),
      areaIncharge: employee('area_incharge_id', 'Area Incharge', () => incharge.value() === 'Area'),
      location: pick(
        'location_ref_id',
        'Select Location (Exact place where the Incident took place)',
        {
          ...lookups.locations,
          others: '-1',
          missing: 'Please select Incident Location',
          untyped: 'Please enter Incident Location',
          save: save.location,
        },
        { hint: 'Location', othersLabel: 'Other Location', othersHint: 'Enter Other Location' },
      ),
      injured: text(
        'digits',
        'injured_person',
        'No. of Injured Person',
        'Please enter number of injured Person',
        {
          hint: 'No. of people injured',
          value: signal('0'),
          trimmed: false,
          wrong: wholeNumber('Please enter valid number of injured Person'),
          when: () => !nearMiss(),
          // A near miss injures nobody: the hidden field holds 0.
          kept: true,
        },
      ),
      damage: text(
        'text',
        'property_damage',
        'Any Property / Equipment Damage',
        'Please enter Property / Equipment Damage',
      ),
    },

    reportedBy: contact('By'),
    reportedTo: contact('To'),

    facts: {
      equipment: text(
        'text',
        'equipment_details',
        'Details of Equipment',
        'Please enter Details of Equipment',
      ),
      structure: pick(
        'building_details',
        'Details of Building / Structure',
        {
          ...lookups.structures,
          idField: 'name',
          others: 'Others',
          missing: 'Please select Details of Building / Structure',
          untyped: 'Please enter Other Structure',
          save: save.structure,
        },
        { othersLabel: 'Other Structure', othersHint: 'Enter Other Structure' },
      ),
      extinguisher: pick(
        'fire_extinguished_by',
        'Fire Extinguished by',
        {
          ...lookups.extinguishers,
          idField: 'name',
          others: 'Others',
          missing: 'Please select Fire extinguished by',
          untyped: 'Please enter Other Fire extinguished by',
          save: save.extinguisher,
        },
        {
          hint: 'Select Fire Extinguished By',
          othersLabel: 'Other Fire Extinguished By',
          othersHint: 'Enter Other Fire Extinguished By',
          ...fire,
        },
      ),
      fireType: pickName('fire_type', 'Fire Type', ['Major', 'Minor'], 'Please select Fire Type', {
        hint: 'Select Fire Type',
        ...fire,
      }),
      arrestedBy: text(
        'text',
        'gas_leakage_arrested_by',
        'Gas Leakage Arrested By',
        'Please enter Gas Leakage Arrested by',
        spillage,
      ),
      controlledBy: text(
        'text',
        'spillage_controlled_by',
        'Spillage Controlled By',
        'Please enter Spillage controlled by',
        spillage,
      ),
      cordoned: text('text', 'area_cordoned', 'Area Cordoned', 'Please enter Area Cordoned by', spillage),
      agency: text(
        'lines',
        'external_agency',
        'Any external agency support taken',
        'Please enter any external agency support taken',
        { rows: 3 },
      ),
      permit,
      permitNumber: text(
        'text',
        'permit_no',
        'Work Permit Number',
        'Please enter Work Permit No.',
        // Sent with "No" too
        { when: () => permit.choice.id() === 'Yes', kept: true },
      ),
      reason: text('lines', 'reason', 'Reason for the Incident', 'Please enter Reason for the Incident', {
        hint: 'Enter Reason for the Incident',
        rows: 3,
      }),
    },
  };
}

export function measureRows(): EnteredRows<Measure> {
  const measure = text(
    'lines',
    'immediate_corrective',
    'Immediate Corrective Measures taken to normalise the situation. (Minimum 10 chars)',
    'Please enter Immediate Corrective Action',
    {
      hint: 'Immediate Corrective Measures taken to normalise the situation',
      rows: 3,
      trimmed: false,
      wrong: tenCharacters('Immediate Corrective Action'),
    },
  );
  return new EnteredRows([measure]);
}
