import { sameId } from '../src/app/core/identifiers';
import type { PermitRow } from '../src/app/core/wire/rows/eptw';
import { isDone, isPermitClosed, traceOf, type Trace } from '../src/app/eptw/flow';
import { typeOf } from '../src/app/eptw/permit';
import { isCancelled, STEPS, type PermitStep, type StepName } from '../src/app/eptw/steps';
import {
  addOnce,
  find,
  nextId,
  ours,
  Refusal,
  text,
  type Call,
  type Fields,
  type Handler,
  type Handlers,
  type Upload,
  type Uploads,
} from './call';
import { notify } from './notifications';
import { mustBeCustodianOf, permitOf, withHost, withoutHost, type Permit } from './permits';
import { questionsOf } from './seed/permit-questions';

/** What was answered to one question of a permit's type of work. */
export interface PermitAnswer {
  id: number;
  eptw_id: number;
  question_for: number;
  eptw_question_ref_id: number;
  selected_options: string;
  input_answer: string;
  /** JSON text */
  check_options: string;
  /** Files joined by commas */
  image: string | null;
  created_at: string;
}

/** The step that goes with a set of questions (`question_for`). */
function stepOf(set: unknown): StepName {
  const names = Object.keys(STEPS) as StepName[];
  const name = names.find((step) => text((STEPS[step] as PermitStep).questions) === text(set));
  if (!name || !text(set)) throw new Refusal('A permit has no such stage.');
  return name;
}

/** Who has something to do after a step. */
const next: Partial<Record<StepName, (keyof PermitRow)[]>> = {
  custodian: ['issuer_id'],
  issuer: ['initiator_id', 'trainer_id', 'gas_tester_id', 'isolator_id'],
  talk: ['initiator_id'],
  gasTest: ['initiator_id'],
  isolation: ['initiator_id'],
  completion: ['isolator_id', 'issuer_id'],
  restoration: ['issuer_id'],
  closing: ['initiator_id'],
  cancelling: ['initiator_id', 'custodian_id', 'issuer_id'],
};

/** A permit that somebody acts on: nobody does once it has ended. */
function openPermit(id: unknown, call: Call): Permit {
  const permit = permitOf(id, call);
  if (isCancelled(permit)) throw new Refusal('This permit has been cancelled.');
  if (isPermitClosed(permit)) throw new Refusal('This permit has been closed.');
  return permit;
}

/** Every record of a step comes from the person whose step it is. Issuers and custodians cancel. */
function mustBeOf(name: StepName, permit: Permit, call: Call): void {
  const { whoId }: PermitStep = STEPS[name === 'cancelling' ? 'issuer' : name];
  if (whoId && sameId(permit[whoId], call.caller.id)) return;
  if (name !== 'custodian' && name !== 'cancelling') throw new Refusal('This step is for somebody else.');
  mustBeCustodianOf(permit, call);
}

/** Writes down that a step was done. */
function take(name: StepName, permit: Permit, call: Call, comment: unknown, record: Fields): object {
  const step: PermitStep = STEPS[name];
  mustBeOf(name, permit, call);
  // Each form sends the position under a name of its own.
  const position = Object.keys(record).find((field) => field.endsWith('lat_long'));
  const trace = {
    date: call.now,
    text: comment,
    signer: record['signer_name'],
    position: position && record[position],
  } as Trace;
  Object.assign(permit, traceOf(permit, step, trace));
  const readers = (next[name] ?? []).map((who) => Number(permit[who]) || null);
  notify(call.data, readers, call.caller, `${typeOf(permit).name}: ${step.name}`, { eptw_id: permit.id });
  return { data: permit.id };
}

/** Ends a permit, unless this very request has done so already and only its answer got lost. */
function end(name: 'closing' | 'cancelling', record: Fields, call: Call, comment: unknown): object {
  const permit = permitOf(record['eptwId'], call);
  mustBeOf(name, permit, call);
  const step = STEPS[name];
  if (isDone(permit, step) && permit[step.text] === comment) return { data: permit.id };
  return take(name, openPermit(permit.id, call), call, comment, record);
}

