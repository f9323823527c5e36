import * as codes from '../core/permit-codes';
import { type Permit, type Stage, stagesOf, statusNumber } from './permit';

type Field = keyof Permit;

/** One thing that somebody does about a permit, with the fields in which the permit keeps it. */
export interface PermitStep {
  code: number;
  name: string;
  /** The person's name and identifier */
  who: Field;
  whoId?: Field;
  date?: Field;
  text?: Field;
  signer?: Field;
  /** Latitude and longitude joined by "-" */
  position?: Field;
  signature?: Field;
  /** The questions that are answered with it (`question_for`) */
  questions?: number;
  /** What it makes of the permit's status; talks leave that alone. */
  gives?: Stage;
  /** It is done when one of these is filled; without them the date tells. */
  doneBy?: readonly Field[];
}

export const STEPS = {
  created: {
    code: 1,
    name: 'Eptw-Permit Created',
    who: 'initiator_name',
    whoId: 'initiator_id',
    date: 'issue_date',
  },
  custodian: {
    code: 2,
    name: 'Custodian Approval',
    who: 'custodian_name',
    whoId: 'custodian_id',
    date: 'assignCreate',
    signer: 'custodian_signer_name',
    position: 'custodian_lat_long',
    signature: 'custodian_signature',
    gives: 'custodian',
    doneBy: ['custodian_name'],
  },
  issuer: {
    code: 3,
    name: 'Issuer Action Taken',
    who: 'issuerName',
    whoId: 'issuer_id',
    date: 'issuer_response_date',
    text: 'issuer_comment',
    signer: 'issuer_signer_name',
    position: 'issuer_lat_long',
    signature: 'issuer_signature',
    questions: codes.EPTW_QUE_FOR_ISSUER,
    gives: 'issuer',
  },
  acceptance: {
    code: 13,
    name: 'Confirm Acceptance',
    who: 'initiator_name',
    whoId: 'initiator_id',
    date: 'review_date',
    text: 'initiator_comment',
    signer: 'initiator_signer_name',
    position: 'review_lat_long',
    signature: 'initiator_signature',
    gives: 'review',
  },
  talk: {
    code: 10,
    name: 'TBT Talks',
    who: 'trainer_name',
    whoId: 'trainer_id',
    date: 'trainer_date',
    text: 'toolkit_checklist_comment',
    signer: 'toolkit_signer_name',
    signature: 'toolkit_checklist_sign',
    questions: codes.EPTW_QUE_FOR_TOOLKIT_TRAINER,
    doneBy: ['trainer_doc', 'toolkit_checklist_comment'],
  },
  talkReview: {
    code: 11,
    name: 'TBT Review',
    who: 'initiator_name',
    whoId: 'initiator_id',
    text: 'initiator_toolkit_comment',
    signer: 'initiator_toolkit_signer_name',
    signature: 'initiator_toolkit_sign',
    doneBy: ['initiator_toolkit_sign'],
  },
  gasTest: {
    code: 4,
    name: 'Gas Tester Action Taken',
    who: 'gas_tester_name',
    whoId: 'gas_tester_id',
    date: 'gas_tester_date',
    text: 'gas_tester_comment',
    signer: 'tester_signer_name',
    position: 'tester_lat_long',
    signature: 'gas_tester_sign',
    questions: codes.EPTW_QUE_FOR_GAS_TESTER,
    gives: 'gas test',
  },
  isolation: {
    code: 5,
    name: 'Isolator Action Taken',
    who: 'isolator_name',
    whoId: 'isolator_id',
    date: 'isolator_resp_date',
    text: 'isolator_comment',
    signer: 'isolator_signer_name',
    position: 'isolator_lat_long',
    signature: 'isolator_sign',
    questions: codes.EPTW_QUE_FOR_ISOLATOR,
    gives: 'isolation',
  },
  completion: {
    code: 7,
    name: 'Initiator Completion',
    who: 'initiator_name',
    whoId: 'initiator_id',
    date: 'closure_initiator_date',
    text: 'closure_initiator_comment',
    signer: 'closure_initiator_signer_name',
    signature: 'closure_initiator_signature',
    gives: 'review',
  },
  restoration: {
    code: 6,
    name: 'Energy Restoration',
    who: 'isolator_name',
    whoId: 'isolator_id',
    date: 'isolator_energy_date',
    text: 'isolator_energy_comment',
    signer: 'energy_signer_name',
    position: 'energy_res_lat_long',
    signature: 'isolator_energy_sign',
    questions: codes.EPTW_QUE_FOR_ENERGY_RESTORATION,
    gives: 'restoration',
  },
  closing: {
    code: 8,
    name: 'Closed by issuer',
    who: 'issuerName',
    whoId: 'issuer_id',
    date: 'close_date',
    text: 'close_description',
    signer: 'closer_signer_name',
    position: 'closure_lat_long',
    signature: 'closure_signature',
    gives: 'closed',
  },
  cancelling: {
    code: 0,
    name: 'Eptw-Permit Cancelled',
    who: 'cancelled_by_name',
    date: 'cancel_date',
    text: 'cancel_description',
  },
} as const satisfies Record<string, PermitStep>;

export type StepName = keyof typeof STEPS;

/** The steps at which questions are answered and that move a permit on */
export const QUESTIONED = Object.values<PermitStep>(STEPS).filter(
  ({ questions, gives }) => questions && gives,
);

