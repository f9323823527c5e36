import { Component, input, output } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { pencil } from 'ionicons/icons';
import type { Labelled } from './label-card';

addIcons({ pencil });

/** One record in a list: what it says, its status in its colour, and a way to change it for whoever may. */
@Component({
  selector: 'app-record-card',
  template: `
    <ion-card
      button
      [style.border-color]="frame()"
      [class.framed]="frame()"
      [class.cornered]="editable()"
      (click)="open.emit()"
    >
      <ion-card-content>
        @for (row of rows(); track row.label) {
          <p>
            <span class="caption">{{ row.label }}</span>
            {{ row.value }}
          </p>
        }
        @if (status(); as status) {
          <p>
            <span class="caption">{{ statusLabel() }}</span>
            @if (status.text) {
              <span class="pill" [style.--tone]="status.colour">{{ status.text }}</span>
            }
          </p>
        }
        <ng-content />
      </ion-card-content>
    </ion-card>
    @if (editable()) {
      <ion-button fill="clear" aria-label="Edit" (click)="edit.emit()">
        @if (editText()) {
          {{ editText() }}
        } @else {
          <ion-icon aria-hidden="true" slot="icon-only" name="pencil" />
        }
      </ion-button>
    }
  `,
  styleUrl: './list-card.css',
  styles: `
    .framed {
      border-width: 2px;
    }

    /* The first label leaves room for the button, and wraps. */
    .cornered p:first-child .caption {
      margin-inline-end: calc(3em + 4px);
    }

    .pill {
      margin-top: 2px;
      white-space: normal;
    }

    ion-button {
      position: absolute;
      top: 0;
      right: 0;
      min-width: 48px;
      margin: 0;
      font-size: 0.875rem;
      --padding-start: 12px;
      --padding-end: 12px;
    }

    ion-icon {
      font-size: 20px;
    }
  `,
  imports: [IonButton, IonCard, IonCardContent, IonIcon],
})
export class RecordCard {
  readonly rows = input.required<readonly Labelled[]>();
  /** For records that have one. */
  readonly status = input<{ text: string; colour?: string }>();
  readonly statusLabel = input('Status');
  /** A colour that tells kinds of records apart. */
  readonly frame = input<string>();
  readonly editable = input(false);
  /** In place of a pencil. */
  readonly editText = input('');
  readonly open = output();
  readonly edit = output();
}
