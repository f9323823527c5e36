import { Component, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { calendarOutline } from 'ionicons/icons';
import { dateText, formatInstant } from '../core/dates';
import { Overlays } from '../core/screen/overlays';
import { today } from '../core/screen/today';
import { type DayRange, RangeCalendar } from '../ui/fields/range-calendar';

addIcons({ calendarOutline });

/** The day that a report is about. A tap chooses another one, today at the latest. */
@Component({
  selector: 'app-report-day',
  template: `
    <button type="button" class="field-box row" (click)="choose()">
      <span>Selected Date : {{ dateText(day(), 'MMM d, y') }}</span>
      <ion-icon name="calendar-outline" aria-hidden="true" />
    </button>
  `,
  styles: `
    ion-icon {
      flex: none;
      font-size: 24px;
    }
  `,
  imports: [IonIcon],
})
export class ReportDay {
  private readonly overlays = inject(Overlays);
  private readonly today = today();

  /** With or without zeros in front of month and day */
  readonly day = model.required<string>();
  /** Heads the calendar. */
  readonly heading = input('Date');

  protected readonly dateText = dateText;

  async choose(): Promise<void> {
    const day = formatInstant(this.day(), 'yyyy-MM-dd');
    const chosen = await this.overlays.modal<DayRange>(RangeCalendar, {
      title: this.heading(),
      oneDay: true,
      earliest: '2021-01-01',
      latest: this.today(),
      range: { first: day, last: day },
    });
    if (chosen) this.day.set(chosen.first);
  }
}
