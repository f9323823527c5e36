import { Component, computed, inject, signal } from '@angular/core';
import {
  IonCard,
  IonContent,
  IonItem,
  IonLabel,
  IonList,
  IonSegment,
  IonSegmentButton,
} from '@ionic/angular';
import { dateText, getyyyyMMddFormattedDate } from '../core/dates';
import { RestApi, listed, rowsOf } from '../core/rest-api';
import { Navigation, routeParam, routeRecord } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import { today } from '../core/screen/today';
import type { ChecklistAssignment, ChecklistPerson } from '../core/wire/rows/checklists';
import { EmptyState } from '../ui/empty-state';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { PageHeader } from '../ui/page-header';
import { Assignments } from './assignments';

/** Who has submitted a checklist, now and before, or who has yet to. */
@Component({
  selector: 'app-checklist-by-submitted',
  templateUrl: './checklist-by-submitted.page.html',
  imports: [
    EmptyState,
    IonCard,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    IonSegment,
    IonSegmentButton,
    LoadingRows,
    PageHeader,
    PullToRefresh,
  ],
})
export default class ChecklistBySubmittedPage {
  private readonly api = inject(RestApi);
  private readonly assignments = inject(Assignments);
  protected readonly navigation = inject(Navigation);

  private readonly checklistId = routeParam('checklist_id');
  private readonly item = routeRecord<ChecklistAssignment>('item');
  protected readonly isSubmitted = routeParam('is_submitted') === '0';

  protected readonly segment = signal<unknown>('u_current');
  /** Who has submitted counts for one day: after midnight it is asked for anew. */
  protected readonly people = new Reading(
    () => (this.isSubmitted ? this.submitters() : this.others()),
    undefined,
    today(),
  );
  protected readonly dateText = dateText;
  protected readonly reload = () => this.people.reload();
  protected readonly shown = computed(() => {
    const people = this.people.value();
    if (!this.isSubmitted) return { rows: people?.current, none: 'Users not available.' };
    return this.segment() === 'u_past'
      ? { rows: people?.past, none: 'Past Inspection not available.' }
      : { rows: people?.current, none: 'Inspection not submitted by any user.' };
  });

  /** The last digits are enough to know somebody by. */
  protected getMobile({ emp_mobile }: ChecklistPerson): string {
    const mobile = String(emp_mobile ?? '');
    return '*'.repeat(Math.min(mobile.length, 6)) + mobile.slice(6);
  }

  protected openCheckListResult({ submitted_by: user_id, updated_at }: ChecklistPerson): void {
    const { checklistId: checklist_id, item } = this;
    // On any other day there may be no answers.
    const date = getyyyyMMddFormattedDate(updated_at);
    void this.navigation.open('/checklist-view', { checklist_id, user_id, date, item });
  }

  private async submitters() {
    const whereData = this.assignments.submitters();
    const query = { checklistId: this.checklistId, date: '', whereData };
    const { data, datapast } = listed(await this.api.getSDReportedUser(query));
    return { current: data, past: datapast ?? [] };
  }

  private async others() {
    return { current: rowsOf(await this.api.getChkProgress({ checklist_id: this.checklistId })), past: [] };
  }
}
