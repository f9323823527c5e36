import { signal } from '@angular/core';
import { formatInstant, todayText } from '../core/dates';
import { cleaned } from '../core/texts';
import { patience } from '../core/wire/exchange';
import type { AccidentInvestigation, AccidentReport } from '../core/wire/rows/accidents';
import type { Description, Named, Organisation } from '../core/wire/rows/shared';
import { within } from '../core/within';
import {
  type Field,
  type Timed,
  type Typed,
  fillFrom,
  pick,
  recordOf,
  textOf,
  time,
  typed,
} from '../ui/fields/form-fields';
import { localText } from '../ui/fields/time-field';

interface Criticality {
  id: number | string;
  critical: string;
}

const fatalities = ['Fatality', 'No Fatality'];

/** Three lines at first; what the empty field says stands over it too. */
export const asked = (
  kind: Typed['kind'],
  name: Field['name'],
  hint: string,
  missing?: string,
  more: Partial<Typed> = {},
) => typed(kind, name, { label: `${hint}:`, hint, missing, rows: 3, ...more });

/** A day that has to be chosen. */
export const day = (name: Field['name'], missing: string, more: Partial<Timed> = {}) =>
  time(name, { parts: 'date', missing, ...more });

export function yearsAgo(years: number): string {
  const date = new Date();
  date.setFullYear(date.getFullYear() - years);
  return formatInstant(date, 'yyyy-MM-dd');
}

/**
 * Everything that is asked about an accident, without its people and files. A field travels in the "row" of the list,
 * in the record of the wizard's details ("savenew"), in that of an investigation ("response"), or in the one of the
 * single forms ("save"), which read "more" in the row.
 *
 * Checks, requests and edits follow this table. A new field is also named
 * - in the steps that ask for it (`wizard/accident-wizard.ts`, `forms/accident-form.ts`);
 * - where the view shows it, in `report-rows.ts` and in `AccidentReport`, or `AccidentInvestigation` if it travels in
 *   the "response";
 * - if it travels both in the "response" and in "save", in the stand-in back end (`formInvestigationNames` in
 *   `server/accidents.ts`).
 */
export function accidentFields(locked: () => boolean, choseTime?: () => void) {
  const reported = { locked };
  return {
    organisation: pick<Organisation>(
      { row: 'organization_ref_id', savenew: 'org_ref_id', save: 'org_ref_id' },
      'Organization',
      { idField: 'id', textField: 'org_name', missing: 'Please select Organization' },
      { textName: 'org_name', ...reported },
    ),
    plant: pick<Named>(
      { row: 'plant_ref_id', savenew: 'plant_ref_id', save: 'plant_ref_id' },
      'Plant',
      { idField: 'id', textField: 'name', missing: 'Please select Plant' },
      { textName: 'plant_name', ...reported },
    ),
    day: day({ row: 'incident_date_time' }, 'Please select Date', {
      label: 'Incident Date',
      earliest: () => yearsAgo(1),
      latest: todayText,
      chose: choseTime,
      ...reported,
    }),
    time: time({}, { parts: 'time', chose: choseTime }),
    type: pick<Named>(
      { row: 'incident_type', savenew: 'incident_type', save: 'incident_type' },
      'Type of Incident',
      { idField: 'id', textField: 'name', missing: 'Please select Type of Incident' },
      { textName: 'name', ...reported },
    ),
    /** Stored reports hold its text, not its identifier. */
    criticality: pick<Criticality>(
      { row: 'critical' },
      'Criticality',
      { idField: 'critical', textField: 'critical', missing: 'Please select Criticality' },
      reported,
    ),
    area: pick<Named>(
      { row: 'area_ref_id', savenew: 'area_ref_id' },
      'Location of Accident',
      { idField: 'id', textField: 'name', missing: 'Please select Area/Location' },
      { textName: 'area_name', ...reported },
    ),
    fatality: {
      kind: 'one-of',
      answers: fatalities,
      value: signal(''),
      missing: 'Please select fatality',
      ...reported,
    } satisfies Field,

    cause: pick<Description>(
      {},
      'Cause',
      {
        idField: 'id',
        textField: 'description',
        others: '-',
        missing: 'Please select Cause',
        untyped: 'Please enter Cause',
      },
      { othersLabel: 'Cause:', othersHint: 'Enter Cause', othersRows: 3, ...reported },
    ),
    whatHappened: asked(
      'lines',
      { row: 'cause', savenew: 'cause' },
      'Description',
      'Please enter Description',
      reported,
    ),
    action: asked(
      'lines',
      {
        row: 'corrective_action',
        savenew: 'corrective_action',
        response: 'corrective',
        save: 'immediate_action_taken',
        more: 'immediate_action_taken',
      },
      'Immediate Corrective Action Taken',
      'Please enter Immediate Action Taken',
      reported,
    ),
    propertyDamage: asked(
      'lines',
      { row: 'property_damage', savenew: 'property_damage' },
      'Property Damage',
      undefined,
      reported,
    ),
    environmentalDamage: asked(
      'lines',
      { row: 'env_damage', savenew: 'enviroment_damage' },
      'Environmental Damage',
      undefined,
      reported,
    ),
    remarks: asked(
      'lines',
      { row: 'other_remarks', savenew: 'other_remarks' },
      'Other Remarks',
      undefined,
      reported,
    ),

    injured: asked(
      'digits',
      { more: 'no_of_injured', response: 'no_injures', save: 'injures' },
      'No. of people injured',
      'Please enter number of injured people',
      { counts: true },
    ),
    witness: asked(
      'lines',
      { row: 'witness_statement', response: 'witness', save: 'witness_statement' },
      'Witness Statement',
    ),
    immediateCause: asked(
      'lines',
      { row: 'immediate_cause', response: 'imc_cause', save: 'imc_cause' },
      'Immediate Cause',
    ),
    rootCause: asked(
      'lines',
      { row: 'root_cause', response: 'root_cause', save: 'root_cause' },
      'Root Cause',
    ),
    legal: asked(
      'lines',
      { row: 'legal_violations', response: 'legal_violents', save: 'legal_violations' },
      'Legal Violations (if any)',
      undefined,
      { label: 'Legal Violations:' },
    ),
    longTerm: asked(
      'lines',
      { row: 'long_term_recommendation', response: 'long_term', save: 'long_term_recommendation' },
      'Long term recommendation',
      undefined,
      { label: 'Long Term Recommendation:' },
    ),
    manDays: asked(
      'digits',
      { more: 'no_of_man_day_lost', response: 'man_day_lost', save: 'man_lost' },
      'No. of Man Days lost',
      undefined,
      { counts: true },
    ),
  };
}

