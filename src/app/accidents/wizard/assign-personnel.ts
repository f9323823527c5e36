import { Component, computed, inject, model, output } from '@angular/core';
import { todayText } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { isOn } from '../../core/stored';
import type { Employee } from '../../core/wire/rows/shared';
import { Chip } from '../../ui/fields/chip';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { PickOrAdd } from '../../ui/fields/pick-or-add';
import { TimeField } from '../../ui/fields/time-field';
import { FormSheet } from '../../ui/form-sheet';
import { colleague } from '../colleague';
import { AccidentDraft, type Investigator } from '../draft';

/** Asks the reporter who has to investigate, and until when. */
@Component({
  selector: 'app-assign-personnel',
  template: `
    <app-form-sheet
      heading="Assign Personnel"
      [saving]="save.running()"
      [(open)]="open"
      (cancelled)="cancelled.emit()"
      (save)="submit()"
    >
      <ng-template>
        <div>
          <span class="field-label">Select Department</span>
          <app-pick-or-add emptyText="Responsible Department" [choice]="department" />
        </div>
        <div [appFormPart]="draft.investigators">
          <span class="field-label">Select Employee</span>
          <app-pick-or-add emptyText="Responsible Personnel" [choice]="employee" (chose)="add($event)" />
        </div>
        @if (draft.investigators().length) {
          <div class="chips">
            @for (person of draft.investigators(); track person.id) {
              <app-chip
                [place]="$index"
                [text]="person.name + ' from ' + nameOf(person.department)"
                [removable]="!person.isTold"
                (remove)="remove(person)"
              />
            }
          </div>
        }
        <app-time-field
          [appFormPart]="draft.targetDate"
          parts="date"
          label="Target Date"
          hint="Target Date"
          [earliest]="todayText()"
          [(value)]="draft.targetDate"
        />
      </ng-template>
    </app-form-sheet>
  `,
  styles: `
    .chips {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
  `,
  imports: [Chip, FormPart, FormSheet, PickOrAdd, TimeField],
})
export class AssignPersonnel {
  readonly open = model.required<boolean>();
  /** The server has told those who investigate. */
  readonly assigned = output();
  readonly cancelled = output();

  protected readonly draft = inject(AccidentDraft);
  private readonly api = inject(RestApi);
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);

  protected readonly todayText = todayText;
  private readonly colleague = colleague(this.draft.fields.plant.choice, {
    department: 'Please select Responsible Department',
    employee: '',
  });
  protected readonly department = this.colleague.department;
  protected readonly employee = this.colleague.employee;
  private readonly names = computed(
    () => new Map(this.department.rows()?.map((row) => [String(row.department_ref_id), row.department_name])),
  );

  protected readonly save = submission({
    busy: 'Please wait...',
    send: async () => {
      const answer = await this.api.updateAIRResponsiblePerson(this.draft.assignmentRecord());
      // Here the server says `success` when it has taken them, and gives its reason where it hasn't.
      return isOn(answer.success) ? answer : { ...answer, success: 0 };
    },
    done: async () => {
      this.draft.investigators.update((people) => people.map((person) => ({ ...person, isTold: true })));
      this.overlays.toastMsg('Responsible personnel Updated');
      await this.overlays.dismissLoading();
      this.open.set(false);
      this.assigned.emit();
    },
    failed: () => `Could not ${this.draft.isNew ? 'assign' : 'update'} accident. Please try again.`,
  });

  protected add({ id, emp_name, department_ref_id }: Employee): void {
    const department = department_ref_id ?? this.department.id() ?? '';
    this.draft.investigators.update((people) =>
      people.some((person) => sameId(person.id, id))
        ? people
        : [...people, { name: emp_name, id, department }],
    );
  }

  protected remove(person: Investigator): void {
    this.draft.investigators.update((people) => people.filter((other) => other !== person));
  }

  protected nameOf(department: Investigator['department']): string {
    return this.names().get(String(department)) ?? '';
  }

  protected submit(): void {
    const missing = this.missing();
    if (missing) this.overlays.toastMsg(missing);
    else void this.save();
  }

  private missing(): string | undefined {
    const { investigators, targetDate } = this.draft;
    return this.missingPart.firstOf([
      [investigators, investigators().length ? undefined : 'Please select Responsible Personnel'],
      // Nobody could investigate any more if "today", chosen before midnight, were over by now.
      [targetDate, targetDate() < todayText() ? 'Please select Target Date' : undefined],
    ]);
  }
}
