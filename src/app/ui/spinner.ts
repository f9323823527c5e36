import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronBack, chevronForward } from 'ionicons/icons';

addIcons({ chevronBack, chevronForward });

/** A value between two arrows that turn it. */
@Component({
  selector: 'app-spinner',
  host: { role: 'group', '[attr.aria-label]': 'name()' },
  template: `
    <button type="button" aria-label="Earlier" [disabled]="first()" (click)="turned.emit(-1)">
      <ion-icon name="chevron-back" />
    </button>
    <output>{{ text() }}</output>
    <button type="button" aria-label="Later" [disabled]="last()" (click)="turned.emit(1)">
      <ion-icon name="chevron-forward" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      border: 1px solid var(--app-field-line);
      border-radius: var(--app-radius);
      background: var(--app-surface);
      font-size: 1.125rem;
      font-weight: 650;
    }

    button {
      display: grid;
      flex: 1;
      place-items: center;
      height: 56px;
      color: var(--ion-color-primary);
      font-size: 1.25rem;
    }

    :disabled {
      color: var(--app-line);
    }
  `,
  imports: [IonIcon],
})
export class Spinner {
  readonly name = input.required<string>();
  readonly text = input.required<string>();
  /** There is nothing before it, or nothing after it. */
  readonly first = input(false);
  readonly last = input(false);
  readonly turned = output<1 | -1>();
}
