import { Injectable, inject } from '@angular/core';
import { TAG_USER_DETAILS } from './constants';
import { LocalStore } from './local-store';
import { OfflineStorage } from './outbox/offline-storage';
import { RestApi } from './rest-api';
import { SignedInUser } from './signed-in-user';

/** The signed-in user's own row, kept for work without network. */
@Injectable({ providedIn: 'root' })
export class UserProfile {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);

  /** Without an answer all stays as it was. */
  async refresh(): Promise<void> {
    const answer = await this.api.loadUserDetails({ user_id: this.user.userId }).catch(() => null);
    const details = answer?.data?.[0];
    if (!details) return;
    this.store.setJson(TAG_USER_DETAILS, details);
    this.offline.saveUserProfileDetails(details);
  }
}
