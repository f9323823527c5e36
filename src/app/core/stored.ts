/**
 * Reads a JSON text of the server, which leaves line breaks and tabs inside its texts as they were typed. Null when
 * there is none, undefined when it can't be read: whoever saves it again must not take that for none.
 */
export function storedJson<T>(text: string | null | undefined): T | null | undefined {
  if (!text || text === 'undefined') return null;
  try {
    return JSON.parse(text.replace(/"(?:[^"\\]|\\.)*"/gs, escapeControls)) as T;
  } catch {
    return undefined;
  }
}

/** The same for a list; anything else can't be read as one. */
export function storedList<T>(text: string | null | undefined): T[] | null | undefined {
  const list = storedJson<T[]>(text);
  return list === null || Array.isArray(list) ? list : undefined;
}

/** A list inside a stored record. The server may have an empty text in its place. */
export const listIn = <T>(value: readonly T[] | '' | null | undefined): readonly T[] =>
  Array.isArray(value) ? value : [];

/** Stands where something was stored that can't be read: nobody may take that for a "No" or for none. */
export const unreadable = 'could not be read';

/** Whether a flag of the server's is set, which comes as a number, a text or a boolean. */
export const isOn = (flag: unknown): boolean => ['1', 'true'].includes(String(flag));

const escapeControls = (literal: string) =>
  literal.replace(/[\u0000-\u001f]/g, (control) => JSON.stringify(control).slice(1, -1));
