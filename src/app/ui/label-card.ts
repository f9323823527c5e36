import { Component, computed, input } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle } from '@ionic/angular';

/** One line of a `LabelCard`. */
export interface Labelled {
  /** With its colon: "Name : ". */
  label: string;
  value: unknown;
  /** Where it is given, the line shows only while it holds something. */
  when?: unknown;
  /** Stands in place of an empty text. */
  empty?: string;
  /** The value is HTML; what could run code is taken out of it. */
  html?: boolean;
}

/** A card of a detail view: heading, time, labelled values, and what stands between its tags. */
@Component({
  selector: 'app-label-card',
  template: `
    <ion-card>
      <ion-card-header>
        <ion-card-title role="heading" aria-level="2">{{ heading() }}</ion-card-title>
        <span class="caption time">{{ time() }}</span>
      </ion-card-header>
      <ion-card-content>
        @for (row of lines(); track row.label) {
          <p>
            <span class="caption">{{ row.label }}</span>
            @if (row.html) {
              <span [innerHTML]="row.value"></span>
            } @else {
              <span class="value">{{ row.value === '' ? row.empty : row.value }}</span>
            }
          </p>
        }
        <ng-content />
      </ion-card-content>
    </ion-card>
  `,
  styles: `
    ion-card-header {
      flex-flow: row wrap;
      justify-content: space-between;
      gap: 2px 12px;
    }
    .time {
      white-space: nowrap;
    }
    p {
      margin: 0 0 6px;
      overflow-wrap: anywhere;
    }
    .value {
      white-space: pre-line;
    }
  `,
  imports: [IonCard, IonCardContent, IonCardHeader, IonCardTitle],
})
export class LabelCard {
  readonly heading = input.required<string>();
  /** Stands at the end of the heading. */
  readonly time = input<string | null>();
  readonly rows = input<readonly Labelled[]>([]);

  protected readonly lines = computed(() => this.rows().filter((row) => !('when' in row) || row.when));
}
