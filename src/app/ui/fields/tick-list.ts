import { Component, input, model } from '@angular/core';

/** One box of an `app-tick-list`. */
export interface Tick {
  key: string;
  label: string;
}

/** The boxes that have been touched, by their keys and in that order. */
export type Ticks = Readonly<Record<string, boolean>>;

/** Any number of answers to tick, with their heading. */
@Component({
  selector: 'app-tick-list',
  host: { role: 'group', '[attr.aria-label]': 'label() ?? question()' },
  template: `
    @if (label()) {
      <span class="field-label" aria-hidden="true">{{ label() }}</span>
    }
    <div class="boxes">
      @for (tick of ticks(); track $index) {
        <label>
          <input
            type="checkbox"
            [disabled]="locked()"
            [checked]="ticked()[tick.key]"
            (change)="toggle(tick.key)"
          />
          {{ tick.label }}
        </label>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }

    .boxes {
      border: 1px solid var(--app-line);
      border-radius: var(--app-radius);
      background: var(--app-surface);
    }

    label {
      display: flex;
      gap: 14px;
      align-items: center;
      min-height: 48px;
      padding: 10px 14px;
      line-height: 1.4;
      overflow-wrap: anywhere;
    }

    label + label {
      border-top: 1px solid var(--app-line);
    }

    input {
      flex: none;
      width: 24px;
      height: 24px;
      margin: 0;
      accent-color: var(--ion-color-primary);
    }

    /* Browsers make locked boxes too pale to be read in the sun. */
    input:disabled {
      display: grid;
      place-items: center;
      appearance: none;
      border: 2px solid var(--app-field-line);
      border-radius: 4px;
    }

    input:disabled:checked {
      border-color: var(--ion-color-primary);
      color: var(--ion-color-primary);
    }

    input:disabled:checked::before {
      content: '✓';
      font-weight: 700;
    }
  `,
})
export class TickList {
  readonly ticks = input.required<readonly Tick[]>();
  readonly ticked = model.required<Ticks>();
  /** Stands over the boxes. */
  readonly label = input<string>();
  /** Names them for screen readers where it stands elsewhere. */
  readonly question = input<string>();
  readonly locked = input(false);

  protected toggle(key: string): void {
    this.ticked.update((ticked) => ({ ...ticked, [key]: !ticked[key] }));
  }
}
