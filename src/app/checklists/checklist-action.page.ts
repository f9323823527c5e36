import { Component, computed, inject } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { documentTextOutline, eyeOutline } from 'ionicons/icons';
import { sameId } from '../core/identifiers';
import { leaveTo, tabOf, toNotices } from '../core/screen/leave-to';
import { Navigation, routeParam } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import { today } from '../core/screen/today';
import { SignedInUser } from '../core/signed-in-user';
import type { ChecklistAssignment } from '../core/wire/rows/checklists';
import { EmptyState } from '../ui/empty-state';
import { PageHeader } from '../ui/page-header';
import { AssignmentSummary } from './assignment-summary';
import { Assignments } from './assignments';
import { getCurrentStatus } from './progress';

addIcons({ documentTextOutline, eyeOutline });

const buttonTexts = {
  Pending: 'Start Inspection',
  'In Progress': 'Continue Inspection',
  Completed: 'Inspection Already Submitted',
};

/** One inspection, and what the user can do with it. */
@Component({
  selector: 'app-checklist-action',
  templateUrl: './checklist-action.page.html',
  imports: [
    AssignmentSummary,
    EmptyState,
    IonButton,
    IonCard,
    IonCardContent,
    IonContent,
    IonIcon,
    PageHeader,
  ],
})
export default class ChecklistActionPage {
  protected readonly assignments = inject(Assignments);
  private readonly navigation = inject(Navigation);

  private readonly checklistId = routeParam('checklist_id');
  private readonly id = routeParam('id');
  private readonly employeeId = routeParam('emp_id');
  /** "noti" when a notice led here. It knows the person and the checklist, but not the assignment. */
  private readonly type = routeParam('type');
  protected readonly isUser = inject(SignedInUser).isUser();

  /** Progress counts for one day: after midnight it is asked for anew. */
  protected readonly reading = new Reading(() => this.load(), undefined, today());
  protected readonly found = computed(() => {
    const found = this.reading.value();
    return found && this.assignments.asFinished(found);
  });

  private readonly leave = leaveTo([toNotices, ...tabOf('inspections')]);
  protected readonly closeModel = () => this.leave(this.type);

  protected buttonText({ percent }: ChecklistAssignment, isSubmitted: boolean): string {
    const status = getCurrentStatus(percent);
    return status === 'Completed' && !isSubmitted ? 'Final submit not done' : buttonTexts[status];
  }

  protected openQuestionPage({ checklist_id, identifier }: ChecklistAssignment): void {
    if (identifier === 'SD') void this.navigation.open('/self-d', { id: checklist_id });
    else void this.navigation.open('/checklist', { checklist_id });
  }

  /** Who has submitted the checklist ("0"), or has yet to ("1"). */
  protected openReportDetailsPage(item: ChecklistAssignment, is_submitted: '0' | '1'): void {
    const { checklist_id } = item;
    void this.navigation.open('/checklist-by-submitted', { checklist_id, is_submitted, item });
  }

  private async load(): Promise<{ row?: ChecklistAssignment; isSubmitted: boolean }> {
    const row = (await this.assignments.load()).findLast((row) => this.isMeant(row));
    return { row, isSubmitted: !!row && (await this.assignments.isSubmitted(row)) };
  }

  private isMeant(row: ChecklistAssignment): boolean {
    if (this.type !== 'noti') return sameId(row.id, this.id);
    const isOfNotice = sameId(row.checklist_id, this.checklistId) && sameId(row.emp_id, this.employeeId);
    return isOfNotice && this.assignments.isVisible(row);
  }
}
