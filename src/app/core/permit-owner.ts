import { type Id, sameId } from './identifiers';
import type { PermitRow } from './wire/rows/eptw';

export const takenUp = 'Somebody else has this permit by now.';

/** The one who has assigned a permit or, until somebody has, who has edited it. It belongs to them. */
export const custodianOf = ({ custodian_id, custodian_update_initiator }: PermitRow): Id | undefined =>
  // Some of them are 0 where there is nobody.
  [custodian_id, custodian_update_initiator].find((id) => Number(id)) ?? undefined;

export function belongsToAnother(permit: PermitRow, userId: unknown): boolean {
  const custodian = custodianOf(permit);
  return !!custodian && !sameId(custodian, userId);
}
