import type { SignedInUser } from '../core/signed-in-user';
import { Clause, ListQuery, clause, listQuery } from '../core/wire/list-query';

/** Asks for all that one of the tables around permits has for the user's plant. */
export const ofPlant = (table: string, user: SignedInUser, ...more: Clause[]) =>
  listQuery({
    sorttype: 'desc',
    whereData: [
      clause(table, 'org_ref_id', user.getORGId(), 'WHERE'),
      clause(table, 'plant_ref_id', user.getPlantId()),
      ...more,
    ],
  });

/** Asks for the permits of the user's plant, the newest first. */
export const permitsOfPlant = (user: SignedInUser, rest: Partial<ListQuery>) =>
  listQuery({
    sorttype: 'desc',
    limit: 50,
    whereData: [
      clause('eptw_permit', 'org_ref_id', user.getORGId()),
      clause('eptw_permit', 'plant_ref_id', user.getPlantId()),
    ],
    ...rest,
  });
