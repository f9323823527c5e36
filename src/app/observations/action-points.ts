import { Id } from '../core/identifiers';
import { storedList } from '../core/stored';
import { addresses } from '../ui/files/file-tiles';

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
  const attached = storedList<Attached>(record.split('~').slice(3).join('~')) ?? [];
  return texts.map((text, index) => ({
    text,
    done: { true: true, false: false }[flags[index]],
    assignee: assignees[index] ?? '',
    files: addresses(attached.findLast(({ id }) => Number(id) === index)?.image),
  }));
}

export function writeActionPoints(points: readonly ActionPoint[]): string {
  if (!points.length) return '';
  const attached = points.flatMap(({ files }, id) =>
    files.length ? { id, image: files.map((file) => withoutSeparators(file, '%2C', '%7E')).join(',') } : [],
  );
  return [
    points.map(({ done }) => done ?? ''),
    points.map(({ text }) => withoutSeparators(text, ';', '-')),
    points.map(({ assignee }) => assignee),
    JSON.stringify(attached),
  ].join('~');
}

/** What leads from `before` to `after`, done to the points as somebody else has left them. */
export function merged(
  before: readonly ActionPoint[],
  after: readonly ActionPoint[],
  now: readonly ActionPoint[],
): ActionPoint[] {
  const [old, own, theirs] = [before, after, now].map(byText);
  const kept = [...theirs].flatMap(([text, point]) => {
    const was = old.get(text) ?? { done: false, assignee: NOBODY, files: [] };
    const is = own.get(text);
    if (!is) return old.has(text) ? [] : [point];
    const added = is.files.filter((file) => ![...was.files, ...point.files].includes(file));
    return {
      text: point.text,
      done: is.done === was.done ? point.done : is.done,
      assignee: is.assignee === was.assignee ? point.assignee : is.assignee,
      files: [...point.files, ...added],
    };
  });
  const fresh = [...own].filter(([text]) => !old.has(text) && !theirs.has(text));
  return [...kept, ...fresh.map(([, point]) => point)];
}

/** A point has no other name, and its position changes when one before it goes. */
function byText(points: readonly ActionPoint[]): Map<string, ActionPoint> {
  const named = new Map<string, ActionPoint>();
  for (const point of points) {
    let name = withoutSeparators(point.text, ';', '-');
    while (named.has(name)) name += '~';
    named.set(name, point);
  }
  return named;
}

/** The record's own separators must not come from a text or an address. */
const withoutSeparators = (text: string, comma: string, tilde: string) =>
  text.replaceAll(',', comma).replaceAll('~', tilde);
