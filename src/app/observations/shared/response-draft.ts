import type { ObservationDetails } from '../../core/wire/rows/observations';
import { Position } from '../../device/position';
import type { Check } from '../../ui/fields/missing-part';
import { NOBODY, readActionPoints } from '../action-points';

/** Who approves, by name, and until when. */
export interface Approval {
  assigned_to: string;
  due_date: string;
}

/** What a response form holds at the moment when it is sent. */
export interface ResponseDraft {
  /** The observation's */
  id: string;
  severity: string;
  answer: Record<'imc_action' | 'root_cause' | 'underlying_cause', string>;
  /** The organisation's form leaves the underlying cause out. */
  causeHidden: boolean;
  short_desc: string;
  so_close_comment: string;
  /** Where the device is, as far as that is known */
  place?: Position;
  action_points?: string;
  /** Absent where none is required */
  approval?: Approval;
}

/** An approval is required as soon as the record holds one half of it. */
export function approvalOf({ assigned_to, due_date }: Partial<ObservationDetails>): Approval | undefined {
  if (!assigned_to && !due_date) return undefined;
  return { assigned_to: assigned_to ?? '', due_date: due_date ?? '' };
}

/** What has to be said before a step can be taken, each thing under the name of its part of the form. */
export function responseChecks(step: string, draft: ResponseDraft, unassigned?: string): Check[] {
  if (step === 'Review') return [['short_desc', blank(draft.short_desc) ? 'Add Description.' : undefined]];
  const high = draft.severity === 'High';
  const points = readActionPoints(draft.action_points);
  const approval = step === 'In Progress' ? draft.approval : undefined;
  const checks: [string, boolean | undefined, string | undefined][] = [
    ['imc_action', blank(draft.answer.imc_action), 'Add Immediate Containment Action.'],
    ['underlying_cause', !draft.causeHidden && blank(draft.answer.underlying_cause), 'Add Underlying cause.'],
    ['assigned_to', approval && blank(approval.assigned_to), 'Add Assign Name.'],
    ['due_date', approval && blank(approval.due_date), 'Add Due Date.'],
    ['root_cause', high && blank(draft.answer.root_cause), 'Add Root Cause.'],
    step === 'In Progress'
      ? ['action_points', points.some(({ assignee }) => assignee === NOBODY), unassigned]
      : ['action_points', high && points.some(({ done }) => done === false), 'Action points not completed'],
  ];
  return checks.map(([part, isMissing, text]) => [part, isMissing ? text : undefined]);
}

const blank = (text: string) => !text.trim();
