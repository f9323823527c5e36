import type { Id } from '../../identifiers';
import type { SignatureRow } from './accidents';
import type { Ids, Texts } from './shared';

/** What an incident report says of when, where and who: a row of their list. */
export interface IncidentReport
  extends
    Texts<
      | 'incident_report_id'
      | 'org_name'
      | 'plant_name'
      | 'department_name'
      /** When it happened, for people to read */
      | 'date_time'
      /** The same as an instant */
      | 'incident_date_time'
      | 'inc_type_name'
      | 'near_miss_category'
      | 'eye_witness'
      | 'description'
      | 'property_damage'
      | 'reported_by_name'
      | 'reported_by_date_time'
      | 'reported_to_name'
      | 'reported_to_date_time'
    >,
    Ids<
      /** How far it has come, from 1 to 7 */
      | 'status'
      | 'org_ref_id'
      | 'plant_ref_id'
      | 'incident_type'
      | 'shift_ref_id'
      | 'section_ref_id'
      | 'area_ref_id'
      | 'location_ref_id'
      | 'department_ref_id'
      | 'department_head_id'
      | 'unit_head_id'
      | 'shift_incharge_id'
      | 'area_incharge_id'
      | 'reported_by_id'
      | 'reported_by_shift'
      | 'reported_to_shift'
      /** How many were injured */
      | 'injured_person'
    > {
  id: Id;
}

/** Somebody whom an incident has injured. */
export type InjuredPerson = Partial<
  Record<
    | 'person_involved'
    | 'employee'
    | 'contractor_name'
    | 'others'
    | 'employee_name'
    | 'degination'
    | 'gender'
    | 'age'
    | 'wear_ppe'
    | 'treatment_details',
    string
  > &
    Record<
      | 'caused_by'
      | 'injury_type'
      | 'injury_details'
      | 'injured_body'
      | 'body_segments'
      | 'additional_body_area',
      string[]
    >
>;

/** What the further steps of an incident report's form said. */
interface IncidentFacts extends Texts<
  | 'equipment_details'
  | 'building_details'
  | 'fire_extinguished_by'
  | 'fire_type'
  | 'gas_leakage_arrested_by'
  | 'spillage_controlled_by'
  | 'area_cordoned'
  | 'external_agency'
  | 'permit_issue'
  | 'permit_no'
  | 'reason'
> {
  injured_response?: InjuredPerson[] | null;
}

/** The same as the form reads it back. */
export interface IncidentResponse extends IncidentFacts, Ids<'lattitude' | 'longitude'> {
  /** The measures, as a JSON text */
  immediate_corrective?: string | null;
}

/** The same for the view, with all that has become of the report since. */
export interface IncidentDetails
  extends
    IncidentFacts,
    Texts<'team_title' | 'team_formed_date'>,
    Ids<'status' | 'form_type' | 'team_created_by' | 'team_lead' | 'investigation_save_by'> {
  immediate_corrective?: { immediate_corrective: string }[] | null;
  images?: string[] | null;
  teams?: { name: string }[] | null;
  team_lead_resp?: Investigation | null;
  updatedInjured?: InvestigatedPerson[] | null;
  lead_images?: string[] | null;
  corrective_actions?: CorrectiveAction[] | null;
  signatures?: SignatureRow[] | null;
}

/** What an investigation adds to somebody injured. */
export interface InvestigatedPerson
  extends InjuredPerson, Texts<'duty_date_time' | 'vks'>, Ids<'duty_reported_to_id' | 'duty_reported_shift'> {
  image?: string[] | null;
  attachedFiles?: string[] | null;
}

export interface Investigation
  extends
    Texts<
      | 'equipment_details'
      | 'what_person_was'
      | 'person_doing'
      | 'exact_location'
      | 'type_of_near_miss'
      | 'immediate_action'
      | 'root_cause_description'
      | 'deployment_date'
      | 'total_experience'
      | 'accident_type'
      | 'incident_reason'
      | 'underlying_cause'
      | 'fire_type'
      | 'explosion'
      | 'how_fire_extinguished'
      | 'fire_extinguished_details'
      | 'leakage_controlled_details'
      | 'property_damage'
      | 'property_loss'
      | 'support_taken_industry'
      | 'support_taken_fire'
      | 'challenges_faced'
      | 'challenges'
      | 'head_count'
      | 'is_site_suitable'
      | 'incident_reported_as_per'
    >,
    Ids<'near_miss_severity' | 'accident_severity' | 'probability'> {
  root_cause_factor?: string[] | null;
  root_cause?: string[] | null;
  immediate_causes?: { type: Id; is_selected: Id; immediate_cause: string | string[] }[] | null;
  documents?: ({ document?: string[] | null } & Texts<'type' | 'isdocumentUpload' | 'reason'>)[] | null;
}

/** `responsibility` is what has to be done. */
export interface CorrectiveAction
  extends
    Texts<
      | 'responsibility'
      | 'hirerachy'
      | 'department_name'
      | 'name'
      | 'targetDate'
      | 'progress_comment'
      | 'close_comment'
    >,
    Ids<'status'> {
  progress_images?: string[] | null;
  close_images?: string[] | null;
}
