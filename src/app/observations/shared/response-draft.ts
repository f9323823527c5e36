import type { ObservationDetails } from '../../core/rows/observations';
import { Position } from '../../device/position';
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

/** What has to be said before a step can be taken; the first thing that is missing. */
export function missing(step: string, draft: ResponseDraft, unassigned?: string): string | undefined {
  if (step === 'Review') return blank(draft.short_desc) ? 'Add Description.' : undefined;
  const high = draft.severity === 'High';
  const points = readActionPoints(draft.action_points);
  const approval = step === 'In Progress' ? draft.approval : undefined;
  const checks: [boolean | undefined, string | undefined][] = [
    [blank(draft.answer.imc_action), 'Add Immediate Containment Action.'],
    [!draft.causeHidden && blank(draft.answer.underlying_cause), 'Add Underlying cause.'],
    [approval && blank(approval.assigned_to), 'Add Assign Name.'],
    [approval && blank(approval.due_date), 'Add Due Date.'],
    [high && blank(draft.answer.root_cause), 'Add Root Cause.'],
    step === 'In Progress'
      ? [points.some(({ assignee }) => assignee === NOBODY), unassigned]
      : [high && points.some(({ done }) => done === false), 'Action points not completed'],
  ];
  return checks.find(([isMissing]) => isMissing)?.[1];
}

const blank = (text: string) => !text.trim();
