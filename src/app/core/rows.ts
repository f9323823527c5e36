import { Id } from './identifiers';

/** The rows of the server's answers, by the fields that screens read. What is unset is null or absent. */
type Texts<Name extends string> = Partial<Record<Name, string | null>>;
type Ids<Name extends string> = Partial<Record<Name, Id | null>>;

/** A row whose fields no screen has named yet. */
export type Row = Record<string, unknown>;

export interface SignIn {
  token: string;
  /** The role's identifier */
  type: Id;
  userId: Id;
}

/** A plant or an area. */
export interface Named {
  id: Id;
  name: string;
}

export interface Organisation {
  id: Id;
  org_name: string;
}

export interface Department {
  department_ref_id: Id;
  department_name: string;
}

export interface Employee
  extends
    Texts<'designation_name'>,
    Ids<
      | 'department_ref_id'
      | 'emp_mobile'
      | 'head_type'
      | 'area_employee_role'
      | 'emp_type_ref_id'
      | 'eptw_type'
    > {
  id: Id;
  emp_name: string;
  department_name?: string | null;
  plantname?: string | null;
  /** Identifiers joined by commas */
  area_ref_id?: Id | null;
}

export interface Location {
  id: Id;
  location_name: string;
}

export interface Shift extends Named {
  /** Hours and minutes joined by a colon */
  from: string;
  to: string;
}

/** A plant where the signed-in user works. */
export interface Membership extends Ids<'area_employee_role' | 'area_ref_id'> {
  plant_ref_id: Id;
}

export interface Category {
  id: Id;
  inc_cat_name: string;
}

export interface Description {
  id: Id;
  description: string;
}

/** A notice speaks of the one record whose identifier it holds. */
export interface Notice extends Ids<
  'permit_id' | 'accident_id' | 'ir_id' | 'incident_id' | 'checklist_id' | 'eptw_id' | 'employee_ref_id'
> {
  id: Id;
  by_name: string;
  title: string;
  created_at?: string | null;
  type?: string | null;
}

export interface AppVersion {
  /** "true" when an older app has to be updated */
  is_force_update: string;
  ios_b_version: Id;
  ios_message: string;
  android_b_version: Id;
  android_message: string;
}

/** What the list and the details of an observation both tell. */
interface ObservationReport extends Texts<'description' | 'org_a_date_time' | 'plant_a_date_time'> {
  id: Id;
  status: string;
  severity: string;
  /** "Unsafe Act" or "Unsafe Condition" */
  what_happned: string;
  date_time: string;
  updated_at: string;
  employee_ref_id: Id;
  /** The assigned employee in a list, the reporter in the details */
  emp_name: string | null;
}

export interface Observation
  extends
    ObservationReport,
    Texts<'area_name' | 'category_name'>,
    Ids<'area_ref_id' | 'incident_category_ref_id' | 'assigned2_to' | 'assigned3_to'> {
  incident_id: string;
  created_at: string;
  /** 1 when `incident_description` is the reporter's own text, else it is the identifier of a listed one */
  Incident_desc_type: Id;
  incident_description: Id | null;
}

export interface ObservationDetails
  extends
    ObservationReport,
    Texts<
      | 'inc_cat_name'
      | 'areaname'
      | 'location_name'
      | 'org_name'
      | 'department_name'
      | 'emp_email'
      | 'emp_mobile'
      | 'remarks'
      | 'imc_action'
      | 'underlying_cause'
      | 'root_cause'
      | 'short_desc'
      | 'closed_at'
      | 'so_recommendation'
      | 'so_close_comment'
      | 'areaHead_recommendation'
      | 'assigned3_date_time'
      | 'action_points'
      | 'assigned_to'
      | 'due_date'
      // Picture addresses joined by commas
      | 'images_by_plant_a'
      | 'images_by_org_a'
      | 'so_recommendation_image'
      // Latitude, comma, longitude
      | 'open_lat_long'
      | 'in_progress_lat_long'
      | 'review_lat_long'
      | 'close_lat_long'
    >,
    Ids<
      | 'area_ref_id'
      | 'location_ref_id'
      | 'assigned3_by'
      | 'by_plant_admin'
      | 'by_org_admin'
      | 'field_customization'
    > {
  /** The plant */
  name: string;
}

export interface Assignment
  extends Texts<'emp_name' | 'assigned_date'>, Ids<'assigned2_to' | 'assigned3_to' | 'assigned3_by'> {}

export interface AreaHead {
  id: Id;
  empName: string;
}

export type ObservationCounts = Record<
  'ua' | 'uc' | 'high' | 'medium' | 'low' | 'open' | 'inprocess' | 'review' | 'close' | 'observation_type',
  number | string
>;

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
      // What its stages recorded: see `STAGES` of the permits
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
export interface IncidentResponse extends IncidentFacts {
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
  signatures?: Signature[] | null;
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

/** `signature` is the picture's address, and empty until somebody has signed. */
export interface Signature extends Texts<'signature' | 'name' | 'head'>, Ids<'emp_id'> {}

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
  accident_response: AccidentInvestigation[];
}

/** How many of each kind of person were injured. */
export type InjuredCounts = Record<
  'agency' | 'client' | 'contractor' | 'employee' | 'service' | 'visitor',
  Id
