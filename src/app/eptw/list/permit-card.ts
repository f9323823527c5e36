import { Component, computed, input, output } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { documentAttachOutline } from 'ionicons/icons';
import { STEPS, isDone } from '../flow';
import { type Permit, statusLook, typeOf } from '../permit';

addIcons({ documentAttachOutline });

/** One permit in the list, framed in the colour of its type. */
@Component({
  selector: 'app-permit-card',
  template: `
    <ion-card button [style.border-color]="type().colour" (click)="open.emit()">
      <ion-card-content>
        @for (row of rows(); track row.label) {
          <p>
            <span class="caption">{{ row.label }}</span>
            {{ row.value }}
          </p>
        }
        <p>
          <span class="caption">Permit Status</span>
          @if (status().text) {
            <span class="pill" [style.--tone]="status().colour">{{ status().text }}</span>
          }
        </p>
        <ion-icon
          name="document-attach-outline"
          [class.held]="isTalkHeld()"
          [attr.aria-label]="isTalkHeld() ? 'Tool box talk held' : 'No tool box talk yet'"
        />
      </ion-card-content>
    </ion-card>
    @if (editable()) {
      <ion-button fill="clear" (click)="edit.emit()">Edit</ion-button>
    }
  `,
  styleUrl: '../../ui/list-card.css',
  styles: `
    ion-card {
      border-width: 2px;
    }

    .pill {
      margin-top: 2px;
      white-space: normal;
    }

    ion-icon {
      align-self: end;
      margin-top: auto;
      color: var(--app-muted);
      font-size: 22px;
    }

    .held {
      color: #277246;
    }

    ion-button {
      position: absolute;
      top: 0;
      right: 0;
      margin: 0;
      --padding-start: 12px;
      --padding-end: 12px;
    }
  `,
  imports: [IonButton, IonCard, IonCardContent, IonIcon],
})
export class PermitCard {
  readonly permit = input.required<Permit>();
  readonly editable = input(false);
  readonly open = output();
  readonly edit = output();

  protected readonly type = computed(() => typeOf(this.permit()));
  protected readonly status = computed(() => statusLook(this.permit()));
  protected readonly isTalkHeld = computed(() => isDone(this.permit(), STEPS.talk));
  protected readonly rows = computed(() => {
    const { field_initiator_name, agency_name, date_time } = this.permit();
    return [
      { label: 'Permit Type', value: this.type().name },
      { label: 'Initiated By', value: field_initiator_name },
      { label: 'Agency', value: agency_name },
      { label: 'Raised On', value: date_time },
    ];
  });
}
