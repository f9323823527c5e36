import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle, checkmarkCircleOutline } from 'ionicons/icons';
import { ActionPoint } from '../action-points';

addIcons({ checkmarkCircle, checkmarkCircleOutline });

/** Shows whether an action point is done; the empty point of records without points has no mark. */
@Component({
  selector: 'app-point-tick',
  template: `
    @if (point().done !== undefined) {
      <button
        type="button"
        role="checkbox"
        [attr.aria-checked]="point().done"
        [attr.aria-label]="point().text"
        [disabled]="locked()"
        (click)="tapped.emit()"
      >
        <ion-icon
          aria-hidden="true"
          [name]="point().done ? 'checkmark-circle' : 'checkmark-circle-outline'"
        />
      </button>
    }
  `,
  styles: `
    button {
      width: 44px;
      height: 44px;
      color: #ccc;
      font-size: 30px;
      line-height: 0;
    }
    [aria-checked='true'] {
      color: #28c3cb;
    }
  `,
  imports: [IonIcon],
})
export class PointTick {
  readonly point = input.required<ActionPoint>();
  readonly locked = input.required<boolean>();
  readonly tapped = output();
}
