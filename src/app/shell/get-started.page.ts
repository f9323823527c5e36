import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowForward } from 'ionicons/icons';
import { AuthenticationService } from '../core/authentication';
import { TAG_OBSERVATION_TYPE } from '../core/constants';
import { LocalStore } from '../core/local-store';
import { SignedInUser } from '../core/signed-in-user';
import { UserAccess } from '../core/user-access';
import { patience } from '../core/wire/exchange';
import { within } from '../core/within';
import { AutomaticMoves, adminScreensAfterSignIn, firstScreen, userScreens } from './first-screen';

addIcons({ arrowForward });

@Component({
  selector: 'app-get-started',
  templateUrl: './get-started.page.html',
  styleUrl: './welcome.css',
  imports: [IonButton, IonContent, IonIcon, IonSpinner],
})
export default class GetStartedPage {
  private readonly access = inject(UserAccess);
  private readonly authentication = inject(AuthenticationService);
  private readonly moves = inject(AutomaticMoves);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);

  protected readonly accessLoaded = signal(false);

  constructor() {
    void this.loadUserAccess();
  }

  private async loadUserAccess(): Promise<void> {
    // What the server doesn't say in time, the tab bars ask for again.
    await within(patience.needed, this.access.refresh());
    const { generation } = firstScreen(adminScreensAfterSignIn, this.access.flags());
    if (generation) this.store.set(TAG_OBSERVATION_TYPE, generation);
    this.accessLoaded.set(true);
  }

  protected loadHomePage(): void {
    this.authentication.authenticationState.next(true);
    const screens = this.user.isUser() ? userScreens : adminScreensAfterSignIn;
    void this.moves.open(firstScreen(screens, this.access.flags()).url);
  }
}
