/*
 * Fills the store with sample work permits of organisation 1 and offers the question lists that go
 * with permit categories. A short table of samples gives each permit's status, days and documents,
 * and from one row come both the permit record and the filled-in form nested in it. Days are
 * offsets from today, so the samples keep their age whenever the store is seeded. The permits are
 * written straight into the data, and a single notice then goes to the three approvers whom the
 * forms name. Employees must already be in the data by then, because the notice looks up its
 * sender there.
 */
import type { ClassicPermit } from '../classic-permits';
import { find, type Fields } from '../call';
import { notify } from '../notifications';
import { plantDay } from '../plant-time';
import type { Data } from '../store';
import { daysFromNow } from './observations';
import { personId, type Who } from './organisations';

const options = { option_1: 'Yes', option_2: 'No', option_3: 'Not applicable', option_4: '' };

/**
 * Numbers questions within their category: the first of category 1 is 11 and the second of
 * category 2 is 22. An eleventh question in category 1 would get 21, which category 2 already
 * uses.
 */
const questionsOf = (category: number, questions: string[]) =>
  questions.map((question, i) => ({ id: category * 10 + i + 1, question, ...options }));

/**
 * The sample permits belong to category 1 and take their answers from the first entry here, so Hot
 * Work has to stay first.
 */
export const permitCategories = [
  {
    id: 1,
    cat_name: 'Hot Work',
    picture: 'hot-work.svg',
    questions: questionsOf(1, [
      'Is everything that can burn removed within 10 metres?',
      'Is a fire watch appointed until an hour after the work?',
      'Are gas cylinders upright, chained and fitted with flashback arrestors?',
    ]),
  },
  {
    id: 2,
    cat_name: 'Excavation',
    picture: 'excavation.svg',
    questions: questionsOf(2, [
      'Are buried cables and pipes located and marked?',
      'Are the sides shored or sloped?',
    ]),
  },
  // There is no such picture.
  { id: 3, cat_name: 'Painting', picture: 'painting.svg', questions: [] },
];

const person = (who: Who) => personId(1, who);

/**
 * The key is the flag in the form, followed by the field that holds the files and the sample
 * picture. The field can't be derived from the key: medical_reports goes with medical_report_img,
 * and list_all_workers with list_of_all_workers_img.
 */
const kinds = {
  worker_compensation: ['worker_compensation_img', 'worker-compensation.svg'],
  employees_state_insurance: ['employees_state_insurance_img', 'state-insurance.svg'],
  provident_fund: ['provident_fund_img', 'provident-fund.svg'],
  medical_reports: ['medical_report_img', 'medical-report.svg'],
  gov_id_evidences: ['gov_id_img', 'identity-card.svg'],
  below_14_years_children: ['below_14_years_children_img', 'age-declaration.svg'],
  list_all_workers: ['list_of_all_workers_img', 'list-of-workers.svg'],
  safe_operating_procedure: ['safe_operating_procedure_img', 'operating-procedure.svg'],
  ppe_equipment_tool: ['ppe_equipment_tools_img', 'tool-certificate.svg'],
};
type Kind = keyof typeof kinds;

interface Sample {
  id: number;
  /**
   * Statuses 1 and 4 leave the three approvals at 0, the others set them to 1, and 4 also brings a
   * suspender's comment.
   */
  status: number;
  by?: Who;
  /**
   * The id of the permit that this one prolongs. 83 points to 82 and 82 to 81, each starting on
   * the day after the other ends.
   */
  extends?: number;
  /** The first and the last day, counted from today */
  days: [first: number, last: number];
  /** 1 internal, 2 and 3 a registered and an unregistered vendor, 0 none */
  contract?: number;
  /**
   * Each kind named here gets the flag 1 in the form and one file in the permit.
   */
  documents?: Kind[];
}

const internal: Partial<Sample> = { contract: 1, documents: ['medical_reports', 'list_all_workers'] };

