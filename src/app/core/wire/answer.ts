import type { Id } from '../identifiers';
import type { PermitRow } from './rows/eptw';

/** What the server answers: `success` 0 with a `message` when it refused; few answers say 1 when it did not. */
export interface Answer<Data = unknown> {
  success?: number | string | boolean;
  message?: string;
  data: Data;
}

export type Rows<Row> = Answer<Row[]>;
/** One page of a list, with the number of pages. */
export type Page<Row> = Rows<Row> & { pages: number };
/** Names and their counts; where the names are always the same ones, the counts alone. */
export type Counted = Rows<string> & { count: Id[] };
/** Names, and how many man-days were lost under each. */
export type ManDays = Rows<string> & { manDayLost: Id[] };
/** The identifier under which a step's pictures are uploaded. */
export type Inserted = Answer & { insertid: Id };

/** The identifier of a new entry; only a `status` of 200 says that there is one. */
export type Created = Answer<Id> & { status: Id };

export interface PermitPage extends Page<PermitRow> {
  /** The signed-in employee */
  empId: Id;
  /** The initiator's version of each row, in the order of `data` */
  oldData?: PermitRow[];
  /** The custodian's version, where a single permit is asked for that a custodian has changed */
  newData?: PermitRow[];
  /** It is the phone's copy of an earlier answer, and lacks what has changed since. */
  isCopy?: true;
}

/** Only a `success` of 0 refuses: everything else is a yes, also an answer that doesn't say. */
export function refused(answer: unknown): boolean {
  const { success } = (answer ?? {}) as Partial<Answer>;
  return success === false || String(success) === '0';
}

/** A failed call: an answer with an error status and, where it was JSON, its plain body. */
export class TransportError extends Error {
  constructor(
    readonly status: number,
    readonly body: unknown,
  ) {
    super(`The server answered with status ${status}.`);
  }
}

/** The reason with which the server turned a call down. What it says of its own faults (5xx) tells users nothing. */
export function refusal(error: unknown): string | undefined {
  if (!(error instanceof TransportError) || error.status >= 500) return undefined;
  const { message } = (error.body ?? {}) as { message?: unknown };
  return typeof message === 'string' && message ? message : undefined;
}

/** The refusal that a failed call stands for: the server has read the record, and will not take it later either. */
export function turnedDown(error: unknown): Answer | undefined {
  const status = error instanceof TransportError ? error.status : 0;
  const final = status >= 400 && status < 500 && ![401, 408, 429].includes(status);
  return final ? { success: 0, message: refusal(error), data: null } : undefined;
}

/** The answer, for calls that others build on: a refusal fails like a broken call. */
export function granted<Given extends Answer>(answer: Given): Given {
  if (refused(answer)) throw new TransportError(200, answer);
  return answer;
}

/** The answer to a new record whose identifier the next step needs: it fails without one. */
export function identified<Given extends Answer>(answer: Given): Given {
  if (!refused(answer) && !answer.data) throw new Error('The answer tells no identifier.');
  return answer;
}

/**
 * Whether the server may have taken a record whose save has failed: no answer came in time, the connection broke, or
 * the server did.
 */
export function mayHaveArrived(error: unknown): boolean {
  return !(error instanceof TransportError) || error.status >= 500;
}

/**
 * The answer to a question for rows. Some of them say `success` 0 where nothing was found: a list counts whatever
 * stands beside it, and one that is absent or null has no rows. Without a list `success` 0 refuses, as it always does
 * to a save.
 */
export function listed<Given extends Rows<unknown>>(answer: Given): Given {
  if (!Array.isArray(answer.data)) return { ...granted(answer), data: [] };
  return refused(answer) ? { ...answer, success: 1 } : answer;
}

/** The rows of such an answer. */
export function rowsOf<Row>(answer: Rows<Row>): Row[] {
  return listed(answer).data;
}

/**
 * The same where a refusal says that there are none: one's own earlier answers, the questions of a declaration, who
 * has an observation.
 */
export function rowsSoFar<Row>(answer: Rows<Row>): Row[] {
  return Array.isArray(answer.data) ? answer.data : [];
}

/** The same for safety questions and whatever else guards the next step: nothing counts as loaded but a list. */
export function rowsThere<Row>(answer: Rows<Row>): Row[] {
  if (!Array.isArray(answer.data)) throw new TransportError(200, answer);
  return answer.data;
}
