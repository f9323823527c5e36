import { Directive, ElementRef, Injectable, effect, inject, input, signal } from '@angular/core';

/** A part of a form, and what has to be said about it, if anything. */
export type Check = readonly [part: unknown, complaint: string | undefined];

/** Tells a long form which of its parts a check has just complained about. */
@Injectable({ providedIn: 'root' })
export class MissingPart {
  /** Every complaint counts, also the same one again. */
  readonly part = signal<unknown>(undefined, { equal: () => false });

  /** The first complaint of some checks; its part comes into view. */
  firstOf(checks: Iterable<Check>): string | undefined {
    for (const [part, complaint] of checks) {
      if (!complaint) continue;
      this.part.set(part);
      return complaint;
    }
    return undefined;
  }
}

/** Comes into view when a check misses the part that it shows, a field of `FormFields` for example. */
@Directive({ selector: '[appShows]' })
export class Shows {
  readonly appShows = input.required<unknown>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const missing = inject(MissingPart).part;
    let isDrawn = false;
    effect(() => {
      const isMissing = missing() === this.appShows();
      // A sheet that opens again has forgotten what it missed the last time.
      if (isMissing && isDrawn) {
        element.closest('details')?.setAttribute('open', '');
        element.scrollIntoView({ block: 'center', behavior: 'smooth' });
      }
      isDrawn = true;
    });
  }
}
