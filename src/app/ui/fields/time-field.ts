import { Component, computed, input, model, output, signal } from '@angular/core';
import { IonButton, IonButtons, IonDatetime, IonIcon, IonModal } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { calendarOutline, timeOutline } from 'ionicons/icons';
import { Instant, formatInstant } from '../../core/dates';
import { firesInput } from '../../core/screen/entries';

addIcons({ calendarOutline, timeOutline });

/** What a `TimeField` asks for, and how its value is written: always in local time, without a zone. */
const TIME_PATTERNS = {
  'date-time': "yyyy-MM-dd'T'HH:mm:ss",
  date: 'yyyy-MM-dd',
  time: 'HH:mm',
};
export type TimeParts = keyof typeof TIME_PATTERNS;

/** A stored time as a `TimeField` holds it; nothing when it can't be read. */
export function localText(instant: Instant | null | undefined, parts: TimeParts = 'date-time'): string {
  try {
    // A time of day belongs to no date.
    const readable = /^\d\d:\d\d/.test(String(instant)) ? `1970-01-01T${instant}` : instant;
    // Databases write "never" as 0000-00-00.
    return readable && !/^0000-/.test(String(readable)) ? formatInstant(readable, TIME_PATTERNS[parts]) : '';
  } catch {
    return '';
  }
}

/** A form field for date and time, a day alone or a time of day. */
@Component({
  selector: 'app-time-field',
  templateUrl: './time-field.html',
  styleUrls: ['./icon-box.css', './time-field.css'],
  imports: [IonButton, IonButtons, IonDatetime, IonIcon, IonModal],
})
export class TimeField {
  /** Written as `localText` gives it; empty while nothing is chosen. */
  readonly value = model.required<string>();
  readonly parts = input<TimeParts>('date-time');
  /** Over the field. */
  readonly label = input<string>();
  /** What the field says while it is empty. */
  readonly hint = input('Date');
  /** How the field shows its value; without one in the usual way. */
  readonly pattern = input<string>();
  /** The borders, written as the value; for date and time they may be a day. */
  readonly earliest = input<string>();
  readonly latest = input<string>();
  readonly locked = input(false);
  /** Somebody has chosen this one, maybe once more. */
  readonly chose = output();

  private readonly fireInput = firesInput();
  protected readonly open = signal(false);
  protected readonly shown = computed(() => {
    const usual = { 'date-time': 'MMM d, y - HH:mm', date: 'MMM d, y', time: 'HH:mm' }[this.parts()];
    // Any day will do for a time.
    const value = this.parts() === 'time' ? `1970-01-01T${this.value()}` : this.value();
    return this.value() && formatInstant(value, this.pattern() ?? usual);
  });
  /**
   * Where the calendar opens. Only a day is left for the user to tap on: "Done" would take another one than the field
   * holds for chosen.
   */
  protected readonly start = computed(() => {
    const [text, isDay] = [this.value(), this.parts() === 'date'];
    const open = clamped(text || localText(new Date(), this.parts()), this.earliest(), this.latest());
    return isDay && open !== text ? '' : open;
  });
  /** Without a border the calendar would end with this year. */
  protected readonly last = computed(() => this.latest() ?? `${new Date().getFullYear() + 10}`);

  protected take(chosen: unknown): void {
    if (typeof chosen !== 'string') return;
    this.value.set(clamped(localText(chosen, this.parts()), this.earliest(), this.latest()));
    this.chose.emit();
    this.fireInput();
  }
}

/** The calendar keeps to the borders' days, but not to their times. */
export function clamped(value: string, earliest = '', latest = '\uffff'): string {
  const cut = (border: string) => border + value.slice(border.length);
  if (value.slice(0, earliest.length) < earliest) return cut(earliest);
  return value.slice(0, latest.length) > latest ? cut(latest) : value;
}
