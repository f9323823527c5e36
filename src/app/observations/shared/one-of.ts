import { Component, input, model } from '@angular/core';

/** A few answers to tap on, large enough for gloves. */
@Component({
  selector: 'app-one-of',
  host: { role: 'radiogroup' },
  template: `
    @for (answer of answers(); track answer) {
      <button
        type="button"
        role="radio"
        [class]="'tone-' + answer.toLowerCase()"
        [attr.aria-checked]="answer === value()"
        (click)="value.set(answer)"
      >
        {{ answer }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 12px;
    }

    button {
      min-height: 72px;
      border: 1.5px solid var(--app-field-line);
      border-radius: var(--app-radius);
      background: var(--app-surface);
      font-size: 1.125rem;
      font-weight: 600;
    }

    [aria-checked='true'] {
      border-color: var(--tone, var(--ion-color-primary));
      background: var(--tone, var(--ion-color-primary));
      color: #fff;
    }

    /* White is lost on the light tones. */
    .tone-medium[aria-checked='true'],
    .tone-low[aria-checked='true'] {
      color: var(--app-text);
    }
  `,
})
export class OneOf {
  readonly answers = input.required<readonly string[]>();
  readonly value = model.required<string>();
}
