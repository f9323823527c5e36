import { Directive, ElementRef, Injectable, effect, inject, input, signal } from '@angular/core';

/** Tells a long form which of its parts a check has just complained about. */
@Injectable({ providedIn: 'root' })
export class MissingPart {
  /** Every complaint counts, also the same one again. */
  readonly part = signal<unknown>(undefined, { equal: () => false });
}

/** Comes into view when a check misses the part that it shows, a field of `FormFields` for example. */
@Directive({ selector: '[appShows]' })
export class Shows {
  readonly appShows = input.required<unknown>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const missing = inject(MissingPart).part;
    effect(() => {
      if (missing() !== this.appShows()) return;
      element.closest('details')?.setAttribute('open', '');
      element.scrollIntoView({ block: 'center', behavior: 'smooth' });
    });
  }
}
