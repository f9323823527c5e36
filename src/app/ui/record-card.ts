import { Component, input, output } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { pencil } from 'ionicons/icons';
import type { Labelled } from './label-card';

addIcons({ pencil });

/** One record in a list: what it says, its status in its colour, and a pencil for whoever may change it. */
@Component({
  selector: 'app-record-card',
  template: `
    <ion-card button (click)="open.emit()">
      <ion-card-content>
        @for (row of rows(); track row.label) {
          <p>
            <span class="caption">{{ row.label }}</span>
            {{ row.value }}
          </p>
        }
        <p>
          <span class="caption">Status</span>
          <span class="pill" [style.--tone]="status().colour">{{ status().text }}</span>
        </p>
      </ion-card-content>
    </ion-card>
    @if (editable()) {
      <ion-button fill="clear" aria-label="Edit" (click)="edit.emit()">
        <ion-icon slot="icon-only" name="pencil" />
      </ion-button>
    }
  `,
  styleUrl: './list-card.css',
  styles: `
    .pill {
      margin-top: 2px;
      white-space: normal;
    }

    ion-button {
      position: absolute;
      top: 0;
      right: 0;
      width: 48px;
      margin: 0;
      --padding-start: 0;
      --padding-end: 0;
    }

    ion-icon {
      font-size: 20px;
    }
  `,
  imports: [IonButton, IonCard, IonCardContent, IonIcon],
})
export class RecordCard {
  readonly rows = input.required<readonly Labelled[]>();
  readonly status = input.required<{ text: string; colour: string }>();
  readonly editable = input(false);
  readonly open = output();
  readonly edit = output();
}
