import type { Endpoint } from '../src/app/core/wire/endpoints';
import type { Employee } from './people';
import type { Data } from './store';

/** A record as it came in: nothing about its values is known. */
export type Fields = Record<string, unknown>;

export interface Call {
  data: Data;
  caller: Employee;
  /** The whole address of a stored file. */
  fileUrl: (name: string) => string;
  /** When it came, as an ISO text */
  now: string;
}

/**
 * Answers the requests of one operation; `Handlers` holds them by their paths. The answer gets `success` 1 and an
 * empty `message` where it has none of its own. What the handler changes in `data` is stored when it returns.
 */
export type Handler = (record: Fields, call: Call) => object;
export type Handlers = Partial<Record<Endpoint, Handler>>;

/** Takes the files of one kind, which are stored under the names given. Uploads have no token, and so no caller. */
export type Upload = (record: Fields, files: string[], data: Data) => void;
export type Uploads = Partial<Record<Endpoint, Upload>>;

/**
 * Thrown to refuse a request, which then changes nothing: with a status as a plain error, without one as
 * an answer of `success` 0.
 */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly statusCode?: number,
  ) {
    super(message);
  }
}

export const text = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';

/** The records of a list, or of none; refuses anything else, which would break whatever reads it later. */
export function records(list: unknown): Fields[] {
  const isSound = (one: unknown) => typeof one === 'object' && one !== null && !Array.isArray(one);
  const found = list ?? [];
  if (!Array.isArray(found) || !found.every(isSound)) throw new Refusal('This record cannot be read.');
  return found as Fields[];
}

/** The rows of the caller's organisation: nobody sees those of another. */
export const ours = <Row extends { organization_ref_id: number }>(rows: Row[], caller: Employee): Row[] =>
  rows.filter((row) => row.organization_ref_id === caller.organization_ref_id);

/** The row of an identifier, which may come as a number or as its digits. */
export function find<Row extends { id: number }>(rows: Row[], id: unknown): Row {
  const row = rows.find((candidate) => String(candidate.id) === text(id));
  if (!row) throw new Refusal('This record does not exist.');
  return row;
}

export const nextId = (rows: { id: number }[]): number => Math.max(0, ...rows.map((row) => row.id)) + 1;

/** The identifier of the row that says the same, whatever its case, or of the new one. */
export function addOnce<Row extends { id: number }>(rows: Row[], row: Omit<Row, 'id'>): number {
  const fields = (one: object) =>
    JSON.stringify(Object.keys(row).map((key) => (one as Fields)[key])).toLowerCase();
  const known = rows.find((candidate) => fields(candidate) === fields(row));
  if (known) return known.id;
  const id = nextId(rows);
  rows.push({ id, ...row } as Row);
  return id;
}
