import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { arrowForward } from 'ionicons/icons';
import { AuthenticationService } from '../core/authentication';
import { Navigation } from '../core/screen/navigation';
import { backClosesApp } from '../device/back-button';

addIcons({ arrowForward });

@Component({
  selector: 'app-landing',
  templateUrl: './landing.page.html',
  styleUrl: './welcome.css',
  imports: [IonButton, IonContent, IonIcon, IonSpinner],
})
export default class LandingPage {
  protected readonly navigation = inject(Navigation);
  /** The app is on its way to the first screen: whoever is signed in is not asked to do so again. */
  protected readonly signedIn = toSignal(inject(AuthenticationService).authenticationState);

  constructor() {
    backClosesApp();
  }
}
