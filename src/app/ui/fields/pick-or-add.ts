import { Component, inject, input, output } from '@angular/core';
import { IonInput } from '@ionic/angular';
import { Overlays } from '../../core/screen/overlays';
import { onRetry } from '../../core/screen/reading';
import { Choice } from './choice';
import { PickField } from './pick-field';
import { TextBox } from './text-box';

/** A pick field whose list ends with "Others", which opens a text box. */
@Component({
  selector: 'app-pick-or-add',
  template: `
    @let picked = choice();
    <app-pick-field
      [items]="picked.entries()"
      [idField]="picked.options.idField"
      [textField]="picked.options.textField"
      [value]="picked.id()"
      [emptyText]="emptyText()"
      [locked]="locked()"
      [loading]="picked.loading() && !picked.rows()"
      [canOpen]="canOpen"
      (picked)="picked.chosen.set($event); chose.emit($event)"
    />
    @if (!locked() && picked.trouble()) {
      <p class="caption" role="alert">{{ picked.trouble() }}</p>
    }
    @if (picked.isOthers()) {
      @if (lines() > 1) {
        <app-text-box
          [rows]="lines()"
          [label]="label()"
          [hint]="hint()"
          [readonly]="locked()"
          [(text)]="picked.text"
        />
      } @else {
        <ion-input
          labelPlacement="stacked"
          [label]="label()"
          [placeholder]="hint()"
          [attr.aria-label]="label() ? null : hint()"
          [disabled]="locked()"
          [value]="picked.text()"
          (ionInput)="picked.text.set($event.detail.value ?? '')"
        />
      }
    }
  `,
  styles: ':host { display: grid; gap: 12px }',
  imports: [IonInput, PickField, TextBox],
})
export class PickOrAdd<Row extends object> {
  readonly choice = input.required<Choice<Row>>();
  /** What the field says while nothing is chosen. */
  readonly emptyText = input.required<string>();
  /** Over the text box. */
  readonly label = input<string>();
  /** In the text box. */
  readonly hint = input('');
  /** Lines of the text box. */
  readonly lines = input(1);
  readonly locked = input(false);
  /** Somebody has chosen this one, maybe once more. */
  readonly chose = output<Row>();

  private readonly overlays = inject(Overlays);

  protected readonly canOpen = () => {
    const first = this.choice().first();
    if (first) this.overlays.toastMsg(first);
    return first ? false : this.choice().canOpen();
  };

  constructor() {
    onRetry(() => this.choice().retry());
  }
}
