import { inject } from '@angular/core';
import type { Id } from './identifiers';
import { RestApi } from './rest-api';
import { SignedInUser } from './signed-in-user';
import { rowsOf } from './wire/answer';
import { clause, listQuery } from './wire/list-query';
import type { Named, Organisation } from './wire/rows/shared';

/** The organisation that a form or a dashboard belongs to, as the only row. */
export function organisation(api: RestApi, id: Id): Promise<Organisation[]> {
  const whereData = [clause('organization', 'id', id)];
  return api.nodeGetOrgList(listQuery({ sortby: '', whereData })).then(rowsOf);
}

/**
 * Asks for the plants that the signed-in person may choose from: all of the organisation for its own
 * administrator, the one that they work in for everybody else. To be called while a page is created.
 */
export function sites(): () => Promise<Named[]> {
  const api = inject(RestApi);
  const user = inject(SignedInUser);
  return async () => {
    const whereData = [clause('plant', 'organization_ref_id', user.getORGId())];
    if (!user.isORGAdmin()) whereData.push(clause('plant', 'id', user.getPlantId()));
    return rowsOf(await api.nodeGetPlantByOrgId(listQuery({ whereData })));
  };
}
