import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';

/** A field whose value is chosen from a list that the page opens at its `click`. */
@Component({
  selector: 'app-list-button',
  template: `
    <button type="button" class="field-box" aria-haspopup="dialog" [class.empty]="!chosen()">
      <ion-icon aria-hidden="true" [name]="icon()" />{{ chosen()?.name ?? hint() }}
      <img src="assets/imgs/a_down.png" alt="" />
    </button>
  `,
  styleUrl: '../../ui/fields/icon-box.css',
  styles: `
    img {
      flex: none;
      width: 20px;
      margin-inline-start: auto;
    }
  `,
  imports: [IonIcon],
})
export class ListButton {
  readonly icon = input.required<string>();
  readonly chosen = input.required<{ name: string } | undefined>();
  /** What it says while nothing is chosen. */
  readonly hint = input.required<string>();
}
