import { Component, input } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular';

/** Shimmering placeholders of a list that is on its way. */
@Component({
  selector: 'app-loading-rows',
  template: `
    @for (row of [].constructor(count()); track $index) {
      <div class="row"><ion-skeleton-text animated /></div>
    }
  `,
  imports: [IonSkeletonText],
})
export class LoadingRows {
  readonly count = input(10);
}
