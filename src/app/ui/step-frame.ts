import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  Directive,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChildren,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { IonContent, IonFooter } from '@ionic/angular';

/** One step of a `StepFrame`: `<ng-template appStep="Category" [check]="…">`. A step inside a false `@if` is skipped. */
@Directive({ selector: 'ng-template[appStep]' })
export class Step {
  readonly title = input.required<string>({ alias: 'appStep' });
  /** Asked on the way forward and at "Save"; a text is shown and keeps the user on the step. */
  readonly check = input<() => string | undefined>(() => undefined);
  /** The step has been left forwards. */
  readonly passed = output();
  readonly template = inject(TemplateRef);
}

/** A whole page that asks its questions one after another. What is entered lives in the page, not in the steps. */
@Component({
  selector: 'app-step-frame',
  templateUrl: './step-frame.html',
  styleUrl: './step-frame.css',
  host: { class: 'ion-page' },
  imports: [IonContent, IonFooter, NgTemplateOutlet],
})
export class StepFrame {
  /** Locks "Save". */
  readonly saving = input(false);
  /** The device's back button leaves from any step; otherwise it goes one step back. */
  readonly deviceBackLeaves = input(false, { transform: booleanAttribute });
  /** "Back" on the first step. */
  readonly leave = output();
  /** "Save" on the last step, after its check. */
  readonly save = output();

  protected readonly steps = contentChildren(Step);
  protected readonly index = signal(0);
  protected readonly step = computed(() => this.steps()[this.index()]);
  protected readonly last = computed(() => this.index() === this.steps().length - 1);

  protected forward(): void {
    const step = this.step();
    if (step.check()()) return;
    if (this.last()) return this.save.emit();
    this.index.update((index) => index + 1);
    step.passed.emit();
  }

  protected back(): void {
    if (this.index()) this.index.update((index) => index - 1);
    else this.leave.emit();
  }
}
