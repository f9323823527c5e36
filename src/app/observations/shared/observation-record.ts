import type { Observation } from '../../core/wire/rows/observations';
import { Position } from '../../device/position';
import { localText } from '../../ui/fields/time-field';
import { Moment, clockText, instantOf, momentOf } from './moment';
import { WizardSettings } from './wizard-settings';

/** What was entered. All but the named fields travels as it is. */
export interface Report {
  /** Undefined where an edit has left it alone */
  when: Moment | undefined;
  position: Position;
  /** The observation that is being changed */
  edited: Observation | null;
  user_id: string;
  [field: string]: unknown;
}

/** What an edit has left alone doesn't move; where nobody can read it, it goes back as it came. */
function timeOf(when: Moment | undefined, edited: Observation | null, isUniversal?: boolean): string {
  const stored = localText(edited?.date_time);
  if (edited && !when && !stored) return edited.date_time;
  const time = when ? instantOf(when) : new Date(stored);
  return edited && isUniversal ? time.toISOString() : clockText(momentOf(time));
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
