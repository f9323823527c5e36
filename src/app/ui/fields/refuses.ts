import { Directive, ElementRef, booleanAttribute, inject, input, output } from '@angular/core';

/**
 * Keeps characters out of an `ion-input`. It filters the value, since Android's keyboards don't report their
 * keys.
 */
@Directive({ selector: 'ion-input[appRefuses]', host: { '(paste)': 'paste($event)' } })
export class Refuses {
  /** Matches each of them (`g`), or gives a text without them; absent where all may be typed. */
  readonly appRefuses = input.required<RegExp | ((text: string) => string) | undefined>();
  /** A pasted text that holds any of them is not taken at all: without them it would say something else. */
  readonly strict = input(false, { transform: booleanAttribute });
  /** Something was kept out. */
  readonly refused = output();

  constructor() {
    // Ahead of Ionic's own listener, which hands the value on.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener(
      'input',
      ({ target }) => this.filter(target as HTMLInputElement),
      { capture: true },
    );
  }

  private filter(field: HTMLInputElement): void {
    const clean = this.clean(field.value);
    if (clean === field.value) return;
    const caret = this.clean(field.value.slice(0, field.selectionStart ?? undefined)).length;
    field.value = clean;
    this.refused.emit();
    field.setSelectionRange(caret, caret);
  }

  /**
   * The browser would cut "98765 43210" to the field's length with the blank in it. Too many digits stay: the
   * form's check says so, while a number cut short could be somebody else's.
   */
  protected paste(event: ClipboardEvent): void {
    if (!this.appRefuses()) return;
    event.preventDefault();
    const field = event.target as HTMLInputElement;
    const before = field.value;
    const [start, end] = [field.selectionStart ?? 0, field.selectionEnd ?? 0];
    const pasted = event.clipboardData?.getData('text') ?? '';
    const text = this.strict() ? pasted.trim() : this.clean(pasted);
    const whole = before.slice(0, start) + text + before.slice(end);
    if (this.strict() && this.clean(whole) !== whole) return this.refused.emit();
    field.setRangeText(text, start, end, 'end');
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  private clean(text: string): string {
    const refused = this.appRefuses();
    if (typeof refused === 'function') return refused(text);
    return refused ? text.replace(refused, '') : text;
  }
}
