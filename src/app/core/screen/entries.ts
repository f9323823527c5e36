import { DestroyRef, Directive, ElementRef, effect, inject, input } from '@angular/core';
import { Overlays } from './overlays';

/** The forms that hold something unsaved. */
const begun = new Set<HTMLElement>();

/** Whether one of them is on the visible page: Ionic keeps others alive, hidden, below it. */
export const isBegun = (): boolean =>
  [...begun].some((form) => !form.closest('.ion-page-hidden, .ion-page-invisible'));

/** True where the user doesn't mind that entries are thrown away. */
export function askToLeave(overlays: Overlays): Promise<boolean> {
  const message = 'Are you sure you want to go back? You will lose unsaved data.';
  return overlays.ask({ header: 'Back', message, yes: 'Yes', no: 'Cancel' });
}

/**
 * Knows whether something was entered since the last save, and asks before that is thrown away. `StepFrame` and
 * `ResponseForm` have one and ask by themselves; any other form creates one with its component:
 *
 *     private readonly entries = new Entries();
 *
 *     async goBack() { if (await this.entries.mayLeave()) this.leave(); }
 *
 * It counts whatever fires `input` inside the component, form sheets included. Call `saved` when the form stays
 * after a save; one that leaves has nothing to do.
 */
export class Entries {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly overlays = inject(Overlays);

  constructor() {
    const enter = (event: Event) => {
      // A form inside another one is saved by itself.
      event.stopPropagation();
      this.entered();
    };
    this.element.addEventListener('input', enter);
    // Ionic's boxes know no `input`.
    this.element.addEventListener('ionChange', (event) => {
      if ((event.target as Element).matches('ion-checkbox')) enter(event);
    });
    inject(DestroyRef).onDestroy(() => begun.delete(this.element));
  }

  /** For what belongs to the form and stands outside it, such as a sheet beside its steps. */
  entered(): void {
    begun.add(this.element);
  }

  /** Something was entered since. */
  get isUnsaved(): boolean {
    return !!this.unsaved().length;
  }

  /** True where nothing gets lost, or the user doesn't mind. */
  async mayLeave(asksAlways = false): Promise<boolean> {
    return (!asksAlways && !this.isUnsaved) || askToLeave(this.overlays);
  }

  /** All that was entered so far is stored, also in the forms inside this one. */
  saved(): void {
    for (const form of this.unsaved()) begun.delete(form);
  }

  private unsaved(): HTMLElement[] {
    return [...begun].filter((form) => this.element.contains(form));
  }
}

/** For controls that are made of buttons: fires `input`, as the browser's own do, when their user enters something. */
export function firesInput(): () => void {
  const element: HTMLElement = inject(ElementRef).nativeElement;
  return () => void element.dispatchEvent(new Event('input', { bubbles: true }));
}

/** For a button whose value is chosen in a list over the page: fires `input` there when it changes. */
@Directive({ selector: '[appEntered]' })
export class Entered {
  readonly appEntered = input<unknown>();

  constructor() {
    const fireInput = firesInput();
    let isDrawn = false;
    effect(() => {
      this.appEntered();
      if (isDrawn) fireInput();
      isDrawn = true;
    });
  }
}
