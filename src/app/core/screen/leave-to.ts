import { inject } from '@angular/core';
import { SignedInUser } from '../signed-in-user';
import { ChangeTopic, reloadSignal } from './data-changed';
import { Navigation } from './navigation';

/** Where a screen leads back to. */
export interface WayBack {
  /** Only for the role "user" when true, only for the others when false. */
  user?: boolean;
  /** Only for a screen that was opened from there. */
  origin?: string;
  route: string;
  params?: Record<string, string>;
  /** What the list there reloads on. */
  topic?: ChangeTopic;
}

/** Back to the notice that led to a record. */
export const toNotices: WayBack = { origin: 'noti', route: '/notifications', params: { fromEPTW: '0' } };

/** Back to a tab that both tab bars have. */
export function tabOf(path: string, topic?: ChangeTopic): WayBack[] {
  return [
    { user: true, route: `/users/tabs/${path}`, topic },
    { route: `/admin/tabs/${path}`, topic },
  ];
}

/**
 * Gives a page its way back: the first row that fits the user and the origin. When the record has changed,
 * which "dataUpdateStatus" tells unless the page knows better, the list there reloads. To be called while the
 * page is created.
 */
export function leaveTo(ways: readonly WayBack[]): (origin?: string | null, changed?: boolean) => void {
  const navigation = inject(Navigation);
  const isUser = inject(SignedInUser).isUser();
  const status = reloadSignal('dataUpdateStatus');
  const open = ways
    .filter(({ user }) => user === undefined || user === isUser)
    .map((way) => ({ ...way, list: way.topic && reloadSignal(way.topic) }));

  return (origin, changed = status.pending) => {
    const way = open.find((row) => row.origin === undefined || row.origin === origin);
    if (!way) return;
    if (changed && way.list) {
      status.settle();
      way.list.raise();
    }
    navigation.leaveFor(way.route, way.params);
  };
}
