import { DatePipe } from '@angular/common';
import { Component, ElementRef, computed, inject, input, linkedSignal } from '@angular/core';
import { IonContent, ModalController, ViewWillEnter } from '@ionic/angular';
import { formatInstant } from '../../core/dates';
import { ChoiceHeader } from './choice-header';

/** First and last day, as yyyy-MM-dd. */
export interface DayRange {
  first: string;
  last: string;
}

/** The last day that a calendar offers: this one, or a year from today where that is later. */
export function yearAheadOr(latest: string): string {
  const now = new Date();
  const aYearAhead = formatInstant(new Date(now).setFullYear(now.getFullYear() + 1), 'yyyy-MM-dd');
  return aYearAhead > latest ? aYearAhead : latest;
}

/** Has the user choose a range of days, or one day. A modal that gives a `DayRange`, or nothing when cancelled. */
@Component({
  selector: 'app-range-calendar',
  templateUrl: './range-calendar.html',
  styleUrl: './range-calendar.css',
  imports: [ChoiceHeader, DatePipe, IonContent],
})
export class RangeCalendar implements ViewWillEnter {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  protected readonly modals = inject(ModalController);

  readonly title = input.required<string>();
  readonly earliest = input.required<string>();
  readonly latest = input.required<string>();
  /** What is chosen already. */
  readonly range = input<DayRange | null>();
  readonly oneDay = input(false);

  protected readonly weekdays = ['S', 'M', 'T', 'W', 'T', 'F', 'S'];
  protected readonly months = computed(() => monthsBetween(this.earliest(), this.latest()));
  /** One day, or the first and the last one. */
  protected readonly chosen = linkedSignal(() => {
    const range = this.range();
    return range ? [range.first, range.last] : [];
  });

  /** Today's month comes first into view, or the one nearest to it. */
  ionViewWillEnter(): void {
    const id = formatInstant(new Date(), 'yyyy-MM');
    const nearest = Math.max(
      this.months().findLastIndex((month) => month.id <= id),
      0,
    );
    // The modal is displayed a moment later.
    requestAnimationFrame(() => this.host.querySelectorAll('section')[nearest].scrollIntoView());
  }

  protected readonly weeksOf = ({ offset, days }: Month) => Math.ceil((offset + days.length) / 7);

  /** The second tap ends a range, on whichever side; the next one begins another. */
  protected choose(day: string): void {
    this.chosen.update((days) => (days.length === 1 && !this.oneDay() ? [days[0], day].sort() : [day]));
  }

  protected isWithin(day: string): boolean {
    const [first, last] = this.chosen();
    return first < day && day < last;
  }

  protected done(): Promise<boolean> {
    const days = this.chosen();
    return this.modals.dismiss({ first: days[0], last: days[days.length - 1] });
  }
}

interface Month {
  /** yyyy-MM */
  id: string;
  /** Empty places before its first day, in weeks that begin on Sunday. */
  offset: number;
  days: string[];
}

export function monthsBetween(earliest: string, latest: string): Month[] {
  const [year, first] = earliest.split('-').map(Number);
  const months: Month[] = [];
  for (let month = first; ; month++) {
    const start = new Date(year, month - 1, 1);
    const id = formatInstant(start, 'yyyy-MM');
    if (id > latest) return months;
    const length = new Date(year, month, 0).getDate();
    const days = Array.from({ length }, (_, i) => `${id}-${String(i + 1).padStart(2, '0')}`);
    months.push({ id, offset: start.getDay(), days });
  }
}