/** Changes the row that has the same keys, or adds one. */
function keep(rows: Fields[], keys: Fields, fields: Fields): void {
  const known = rows.find((row) => Object.entries(keys).every(([key, value]) => row[key] === value));
  if (known) Object.assign(known, fields);
  else rows.push({ ...keys, ...fields });
}

/** Those of the named fields that a record brings. */
const pick = (record: Fields, ...names: string[]): Fields =>
  Object.fromEntries(Object.entries(record).filter(([name]) => names.includes(name)));

const assign: Handler = (record, call) => {
  const permit = permitOf(record['id'], call);
  mustBeOf('custodian', permit, call);
  const before = JSON.stringify(permit);
  const people = {
    issuer_id: record['issuer_id'],
    gas_tester_id: record['gastester_id'],
    trainer_id: record['trainer_id'],
    checklist_id: record['checklist_ref_id'],
  };
  for (const [field, id] of Object.entries(people)) {
    if (text(id)) Object.assign(permit, { [field]: Number(id) });
  }
  Object.assign(permit, {
    custodian_id: call.caller.id,
    toolkitChecklist_ref_id: 0,
    assignedDate: record['date_time'],
    assignedDate_2: record['date_time'],
    individual_protection: JSON.stringify(record['protection_required']),
    custodian_signer_name: record['signer_name'],
  });
  // Sent again because its answer got lost: what others have done since stays.
  if (JSON.stringify(permit) === before) return { data: permit.id };
  // A custodian's later edits come this way too, also those of a closed permit.
  if (isCancelled(permit)) throw new Refusal('This permit has been cancelled.');
  // They repeat its isolator and its status.
  if (text(record['isolator_id'])) permit.isolator_id = Number(record['isolator_id']);
  if (permit.status === null) return take('custodian', permit, call, null, record);
  if (text(record['status'])) permit.status = Number(record['status']);
  return { data: permit.id };
};

const respond: Handler = (record, call) => {
  const permit = openPermit(record['eptwId'], call);
  const name = stepOf(record['question_for']);
  const { text: field }: PermitStep = STEPS[name];
  if (name === 'issuer') {
    Object.assign(permit, { hira_no: record['hira_no'], issuer_comment_date: call.now });
  }
  return take(name, permit, call, field && record[field], record);
};

const saveAnswer: Handler = (record, call) => {
  const { data, now } = call;
  const permit = openPermit(record['eptwId'], call);
  mustBeOf(stepOf(record['question_for']), permit, call);
  const question = {
    eptw_id: permit.id,
    question_for: Number(record['question_for']),
    eptw_question_ref_id: Number(record['question_ref_id']),
  };
  const answer = {
    selected_options: withoutHost(record['selected_options']),
    input_answer: String(record['input_answer'] ?? ''),
    check_options: record['check_options'] ? JSON.stringify(record['check_options']) : '',
  };
  const known = data.permitAnswers.find(
    (row) =>
      row.eptw_id === question.eptw_id &&
      row.question_for === question.question_for &&
      row.eptw_question_ref_id === question.eptw_question_ref_id &&
      // Every gas test keeps its answers: its stage record ends it.
      (question.question_for !== STEPS.gasTest.questions || row.created_at > text(permit.gas_tester_date)),
  );
  if (known) return { data: Object.assign(known, answer).id };
  const id = nextId(data.permitAnswers);
  data.permitAnswers.push({ id, ...question, ...answer, image: null, created_at: now });
  return { data: id };
};

/** Whether these answers are those of the person whom the permit names for the stage, whoever sent them. */
function isBy(id: unknown, set: unknown, permit: Permit): boolean {
  const { whoId }: PermitStep = STEPS[stepOf(set)];
  return !!whoId && sameId(id, permit[whoId]);
}

function answersOf(record: Fields, call: Call): PermitAnswer[] {
  const permit = permitOf(record['eptw_id'], call);
  const set = record['question_for'];
  if (!isBy(record['submitById'], set, permit)) return [];
  return call.data.permitAnswers
    .filter((row) => row.eptw_id === permit.id && row.question_for === Number(set))
    .map((row) => ({
      ...row,
      selected_options: withHost(row.selected_options, call) ?? '',
      image: withHost(row.image, call),
    }));
}

