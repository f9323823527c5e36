import { Component, input } from '@angular/core';
import { IonRefresher, IonRefresherContent } from '@ionic/angular';

/** Pull to refresh: the first child of a page's `ion-content`. The spinner stays until the work has ended. */
@Component({
  selector: 'app-pull-to-refresh',
  template: `
    <ion-refresher slot="fixed" (ionRefresh)="run($event.target)">
      <ion-refresher-content pullingText="Pull to refresh" [refreshingText]="text()" />
    </ion-refresher>
  `,
  host: { slot: 'fixed' },
  styles: ':host { display: contents }',
  imports: [IonRefresher, IonRefresherContent],
})
export class PullToRefresh {
  readonly refresh = input.required<() => unknown>();
  /** Said while the work runs. */
  readonly text = input('Updating List...');

  protected async run(refresher: { complete(): Promise<void> }): Promise<void> {
    try {
      await this.refresh()();
    } finally {
      await refresher.complete();
    }
  }
}
