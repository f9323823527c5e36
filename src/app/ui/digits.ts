import { Directive, ElementRef, booleanAttribute, inject, input } from '@angular/core';

/**
 * Lets nothing but digits into an `ion-input`. It filters the value, since Android's keyboards don't report
 * their keys.
 */
@Directive({ selector: 'ion-input[appDigits]', host: { '(paste)': 'paste($event)' } })
export class Digits {
  readonly appDigits = input(true, { transform: booleanAttribute });

  constructor() {
    // Ahead of Ionic's own listener, which hands the value on.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener(
      'input',
      ({ target }) => this.filter(target as HTMLInputElement),
      { capture: true },
    );
  }

  private filter(field: HTMLInputElement): void {
    if (!this.appDigits() || !/\D/.test(field.value)) return;
    const caret = digitsOf(field.value.slice(0, field.selectionStart ?? undefined)).length;
    field.value = digitsOf(field.value);
    field.setSelectionRange(caret, caret);
  }

  /**
   * The browser would cut "98765 43210" to the field's length with the blank in it. Too many digits stay: the
   * form's check says so, while a number cut short could be somebody else's.
   */
  protected paste(event: ClipboardEvent): void {
    if (!this.appDigits()) return;
    event.preventDefault();
    const field = event.target as HTMLInputElement;
    const digits = digitsOf(event.clipboardData?.getData('text') ?? '');
    field.setRangeText(digits, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end');
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}

const digitsOf = (text: string) => text.replace(/\D/g, '');
