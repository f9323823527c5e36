import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { documentAttachOutline } from 'ionicons/icons';
import { RecordCard } from '../../ui/lists/record-card';
import { isDone } from '../flow';
import { type Permit, typeOf } from '../permit';
import { STEPS, statusLook } from '../steps';

addIcons({ documentAttachOutline });

/** One permit in the list, framed in the colour of its type. */
@Component({
  selector: 'app-permit-card',
  template: `
    <app-record-card
      statusLabel="Permit Status"
      editText="Edit"
      [frame]="type().colour"
      [rows]="rows()"
      [status]="status()"
      [editable]="editable()"
      (open)="open.emit()"
      (edit)="edit.emit()"
    >
      <ion-icon
        name="document-attach-outline"
        [class.held]="isTalkHeld()"
        [attr.aria-label]="isTalkHeld() ? 'Tool box talk held' : 'No tool box talk yet'"
      />
    </app-record-card>
  `,
  styles: `
    ion-icon {
      align-self: end;
      margin-top: auto;
      color: var(--app-muted);
      font-size: 22px;
    }

    .held {
      color: #277246;
    }
  `,
  imports: [IonIcon, RecordCard],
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