/** A question of the gas test has one answer for each test, so they come as a list for each question. */
const answersByQuestion: Handler = (record, call) => {
  const question = questionsOf(Number(record['checklistId']), Number(record['question_for']), call.fileUrl);
  const rows = answersOf(record, call);
  return { question, data: question.map(({ id }) => rows.filter((row) => row.eptw_question_ref_id === id)) };
};

const saveLockOut: Handler = (record, call) => {
  const permit = openPermit(record['eptwId'], call);
  const step = stepOf(record['question_for']);
  mustBeOf(step, permit, call);
  // Isolators repeat what the issuer has said of it, perhaps long ago.
  if (step === 'issuer') permit.is_loto_required = Number(record['is_loto_required']);
  const { type, question_for, question_ref_id: eptw_question_ref_id, individual_equipment } = record;
  // An answer and its remark come in two requests.
  if (type) {
    const answer = pick(record, 'selected_options', 'remarks', 'control_device');
    if (individual_equipment) answer['individual_protection_response'] = individual_equipment;
    keep(permit.lockOut, { question_for, type, eptw_question_ref_id }, answer);
  }
  return {};
};

const lockOut: Handler = (record, call) => {
  const permit = permitOf(record['eptwId'], call);
  const set = record['question_for'];
  const rows = isBy(record['submitById'], set, permit) ? permit.lockOut : [];
  return {
    data: rows.filter((row) => text(row['question_for']) === text(set)),
    loto_required: permit.is_loto_required,
  };
};

const saveTalk: Handler = (record, call) => {
  const permit = openPermit(record['eptw_id'], call);
  const talk = pick(record, 'job_description', 'control_measure', 'major_hazards', 'selected_question');
  keep(permit.talk, { type: 'Check' }, talk);
  return take('talk', permit, call, record['toolkit_checklist_comment'], record);
};

export const permitStages: Handlers = {
  'eptw/assign/save': assign,
  'eptw/custodian/location/save'(record, { data, caller }) {
    const { organization_ref_id, plant_ref_id } = caller;
    const location_name = text(record['cse_location_name']);
    const campus_id = find(ours(data.campuses, caller), record['campus_id']).id;
    const place = { organization_ref_id, plant_ref_id, campus_id, location_name };
    const location = find(data.campusLocations, addOnce(data.campusLocations, place));
    location.latitude ??= text(record['latitude']);
    location.longitude ??= text(record['longitude']);
    return { status: 200, data: location.id };
  },
  'eptw/custodian/cse/save'(record, { data, caller }) {
    const { organization_ref_id, plant_ref_id } = caller;
    const cse_name = text(record['cse_name']);
    if (!cse_name) throw new Refusal('Please enter CSE Name');
    const location_id = find(ours(data.campusLocations, caller), record['location_id']).id;
    const place = { organization_ref_id, plant_ref_id, location_id, cse_name };
    const space = find(data.confinedSpaces, addOnce(data.confinedSpaces, place));
    const numbers = new Set([...(space.cse_no?.split(',') ?? []), text(record['cse_no'])]);
    space.cse_no = [...numbers].join(',');
    return { status: 200, data: space.id };
  },
  'eptw/issuer/rescue'(record, call) {
    const permit = openPermit(record['eptwId'], call);
    mustBeOf('issuer', permit, call);
    permit.is_rescue_required = Number(record['is_rescue_required']);
    return {};
  },
  'eptw/isolator_required'(record, call) {
    const permit = openPermit(record['eptwId'], call);
    mustBeOf('issuer', permit, call);
    const isRequired = text(record['isolator']) === '3';
    permit.is_isolator_required = Number(isRequired);
    // 0 says that there is none, null that one is still to be named.
    permit.isolator_id = isRequired ? Number(record['isolator_id']) : 0;
    return {};
  },
  'eptw/issuer/resp/save': respond,
  'eptw/issuer/comment/update'(record, call) {
    const permit = openPermit(record['eptwId'], call);
    mustBeOf('issuer', permit, call);
    const { issuer_comment_date, previous_comment } = record;
    keep(permit.comments, { issuer_comment_date }, { previous_comment });
    Object.assign(permit, pick(record, 'issuer_comment', 'hira_no', 'issuer_comment_date'));
    return {};
  },
  'eptw/issuer/comment/list': (record, call) => ({ data: permitOf(record['eptw_id'], call).comments }),
  'eptw/checklist/response/save': saveAnswer,
  'eptw/checklist/users/answer': (record, call) => ({ data: answersOf(record, call) }),
  'eptw/quesAns': answersByQuestion,
  'eptw/loto_sequence/response/save': saveLockOut,
  'eptw/issuer/default/answer': lockOut,
  'eptw/initiator/review'(record, call) {
    const name = record['form_type'] === 'Confirm Acceptance' ? 'acceptance' : 'completion';
    return take(name, openPermit(record['eptwId'], call), call, record['initiator_comment'], record);
  },
  'eptw/toolkit/response/save'(record, call) {
    const { type, question_ref_id } = record;
    const permit = openPermit(record['eptw_id'], call);
    mustBeOf('talk', permit, call);
    const { talk } = permit;
    keep(talk, { type, question_ref_id }, pick(record, 'selected_option'));
    return {};
  },
  'eptw/toolkit/checklist/save': saveTalk,
  'eptw/toolkit/response/details': (record, call) => {
    const { trainer_id, talk } = permitOf(record['eptw_id'], call);
    return { data: sameId(record['trainer_id'], trainer_id) ? talk : [] };
  },
  'eptw/close': (record, call) => end('closing', record, call, record['closeDescription']),
  'eptw/cancel'(record, call) {
    const answer = end('cancelling', record, call, record['cancel_description']);
    const permit = permitOf(record['eptwId'], call);
    permit.cancelled_by_name ??= call.caller.emp_name;
    return answer;
  },
};

