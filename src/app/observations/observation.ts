import { Status } from '../ui/lists/status-menu';

/** The life of an observation, in order. Its lists, views and menus share this table. */
export const STATUSES: readonly Status[] = [
  { code: 'open', text: 'Open', tone: 'open', next: 'In Progress' },
  { code: 'in progress', aliases: ['in process'], text: 'In Progress', tone: 'progress', next: 'Review' },
  { code: 'review', text: 'Review', tone: 'review', next: 'Close' },
  { code: 'close', aliases: ['closed'], text: 'Closed', tone: 'closed' },
];
