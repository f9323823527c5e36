import { Component, DestroyRef, ElementRef, computed, inject, input } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { notificationsOutline } from 'ionicons/icons';
import { NotificationBadge } from '../core/notification-badge';
import { Navigation } from '../core/screen/navigation';

addIcons({ notificationsOutline });

/** Stands among the buttons of a page header and counts the notices that came since they were last read. */
@Component({
  selector: 'app-notification-bell',
  template: `
    <ion-button
      [attr.aria-label]="'Notifications' + (fresh() ? ': ' + fresh() + ' new' : '')"
      (click)="openNotiFication()"
    >
      <ion-icon aria-hidden="true" slot="icon-only" name="notifications-outline" />
    </ion-button>
    @if (fresh()) {
      <span aria-hidden="true">{{ badge.text() }}</span>
    }
  `,
  styles: `
    :host {
      position: relative;
    }

    span {
      position: absolute;
      top: 2px;
      right: 0;
      min-width: 22px;
      padding: 2px 4px;
      border-radius: 11px;
      background: var(--ion-color-primary);
      color: #fff;
      font-size: 0.75rem;
      font-weight: 700;
      line-height: 18px;
      text-align: center;
      pointer-events: none;
    }
  `,
  imports: [IonButton, IonIcon],
})
export class NotificationBell {
  private readonly navigation = inject(Navigation);
  protected readonly badge = inject(NotificationBadge);

  /** "1" lists the notices of electronic permits alone. */
  readonly fromEPTW = input<'0' | '1'>('0');

  protected readonly fresh = computed(() => Number(this.badge.text()));

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const timer = setInterval(() => {
      // Ionic keeps pages alive, hidden, below the visible one.
      if (!host.closest('.ion-page-hidden')) this.refresh();
    }, 90_000);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
    this.refresh();
  }

  /** Asks for the count now, for pages that reload. */
  refresh(): void {
    void this.badge.refresh();
  }

  protected openNotiFication(): void {
    void this.navigation.open('/notifications', { fromEPTW: this.fromEPTW() });
  }
}