const samples: Sample[] = [
  { id: 81, status: 6, days: [-12, -9], ...internal },
  { id: 82, status: 6, days: [-8, -5], extends: 81, ...internal },
  { id: 83, status: 2, days: [-4, -1], extends: 82, ...internal },
  { id: 84, status: 3, days: [-6, -3], contract: 2 },
  { id: 85, status: 4, days: [-2, 3], contract: 2 },
  { id: 86, status: 5, days: [-9, -7], contract: 1 },
  { id: 87, status: 2, by: 'areahead2', days: [-2, 0], contract: 1 },
  { id: 88, status: 1, by: 'areahead2', days: [1, 2] },
  { id: 91, status: 1, days: [0, 4], contract: 3, documents: Object.keys(kinds) as Kind[] },
];

/**
 * Expects the whole sample and fills in contract 0 and no documents where they are left out. Every
 * kind gets a flag of its own: permit 81 has 1 for medical_reports and list_all_workers and 0 for
 * the other seven.
 */
function formOf({ id, status, days, contract = 0, documents = [] }: Sample): Fields {
  const [first, last] = days.map((day) => plantDay(daysFromNow(day)));
  // One in the end had all approvals before.
  const approved = [1, 4].includes(status) ? 0 : 1;
  return {
    permit_id: `PMTSAMPLE000${id}`,
    permit_cat_ref_id: 1,
    permit_contract_type: contract,
    owner_name: 'Vikram Joshi',
    owner_mob: 9000000105,
    contactor: 'Maintenance',
    contractor_name: 'Bright Spark Services',
    contractor_mob: 9812345670,
    no_of_workers_expected: 4,
    brief_description_work: 'Weld the cracked bracket of the hot blast main',
    inspected_work: 1,
    proposed_start_day_from: first,
    proposed_start_day_to: last,
    scheduled_work_day: 1,
    working_hours_from: '06:00',
    working_hours_to: '14:00',
    suspender_comment: status === 4 ? 'Gas alarm at the blast main' : '',
    co_signer_1: person('superadmin'),
    co_signer_1_valid: 1,
    co_signer_1_approve: approved,
    co_signer_1_comment: approved ? 'Fire watch agreed' : '',
    co_signer_2: person('superadmin2'),
    co_signer_2_valid: 1,
    co_signer2_approve: approved,
    co_signer2_comment: '',
    safety_officer: person('orgadmin'),
    safety_officer_valid: 1,
    safety_officer_approve: approved,
    safety_officer_comment: '',
    ...Object.fromEntries(
      (Object.keys(kinds) as Kind[]).map((kind) => [kind, documents.includes(kind) ? 1 : 0]),
    ),
  };
}

/** Stored as they are, since what was raised days ago can't be raised today. */
export function raiseClassicPermits(data: Data): void {
  // Replaces the whole list, so permits that were there before are gone and a second call doesn't
  // double the samples.
  data.classicPermits = samples.map((sample): ClassicPermit => {
    const { id, status, by = 'plantadmin', days, contract, documents = [] } = sample;
    // A permit is created the day before its first day, but not later than now: 81 starts 12 days
    // ago and is created 13 days ago, while 88 starts tomorrow and is created now.
    return {
      id,
      organization_ref_id: 1,
      plant_ref_id: 11,
      permit_status: status,
      created_by: person(by),
      created_at: daysFromNow(Math.min(days[0] - 1, 0)),
      extends: sample.extends ?? null,
      form: formOf(sample),
      files: Object.fromEntries(
        documents.map((kind) => {
          // Contract 1 gets the same PDF for each document, and the others get the picture of the
          // kind. Permit 91, with contract 3 and all kinds, therefore shows every picture.
          const [field, picture] = kinds[kind];
          return [field, [contract === 1 ? 'certificate.pdf' : picture]];
        }),
      ),
      answers: permitCategories[0].questions.map(({ id: question_ref_id }) => ({
        question_ref_id,
        selected_option: 'Yes',
      })),
    };
  });
  // Only permit 91 is announced. The sender has to match its creator, which is the default
  // plantadmin, and the receivers are those whom formOf enters as co-signers and safety officer.
  notify(
    data,
    (['superadmin', 'superadmin2', 'orgadmin'] as const).map(person),
    find(data.employees, person('plantadmin')),
    'A permit waits for your approval: Hot Work',
    { permit_id: 91 },
  );
}
