import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { Navigation, routeRecord } from '../core/screen/navigation';
import type { CorrectiveAction } from '../core/wire/rows/incidents';
import { LabelCard } from '../ui/lists/label-card';
import { PageHeader } from '../ui/page-header';
import { files } from './report-rows';

/** How far a corrective action has come. */
@Component({
  selector: 'app-ir-corrective-details',
  template: `
    <app-page-header title="Details" (back)="navigation.back()" />
    <ion-content>
      <div class="stack">
        @for (card of cards; track card.heading) {
          <app-label-card [heading]="card.heading" [rows]="card.rows" />
        }
      </div>
    </ion-content>
  `,
  imports: [IonContent, LabelCard, PageHeader],
})
export default class IrCorrectiveDetailsPage {
  protected readonly navigation = inject(Navigation);
  private readonly action = routeRecord<CorrectiveAction>('details') ?? {};

  protected readonly cards = [
    {
      heading: 'In-Progress',
      from: 2,
      rows: [
        { label: 'Comment: ', value: this.action.progress_comment },
        files('Images: ', this.action.progress_images),
      ],
    },
    {
      heading: 'Close',
      from: 3,
      rows: [
        { label: 'Comment: ', value: this.action.close_comment },
        files('Images:', this.action.close_images),
      ],
    },
  ].filter(({ from }) => [from, 3].includes(Number(this.action.status)));
}