/** The steps of a permit's type in their order; a cancelled one ends with its cancelling. */
export function stepsOf(permit: Permit): readonly PermitStep[] {
  const type = Number(permit.permit_type);
  if (!(type >= 1 && type <= 5)) return isCancelled(permit) ? [STEPS.cancelling] : [];
  const stages = stagesOf(permit);
  return Object.values<PermitStep>(STEPS).filter((step) =>
    step === STEPS.cancelling ? isCancelled(permit) : !step.gives || stages.includes(step.gives),
  );
}

export function isDone(permit: Permit, step: PermitStep): boolean {
  if (step.code === STEPS.created.code) return true;
  if (step.code === STEPS.cancelling.code) return isCancelled(permit);
  // The issuer's answer of an earlier round doesn't count once the permit was given out anew.
  if (step.code === STEPS.issuer.code && statusNumber(permit) === 1) return false;
  return (step.doneBy ?? [step.date!]).some((field) => !!permit[field]);
}

/** What somebody leaves of himself when he takes a step. */
export type Trace = Partial<Record<'date' | 'text' | 'signer' | 'position' | 'signature', string | null>>;

/** What a step changes in a permit. A late one never takes the permit back. */
export function traceOf(permit: Permit, step: PermitStep, trace: Trace): Permit {
  const names = ['date', 'text', 'signer', 'position', 'signature'] as const;
  const changes: Permit = Object.fromEntries(
    names.flatMap((name) => {
      const field = step[name];
      return field && trace[name] !== undefined ? [[field, trace[name] || null]] : [];
    }),
  );
  if (step.code === STEPS.cancelling.code) changes.status = 0;
  else if (step.gives) changes.status = Math.max(statusNumber(permit) || 0, placeOf(permit, step.gives));
  return changes;
}

/** The status that a stage gives to a permit of this type; 0 for a stage that it doesn't go through. */
export const placeOf = (permit: Permit, stage: Stage): number => stagesOf(permit).indexOf(stage) + 1;

/** The status that a save sends, as the text that the server expects. */
export function getStatusConstForType(permit: Permit, step: 'review' | 'close'): string {
  const type = Number(permit.permit_type);
  return type >= 1 && type <= 5 ? String(placeOf(permit, step === 'close' ? 'closed' : step)) : '';
}

export const isCancelled = (permit: Permit): boolean => statusNumber(permit) === 0;

export const isPermitClosed = (permit: Permit): boolean => statusNumber(permit) === placeOf(permit, 'closed');

/** Everything before the closing is behind it. */
export const isPermitClosable = (permit: Permit): boolean =>
  !!permit.closure_initiator_date && statusNumber(permit) === placeOf(permit, 'closed') - 1;

/** The isolator gives the energy back once the work is completed. */
export const isRestorationNext = (permit: Permit): boolean =>
  !!permit.closure_initiator_date && statusNumber(permit) === placeOf(permit, 'restoration') - 1;

export const isConfirmAcceptanceDue = (permit: Permit): boolean =>
  statusNumber(permit) > 1 && !permit.initiator_signer_name;

/** Also after the acceptance, until the initiator has completed the work. */
export function isGasTestingRequired(permit: Permit): boolean {
  const status = statusNumber(permit);
  if (!placeOf(permit, 'gas test')) return false;
  return status === 2 || status === 3 || (status === 4 && !permit.closure_initiator_date);
}

const isTalkRecorded = ({ trainer_doc, toolkit_checklist_comment }: Permit): boolean =>
  !!trainer_doc || !!toolkit_checklist_comment;

/** Without a checklist for the talk (0 or -1) only its comment tells; an unknown checklist counts as held. */
export function isToolKitTrainingPerformed(permit: Permit): boolean {
  const checklist = Number(permit.toolkitChecklist_ref_id ?? NaN);
  if (checklist === 0 || checklist === -1) return !!permit.toolkit_checklist_comment;
  return checklist > 0 ? isTalkRecorded(permit) : true;
}

/** Talks are held and reviewed between the issuer's action and the completion of the work. */
const isTalkTime = (permit: Permit): boolean =>
  statusNumber(permit) >= 2 && !isPermitClosable(permit) && !isPermitClosed(permit);

export const isToolKitTrainingAllowedOrPending = (permit: Permit): boolean =>
  isTalkTime(permit) && !isTalkRecorded(permit);

export const isTalkReviewDue = (permit: Permit): boolean =>
  isTalkTime(permit) && isTalkRecorded(permit) && !permit.initiator_toolkit_sign;

export function isolatorActionShouldbeVisible(permit: Permit): boolean {
  const { permit_type, is_isolator_required, isolator_resp_date, closure_initiator_date } = permit;
  if (Number(permit_type) !== 4 || Number(is_isolator_required ?? NaN) === 0 || isCancelled(permit)) {
    return false;
  }
  return !isolator_resp_date && !(statusNumber(permit) >= 3 && closure_initiator_date);
}

/** The initiator's completion is the next step: all that has to come before it is done. */
export function isReviewNextStatus(permit: Permit): boolean {
  if (permit.closure_initiator_date || isConfirmAcceptanceDue(permit)) return false;
  // A talk that was held has to be reviewed first.
  if (isToolKitTrainingPerformed(permit) && !permit.initiator_toolkit_sign) return false;
  const tested = !placeOf(permit, 'gas test') || !!permit.gas_tester_date;
  const isolated = !placeOf(permit, 'isolation') || !!permit.isolator_resp_date;
  return tested && isolated && statusNumber(permit) >= placeOf(permit, 'review') - 1;
}
