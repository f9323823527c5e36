import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { IonButton, IonCheckbox } from '@ionic/angular';
import { type Id, sameEntry } from '../../core/identifiers';
import { RestApi } from '../../core/rest-api';
import { Entries } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import type { ClassicPermit } from '../../core/wire/rows/ptw';
import { TextBox } from '../../ui/fields/text-box';
import { LabelCard } from '../../ui/lists/label-card';
import type { Verifier } from '../verifiers';

/** Where a verifier approves a permit and comments on it. A stored approval locks it. */
@Component({
  selector: 'app-approval-card',
  template: `
    <app-label-card [heading]="role().title" [rows]="[{ label: 'Name : ', value: permit()[role().name] }]">
      <div class="stack">
        <ion-checkbox
          justify="start"
          labelPlacement="end"
          [checked]="approve()"
          [disabled]="locked()"
          (ionChange)="ticked.set($event.detail.checked)"
          >Approve</ion-checkbox
        >
        <app-text-box
          label="Comments : "
          [hint]="role().hint"
          [readonly]="locked()"
          [text]="comment()"
          (textChange)="typed.set($event)"
        />
        @if (!suspended()) {
          <ion-button [disabled]="locked() || save.running()" (click)="submit()">Save</ion-button>
        }
      </div>
    </app-label-card>
  `,
  styles: `
    .stack {
      padding: 8px 0 0;
    }

    ion-button {
      justify-self: end;
    }
  `,
  imports: [IonButton, IonCheckbox, LabelCard, TextBox],
})
export class ApprovalCard {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);

  readonly permitId = input.required<Id>();
  readonly permit = input.required<ClassicPermit>();
  readonly role = input.required<Verifier>();
  readonly suspended = input(false);
  /** What is stored from now on. */
  readonly saved = output<Partial<ClassicPermit>>();
  /** The save has failed: the permit may have changed meanwhile, or hold the approval all the same. */
  readonly missed = output();

  /** What is entered and not saved yet lies over what is stored. */
  protected readonly ticked = signal<boolean | undefined>(undefined);
  protected readonly typed = signal<string | undefined>(undefined);
  private readonly approved = computed(() => sameEntry(this.permit()[this.role().approved], 1));
  protected readonly approve = computed(() => this.ticked() ?? this.approved());
  protected readonly comment = computed(() => this.typed() ?? this.permit()[this.role().comment] ?? '');
  protected readonly locked = computed(() => this.suspended() || this.approved());
  private readonly entries = new Entries();

  protected readonly save = submission({
    busy: 'Saving Comment..',
    send: async () => {
      const { approved, comment } = this.role();
      const entered = { [approved]: this.approve() ? 1 : 0, [comment]: this.comment() };
      const answer = await this.api.savePTWComment({
        approve: entered[approved],
        comment: entered[comment],
        id: this.permitId(),
      });
      return { ...answer, entered };
    },
    done: ({ entered }) => {
      this.saved.emit(entered);
      this.forget();
      this.overlays.toastMsg('Comment added successfully.');
    },
    failed: 'Unable to save the comment. Please try again.',
  });

  constructor() {
    // Nothing more can be saved then, so only what is stored is to be seen.
    effect(() => {
      if (this.locked()) this.forget();
    });
  }

  protected async submit(): Promise<void> {
    if (!(await this.save())) this.missed.emit();
  }

  private forget(): void {
    this.ticked.set(undefined);
    this.typed.set(undefined);
    this.entries.saved();
  }
}
