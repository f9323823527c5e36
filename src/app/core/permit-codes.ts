/** An employee's part in electronic permits (`eptw_type`). There is no 5. */
export const EPTW_TYPE_INITIATOR = 0;
export const EPTW_TYPE_CUSTODIAN = 1;
export const EPTW_TYPE_ISSUER = 2;
export const EPTW_TYPE_GAS_TESTER = 3;
export const EPTW_TYPE_ISOLATOR = 4;
export const EPTW_TYPE_TOOLKIT_TRAINER = 6;

/** Whose checklist a set of questions is (`question_for`, `queFor`). */
export const EPTW_QUE_FOR_ISSUER = 1;
export const EPTW_QUE_FOR_GAS_TESTER = 2;
export const EPTW_QUE_FOR_ISOLATOR = 3;
export const EPTW_QUE_FOR_ENERGY_RESTORATION = 4;
export const EPTW_QUE_FOR_TOOLKIT_TRAINER = 5;

/** The sections of an electronic permit's documents (`sl_no` of their uploads). */
export const EPTW_SLNO_ESIC = '1';
export const EPTW_SLNO_BP = '2';
export const EPTW_SLNO_GOVID = '3';
export const EPTW_SLNO_ASEESMENT = '4';
export const EPTW_SLNO_POWER_TOOLS = '5';
export const EPTW_SLNO_INSULATED = '6';
export const EPTW_SLNO_ROTATING = '7';
export const EPTW_SLNO_PPE = '8';
export const EPTW_SLNO_COMPETENCY = '9';
export const EPTW_SLNO_SAFETYHARNESS = '10';

/** The kinds of a classic permit's documents (`type` of their uploads). */
export const MEDICAL_TAG = 'medicalReports';
export const ALL_WORKER_TAG = 'workers';
export const GOV_ID_TAG = 'govId';
export const TRC_TAG = 'Tools';
export const PROVIDENT_TAG = 'provident';
export const WORKER_COMP_TAG = 'workerCompensation';
export const CHILDREN_TAG = 'children';
export const EMP_INSURANCE_TAG = 'employeeState';
export const SAFE_OPERATING_TAG = 'safeOperating';
