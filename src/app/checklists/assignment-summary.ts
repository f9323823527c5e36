import { Component, computed, input } from '@angular/core';
import type { ChecklistAssignment } from '../core/wire/rows/checklists';
import { ProgressRing } from '../ui/progress-ring';
import { getCurrentStatus } from './progress';

const tones = {
  Pending: 'tone-open',
  'In Progress': 'tone-progress',
  Incomplete: 'tone-progress',
  Completed: 'tone-closed',
};

/** Whose checklist it is, and how far it has come. */
@Component({
  selector: 'app-assignment-summary',
  template: `
    <app-progress-ring [percent]="row().percent" />
    <div>
      <h3>{{ row().name }}</h3>
      <p class="caption">{{ row().cat_name }} - {{ row().emp_name }}</p>
      <span class="pill">{{ status() }}</span>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: 16px;
      align-items: center;
      color: var(--app-text);
    }

    app-progress-ring {
      flex: none;
    }

    h3 {
      margin: 0;
      font-size: 1.0625rem;
      font-weight: 650;
      overflow-wrap: anywhere;
    }

    p {
      margin: 2px 0 6px;
    }
  `,
  host: { '[class]': 'tone()' },
  imports: [ProgressRing],
})
export class AssignmentSummary {
  readonly row = input.required<ChecklistAssignment>();
  /** All questions are answered, but the answers are not final. */
  readonly incomplete = input(false);

  protected readonly status = computed(() =>
    this.incomplete() ? 'Incomplete' : getCurrentStatus(this.row().percent),
  );
  protected readonly tone = computed(() => tones[this.status()]);
}
