import {
  ALL_WORKER_TAG,
  CHILDREN_TAG,
  EMP_INSURANCE_TAG,
  GOV_ID_TAG,
  MEDICAL_TAG,
  PROVIDENT_TAG,
  SAFE_OPERATING_TAG,
  TRC_TAG,
  WORKER_COMP_TAG,
} from '../core/permit-codes';

/** What may be chosen as one of them. */
export const DOCUMENT_TYPES =
  'application/pdf,application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet,image/jpeg, image/png, image/jpg';

/**
 * The papers of a contractor's workers, in the order of the form: the flag that a permit has them, the kind under
 * which they are uploaded, and where the details tell their files. `types` are the contracts that ask for them;
 * uploads and cards have orders of their own.
 */
export const DOCUMENTS = [
  {
    flag: 'worker_compensation',
    question: 'Worker Compensation',
    tag: WORKER_COMP_TAG,
    files: 'worker_compensation_img',
    types: [3],
    upload: 8,
    card: 7,
    label: 'Worker Compensation : ',
    heading: 'Worker Compensation Documents',
  },
  {
    flag: 'employees_state_insurance',
    question: 'Employees’ State Insurance',
    tag: EMP_INSURANCE_TAG,
    files: 'employees_state_insurance_img',
    types: [3],
    upload: 9,
    card: 6,
    label: 'Employees State Insurance : ',
    heading: 'Worker State Insurance Documents',
  },
  {
    flag: 'provident_fund',
    question: 'Provident Fund',
    tag: PROVIDENT_TAG,
    files: 'provident_fund_img',
    types: [3],
    upload: 5,
    card: 5,
    label: 'Provident Fund : ',
    heading: 'Provident Fund Images',
  },
  {
    flag: 'medical_reports',
    question: 'Medical Reports',
    tag: MEDICAL_TAG,
    files: 'medical_report_img',
    types: [1, 3],
    upload: 1,
    card: 1,
    label: 'Medical Reports : ',
    heading: 'Medical Reports Images',
  },
  {
    flag: 'gov_id_evidences',
    question: 'Gov. ID evidences',
    tag: GOV_ID_TAG,
    files: 'gov_id_img',
    types: [2, 3],
    upload: 3,
    card: 3,
    label: 'Gov. ID evidences : ',
    heading: 'Gov Id Evidences',
  },
  {
    flag: 'below_14_years_children',
    question: 'Are children below 14 years engaged in the work ?',
    tag: CHILDREN_TAG,
    files: 'below_14_years_children_img',
    types: [3],
    upload: 6,
    card: 9,
    label: 'Children below 14 years : ',
    heading: 'Children below 14 years Documents',
  },
  {
    flag: 'list_all_workers',
    question: 'List of all workers',
    tag: ALL_WORKER_TAG,
    files: 'list_of_all_workers_img',
    types: [1, 2, 3],
    upload: 2,
    card: 2,
    label: 'List of all workers : ',
    heading: 'List of All Workers',
  },
  {
    flag: 'safe_operating_procedure',
    question: 'Safe Operating Procedure',
    tag: SAFE_OPERATING_TAG,
    files: 'safe_operating_procedure_img',
    types: [3],
    upload: 7,
    card: 8,
    label: 'Safe Operating Procedure : ',
    heading: 'Safe Operating Procedures Documents',
  },
  {
    flag: 'ppe_equipment_tool',
    question:
      'All the PPE & equipment, tools and tackles used at site has a valid test report and certificate',
    tag: TRC_TAG,
    files: 'ppe_equipment_tools_img',
    types: [2, 3],
    upload: 4,
    card: 4,
    label: 'Has a valid test report and certificate : ',
    heading: 'Certificate of Tools Images',
  },
] as const;
