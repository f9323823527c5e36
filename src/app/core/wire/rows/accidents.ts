import type { Id } from '../../identifiers';
import type { Ids, Texts } from './shared';

/** `signature` is the picture's address, and empty until somebody has signed. */
export interface SignatureRow extends Texts<'signature' | 'name' | 'head'>, Ids<'emp_id'> {}

/** An accident report. `accident_id` is the identifier that the app made. */
export interface AccidentReport
  extends
    Texts<
      | 'accident_id'
      | 'org_name'
      | 'plant_name'
      | 'area_name'
      /** The type of incident */
      | 'name'
      /** The text of its criticality, not its identifier */
      | 'critical'
      /** The cause as it was typed, or the identifier of a listed one */
      | 'accident_description'
      /** The text of a listed cause */
      | 'description'
      /** What happened */
      | 'cause'
      | 'corrective_action'
      | 'immediate_action_taken'
      | 'other_remarks'
      | 'property_damage'
      | 'env_damage'
      /** When it was reported and when it happened, to show as they are */
      | 'acc_date'
      | 'incident_date'
      | 'incident_date_time'
      | 'target_date'
      | 'witness_statement'
      | 'immediate_cause'
      | 'root_cause'
      | 'legal_violations'
      | 'long_term_recommendation'
      /** Addresses joined by commas */
      | 'accident_image'
      /** The injured persons, as a JSON text */
      | 'accident_response'
      /** Names joined by commas, beside the identifiers below */
      | 'responsible_name'
    >,
    Ids<
      | 'created_by'
      | 'organization_ref_id'
      | 'plant_ref_id'
      | 'area_ref_id'
      | 'incident_type'
      /** 1 for a cause that was typed, 0 for a listed one */
      | 'description_type'
      /** 1 fatality, 2 none */
      | 'fatality'
      | 'investigate_further'
      | 'no_of_injured'
      | 'no_of_man_day_lost'
      | 'responsible_dept_id'
      | 'responsible_personnel'
    > {
  id: Id;
}

/** Somebody whom an accident has injured. `body_parts` holds regions of the figure, `injured_part` their names. */
export interface InjuredPersonEntry
  extends
    Texts<
      | 'person_involved'
      | 'employee_name'
      | 'gender'
      | 'dob'
      | 'contractor_name'
      | 'degination'
      | 'injury_type'
      | 'acute_illness'
      | 'injury_details'
      | 'first_aid'
      | 'address'
    >,
    Ids<'contact' | 'employee_id' | 'department_id'> {
  body_parts?: string[] | null;
  injured_part?: string[] | null;
}

/** What one of the responsible people found out. */
export interface AccidentInvestigation
  extends
    Texts<'witness' | 'imc_cause' | 'root_cause' | 'legal_violents' | 'long_term' | 'corrective'>,
    Ids<'man_day_lost' | 'no_injures'> {
  /** Addresses joined by commas */
  image?: string | null;
  /** An empty text when nobody was injured */
  inc_resp?: InjuredPersonEntry[] | string | null;
}

/** Of the list only the first counts. */
export interface AccidentResponse {
  emp_name?: string | null;
  accident_response?: AccidentInvestigation[] | null;
}

/** How many of each kind of person were injured. */
export type InjuredCounts = Record<
  'agency' | 'client' | 'contractor' | 'employee' | 'service' | 'visitor',
  Id
>;
