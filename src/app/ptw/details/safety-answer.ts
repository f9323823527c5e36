import { Component, computed, inject, input, output, signal } from '@angular/core';
import type { Id } from '../../core/identifiers';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import type { ClassicPermitQuestion } from '../../core/wire/rows/ptw';
import { OneOf } from '../../ui/fields/one-of';
import { optionsOf } from '../permit';

/** A safety question with its stored answer. A tap on another one stores that at once. */
@Component({
  selector: 'app-safety-answer',
  template: `
    <app-one-of
      compact
      [label]="number() + '. ' + question().question"
      [answers]="options()"
      [locked]="locked() || save.running()"
      [value]="tapped() ?? stored()"
      (valueChange)="choose($event)"
    />
  `,
  // It is stored at once, and nobody loses it by leaving.
  host: { '(input)': '$event.stopPropagation()' },
  imports: [OneOf],
})
export class SafetyAnswer {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);

  readonly permitId = input.required<Id>();
  readonly question = input.required<ClassicPermitQuestion>();
  /** Its place, counted from 1. */
  readonly number = input.required<number>();
  readonly stored = input.required<string>();
  readonly locked = input(false);
  readonly saved = output<string>();
  /** The save has failed, or only its answer got lost. */
  readonly missed = output();

  protected readonly options = computed(() => optionsOf(this.question()));
  /** Shows until it is stored, or known not to be. */
  protected readonly tapped = signal<string | undefined>(undefined);

  protected readonly save = submission({
    send: () =>
      this.api.savePTWQ_answer({
        ques_ref_id: this.question().id,
        selected_option: this.tapped(),
        work_permit_id: this.permitId(),
      }),
    done: () => {
      this.saved.emit(this.tapped()!);
      this.overlays.toastMsg('Answer submitted successfully.');
    },
    failed: 'Unable to submit the answer. Please try again.',
  });

  protected async choose(option: string): Promise<void> {
    // A second tap can come before the first one has locked the others.
    if (this.save.running()) return;
    this.tapped.set(option);
    if (!(await this.save())) this.missed.emit();
    this.tapped.set(undefined);
  }
}
