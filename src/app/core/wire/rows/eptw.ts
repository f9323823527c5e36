import type { Id } from '../../identifiers';
import type { Ids, Texts } from './shared';

/** How many electronic permits stand at each stage. */
export type PermitCounts = Record<
  | 'create'
  | 'custodian_approval'
  | 'issuer_approval'
  | 'initiator_review'
  | 'gas_tester'
  | 'isolator'
  | 'energy_res'
  | 'closed',
  number | string
>;

/**
 * An electronic permit, as the server and the device's caches hold it. One that was raised without network has no
 * `id` yet, and the fields of the record that is still to be sent.
 */
export interface PermitRow
  extends
    Texts<
      // The form
      | 'permit_no'
      | 'org_name'
      | 'plantName'
      | 'campus_name'
      | 'location_name'
      | 'location'
      | 'jsa_no'
      | 'agency_name'
      | 'emergency_no'
      | 'description'
      | 'equipment_details'
      | 'cse_location_name'
      | 'cse_name'
      | 'others_cse_name'
      | 'latitude'
      | 'longitude'
      | 'issue_date'
      // The same in a version of the permit
      | 'date_issue'
      | 'date_time'
      | 'date_time_2'
      | 'initiator_general_sign'
      | 'initiator_general_signer_name'
      | 'initiator_general_comment'
      // JSON texts: the period of work, the details of the permit's type, the numbered documents
      | 'expected_work_period'
      | 'permit_response'
      | 'permit_docs'
      // Addresses joined by commas
      | 'medical_files'
      | 'id_proof_files'
      | 'certificate_files'
      // Who acts in it
      | 'initiator_name'
      | 'field_initiator_name'
      | 'custodian_name'
      | 'issuerName'
      | 'gas_tester_name'
      | 'isolator_name'
      | 'trainer_name'
      | 'checklist_name'
      // What its stages recorded: see `STEPS` of the permits
      | 'assignCreate'
      | 'assignedDate'
      | 'assignedDate_2'
      | 'individual_protection'
      | 'custodian_signer_name'
      | 'custodian_lat_long'
      | 'custodian_signature'
      | 'issuer_response_date'
      | 'issuer_comment_date'
      | 'issuer_comment'
      | 'issuer_signer_name'
      | 'issuer_lat_long'
      | 'issuer_signature'
      | 'hira_no'
      // Six numbers as JSON text
      | 'rescue_contact_no'
      | 'rescue_docs'
      | 'prepared_by_name'
      | 'prepared_designations'
      | 'rescue_prepared_signature'
      | 'review_by_name'
      | 'review_designations'
      | 'rescue_review_signature'
      | 'review_date'
      | 'initiator_comment'
      | 'initiator_signer_name'
      | 'review_lat_long'
      | 'initiator_signature'
      | 'trainer_date'
      | 'trainer_lat_long'
      | 'trainer_comment'
      | 'trainer_doc'
      | 'toolkit_checklist_comment'
      | 'toolkit_signer_name'
      | 'toolkit_checklist_sign'
      | 'initiator_toolkit_comment'
      | 'initiator_toolkit_signer_name'
      | 'initiator_toolkit_sign'
      | 'gas_tester_date'
      | 'gas_tester_comment'
      | 'tester_signer_name'
      | 'tester_lat_long'
      | 'gas_tester_sign'
      | 'isolator_resp_date'
      | 'isolator_comment'
      | 'isolator_signer_name'
      | 'isolator_lat_long'
      | 'isolator_sign'
      | 'closure_initiator_date'
      | 'closure_initiator_comment'
      | 'closure_initiator_signer_name'
      | 'closure_initiator_signature'
      | 'isolator_energy_date'
      | 'isolator_energy_comment'
      | 'energy_signer_name'
      | 'energy_res_lat_long'
      | 'isolator_energy_sign'
      | 'close_date'
      | 'close_description'
      | 'closer_signer_name'
      | 'closure_lat_long'
      | 'closure_signature'
      | 'cancel_date'
      | 'cancel_description'
      | 'cancelled_by_name'
    >,
    Ids<
      | 'permit_type'
      /** How far it has come: its place among the stages of its type; null while new, 0 when cancelled */
      | 'status'
      | 'org_ref_id'
      | 'plant_ref_id'
      | 'campus_id'
      /** "others" for a place that was typed */
      | 'location_id'
      | 'cse_id'
      | 'cse_no'
      | 'initiator_id'
      | 'custodian_id'
      /** The custodian who edited it before anybody was assigned */
      | 'custodian_update_initiator'
      | 'issuer_id'
      | 'gas_tester_id'
      /** 0 for a permit without isolation */
      | 'isolator_id'
      | 'trainer_id'
      | 'checklist_id'
      | 'toolkitChecklist_ref_id'
      | 'is_isolator_required'
      | 'is_loto_required'
      | 'is_rescue_required'
    > {
  id?: Id;
  /** Why the server has turned it down, for one that only this device has */
  refusal?: string;
}

/** A part of a plant where permits are raised. */
export interface Campus {
  id: Id;
  campus_name: string;
}

/** A place on a campus. */
export interface CampusLocation extends Texts<'latitude' | 'longitude'> {
  id: Id;
  location_name: string;
  campus_id?: Id;
}

export interface ConfinedSpace {
  id: Id;
  cse_name: string;
  location_id: Id;
  /** Joined by commas */
  cse_no: string | null;
}

/** A type of work, whose checklist the stages of a permit answer. */
export interface WorkType extends Ids<'is_toolkit'> {
  id: Id;
  checklist_name: string;
}

/** A question of a type of work. The four options are texts, or addresses of pictures. */
export interface StageChecklistQuestion extends Texts<'option_a' | 'option_b' | 'option_c' | 'option_d'> {
  id: Id;
  question: string;
  /** 1 one of some texts, 2 a text, 3 any of some texts, 4 one of some pictures */
  question_type: Id;
  /** Texts joined by commas */
  options?: string | null;
  /** 1 when files may go with the answer */
  is_file_upload?: Id | null;
}

/** What was answered to one. */
export interface StoredAnswer extends Texts<'selected_options' | 'input_answer' | 'created_at'> {
  eptw_question_ref_id: Id;
  /** JSON text: a record for each box that was touched, with whether it is ticked; "-" for none */
  check_options?: string | null;
  /** Addresses joined by commas */
  image?: string | null;
}

/** A part of a tool-box talk: its texts, whose `type` is "Check", or the answer to one item. */
export interface TalkRow
  extends
    Texts<
      | 'type'
      | 'job_description'
      | 'control_measure'
      // JSON texts
      | 'major_hazards'
      | 'selected_question'
      | 'selected_option'
    >,
    Ids<'question_ref_id'> {}

/** An answer about lock-out: its `type` is "desc", "loto" or "protection". */
export interface LockOutRow
  extends
    Texts<
      | 'type'
      | 'selected_options'
      | 'remarks'
      // JSON texts
      | 'individual_protection_response'
      | 'control_device'
    >,
    Ids<'eptw_question_ref_id'> {}
