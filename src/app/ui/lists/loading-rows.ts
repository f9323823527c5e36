import { Component, computed, input } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular';
import type { Reading } from '../../core/screen/reading';

/** Shimmering placeholders of a list that is on its way. */
@Component({
  selector: 'app-loading-rows',
  template: `
    @if (failed()) {
      <p class="message" role="status">Could not be loaded. Trying again...</p>
    }
    @for (row of rows(); track row) {
      <div>
        <ion-skeleton-text animated />
        <p>
          <ion-skeleton-text animated style="width: 50%" />
          <ion-skeleton-text animated style="width: 80%" />
          <ion-skeleton-text animated style="width: 60%" />
        </p>
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
      padding: 12px var(--app-gap);
    }

    div {
      display: grid;
      grid-template-columns: 72px 1fr;
      gap: 12px;
      padding: 12px;
      border-radius: var(--app-radius);
      background: var(--app-surface);
    }

    div > ion-skeleton-text {
      height: 72px;
      margin: 0;
    }

    p {
      display: grid;
      align-content: space-around;
      margin: 0;
    }
  `,
  host: { '[attr.aria-busy]': '!failed()' },
  imports: [IonSkeletonText],
})
export class LoadingRows {
  readonly count = input(10);
  /** What they stand for; they say so when it could not be had so far. */
  readonly reading = input<Pick<Reading<unknown>, 'state'>>();
  protected readonly failed = computed(() => this.reading()?.state() === 'missing');
  protected readonly rows = computed(() => Array.from({ length: this.count() }, (_, index) => index));
}
