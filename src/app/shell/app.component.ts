import { Component, effect, inject } from '@angular/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { Platform } from '@ionic/angular/platform';
import { combineLatest } from 'rxjs';
import { AuthenticationService } from '../core/authentication';
import { ConnectionService } from '../core/connection';
import { TAG_FIRST_LIST, TAG_OPEN_SECTION, TAG_PLAYER_ID } from '../core/constants';
import { LocalStore } from '../core/local-store';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { shieldFromSecondTaps } from '../core/screen/tap-shield';
import { SignedInUser } from '../core/signed-in-user';
import { UserAccess } from '../core/user-access';
import { UserProfile } from '../core/user-profile';
import { setupPush } from '../device/push';
import { styleStatusBar } from '../device/status-bar';
import { AutomaticMoves, adminScreens, firstScreen, userScreens } from './first-screen';
import { PageTitle } from './page-title';

/** Starts the app: the device's surroundings, the first screen, and the sending of what was saved offline. */
@Component({
  selector: 'app-root',
  template: '<ion-app><ion-router-outlet /><app-page-title /></ion-app>',
  imports: [IonApp, IonRouterOutlet, PageTitle],
})
export class AppComponent {
  private readonly access = inject(UserAccess);
  private readonly api = inject(RestApi);
  private readonly authentication = inject(AuthenticationService);
  private readonly connection = inject(ConnectionService);
  private readonly moves = inject(AutomaticMoves);
  private readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);
  private readonly profile = inject(UserProfile);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);

  constructor() {
    const { authenticationState } = this.authentication;
    this.store.set(TAG_OPEN_SECTION, '0');
    shieldFromSecondTaps();
    void inject(Platform)
      .ready()
      .then(() => {
        void SplashScreen.hide();
        void styleStatusBar();
      });
    authenticationState.subscribe((signedIn) => {
      this.store.set(TAG_FIRST_LIST, signedIn ? '1' : '0');
      if (signedIn) this.welcome();
      else void this.moves.moveOn('/landing');
    });
    effect(() => {
      // Users stay where they are: their forms would be lost.
      const message = 'Your session has ended. Please log out and sign in again.';
      if (this.api.sessionEnded()) void this.overlays.ask({ message, yes: 'OK' });
    });
    combineLatest([authenticationState, this.connection.connectionState]).subscribe(([signedIn, online]) => {
      if (signedIn && online) void this.offline.clearLocallySavedData();
    });
  }

  /** Gives the server a moment to say what is on by now; what it said last time serves as well. */
  private welcome(): void {
    if (this.connection.isConnectionAvailable()) {
      void this.access.refresh();
      void this.profile.refresh();
    }
    this.registerPlayer();
    void setupPush((playerId) => {
      this.store.set(TAG_PLAYER_ID, playerId);
      this.registerPlayer();
    });
    const screens = this.user.isUser() ? userScreens : adminScreens;
    setTimeout(() => void this.moves.moveOn(firstScreen(screens, this.access.flags()).url), 1500);
  }

  private registerPlayer(): void {
    const player_id = this.store.get(TAG_PLAYER_ID);
    if (player_id) this.api.nodeStorePlayerID({ user_id: this.user.userId, player_id }).catch(() => null);
  }
}
