import * as codes from '../core/permit-codes';
import { type Permit, isKnownType, statusNumber, typeOf } from './permit';

type Field = keyof Permit;

/** What gives a permit its status. */
export type Stage = 'custodian' | 'issuer' | 'gas test' | 'isolation' | 'review' | 'restoration' | 'closed';

interface StatusLook {
  text: string;
  colour?: string;
}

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
  /** Whether a permit needs it; without it all permits do. */
  when?: (permit: Permit) => boolean;
  /** What it makes of the permit's status; talks leave that alone. */
  gives?: Stage;
  /** What lists say of a permit that it has just brought forward */
  look?: StatusLook;
  /** It is done when one of these is filled; without them the date tells. */
  doneBy?: readonly Field[];
}

/**
 * All that is done about permits, in its order. Timelines, statuses and the server read it.
 *
 * A new step is a row here, and one in `SHEETS` (`stages/sheets.ts`), where somebody takes it. The compiler then asks
 * for its fields (`core/wire/rows/eptw.ts`) and its card (`view/stage-cards.ts`). Besides, it needs
 * - a name for its own set of questions, if it has one, in `core/permit-codes.ts`;
 * - for a signature, its path in `core/wire/endpoints.ts` and its upload in `core/file-upload.ts`;
 * - for its place on the map, a row in `points.ts`;
 * - for its figure on the dashboard, a row in `dashboards/permit-figures.ts`, at the place at which the server counts it;
 * - in the stand-in back end, whom it is told to and where its signature goes (`permit-stages.ts`), its count
 *   (`permit-dashboard.ts`), its questions and what the sample people say (`seed/`).
 *
 * A permit's status counts the steps behind it. One that gives a status moves the numbers of all later ones, also in
 * permits that are stored already: the real server has to renumber them together with the app, and the stand-in begins
 * anew with `--fresh`. The code 12 is taken: it stands for the trainer in `view/stage-cards.ts`.
 */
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
    look: { text: 'Approved by Custodian', colour: '#277246' },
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
    look: { text: 'Issuer action taken', colour: '#b5c454' },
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
    look: { text: 'Confirm Acceptance', colour: '#0f6a7a' },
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
    when: isGasTested,
    who: 'gas_tester_name',
    whoId: 'gas_tester_id',
    date: 'gas_tester_date',
    text: 'gas_tester_comment',
    signer: 'tester_signer_name',
    position: 'tester_lat_long',
    signature: 'gas_tester_sign',
    questions: codes.EPTW_QUE_FOR_GAS_TESTER,
    gives: 'gas test',
    look: { text: 'Gas Tester action taken', colour: '#a1b530' },
  },
  isolation: {
    code: 5,
    name: 'Isolator Action Taken',
    when: isIsolated,
    who: 'isolator_name',
    whoId: 'isolator_id',
    date: 'isolator_resp_date',
    text: 'isolator_comment',
    signer: 'isolator_signer_name',
    position: 'isolator_lat_long',
    signature: 'isolator_sign',
    questions: codes.EPTW_QUE_FOR_ISOLATOR,
    gives: 'isolation',
    look: { text: 'Area Isolated', colour: '#999292' },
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
    look: { text: 'Initiator Completion', colour: '#0f6a7a' },
  },
  restoration: {
    code: 6,
    name: 'Energy Restoration',
    when: isIsolated,
    who: 'isolator_name',
    whoId: 'isolator_id',
    date: 'isolator_energy_date',
    text: 'isolator_energy_comment',
    signer: 'energy_signer_name',
    position: 'energy_res_lat_long',
    signature: 'isolator_energy_sign',
    questions: codes.EPTW_QUE_FOR_ENERGY_RESTORATION,
    gives: 'restoration',
    look: { text: 'Energy Restoration done', colour: '#5e276c' },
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
    look: { text: 'Closed', colour: '#b40606' },
  },
  cancelling: {
    code: 0,
    name: 'Eptw-Permit Cancelled',
    when: isCancelled,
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

export function isCancelled(permit: Permit): boolean {
  return statusNumber(permit) === 0;
}

function isGasTested(permit: Permit): boolean {
  return typeOf(permit).isGasTested;
}

/** No isolator yet counts as one who is still to be named; 0, also as a text, says that there is none. */
function isIsolated(permit: Permit): boolean {
  return typeOf(permit).isElectrical && Number(permit.isolator_id ?? NaN) !== 0;
}

const takenBy = (permit: Permit) =>
  Object.values<PermitStep>(STEPS).filter(({ when }) => !when || when(permit));

/** The steps of a permit in their order; a cancelled one ends with its cancelling. */
export const stepsOf = (permit: Permit): readonly PermitStep[] =>
  takenBy(permit).filter((step) => isKnownType(permit) || step === STEPS.cancelling);

/**
 * The stages that a permit goes through, in their order. Its `status` is the number of those behind it: 1 after the
 * first.
 */
export function stagesOf(permit: Permit): readonly Stage[] {
  const given = takenBy(permit).flatMap(({ gives }) => gives ?? []);
  // The acceptance and the completion give the same one, which stands where the later of them does.
  return given.filter((stage, i) => i === given.lastIndexOf(stage));
}

/** The status that a stage gives to a permit of this type; 0 for a stage that it doesn't go through. */
export const statusAfter = (permit: Permit, stage: Stage): number => stagesOf(permit).indexOf(stage) + 1;

/** What lists say of a permit's status. A number that its type doesn't have says nothing. */
export function statusLook(permit: Permit): StatusLook {
  const status = statusNumber(permit);
  if (permit.refusal) return { text: `Not accepted: ${permit.refusal}`, colour: '#b40606' };
  if (Number.isNaN(status)) return { text: 'Initiated', colour: '#000' };
  if (status === 0) return { text: 'Cancelled' };
  const stage = stagesOf(permit)[status - 1];
  if (stage === 'review' && permit.closure_initiator_date) return STEPS.completion.look;
  const step = stage && Object.values<PermitStep>(STEPS).find(({ gives }) => gives === stage);
  return (step && step.look) ?? { text: '' };
}

export const statusText = (permit: Permit): string => statusLook(permit).text;
