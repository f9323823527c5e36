import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowDownOutline } from 'ionicons/icons';
import { formatInstant } from '../core/dates';
import type { Id } from '../core/identifiers';
import { RestApi } from '../core/rest-api';
import { Navigation, routeParam, routeRecord } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import type { ChecklistAssignment } from '../core/wire/rows/checklists';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { PageHeader } from '../ui/page-header';
import { AnswerReport } from './answer-report';
import { isAnswered, loadAnswered } from './questions';
import { ReportDay } from './report-day';

addIcons({ arrowDownOutline });

/** What somebody has answered to a checklist on a day. */
@Component({
  selector: 'app-checklist-view',
  template: `
    <app-page-header title="Inspection Details" (back)="navigation.back()">
      <ion-button aria-label="Download PDF" [disabled]="!isAnswered(answered.value())" (click)="ViewPDf()">
        <ion-icon aria-hidden="true" slot="icon-only" name="arrow-down-outline" />
      </ion-button>
    </app-page-header>
    <ion-content>
      <app-pull-to-refresh text="Updating..." [refresh]="reload" />
      <div class="stack">
        <app-report-day [(day)]="day" />
        @if (answered.value(); as answered) {
          <app-answer-report [answered]="answered" [day]="day()" />
        }
      </div>
      @if (!answered.value()) {
        <app-loading-rows [reading]="answered" />
      }
    </ion-content>
  `,
  imports: [AnswerReport, IonButton, IonContent, IonIcon, LoadingRows, PageHeader, PullToRefresh, ReportDay],
})
export default class ChecklistViewPage {
  private readonly api = inject(RestApi);
  protected readonly navigation = inject(Navigation);

  private readonly checklistId = routeParam('checklist_id');
  private readonly userId = routeRecord<Id>('user_id');
  private readonly item = routeRecord<ChecklistAssignment>('item');

  protected readonly day = signal(routeParam('date') ?? formatInstant(new Date(), 'y-M-d'));
  protected readonly answered = new Reading(
    () => loadAnswered(this.api, { checklistId: this.checklistId, date: this.day(), userId: this.userId }),
    undefined,
    this.day,
  );

  protected readonly isAnswered = isAnswered;
  protected readonly reload = () => this.answered.reload();

  protected ViewPDf(): void {
    const { checklistId: checklist_id, userId: user_id, item } = this;
    void this.navigation.open('/pdfview', { checklist_id, user_id, date: this.day(), item });
  }
}
