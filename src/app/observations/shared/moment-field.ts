import { DatePipe } from '@angular/common';
import { Component, computed, input, model } from '@angular/core';
import { firesInput } from '../../core/screen/entries';
import { Spinner } from '../../ui/spinner';
import { Moment, daysUpTo, spinners } from './moment';

/** The last eight days side by side, and the time in three spinners. */
@Component({
  selector: 'app-moment-field',
  templateUrl: './moment-field.html',
  styleUrl: './moment-field.css',
  imports: [DatePipe, Spinner],
})
export class MomentField {
  readonly lastDay = input.required<Date>();
  readonly moment = model.required<Moment>();

  private readonly fireInput = firesInput();

  /** What is chosen stays among them, also when midnight moves them on. */
  protected readonly days = computed(() => {
    const [days, { day }] = [daysUpTo(this.lastDay()), this.moment()];
    return day < days[days.length - 1] ? [...days, day] : days;
  });
  protected readonly spinners = [
    { part: 'hour', name: 'Hour', texts: spinners.hour },
    { part: 'minute', name: 'Minute', texts: spinners.minute },
    { part: 'half', name: 'AM or PM', texts: spinners.half },
  ] as const;

  protected choose(day: Date): void {
    this.moment.update((moment) => ({ ...moment, day }));
    this.fireInput();
  }

  protected turn(part: keyof typeof spinners, by: number): void {
    this.moment.update((moment) => ({ ...moment, [part]: moment[part] + by }));
    this.fireInput();
  }
}
