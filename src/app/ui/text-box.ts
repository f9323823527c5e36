/*
 * Wraps a textarea in its label and writes each input event back to the two-way `text`, so a
 * parent bound to it follows every keystroke.
 */
import { Component, booleanAttribute, input, model } from '@angular/core';

/** A labelled text of several lines that grows as it is written. */
@Component({
  selector: 'app-text-box',
  template: `<label>
    {{ label() }}
    <textarea
      #box
      [rows]="rows()"
      [placeholder]="placeholder()"
      [readOnly]="readonly()"
      [value]="text()"
      (input)="text.set(box.value)"
    ></textarea>
  </label>`,
})
export class TextBox {
  readonly text = model.required<string>();
  readonly label = input('');
  readonly rows = input(5);
  readonly placeholder = input('Enter detail description of issue');
  /**
   * The bare attribute counts as true, 'false' as false.
   */
  readonly readonly = input(false, { transform: booleanAttribute });
}
