import { Component, computed, inject, signal } from '@angular/core';
import { IonCard, IonCardContent, IonContent, IonLabel, IonSegment, IonSegmentButton } from '@ionic/angular';
import { sameId } from '../core/identifiers';
import { Navigation } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import { today } from '../core/screen/today';
import type { ChecklistAssignment } from '../core/wire/rows/checklists';
import { EmptyState } from '../ui/empty-state';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { PageHeader } from '../ui/page-header';
import { AssignmentSummary } from './assignment-summary';
import { Assignments, FREQUENCIES } from './assignments';

/** What users are to inspect and what they have others inspect, by how often it falls due. */
@Component({
  selector: 'app-inspections',
  templateUrl: './inspections.page.html',
  imports: [
    AssignmentSummary,
    EmptyState,
    IonCard,
    IonCardContent,
    IonContent,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    LoadingRows,
    PageHeader,
    PullToRefresh,
  ],
})
export default class InspectionsPage {
  private readonly assignments = inject(Assignments);
  private readonly navigation = inject(Navigation);

  /** Progress counts for one day: after midnight it is asked for anew. */
  protected readonly rows = new Reading(
    async () => (await this.assignments.load()).filter((row) => this.assignments.isVisible(row)),
    undefined,
    today(),
  );
  protected readonly segment = signal<unknown>('ck_list');
  protected readonly reload = () => this.rows.reload();

  protected readonly groups = computed(() => {
    const isBegun = this.segment() === 'in_com';
    const shown = this.rows.value()?.filter(({ percent }) => {
      return isBegun ? Number(percent) > 0 : Number(percent) === 0;
    });
    return FREQUENCIES.map(([code, label]) => ({
      label,
      rows: shown?.filter(({ frequency }) => sameId(frequency, code)) ?? [],
    })).filter(({ rows }) => rows.length);
  });

  protected openCheckList({ checklist_id, id }: ChecklistAssignment): void {
    void this.navigation.open('/checklist-action', { checklist_id, id });
  }
}
