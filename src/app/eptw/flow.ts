import { type Permit, isKnownType, statusNumber, typeOf } from './permit';
import { type PermitStep, STEPS, type Stage, isCancelled, statusAfter, stepsOf } from './steps';

/** The stage is the last one that it has been through. */
export const standsAt = (permit: Permit, stage: Stage): boolean =>
  statusNumber(permit) === statusAfter(permit, stage);

/** It has been through a stage that all permits go through. */
export const hasPassed = (permit: Permit, stage: Stage): boolean =>
  statusNumber(permit) >= statusAfter(permit, stage);

export function isDone(permit: Permit, step: PermitStep): boolean {
  if (step.code === STEPS.created.code) return true;
  if (step.code === STEPS.cancelling.code) return isCancelled(permit);
  // The issuer's answer of an earlier round doesn't count once the permit was given out anew.
  if (step.code === STEPS.issuer.code && standsAt(permit, 'custodian')) return false;
  return (step.doneBy ?? [step.date!]).some((field) => !!permit[field]);
}

/** What somebody who takes a step leaves in the permit. */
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
  else if (step.gives) changes.status = Math.max(statusNumber(permit) || 0, statusAfter(permit, step.gives));
  return changes;
}

/** The status that a save sends, as the text that the server expects. */
export function getStatusConstForType(permit: Permit, step: 'review' | 'close'): string {
  return isKnownType(permit) ? String(statusAfter(permit, step === 'close' ? 'closed' : step)) : '';
}

export const isPermitClosed = (permit: Permit): boolean => standsAt(permit, 'closed');

/** Everything before the closing is behind it. */
export const isPermitClosable = (permit: Permit): boolean =>
  !!permit.closure_initiator_date && statusNumber(permit) === statusAfter(permit, 'closed') - 1;

/** The isolator gives the energy back once the work is completed. */
export const isRestorationNext = (permit: Permit): boolean =>
  !!permit.closure_initiator_date && statusNumber(permit) === statusAfter(permit, 'restoration') - 1;

export const isConfirmAcceptanceDue = (permit: Permit): boolean =>
  hasPassed(permit, 'issuer') && !permit.initiator_signer_name;

/** Also after the acceptance, until the initiator has completed the work. */
export function isGasTestingRequired(permit: Permit): boolean {
  if (!statusAfter(permit, 'gas test') || !hasPassed(permit, 'issuer')) return false;
  if (standsAt(permit, 'review')) return !permit.closure_initiator_date;
  return statusNumber(permit) < statusAfter(permit, 'review');
}

const isTalkRecorded = ({ trainer_doc, toolkit_checklist_comment }: Permit): boolean =>
  !!trainer_doc || !!toolkit_checklist_comment;

/** Without a checklist for the talk (0 or -1) only its comment tells; an unknown checklist counts as held. */
function isToolKitTrainingPerformed(permit: Permit): boolean {
  const checklist = Number(permit.toolkitChecklist_ref_id ?? NaN);
  if (checklist === 0 || checklist === -1) return !!permit.toolkit_checklist_comment;
  return checklist > 0 ? isTalkRecorded(permit) : true;
}

/** Talks are held and reviewed between the issuer's action and the completion of the work. */
const isTalkTime = (permit: Permit): boolean =>
  hasPassed(permit, 'issuer') && !isPermitClosable(permit) && !isPermitClosed(permit);

export const isToolKitTrainingAllowedOrPending = (permit: Permit): boolean =>
  isTalkTime(permit) && !isTalkRecorded(permit);

export const isTalkReviewDue = (permit: Permit): boolean =>
  isTalkTime(permit) && isTalkRecorded(permit) && !permit.initiator_toolkit_sign;

export function isolatorActionShouldbeVisible(permit: Permit): boolean {
  const { is_isolator_required, isolator_resp_date, closure_initiator_date } = permit;
  const isNeeded = typeOf(permit).isElectrical && Number(is_isolator_required ?? NaN) !== 0;
  const isCompleted = statusNumber(permit) > statusAfter(permit, 'issuer') && !!closure_initiator_date;
  return isNeeded && !isolator_resp_date && !isCompleted && !isCancelled(permit);
}

/** The initiator's completion is the next step: all that has to come before it is done. */
export function isReviewNextStatus(permit: Permit): boolean {
  if (permit.closure_initiator_date || isConfirmAcceptanceDue(permit)) return false;
  // A talk that was held has to be reviewed first.
  if (isToolKitTrainingPerformed(permit) && !permit.initiator_toolkit_sign) return false;
  const review = statusAfter(permit, 'review');
  const between = stepsOf(permit).filter(({ gives }) => {
    const status = gives ? statusAfter(permit, gives) : 0;
    return status > statusAfter(permit, 'issuer') && status < review;
  });
  return between.every((step) => isDone(permit, step)) && statusNumber(permit) >= review - 1;
}