const add = (files: string[], to?: string | null): string =>
  [to ?? [], files.map((name) => `/uploads/${name}`)].flat().join(',');

/** Keeps a signature, and texts that come with it. A mark for an empty pad brings no picture and changes nothing. */
const sign =
  (fieldOf: (record: Fields) => string, ...texts: string[]): Upload =>
  (record, files, data) => {
    const permit = find(data.permits, record['eptwId']);
    if (files.length) Object.assign(permit, { [fieldOf(record)]: add(files) }, pick(record, ...texts));
  };

export const permitStageUploads: Uploads = {
  'users/eptw/signature/image': sign(() => 'custodian_signature'),
  'users/issuer/signature/image': sign(() => 'issuer_signature'),
  'users/gas_tester/signature/image': sign(() => 'gas_tester_sign'),
  'users/isolator/signature/image': sign((record) =>
    text(record['permit_user_type']) === '4' ? 'isolator_energy_sign' : 'isolator_sign',
  ),
  'users/initiator/signature/image': sign((record) =>
    record['form_type'] === 'Confirm Acceptance' ? 'initiator_signature' : 'closure_initiator_signature',
  ),
  'users/closure/signature/image': sign(() => 'closure_signature'),
  'users/toolkit_sign/signature/image': sign(() => 'toolkit_checklist_sign'),
  'users/initiator/toolkit/signature': sign(
    () => 'initiator_toolkit_sign',
    'initiator_toolkit_signer_name',
    'initiator_toolkit_comment',
  ),
  'users/eptw/prepared_signature': sign(
    () => 'rescue_prepared_signature',
    'prepared_by_name',
    'prepared_designations',
  ),
  'users/eptw/review_signature': sign(
    () => 'rescue_review_signature',
    'review_by_name',
    'review_designations',
  ),
  'users/eptw/upload/rescue_docs'(record, files, data) {
    const permit = find(data.permits, record['eptwId']);
    permit.rescue_docs = add(files, permit.rescue_docs);
    Object.assign(permit, pick(record, 'rescue_contact_no'));
  },
  'users/trainer/checklist/image'(record, files, data) {
    const answer = find(data.permitAnswers, record['answerId']);
    answer.image = add(files, answer.image);
  },
};
