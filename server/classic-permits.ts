import {
  find,
  nextId,
  ours,
  Refusal,
  text,
  type Call,
  type Fields,
  type Handlers,
  type Uploads,
} from './call';
import { notify } from './notifications';
import { nameOf } from './people';
import { plantDay } from './plant-time';
import { permitCategories } from './seed/classic-permits';
import { select } from './where-data';

export interface ClassicPermit {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  /** 1 open, 2 in progress, 3 closed, 4 suspended, 5 expired, 6 extended */
  permit_status: number;
  created_by: number;
  created_at: string;
  /** The permit that this one extends */
  extends: number | null;
  /** What its form said, and what its verifiers added, under the names of the details */
  form: Fields;
  /** The names of stored files, by the field of the details that tells them */
  files: Record<string, string[]>;
  answers: { question_ref_id: number; selected_option: string }[];
}

/** The names that the details use for one verifier; `id` holds who that is. */
const verifiers = [
  {
    id: 'co_signer_1',
    name: 'coSigner_1_officer_name',
    approve: 'co_signer_1_approve',
    comment: 'co_signer_1_comment',
  },
  {
    id: 'co_signer_2',
    name: 'coSigner_2_officer_name',
    approve: 'co_signer2_approve',
    comment: 'co_signer2_comment',
  },
  {
    id: 'safety_officer',
    name: 'safety_officer_name',
    approve: 'safety_officer_approve',
    comment: 'safety_officer_comment',
  },
];

/** Where the details tell the files of an upload, by its `type`. */
const documents: Record<string, string> = {
  workerCompensation: 'worker_compensation_img',
  employeeState: 'employees_state_insurance_img',
  provident: 'provident_fund_img',
  medicalReports: 'medical_report_img',
  govId: 'gov_id_img',
  children: 'below_14_years_children_img',
  workers: 'list_of_all_workers_img',
  safeOperating: 'safe_operating_procedure_img',
  Tools: 'ppe_equipment_tools_img',
};
const signatures: Record<string, string> = {
  coSignerOne: 'co1_sign_img',
  coSignerTwo: 'co2_sign_img',
  safety: 'so_sign_img',
};

/** What a new permit's request has no say in, or what only says how to save it. */
const notKept = [
  ...['updateId', 'empOrg', 'emp_ref_Id', 'permit_status', 'co_signer_2_approve'],
  ...verifiers.map(({ comment }) => comment),
];

const permitOf = (id: unknown, { data, caller }: Call) => find(ours(data.classicPermits, caller), id);

function ownPermit(id: unknown, call: Call): ClassicPermit {
  const permit = permitOf(id, call);
  if (permit.created_by !== call.caller.id) throw new Refusal('Only its initiator may do this.');
  return permit;
}

function refuseSuspended({ permit_status }: ClassicPermit): void {
  if (permit_status === 4) throw new Refusal('This permit has been suspended.');
}

const verifiersOf = ({ form }: ClassicPermit) => verifiers.filter(({ id }) => Number(form[`${id}_valid`]));

const ofPlant = (record: Fields, { data, caller }: Call) =>
  ours(data.classicPermits, caller).filter(
    (permit) => String(permit.plant_ref_id) === text(record['plant_Id']),
  );

const categoryOf = ({ form }: ClassicPermit) => find(permitCategories, form['permit_cat_ref_id']);

const daysOf = ({ form }: ClassicPermit) => [
  text(form['proposed_start_day_from']),
  text(form['proposed_start_day_to']),
];

function detailsOf(permit: ClassicPermit, { data, fileUrl }: Call): object {
  const { id, permit_status, created_by, form, files } = permit;
  return {
    ...form,
    id,
    permit_status,
    created_by,
    emp_name: nameOf(data, created_by),
    cat_name: categoryOf(permit).cat_name,
    ...Object.fromEntries(verifiers.map(({ id, name }) => [name, nameOf(data, Number(form[id]))])),
    ...Object.fromEntries(
      [...Object.values(documents), ...Object.values(signatures)].map((field) => [
        field,
        files[field]?.map(fileUrl).join(',') ?? null,
      ]),
    ),
  };
}

