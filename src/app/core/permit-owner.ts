import { sameId } from './identifiers';
import type { PermitRow } from './wire/rows/eptw';

export const anothers = 'Somebody else has this permit by now.';

/** A permit belongs to the custodian who has assigned it or, until somebody has, to the one who has edited it. */
export function isAnothers(permit: PermitRow, userId: unknown): boolean {
  const owner = permit.custodian_id || permit.custodian_update_initiator;
  return !!owner && !sameId(owner, userId);
}
