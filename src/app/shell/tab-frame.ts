import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { IonIcon, IonLabel, IonTabBar, IonTabButton, IonTabs } from '@ionic/angular';
import { Feature, isOffered } from '../core/access-flags';
import { TAG_OBSERVATION_TYPE } from '../core/constants';
import { LocalStore } from '../core/local-store';
import { onRetry } from '../core/screen/reading';
import { SignedInUser } from '../core/signed-in-user';
import { UserAccess } from '../core/user-access';
import { backClosesApp } from '../device/back-button';
import { AutomaticMoves, FirstScreen, firstScreen } from './first-screen';

export interface Tab {
  /** The child route that it opens. */
  path: string;
  label: string;
  icon: string;
  features?: Feature[];
}

/** The frame around a signed-in person's screens, with one button for each feature that is on. */
@Component({
  selector: 'app-tab-frame',
  template: `
    <ion-tabs (ionTabsDidChange)="selected.set($event.tab)">
      <ion-tab-bar slot="bottom">
        @for (tab of offered(); track tab.path) {
          <!-- Without an address a keyboard passes it by. -->
          <ion-tab-button [tab]="tab.path" [href]="tab.path" [selected]="tab.path === selected()">
            <ion-icon [icon]="tab.icon" aria-hidden="true" />
            <ion-label>{{ tab.label }}</ion-label>
          </ion-tab-button>
        }
      </ion-tab-bar>
    </ion-tabs>
  `,
  styleUrl: './tab-frame.css',
  imports: [IonIcon, IonLabel, IonTabBar, IonTabButton, IonTabs],
})
export class TabFrame implements OnInit {
  private readonly access = inject(UserAccess);
  private readonly moves = inject(AutomaticMoves);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);

  readonly tabs = input.required<Tab[]>();
  /** What the bar opens once the server has said what is on. */
  readonly screens = input.required<FirstScreen[]>();

  protected readonly selected = signal('');
  protected readonly offered = computed(() =>
    this.tabs().filter(({ features }) => isOffered(features, this.access.flags())),
  );

  private isKnown = false;

  constructor() {
    backClosesApp();
    // Who has just signed in has nothing but their profile until the server answers; others have their tabs of
    // the last time.
    onRetry(() => {
      if (!this.isKnown && this.offered().length === 1) void this.openFirst();
    });
  }

  ngOnInit(): void {
    void this.openFirst();
  }

  private async openFirst(): Promise<void> {
    // An earlier answer may come after a later one.
    if (!(await this.access.refresh()) || this.isKnown) return;
    this.isKnown = true;
    const { url, generation } = firstScreen(this.screens(), this.access.flags());
    if (generation) this.store.set(TAG_OBSERVATION_TYPE, generation);
    this.user.onlyEPTW.set(url === '/users/tabs/eptw');
    // Start-up and "Continue" go by other tables.
    await this.moves.moveOn(url, { toStay: true });
  }
}
