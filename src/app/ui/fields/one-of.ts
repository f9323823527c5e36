import { Component, booleanAttribute, input, model, output } from '@angular/core';
import { firesInput } from '../../core/screen/entries';

/** A few answers to tap on, large enough for gloves. */
@Component({
  selector: 'app-one-of',
  host: { role: 'radiogroup', '[attr.aria-label]': 'label() ?? question()' },
  template: `
    @if (label()) {
      <span class="field-label" aria-hidden="true">{{ label() }}</span>
    }
    <div [class.compact]="compact()">
      @for (answer of answers(); track answer) {
        <button
          type="button"
          role="radio"
          [class]="toned() ? 'tone-' + answer.toLowerCase() : ''"
          [disabled]="locked() || barred().includes(answer)"
          [attr.aria-checked]="answer === value()"
          (click)="choose(answer)"
        >
          {{ answer }}
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }

    div {
      display: grid;
      gap: 12px;
    }

    button {
      min-height: 72px;
      padding: 8px;
      border: 1.5px solid var(--app-field-line);
      border-radius: var(--app-radius);
      background: var(--app-surface);
      font-size: 1.125rem;
      font-weight: 600;
      overflow-wrap: anywhere;
    }

    .compact {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }

    .compact button {
      flex: 1 1 auto;
      min-width: 72px;
      min-height: 48px;
      font-size: 1rem;
    }

    :disabled {
      border-color: var(--app-line);
      background: none;
      color: var(--app-muted);
    }

    /* Not filled: that is how the button looks that ends the form. */
    [aria-checked='true'] {
      border-color: var(--ion-color-primary);
      background: var(--app-chosen);
      color: var(--ion-color-primary-shade);
    }

    [aria-checked='true']::before {
      content: '✓ ' / '';
    }

    [class^='tone-'][aria-checked='true'] {
      border-color: var(--tone);
      background: var(--tone);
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
  /** Stands over the answers. */
  readonly label = input<string>();
  /** Names them for screen readers where it stands elsewhere. */
  readonly question = input<string>();
  /** For short answers: they stand side by side. */
  readonly compact = input(false, { transform: booleanAttribute });
  readonly locked = input(false);
  /** Answers that can't be chosen now. */
  readonly barred = input<readonly string[]>([]);
  /** Asked at each tap; a page that answers false tells the user why. */
  readonly mayChoose = input<(answer: string) => boolean>();
  /** Each answer in the colour of the status or severity that it names. */
  readonly toned = input(false, { transform: booleanAttribute });
  /** Somebody has chosen this one, maybe once more. */
  readonly chose = output<string>();

  private readonly fireInput = firesInput();

  protected choose(answer: string): void {
    if (!(this.mayChoose()?.(answer) ?? true)) return;
    this.value.set(answer);
    this.chose.emit(answer);
    this.fireInput();
  }
}
