import { DatePipe } from '@angular/common';
import { Component, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { calendarOutline } from 'ionicons/icons';
import { todayText } from '../../core/dates';
import { firesInput } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { DayRange, RangeCalendar, yearAheadOr } from './range-calendar';

addIcons({ calendarOutline });

/** A field for the first and the last day of something that is to come. */
@Component({
  selector: 'app-days-field',
  template: `
    <button type="button" class="field-box" aria-haspopup="dialog" [class.empty]="!days()" (click)="choose()">
      <ion-icon name="calendar-outline" aria-hidden="true" />
      @if (days(); as days) {
        {{ days.first | date: 'MMM d, y' }} - {{ days.last | date: 'MMM d, y' }}
      } @else {
        Start - End Date
      }
    </button>
  `,
  styleUrl: './icon-box.css',
  imports: [DatePipe, IonIcon],
})
export class DaysField {
  private readonly fireInput = firesInput();
  private readonly overlays = inject(Overlays);

  readonly days = model.required<DayRange | undefined>();
  /** The last day that can be chosen, unless it is less than a year ahead. */
  readonly latest = input.required<string>();

  protected async choose(): Promise<void> {
    const earliest = todayText();
    const inputs = { title: 'Date', earliest, latest: yearAheadOr(this.latest()), range: this.days() };
    const chosen = await this.overlays.modal<DayRange>(RangeCalendar, inputs);
    if (!chosen) return;
    this.days.set(chosen);
    this.fireInput();
  }
}
