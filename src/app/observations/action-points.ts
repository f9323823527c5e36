import { Id } from '../core/identifiers';

/** A follow-up task: a "High" observation is closed only when all of its points are done. */
export interface ActionPoint {
  text: string;
  /** Unknown for the empty point that records without points hold. */
  done?: boolean;
  /** An employee's identifier, or `NOBODY`. */
  assignee: string;
  /** Addresses of its pictures and documents. */
  files: readonly string[];
}

export const NOBODY = 'NA';

interface Attached {
  /** The point's position, from 0 */
  id: Id;
  /** Addresses joined by commas */
  image: string;
}

/**
 * The record is one text, "flags~texts~assignees~attachments". Commas part what belongs to the single points;
 * the attachments are JSON and may be missing.
 */
export function readActionPoints(record: string | null | undefined): ActionPoint[] {
  if (!record) return [];
  const [flags, texts = [], assignees = []] = record.split('~').map((part) => part.split(','));
  const attached = readAttached(record.split('~').slice(3).join('~'));
  return texts.map((text, index) => ({
    text,
    done: { true: true, false: false }[flags[index]],
    assignee: assignees[index] ?? '',
    files: attached.findLast(({ id }) => Number(id) === index)?.image.split(',') ?? [],
  }));
}

export function writeActionPoints(points: readonly ActionPoint[]): string {
  if (!points.length) return '';
  const attached = points.flatMap(({ files }, id) =>
    files.length ? { id, image: files.map((file) => plain(file, '%2C', '%7E')).join(',') } : [],
  );
  return [
    points.map(({ done }) => done ?? ''),
    points.map(({ text }) => plain(text, ';', '-')),
    points.map(({ assignee }) => assignee),
    JSON.stringify(attached),
  ].join('~');
}

/** The record's own separators must not come from a text or an address. */
const plain = (text: string, comma: string, tilde: string) =>
  text.replaceAll(',', comma).replaceAll('~', tilde);

function readAttached(json: string): Attached[] {
  try {
    return JSON.parse(json || '[]');
  } catch {
    return [];
  }
}