export type AccidentFields = ReturnType<typeof accidentFields>;

/** Enters a stored report. What its investigators found are the words of whoever answered last. */
export function fillReport(report: AccidentReport, fields: AccidentFields): void {
  const { cause, fatality, time } = fields;
  fillFrom(texts(report), Object.values(fields), 'row');
  // With its seconds, which the field doesn't show.
  time.value.set(localText(report.incident_date_time).slice(11));
  fatality.value.set(fatalities[Number(report.fatality) - 1] ?? '');
  const described = cleaned(report.accident_description);
  if (Number(report.description_type) === 1) cause.choice.type(described);
  else if (described) {
    cause.choice.chosen.set({ id: described, description: cleaned(report.description) });
  }
}

/** Enters what only the single forms take from a stored report. */
export function fillMore(report: AccidentReport, fields: AccidentFields): void {
  fillFrom(texts(report), Object.values(fields), 'more');
}

/** Enters what somebody found out themselves. The corrective action stays the report's. */
export function fillInvestigation(found: AccidentInvestigation, fields: AccidentFields): void {
  fillFrom({ ...texts(found), corrective: undefined }, Object.values(fields), 'response');
}

const texts = (record: object): object =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [name, typeof value === 'string' ? cleaned(value) : value]),
  );

/** The fields as the wizard's details or a single form send them. */
export async function reportRecord(fields: AccidentFields, record: 'savenew' | 'save'): Promise<object> {
  const { cause, criticality, fatality, type } = fields;
  const { choice } = cause;
  const listed = choice.id() ?? '';
  const free = choice.text() || (record === 'save' ? '-' : '');
  // A stored report may have been opened and saved before the list came that knows the identifier. Without it the save
  // would take the criticality away.
  if (criticality.choice.chosen() && !(await within(patience.needed, criticality.choice.canOpen()))) {
    throw new Error('The list of criticalities has not come.');
  }
  const isChosen = ({ critical }: Criticality) => critical === criticality.choice.id();
  return {
    ...(await recordOf(Object.values(fields), record)),
    // The single forms don't insist on these two.
    incident_type: type.choice.id() ?? 0,
    criticality: criticality.choice.chosen() ? criticality.choice.rows()?.find(isChosen)?.id : 0,
    description: choice.isOthers() ? free : listed,
    description_type: choice.isOthers() ? 'others' : listed,
    ...(record === 'savenew' && { fatality: fatalities.indexOf(fatality.value()) + 1 }),
  };
}

/** When it happened, in one of the ways below, or as it came where nobody can read it. */
export function happened({ day, time }: AccidentFields, write: typeof wizardTime): string {
  const [hour, minute, second = '00'] = time.value().split(':');
  return day.value() ? `${day.value()} ${write(hour, minute)}:${second}` : textOf(day);
}

/** The wizard's way of writing hour and minute: without leading zeros. */
export const wizardTime = (hour: string, minute: string): string => `${Number(hour)}:${Number(minute)}`;

/** The forms' way: midnight has one digit, all else has two. */
export const formTime = (hour: string, minute: string): string => `${hour === '00' ? '0' : hour}:${minute}`;
