export type Id = number | string;

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

export function createUID(length: number): string {
  return Array.from({ length }, () => letters[Math.floor(Math.random() * letters.length)]).join('');
}

/** A new observation's identifier, of every generation. */
export const createUniqueId = () => `INC-${createUID(10)}`;
/** A new accident report's. */
export const createUniqueIdForAIR = () => `AIR-${createUID(10)}`;
/** A new incident report's: the server expects the accident prefix here too. */
export const createUniqueIdForIR = () => `AIR-ABCD${createUID(10)}`;
/** A new electronic permit's number. */
export const createUniqueIdForEPTW = () => `EPTW-${createUID(10)}`;

/** A new classic permit's. */
export const createUniqueIdForPTW = () => `PMT${createUID(10)}`;

/** The store gives identifiers as texts, the server as numbers; one that is missing equals nobody's. */
export function sameId(a: unknown, b: unknown): boolean {
  return sameEntry(a, b) && String(a) !== '0';
}

/** The same among entries to choose from: there 0 is an identifier like any other. */
export function sameEntry(a: unknown, b: unknown): boolean {
  const id = String(a ?? '');
  return id !== '' && id === String(b ?? '');
}
