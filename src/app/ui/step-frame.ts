import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  Directive,
  ElementRef,
  TemplateRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  contentChildren,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton, IonContent, IonFooter, IonHeader, IonIcon, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowBack, arrowForward } from 'ionicons/icons';
import { Entries } from '../core/screen/entries';
import { Overlays } from '../core/screen/overlays';
import { deviceBack } from '../device/back-button';
import { fresh } from './fresh';

addIcons({ arrowBack, arrowForward });

/** What is still missing; `duration` is for texts that take longer to read. */
export type Missing = string | { text: string; duration: number };

/** One step of a `StepFrame`: `<ng-template appStep="Category">`. Inside an `@if` it can be left out. */
@Directive({ selector: 'ng-template[appStep]' })
export class Step {
  readonly title = input.required<string>({ alias: 'appStep' });
  /**
   * Asked on the way forward, on the last step at "Save". A text is shown and keeps the user here; an empty one does
   * so where the step itself shows what is wrong.
   */
  readonly check = input<() => Missing | undefined>(() => undefined);
  /** There is nothing to ask: both ways lead past it, and only its mark stays. */
  readonly skipped = input(false);
  /** Says what the step's own button does, which takes the arrow's place. The page leads on with `moveOn`. */
  readonly button = input<string>();
  /** That button, after the check. */
  readonly tapped = output();
  /** The step has been left forwards. */
  readonly passed = output();
  readonly template = inject(TemplateRef);
}

/**
 * A whole page that asks one thing after another. What is entered lives in the page, not in the steps. It asks before
 * that is thrown away.
 */
@Component({
  selector: 'app-step-frame',
  templateUrl: './step-frame.html',
  styleUrl: './step-frame.css',
  host: { class: 'ion-page' },
  imports: [IonButton, IonContent, IonFooter, IonHeader, IonIcon, IonToolbar, NgTemplateOutlet],
})
export class StepFrame {
  /** Locks "Save". */
  readonly saving = input(false);
  /** The device's back key leaves from any step, instead of going one step back. */
  readonly deviceBackLeaves = input(false, { transform: booleanAttribute });
  /** Why nothing can be changed now: stands over each step, and locks it. */
  readonly locked = input('');
  /** Asks also where nothing was entered. */
  readonly asksAlways = input(false);
  /** "Back" on the first step. */
  readonly leave = output();
  /** "Save" on the last step, after its check. */
  readonly save = output();

  protected readonly steps = contentChildren(Step);
  protected readonly index = signal(0);
  protected readonly step = computed(() => this.steps()[this.index()]);
  protected readonly last = computed(() => !this.steps()[this.beside(1)]);

  protected readonly fresh = fresh(this.step);

  /** For pages that save before the last step. */
  readonly entries = new Entries();
  private readonly overlays = inject(Overlays);
  /** Takes the last complaint back: on another step it would read as one about that. */
  private takeBack?: () => void;
  private readonly content = viewChild.required(IonContent);
  private readonly heading = viewChild.required<ElementRef<HTMLElement>>('heading');

  constructor() {
    deviceBack(10, () => (this.deviceBackLeaves() ? this.goAway() : this.back()));
    // So a screen reader reads each question out, and the keyboard goes on from there.
    afterRenderEffect(() => {
      this.step();
      this.heading().nativeElement.focus({ preventScroll: true });
    });
  }

  protected forward(): void {
    const step = this.step();
    const missing = step.check()();
    this.takeBack?.();
    if (missing !== undefined) {
      const { text, duration } = typeof missing === 'string' ? { text: missing, duration: 0 } : missing;
      if (text) this.takeBack = this.overlays.toastMsgDuration(text, duration);
    } else if (step.button()) step.tapped.emit();
    else if (this.last()) this.save.emit();
    else this.moveOn();
  }

  /** To the next step, without a check. */
  moveOn(): void {
    const step = this.step();
    this.go(1);
    step.passed.emit();
  }

  protected back(): void {
    this.takeBack?.();
    if (this.steps()[this.beside(-1)]) this.go(-1);
    else void this.goAway();
  }

  private async goAway(): Promise<void> {
    if (await this.entries.mayLeave(this.asksAlways())) this.leave.emit();
  }

  private go(way: 1 | -1): void {
    this.index.set(this.beside(way));
    void this.content().scrollToTop();
  }

  /** Where the next step that way stands, if there is one. */
  private beside(way: 1 | -1): number {
    let index = this.index() + way;
    while (this.steps()[index]?.skipped()) index += way;
    return index;
  }
}
