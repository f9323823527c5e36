import type { PermitRow } from '../core/rows/eptw';

export type Permit = PermitRow;

export interface PermitType {
  id: number;
  name: string;
  /** In the form that raises a permit */
  formName: string;
  /** In permit numbers */
  short: string;
  colour: string;
  /** What the place of work is called */
  place: 'Campus Area' | 'CSE Location';
  /** Three sections of papers, or ten numbered ones */
  papers: 'general' | 'numbered';
  /** A gas tester measures before and during the work. */
  isGasTested: boolean;
  /** Workers are named, and there is a plan to rescue them. */
  hasRescuePlan: boolean;
  isElectrical: boolean;
  /** The blood pressure of those who work is noted. */
  notesPressure: boolean;
}

const type = (
  id: number,
  name: string,
  short: string,
  colour: string,
  more: Partial<PermitType> = {},
): PermitType => ({
  id,
  name,
  short,
  colour,
  formName: name,
  place: 'Campus Area',
  papers: 'general',
  isGasTested: false,
  hasRescuePlan: false,
  isElectrical: false,
  notesPressure: false,
  ...more,
});

export const PERMIT_TYPES: readonly PermitType[] = [
  type(1, 'General Work Permit', '', '#e8cd00'),
  type(2, 'Hot Work Permit', 'HotWork', '#ff4500', { isGasTested: true }),
  type(3, 'Confined Space Permit', 'ConfinedSpace', '#808080', {
    place: 'CSE Location',
    papers: 'numbered',
    isGasTested: true,
    hasRescuePlan: true,
  }),
  type(4, 'Electrical And Loto Permit', 'Electrical&Loto', '#008000', {
    formName: 'Electrical/Loto Permit',
    isElectrical: true,
  }),
  type(5, 'Work At Height Permit', 'WorkAtHeight', '#0000ff', {
    papers: 'numbered',
    hasRescuePlan: true,
    notesPressure: true,
  }),
];

/** What is no known type counts as general work. */
export const typeOf = ({ permit_type }: Permit): PermitType =>
  PERMIT_TYPES.find(({ id }) => id === Number(permit_type)) ?? PERMIT_TYPES[0];

/** A stage that gives a permit its status. */
export type Stage = 'custodian' | 'issuer' | 'gas test' | 'isolation' | 'review' | 'restoration' | 'closed';

/** Null counts as an isolator who is still to be named; 0, also as a text, says that there is none. */
export const hasIsolator = ({ isolator_id }: Permit): boolean => Number(isolator_id ?? NaN) !== 0;

/**
 * The stages that a permit goes through, in their order. Its `status` is the number of those behind it: 1 after the
 * first.
 */
export function stagesOf(permit: Permit): readonly Stage[] {
  const { isGasTested, isElectrical } = typeOf(permit);
  if (isGasTested) return ['custodian', 'issuer', 'gas test', 'review', 'closed'];
  if (isElectrical && hasIsolator(permit)) {
    return ['custodian', 'issuer', 'isolation', 'review', 'restoration', 'closed'];
  }
  return ['custodian', 'issuer', 'review', 'closed'];
}

/** The status as a number; NaN while the permit is new. */
export const statusNumber = ({ status }: Permit): number => Number(status ?? NaN);

interface StatusLook {
  text: string;
  colour?: string;
}

const looks: Record<Stage, StatusLook> = {
  custodian: { text: 'Approved by Custodian', colour: '#277246' },
  issuer: { text: 'Issuer action taken', colour: '#b5c454' },
  'gas test': { text: 'Gas Tester action taken', colour: '#a1b530' },
  isolation: { text: 'Area Isolated', colour: '#999292' },
  review: { text: 'Confirm Acceptance', colour: '#0f6a7a' },
  restoration: { text: 'Energy Restoration done', colour: '#5e276c' },
  closed: { text: 'Closed', colour: '#b40606' },
};

/** What lists say of a permit's status. A number that its type doesn't have says nothing. */
export function statusLook(permit: Permit): StatusLook {
  const status = statusNumber(permit);
  if (Number.isNaN(status)) return { text: 'Initiated', colour: '#000' };
  if (status === 0) return { text: 'Cancelled' };
  const stage = stagesOf(permit)[status - 1];
  if (stage === 'review' && permit.closure_initiator_date) {
    return { ...looks.review, text: 'Initiator Completion' };
  }
  return looks[stage] ?? { text: '' };
}

export const statusText = (permit: Permit): string => statusLook(permit).text;

/** "Unit2/ConfinedSpace/NorthYard/7"; general permits have none, nor have those without a running number. */
export function permitNumber(permit: Permit, count: unknown): string {
  const { short } = typeOf(permit);
  if (!short || !Number(count)) return '';
  return `${permit.plantName ?? ''}/${short}/${permit.campus_name ?? ''}/${count}`.replaceAll(' ', '');
}

/**
 * Reads a JSON text of the server, which leaves line breaks and tabs inside its texts as they were typed. Null when
 * there is none, undefined when it can't be read.
 */
export function storedJson<T>(text: string | null | undefined): T | null | undefined {
  if (!text || text === 'undefined') return null;
  try {
    return JSON.parse(text.replace(/"(?:[^"\\]|\\.)*"/gs, escapeControls)) as T;
  } catch {
    return undefined;
  }
}

/** The same for a list. What is none counts as unreadable. */
export function storedList<T>(text: string | null | undefined): T[] | undefined {
  const list = storedJson<T[]>(text);
  return Array.isArray(list) ? list : undefined;
}

const escapeControls = (literal: string) =>
  literal.replace(/[\u0000-\u001f]/g, (control) => JSON.stringify(control).slice(1, -1));
