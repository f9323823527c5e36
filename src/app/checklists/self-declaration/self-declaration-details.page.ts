import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { dateText } from '../../core/dates';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Navigation, routeParam, routeRecord } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import type { ChecklistPerson } from '../../core/wire/rows/checklists';
import { EmptyState } from '../../ui/empty-state';
import { LabelCard } from '../../ui/lists/label-card';
import { LoadingRows } from '../../ui/lists/loading-rows';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { PageHeader } from '../../ui/page-header';
import { isDeclared } from './declaration';
import { Verdict } from './verdict';

/** What one person's declaration of a day decided. */
@Component({
  selector: 'app-self-ddetails',
  template: `
    <app-page-header
      title="Self Declaration Result"
      (back)="navigation.leaveFor('/admin/tabs/self-dreports')"
    />
    <ion-content>
      <app-pull-to-refresh text="Updating..." [refresh]="reload" />
      <div class="stack">
        <app-label-card [rows]="rows" />
        @if (answers.value(); as answers) {
          @if (isDeclared(answers)) {
            <app-verdict
              safeText="User is Safe to enter in premises."
              unsafeText="Entry Denied. Please don’t allow user, to enter in the premises."
              [answers]="answers"
            />
          } @else {
            <app-empty-state text="Self Declaration not submitted" />
          }
        }
      </div>
      @if (!answers.value()) {
        <app-loading-rows [count]="1" [reading]="answers" />
      }
    </ion-content>
  `,
  imports: [EmptyState, IonContent, LabelCard, LoadingRows, PageHeader, PullToRefresh, Verdict],
})
export default class SelfDeclarationDetailsPage {
  private readonly api = inject(RestApi);
  protected readonly navigation = inject(Navigation);

  private readonly checklistId = routeParam('id');
  private readonly date = routeParam('date');
  private readonly person = routeRecord<ChecklistPerson>('userData');

  protected readonly rows = [
    { label: 'Submitted By : ', value: this.person?.emp_name },
    { label: 'Submitted Date : ', value: dateText(this.date, 'MMM d, y') },
  ];
  protected readonly answers = new Reading(async () => {
    const { checklistId, date } = this;
    return rowsOf(await this.api.getNodeCHKAns({ checklistId, date, userId: this.person?.submitted_by }));
  });
  protected readonly isDeclared = isDeclared;
  protected readonly reload = () => this.answers.reload();
}