function save(record: Fields, call: Call): object {
  const { data, caller, now } = call;
  const permit_id = text(record['permit_id']);
  // Sent again because its first answer got lost.
  const known = ours(data.classicPermits, caller).find(({ form }) => form['permit_id'] === permit_id);
  if (known) return { data: known.id };

  const { cat_name } = find(permitCategories, record['permit_cat_ref_id']);
  let extended: ClassicPermit | undefined;
  if (text(record['updateId'])) {
    extended = ownPermit(Buffer.from(text(record['updateId']), 'base64').toString(), call);
    if (![2, 5].includes(extended.permit_status)) throw new Refusal('This permit cannot be extended.');
    extended.permit_status = 6;
  }
  const permit: ClassicPermit = {
    id: nextId(data.classicPermits),
    organization_ref_id: caller.organization_ref_id,
    plant_ref_id: caller.plant_ref_id,
    permit_status: extended ? 2 : 1,
    created_by: caller.id,
    created_at: now,
    extends: extended?.id ?? null,
    form: {
      ...Object.fromEntries(Object.entries(record).filter(([name]) => !notKept.includes(name))),
      permit_contract_type: Number(record['permit_contract_type']),
      ...Object.fromEntries(verifiers.map(({ approve }) => [approve, 0])),
    },
    files: {},
    answers: [],
  };
  if (verifiersOf(permit).some(({ id }) => text(permit.form[id]) === String(caller.id))) {
    throw new Refusal('Nobody verifies their own permit.');
  }
  data.classicPermits.push(permit);
  notify(
    data,
    verifiersOf(permit).map(({ id }) => find(ours(data.employees, caller), permit.form[id]).id),
    caller,
    `A permit waits for your approval: ${cat_name}`,
    { permit_id: permit.id },
  );
  return { data: permit.id };
}

/** Past its last day a permit in progress counts as expired, as the list shows it. */
const standing = (permit: ClassicPermit, today: string) =>
  permit.permit_status === 2 && daysOf(permit)[1] < today ? 5 : permit.permit_status;

const count = (permits: ClassicPermit[], status: number, today: string) =>
  permits.filter((permit) => standing(permit, today) === status).length;

