import type { Id } from '../../identifiers';
import type { Ids, Texts } from './shared';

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
