import { Injectable, inject, signal } from '@angular/core';
import type { AccessFlags } from './access-flags';
import { PERSONAL_KEYS } from './constants';
import { LocalStore } from './local-store';
import { OfflineStorage } from './outbox/offline-storage';
import { RestApi } from './rest-api';
import { Rows } from './wire/answer';
import { patience } from './wire/exchange';
import { within } from './within';

/** What the signed-in user has access to. */
@Injectable({ providedIn: 'root' })
export class UserAccess {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly store = inject(LocalStore);
  private readonly latest = signal(this.offline.retrieveUserAccessData<Rows<AccessFlags>>()?.data[0] ?? {});

  /** As the server last said, also before this start of the app. */
  readonly flags = this.latest.asReadonly();
  private asking?: Promise<boolean>;

  /**
   * True when the server has answered; else the flags stay as they were. Sign-in, start-up and the tab bars ask
   * within moments of one another: a call joins the one under way. An answer that got lost holds up no later call.
   */
  refresh(): Promise<boolean> {
    if (!this.asking) {
      this.asking = this.ask();
      void within(patience.needed, this.asking).then(() => (this.asking = undefined));
    }
    return this.asking;
  }

  private async ask(): Promise<boolean> {
    const answer = await this.api.getNodeUserAccess({}).catch(() => null);
    const flags = answer?.data?.[0];
    if (!flags) return false;
    this.offline.saveUserAccessData(answer);
    this.store.set(PERSONAL_KEYS.organisation, flags.org_name ?? '');
    this.latest.set(flags);
    return true;
  }
}