export const classicPermits: Handlers = {
  'permit/category/list': (_query, { fileUrl }) => ({
    data: permitCategories.map(({ id, cat_name, picture }) => ({
      id,
      cat_name,
      permit_cat_image: fileUrl(picture),
    })),
  }),
  'permit/list'(query, call) {
    const [from, to] = Array.isArray(query['dateRange']) ? query['dateRange'].map(text) : [];
    const permits = ofPlant(query, call)
      .filter((permit) => {
        const [first, last] = daysOf(permit);
        return !from || (first <= to && last >= from);
      })
      .reverse();
    const found = select(permits, query, {
      'work_permit.permit_cat_ref_id': ({ form }) => form['permit_cat_ref_id'],
    });
    return {
      ...found,
      data: found.data.map((permit) => {
        const { id, permit_status, created_by, form } = permit;
        const [start_date, last_date] = daysOf(permit);
        const { cat_name } = categoryOf(permit);
        const { permit_contract_type } = form;
        return { id, cat_name, permit_status, start_date, last_date, permit_contract_type, created_by };
      }),
      emp_id: call.caller.id,
    };
  },
  'permit/permitDetails': (record, call) => ({
    data: [detailsOf(permitOf(record['updateId'], call), call)],
    empId: call.caller.id,
  }),
  'permit/previousPermitDetails'(record, call) {
    const { extends: previous } = permitOf(record['currentId'], call);
    return { data: previous === null ? [] : [detailsOf(permitOf(previous, call), call)] };
  },
  'permit/save': save,
  'permit/below/save'(record, call) {
    const permit = permitOf(record['id'], call);
    const mine = verifiersOf(permit).find(({ id }) => text(permit.form[id]) === String(call.caller.id));
    if (!mine) throw new Refusal('Only its verifiers may approve this permit.');
    refuseSuspended(permit);
    permit.form[mine.approve] = Number(record['approve']) ? 1 : 0;
    permit.form[mine.comment] = text(record['comment']);
    const approved = verifiersOf(permit).every(({ approve }) => permit.form[approve] === 1);
    if (approved && permit.permit_status === 1) permit.permit_status = 2;
    return {};
  },
  'permit/close'(record, call) {
    const permit = ownPermit(record['id'], call);
    const change = { suspend: { from: [1, 2], to: 4 }, close: { from: [2], to: 3 } }[text(record['type'])];
    const comment = text(record['close_comment']);
    // Sent again because its first answer got lost.
    if (permit.permit_status === change?.to && permit.form['suspender_comment'] === comment) return {};
    if (!change?.from.includes(permit.permit_status)) {
      throw new Refusal('The permit has changed in the meantime: this is no longer possible.');
    }
    permit.permit_status = change.to;
    permit.form['suspender_comment'] = comment;
    return {};
  },
  'permit/permitVerifierCount': (record, { data, caller }) => ({
    data: ours(data.classicPermits, caller).filter(
      (permit) =>
        permit.permit_status === 2 &&
        verifiersOf(permit).some(({ id }) => text(permit.form[id]) === text(record['empId'])),
    ).length,
  }),
  'permit/question/listbycatid': (record) => ({ data: find(permitCategories, record['catId']).questions }),
  'permit/question/response/details': (record, call) => ({
    data: permitOf(record['work_permit_id'], call).answers,
  }),
  'permit/question/response/save'(record, call) {
    const permit = ownPermit(record['work_permit_id'], call);
    const { id: question_ref_id } = find(categoryOf(permit).questions, record['ques_ref_id']);
    permit.answers = [
      ...permit.answers.filter((answer) => answer.question_ref_id !== question_ref_id),
      { question_ref_id, selected_option: text(record['selected_option']) },
    ];
    return {};
  },

  'permit/reqID'(record, call) {
    const today = plantDay(call.now);
    const permits = ofPlant(record, call);
    const running = permits.filter((permit) => standing(permit, today) === 2 && daysOf(permit)[0] <= today);
    return {
      totalopen: count(permits, 1, today),
      process: count(permits, 2, today),
      closed: count(permits, 3, today),
      suspend: count(permits, 4, today),
      expire: count(permits, 5, today),
      extend: count(permits, 6, today),
      data: running.reduce((workers, { form }) => workers + Number(form['no_of_workers_expected']), 0),
    };
  },
  'permit/reqOpenID': (record, call) => ({
    data: ofPlant(record, call).filter(({ created_at }) => plantDay(created_at) === plantDay(call.now))
      .length,
  }),
  'permit/permit-Catdashboard'(record, call) {
    const permits = ofPlant(record, call);
    return {
      name: permitCategories.map(({ cat_name }) => cat_name),
      data: permitCategories.map((category) => permits.filter((one) => categoryOf(one) === category).length),
    };
  },
  'permit/permit-dashboard'(record, call) {
    const permits = ofPlant(record, call);
    const date = [...new Set(permits.map(({ created_at }) => plantDay(created_at)))].sort().slice(-7);
    const byDay = (status: number) =>
      date.map((day) =>
        count(
          permits.filter(({ created_at }) => plantDay(created_at) === day),
          status,
          plantDay(call.now),
        ),
      );
    return { date, openn: byDay(1), inProgress: byDay(2), close: byDay(3) };
  },
};

function fieldOf(fields: Record<string, string>, type: unknown): string {
  const field = Object.hasOwn(fields, text(type)) && fields[text(type)];
  if (!field) throw new Refusal('Nobody knows this kind of file.', 400);
  return field;
}

export const classicPermitUploads: Uploads = {
  'users/documenImage/image'(record, names, data) {
    const { files } = find(data.classicPermits, record['permitId']);
    const field = fieldOf(documents, record['type']);
    files[field] = [...(files[field] ?? []), ...names];
  },
  'users/signature/image'(record, names, data) {
    if (!names.length) throw new Refusal('No signature came.', 400);
    const permit = find(data.classicPermits, record['permitId']);
    refuseSuspended(permit);
    permit.files[fieldOf(signatures, record['type'])] = names;
  },
};
