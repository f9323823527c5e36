import { Component, booleanAttribute, input, model } from '@angular/core';
import { IonTextarea } from '@ionic/angular';

/** A labelled text of several lines that grows as it is written. */
@Component({
  selector: 'app-text-box',
  template: `
    <ion-textarea
      labelPlacement="stacked"
      autoGrow
      [label]="label()"
      [attr.aria-label]="label() ? null : hint()"
      [rows]="rows()"
      [placeholder]="hint()"
      [disabled]="readonly()"
      [value]="text()"
      (ionInput)="text.set($event.detail.value ?? '')"
    />
  `,
  imports: [IonTextarea],
})
export class TextBox {
  readonly text = model.required<string>();
  readonly label = input<string>();
  readonly rows = input(5);
  readonly hint = input('Enter detail description of issue');
  readonly readonly = input(false, { transform: booleanAttribute });
}
