import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { sync } from 'ionicons/icons';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { RestApi } from '../../core/rest-api';
import { Navigation, onReturn } from '../../core/screen/navigation';
import { SignedInUser } from '../../core/signed-in-user';
import { NotificationBell } from '../../ui/notification-bell';
import { PageHeader } from '../../ui/page-header';
import { OwnPart } from '../own-part';
import { Preload } from '../preload';
import { permitsOfPlant } from '../queries';

addIcons({ sync });

/** Raise a permit, or look at those that there are. */
@Component({
  selector: 'app-eptw-categories',
  template: `
    <app-page-header top title="ePTW">
      <ion-button aria-label="Sync" [disabled]="offline.syncing()" (click)="offline.syncData()">
        @if (offline.syncing()) {
          <ion-spinner />
        } @else {
          <ion-icon aria-hidden="true" slot="icon-only" name="sync" />
        }
      </ion-button>
      <app-notification-bell fromEPTW="1" />
    </app-page-header>
    <ion-content>
      <div class="stack">
        @if (part.isInitiator()) {
          <ion-button [color]="colour('/create-eptw')" (click)="choose('/create-eptw')">
            Raise Permit
          </ion-button>
        }
        <ion-button [color]="colour('/eptw')" (click)="choose('/eptw')">View Permit</ion-button>
      </div>
    </ion-content>
  `,
  styles: `
    .stack {
      align-content: center;
      min-height: 100%;
    }

    .stack > ion-button {
      --border-radius: 99px;
    }
  `,
  imports: [IonButton, IonContent, IonIcon, IonSpinner, NotificationBell, PageHeader],
})
export default class EptwCategoriesPage {
  private readonly navigation = inject(Navigation);
  protected readonly offline = inject(OfflineStorage);
  protected readonly part = inject(OwnPart);

  /** The tapped one, which changes its colour before it opens. */
  private readonly chosen = signal('');

  constructor() {
    void this.part.refresh();
    void inject(Preload).keepAll();
    // So that there is something to see without network.
    const first = permitsOfPlant(inject(SignedInUser), { page: 0, limit: 10 });
    inject(RestApi)
      .getEPTWListDetails(first)
      .catch(() => undefined);
    onReturn(() => this.chosen.set(''));
  }

  protected colour(path: string): string {
    return this.chosen() === path ? 'warning' : 'medium';
  }

  protected choose(path: string): void {
    if (this.chosen()) return;
    this.chosen.set(path);
    setTimeout(() => void this.navigation.open(path), 600);
  }
}