>;

/** One checklist that one employee is to answer once in every period. */
export interface ChecklistAssignment
  extends Texts<'cat_name' | 'emp_name' | 'identifier'>, Ids<'assigned_by' | 'is_filled' | 'share'> {
  id: Id;
  checklist_id: Id;
  name: string;
  emp_id: Id;
  /** The days of its period */
  frequency: Id;
  /** From the list beside it */
  percent: Id;
}

export interface Checklist extends Named {
  /** "SD" for the self-declaration */
  identifier?: string | null;
}

/** A question of a checklist; `question_type` says how it is answered. */
export interface ChecklistQuestion extends Texts<
  | 'option_a'
  | 'option_b'
  | 'option_c'
  | 'option_d'
  | 'option_e'
  | 'option_f'
  | 'description'
  // A JSON text of `DynamicColumn`s
  | 'dynamicTables'
> {
  id: Id;
  question: string;
  question_type: Id;
  accept_file?: Id | boolean | null;
}

export interface DynamicColumn {
  table_heading: string;
  input_type: string;
  checklist_drop_ref_id?: Id | null;
}

/** The entries of dropdown columns. */
export interface DynamicDropdown {
  checklist_drop_ref_id: Id;
  /** A JSON text of records, each with one entry under the same name */
  drop_values: string;
}

/** One row of a table: a text under the position of each column, and the addresses of its files. */
export interface DynamicResponse {
  [position: number]: string | null | undefined;
  file?: string[];
}

export interface ChecklistAnswer extends Texts<
  | 'selected_options'
  | 'input_answer'
  | 'comments'
  // Addresses joined by commas
  | 'images'
  // A JSON text of `DynamicResponse`s
  | 'dynamic_resp'
> {
  question_ref_id: Id;
  is_final_submit?: Id | boolean | null;
}

/** Somebody who has answered a checklist, or has yet to. */
export interface ChecklistPerson extends Texts<'emp_name' | 'emp_mobile' | 'updated_at'> {
  /** Absent where there is no answer */
  id?: Id | null;
  submitted_by?: Id | null;
}

/** A category of classic permits. */
export interface ClassicPermitCategory {
  id: Id;
  cat_name: string;
  /** The picture's whole address */
  permit_cat_image?: string | null;
}

/** A classic permit as its list tells it. */
export interface ClassicPermitRow extends Texts<'cat_name' | 'start_date' | 'last_date'> {
  id: Id;
  permit_status: Id;
  permit_contract_type?: Id | null;
  created_by?: Id | null;
}

type Verifier = 'co_signer_1' | 'co_signer_2' | 'safety_officer';

/** A classic permit: what was sent, and what has become of it. Flags are 1 or 0. */
export interface ClassicPermit
  extends
    Texts<
      | 'permit_id'
      | 'cat_name'
      | 'emp_name'
      | 'owner_name'
      // The contractor's department or company
      | 'contactor'
      | 'contractor_name'
      | 'brief_description_work'
      | 'proposed_start_day_from'
      | 'proposed_start_day_to'
      | 'working_hours_from'
      | 'working_hours_to'
      | 'coSigner_1_officer_name'
      | 'coSigner_2_officer_name'
      | 'safety_officer_name'
      | 'co_signer_1_comment'
      | 'co_signer2_comment'
      | 'safety_officer_comment'
      | 'co1_sign_img'
      | 'co2_sign_img'
      | 'so_sign_img'
      // Addresses joined by commas
      | 'worker_compensation_img'
      | 'employees_state_insurance_img'
      | 'provident_fund_img'
      | 'medical_report_img'
      | 'gov_id_img'
      | 'below_14_years_children_img'
      | 'list_of_all_workers_img'
      | 'safe_operating_procedure_img'
      | 'ppe_equipment_tools_img'
    >,
    Ids<
      | Verifier
      | `${Verifier}_valid`
      | 'permit_status'
      | 'permit_cat_ref_id'
      | 'created_by'
      | 'permit_contract_type'
      | 'owner_mob'
      | 'contractor_mob'
      | 'no_of_workers_expected'
      | 'inspected_work'
      | 'co_signer_1_approve'
      | 'co_signer2_approve'
      | 'safety_officer_approve'
      | 'worker_compensation'
      | 'employees_state_insurance'
      | 'provident_fund'
      | 'medical_reports'
      | 'gov_id_evidences'
      | 'below_14_years_children'
      | 'list_all_workers'
      | 'safe_operating_procedure'
      | 'ppe_equipment_tool'
    > {}

/** A safety question of a category of classic permits; an option that isn't used is empty. */
export interface ClassicPermitQuestion extends Texts<'option_1' | 'option_2' | 'option_3' | 'option_4'> {
  id: Id;
  question: string;
}

export interface ClassicPermitAnswer {
  question_ref_id: Id;
  /** The option's text */
  selected_option: string | null;
}

/** How many classic permits of a plant stand where. */
export interface ClassicPermitCounts extends Ids<
  'totalopen' | 'process' | 'suspend' | 'closed' | 'extend' | 'expire'
> {
  /** Workers on site */
  data: Id;
}
