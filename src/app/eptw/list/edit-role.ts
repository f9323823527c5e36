import { sameId } from '../../core/identifiers';
import { type Permit, statusNumber } from '../permit';

/** As whom somebody may edit a permit; nothing when they may not. */
export function editRole(
  permit: Permit,
  userId: string,
  isCustodian: boolean,
): 'initiator' | 'custodian' | undefined {
  // What hasn't been sent yet can't be asked for again.
  if (!permit.id) return undefined;
  const { initiator_id, custodian_id, custodian_update_initiator: editor } = permit;
  const isNew = Number.isNaN(statusNumber(permit));
  const isOwn = sameId(initiator_id, userId);
  const may =
    (isOwn && isNew) ||
    (sameId(custodian_id, userId) && statusNumber(permit) !== 0) ||
    sameId(editor, userId) ||
    // Any custodian may be the first.
    (isCustodian && isNew && !custodian_id && !editor);
  if (!may) return undefined;
  return isOwn ? 'initiator' : 'custodian';
}
