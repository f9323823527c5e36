/*
 * Lists the people who declared on one day and opens the result of the one tapped. The date picker
 * writes to chosen, day() turns that into the date in force, and the reading loads the rows for
 * it. The loaded value carries the checklist id beside the people, because the details screen
 * needs both. An empty list of people shows the empty state, while a value that is still undefined
 * shows loading rows.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { calendarOutline } from 'ionicons/icons';
import { dateText, formatInstant } from '../../core/dates';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Navigation } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { today } from '../../core/screen/today';
import type { ChecklistPerson } from '../../core/wire/rows/checklists';
import { EmptyState } from '../../ui/empty-state';
import { LoadingRows } from '../../ui/lists/loading-rows';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { RecordCard } from '../../ui/lists/record-card';
import { PageHeader } from '../../ui/page-header';
import { ReportDay } from '../report-day';
import { declarationId } from './declaration';

addIcons({ calendarOutline });

/** Who has made the self-declaration on a day. */
@Component({
  selector: 'app-self-dreports',
  template: `
    <app-page-header top title="Self Declaration Reports">
      <ion-button aria-label="Select Date" (click)="reportDay.choose()">
        <ion-icon aria-hidden="true" slot="icon-only" name="calendar-outline" />
      </ion-button>
    </app-page-header>
    <ion-content>
      <app-pull-to-refresh [refresh]="reload" />
      <div class="stack">
        <app-report-day #reportDay heading="Select Date" [day]="day()" (dayChange)="chosen.set($event)" />
        @for (row of reports.value()?.people; track row.id) {
          <app-record-card [rows]="linesOf(row)" (open)="openSDResult(row)" />
        }
      </div>
      @if (reports.value(); as reports) {
        @if (!reports.people.length) {
          <app-empty-state
            text="Self Declaration not submitted by 
 any user"
          />
        }
      } @else {
        <app-loading-rows [reading]="reports" />
      }
    </ion-content>
  `,
  imports: [
    EmptyState,
    IonButton,
    IonContent,
    IonIcon,
    LoadingRows,
    PageHeader,
    PullToRefresh,
    RecordCard,
    ReportDay,
  ],
})
export default class SelfDeclarationReportsPage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);

  private readonly today = today();
  /**
   * Undefined means that nothing has been chosen. Putting today's date in here as a start value
   * would freeze it, and day() would no longer follow today().
   */
  protected readonly chosen = signal<string | undefined>(undefined);
  /** Until the user chooses, always today, without zeros in front. */
  protected readonly day = computed(() => this.chosen() ?? formatInstant(this.today(), 'yyyy-M-d'));
  /**
   * Takes day as an argument during initialisation, so day has to be declared above it.
   */
  protected readonly reports = new Reading(() => this.load(this.day()), undefined, this.day);
  protected readonly reload = () => this.reports.reload();

  /**
   * Asks for the checklist id first, as the request for the people depends on it.
   */
  private async load(date: string) {
    const checklistId = await declarationId(this.api);
    // The filter below drops only null and undefined ids; an id of 0 stays. The template tracks
    // rows by id, so several rows without one would share a key. Filtering here also lets the
    // empty state appear when no row with an id is left.
    const people = rowsOf(await this.api.getSDReportedUser({ checklistId, date }));
    // The others are told of too.
    return { checklistId, people: people.filter(({ id }) => id !== null && id !== undefined) };
  }

  protected linesOf({ emp_name, updated_at }: ChecklistPerson) {
    return [
      { label: 'Submitted By : ', value: emp_name },
      { label: 'Submitted Date : ', value: dateText(updated_at, 'MMM d, y, h:mm:ss a') },
    ];
  }

  /**
   * The id comes from the same reading as the tapped row, and the date is the one in force, so the
   * details screen gets the row together with its checklist and day.
   */
  protected openSDResult(userData: ChecklistPerson): void {
    const id = this.reports.value()?.checklistId;
    void this.navigation.open('/self-ddetails', { id, userData, date: this.day() });
  }
}
