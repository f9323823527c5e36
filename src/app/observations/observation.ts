import type { Id } from '../core/identifiers';
import type { SignedInUser } from '../core/signed-in-user';
import { Status } from '../ui/lists/status-menu';

/** The life of an observation, in order. Its lists, views and menus share this table. */
export const STATUSES: readonly Status[] = [
  { code: 'open', text: 'Open', tone: 'open', next: 'In Progress' },
  { code: 'in progress', aliases: ['in process'], text: 'In Progress', tone: 'progress', next: 'Review' },
  { code: 'review', text: 'Review', tone: 'review', next: 'Close' },
  { code: 'close', aliases: ['closed'], text: 'Closed', tone: 'closed' },
];

/** Asks for the details of one. */
export const detailsQuery = (incId: Id | undefined, user: SignedInUser) => ({
  incId,
  orgRefID: user.getORGId(),
  plantRefID: user.getPlantId(),
  usertype: user.getUserType(),
});

/** Said where a page stood open while others went on with it. */
export const outdated = 'Somebody has changed this observation meanwhile. Please open it again.';
