import type { PermitRow } from '../core/wire/rows/eptw';

export type Permit = PermitRow;

export type PermitKind = 'general' | 'hot work' | 'confined space' | 'electrical' | 'at height';

/** What permits of one type need. Whoever wants to know reads it here. */
export interface PermitType {
  id: number;
  kind: PermitKind;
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
  kind: PermitKind,
  name: string,
  short: string,
  colour: string,
  more: Partial<PermitType> = {},
): PermitType => ({
  id,
  kind,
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
  type(1, 'general', 'General Work Permit', '', '#e8cd00'),
  type(2, 'hot work', 'Hot Work Permit', 'HotWork', '#ff4500', { isGasTested: true }),
  type(3, 'confined space', 'Confined Space Permit', 'ConfinedSpace', '#808080', {
    place: 'CSE Location',
    papers: 'numbered',
    isGasTested: true,
    hasRescuePlan: true,
  }),
  type(4, 'electrical', 'Electrical And Loto Permit', 'Electrical&Loto', '#008000', {
    formName: 'Electrical/Loto Permit',
    isElectrical: true,
  }),
  type(5, 'at height', 'Work At Height Permit', 'WorkAtHeight', '#0000ff', {
    papers: 'numbered',
    hasRescuePlan: true,
    notesPressure: true,
  }),
];

const knownType = ({ permit_type }: Permit) => PERMIT_TYPES.find(({ id }) => id === Number(permit_type));

export const isKnownType = (permit: Permit): boolean => !!knownType(permit);

/** What is no known type counts as general work. */
export const typeOf = (permit: Permit): PermitType => knownType(permit) ?? PERMIT_TYPES[0];

/** The status as a number; NaN while the permit is new. */
export const statusNumber = ({ status }: Permit): number => Number(status ?? NaN);

/** "Unit2/ConfinedSpace/NorthYard/7"; general permits have none, nor have those without a running number. */
export function permitNumber(permit: Permit, count: unknown): string {
  const { short } = typeOf(permit);
  if (!short || !Number(count)) return '';
  return `${permit.plantName ?? ''}/${short}/${permit.campus_name ?? ''}/${count}`.replaceAll(' ', '');
}
