import { formatInstant } from '../../core/dates';

/** A day, and a time as its spinners hold it: each a position among the texts that it turns through. */
export interface Moment {
  day: Date;
  /** 0 for "01" */
  hour: number;
  minute: number;
  /** 0 for "AM" */
  half: number;
}

const twoDigits = (number: number) => String(number).padStart(2, '0');

export const spinners = {
  hour: Array.from({ length: 12 }, (_, hour) => twoDigits(hour + 1)),
  minute: Array.from({ length: 60 }, (_, minute) => twoDigits(minute)),
  half: ['AM', 'PM'],
};

export function momentOf(time: Date): Moment {
  const hours = time.getHours();
  return {
    day: daysUpTo(time)[0],
    hour: (hours + 11) % 12,
    minute: time.getMinutes(),
    half: Math.floor(hours / 12),
  };
}

/** That day and the seven before it. */
export function daysUpTo(last: Date): Date[] {
  return Array.from(
    { length: 8 },
    (_, back) => new Date(last.getFullYear(), last.getMonth(), last.getDate() - back),
  );
}

const hoursOf = ({ hour, half }: Moment) => ((hour + 1) % 12) + 12 * half;

/** As the server reads it: "2024-03-5 0:30:00", with one digit for the day and for the hour of midnight. */
export function clockText(moment: Moment): string {
  const hours = hoursOf(moment);
  return `${formatInstant(moment.day, 'yyyy-MM-d')} ${hours && twoDigits(hours)}:${twoDigits(moment.minute)}:00`;
}

export function instantOf(moment: Moment): Date {
  return new Date(new Date(moment.day).setHours(hoursOf(moment), moment.minute));
}
