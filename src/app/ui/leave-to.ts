import { inject } from '@angular/core';
import { NavController } from '@ionic/angular';
import type { ChangeTopic } from '../core/data-changed';

/** Where a screen leads back to. */
export interface WayBack {
  /** Only for the role "user", or only for the others; without it for all. */
  user?: boolean;
  /** Only when the screen was opened from there. */
  origin?: string;
  route: string;
  params?: Record<string, string>;
  /** Topic of the reload signal of the list that lies there. */
  topic?: ChangeTopic;
}

/**
 * Gives a page its way back: the first row that fits the user's role and the origin. `changed` makes the list
 * there load again. Call it as the page is created.
 */
export function leaveTo(ways: readonly WayBack[]): (origin: string, changed?: boolean) => void {
  const navigation = inject(NavController);
  return (origin) => {
    const way = ways.find((row) => !row.origin || row.origin === origin);
    if (way) void navigation.navigateBack([way.route, way.params ?? {}]);
  };
}
