import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowDownOutline, calendarOutline } from 'ionicons/icons';
import { dateText, formatInstant } from '../core/dates';
import { Navigation, routeParam, routeRecord } from '../core/navigation';
import { Overlays } from '../core/overlays';
import { Reading } from '../core/reading';
import { RestApi } from '../core/rest-api';
import type { ChecklistAssignment } from '../core/rows';
import { LoadingRows } from '../ui/loading-rows';
import { PageHeader } from '../ui/page-header';
import { type DayRange, RangeCalendar } from '../ui/range-calendar';
import { AnswerReport } from './answer-report';
import { loadAnswered } from './questions';

addIcons({ arrowDownOutline, calendarOutline });

/** What somebody has answered to a checklist on a day. */
@Component({
  selector: 'app-checklist-view',
  template: `
    <app-page-header title="Inspection Details" (back)="navigation.back()">
      <ion-button aria-label="Download PDF" [disabled]="!answered.value()" (click)="ViewPDf()">
        <ion-icon slot="icon-only" name="arrow-down-outline" />
      </ion-button>
    </app-page-header>
    <ion-content>
      <div class="stack">
        <button type="button" class="field-box row" (click)="calendarModal()">
          <span>Selected Date : {{ dateText(day(), 'MMM d, y') }}</span>
          <ion-icon name="calendar-outline" aria-hidden="true" />
        </button>
        @if (answered.value(); as answered) {
          <app-answer-report [answered]="answered" />
        }
      </div>
      @if (!answered.value()) {
        <app-loading-rows [failed]="answered.state() === 'missing'" />
      }
    </ion-content>
  `,
  styles: `
    .row ion-icon {
      flex: none;
      font-size: 24px;
    }
  `,
  imports: [AnswerReport, IonButton, IonContent, IonIcon, LoadingRows, PageHeader],
})
export class ChecklistViewPage {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);
  protected readonly navigation = inject(Navigation);

  private readonly checklistId = routeParam('checklist_id');
  private readonly userId = routeParam('user_id');
  private readonly item = routeRecord<ChecklistAssignment>('item');

  protected readonly day = signal(routeParam('date') ?? formatInstant(new Date(), 'y-M-d'));
  protected readonly answered = new Reading(
    () => loadAnswered(this.api, { checklistId: this.checklistId, date: this.day(), userId: this.userId }),
    undefined,
    this.day,
  );
  protected readonly dateText = dateText;

  protected async calendarModal(): Promise<void> {
    const chosen = formatInstant(this.day(), 'yyyy-MM-dd');
    const range = await this.overlays.modal<DayRange>(RangeCalendar, {
      oneDay: true,
      earliest: '2021-01-01',
      latest: formatInstant(new Date(), 'yyyy-MM-dd'),
      range: { first: chosen, last: chosen },
    });
    if (range) this.day.set(range.first);
  }

  protected ViewPDf(): void {
    const { checklistId: checklist_id, userId: user_id, item } = this;
    void this.navigation.open('/pdfview', { checklist_id, user_id, date: this.day(), item });
  }
}
