import { Injectable, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { BehaviorSubject } from 'rxjs';
import { PERSONAL_KEYS, TAG_IS_USER_LOGIN } from './constants';
import { LocalStore } from './local-store';

/** Whether somebody is signed in; decided when the platform is ready, then by whoever publishes here. */
@Injectable({ providedIn: 'root' })
export class AuthenticationService {
  private readonly store = inject(LocalStore);

  readonly authenticationState = new BehaviorSubject(false);

  constructor() {
    void inject(Platform)
      .ready()
      .then(() => this.checkUserLogin());
  }

  /** No screen calls it: they follow `authenticationState`. */
  isAuthenticated(): boolean {
    return this.authenticationState.value;
  }

  checkUserLogin(): void {
    const signedIn = this.store.get(TAG_IS_USER_LOGIN) === '1';
    this.authenticationState.next(signedIn);
    if (signedIn) return;
    const { profile, name, email, mobile, organisation } = PERSONAL_KEYS;
    this.store.set(profile, 'null');
    for (const key of [name, email, mobile, organisation]) this.store.set(key, '');
  }
}
