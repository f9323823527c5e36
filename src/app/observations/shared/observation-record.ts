import { alike } from '../../core/alike';
import type { Observation } from '../../core/wire/rows/observations';
import { Position } from '../../device/position';
import { Moment, clockText, instantOf, momentOf } from './moment';
import { WizardSettings } from './wizard-settings';

/** What was entered. All but the named fields travels as it is. */
export interface Report {
  when: Moment;
  position: Position;
  /** The observation that is being changed */
  edited: Observation | null;
  user_id: string;
  [field: string]: unknown;
}

function timeOf(when: Moment, edited: Observation | null, isUniversal?: boolean): string {
  if (!edited || !isUniversal) return clockText(when);
  // With its seconds, unless somebody has changed it.
  return alike(when, momentOf(new Date(edited.date_time))) ? edited.date_time : instantOf(when).toISOString();
}

/** The record that the server gets. */
export function observationRecord(
  { fixed, located, editsInUniversalTime }: WizardSettings,
  { when, position, edited, user_id, ...entered }: Report,
): object {
  return {
    ...entered,
    date_time: timeOf(when, edited, editsInUniversalTime),
    is_injury_involved: 0,
    explanation_of_event_by_w: '--',
    incident_type_ref_id: 1,
    employee_ref_id: user_id,
    ...fixed(user_id),
    ...(located && { lat: position.latitude, lang: position.longitude }),
    ...(edited && {
      updateId: edited.id,
      incident_id: edited.incident_id,
      employee_ref_id: edited.employee_ref_id,
      incident_sub_category_ref_id: 0,
      incident_ss_category_ref_id: 0,
    }),
  };
}
