import { Directive, ElementRef, Injectable, effect, inject, input, signal } from '@angular/core';

/** A part of a form, and what has to be said about it, if anything. */
export type Check = readonly [part: unknown, complaint: string | undefined];

/** Tells a long form which of its parts a check has just complained about. */
@Injectable({ providedIn: 'root' })
export class MissingPart {
  /** In the order of the checks. A new list at each check: every complaint counts, also the same one again. */
  readonly parts = signal<readonly unknown[]>([]);

  /** The first complaint of some checks. All parts that miss something are framed; its own has the focus. */
  firstOf(checks: Iterable<Check>): string | undefined {
    const complaints = [...checks].filter(([, complaint]) => complaint);
    this.parts.set(complaints.map(([part]) => part));
    return complaints[0]?.[1];
  }
}

/**
 * Framed as long as a check misses the part that it shows, a field of `FormFields` for example, and nothing is entered
 * there. The first one comes into view.
 */
@Directive({
  selector: '[appFormPart]',
  host: { '[class.missed]': 'isMissed()', '(input)': 'isMissed.set(false)' },
})
export class FormPart {
  readonly appFormPart = input.required<unknown>();

  protected readonly isMissed = signal(false);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const { parts } = inject(MissingPart);
    let isDrawn = false;
    effect(() => {
      const place = parts().indexOf(this.appFormPart());
      // A sheet that opens again has forgotten what it missed the last time.
      if (isDrawn) {
        this.isMissed.set(place >= 0);
        if (place === 0) comeIntoView(element);
      }
      isDrawn = true;
    });
  }
}

function comeIntoView(element: HTMLElement): void {
  element.closest('details')?.setAttribute('open', '');
  element.scrollIntoView({ block: 'center', behavior: 'smooth' });
  const field = element.querySelector<HTMLElement>('input:not([hidden]), textarea, button:enabled');
  field?.focus({ preventScroll: true });
}
