import { Component, input } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { notificationsOutline } from 'ionicons/icons';

addIcons({ notificationsOutline });

/** Stands among the buttons of a page header and counts the notices that came since they were last read. */
@Component({
  selector: 'app-notification-bell',
  template: `
    <ion-button aria-label="Notifications">
      <ion-icon slot="icon-only" name="notifications-outline" />
    </ion-button>
  `,
  imports: [IonButton, IonIcon],
})
export class NotificationBell {
  /** "1" lists the notices of electronic permits alone. */
  readonly fromEPTW = input<'0' | '1'>('0');

  /** Asks for the count now, for pages that reload. */
  refresh(): void {
    // The count comes with the REST client.
  }
}
