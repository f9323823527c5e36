import { Injectable, inject, signal } from '@angular/core';
import { PERSONAL_KEYS, TAG_SEEN_NOTICES } from './constants';
import { LocalStore } from './local-store';
import { RestApi } from './rest-api';
import { SignedInUser } from './signed-in-user';

/** How many notices came since the list was last open, in two characters: "00" to "99". */
@Injectable({ providedIn: 'root' })
export class NotificationBadge {
  private readonly api = inject(RestApi);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);
  private readonly shown = signal(this.store.get(PERSONAL_KEYS.unseenNotices) ?? '00');

  readonly text = this.shown.asReadonly();

  /** Asks the server; without an answer the badge stays as it is. */
  async refresh(): Promise<void> {
    const answer = await this.api.getNodeNCount(this.user.getNotiData()).catch(() => null);
    const row = answer?.data?.[0];
    if (row) this.getCurrentCount(row.count);
  }

  /** The server counts every notice that there ever was. */
  getCurrentCount(serverCount: number | string): void {
    if (this.store.get(TAG_SEEN_NOTICES) === null) this.store.set(TAG_SEEN_NOTICES, '0');
    this.store.set(PERSONAL_KEYS.notices, String(serverCount));
    const fresh = Number(serverCount) - Number(this.store.get(TAG_SEEN_NOTICES));
    this.show(fresh > 0 ? String(Math.min(fresh, 99)).padStart(2, '0') : '00');
  }

  /** The list of notices has been shown. */
  markRead(): void {
    this.store.set(TAG_SEEN_NOTICES, this.store.get(PERSONAL_KEYS.notices) ?? '0');
    this.show('00');
  }

  private show(text: string): void {
    this.store.set(PERSONAL_KEYS.unseenNotices, text);
    this.shown.set(text);
  }
}
