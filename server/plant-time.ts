import { Refusal, text } from './call';

const plantTimeZone = process.env['PLANT_TIME_ZONE'] ?? 'Asia/Kolkata';

/** The plant's clock at a moment: "2024-03-05 00:30:00". */
export const onClock = (moment: string | number) =>
  new Date(moment).toLocaleString('sv', { timeZone: plantTimeZone });

/** The day of a moment at the plant: "2024-03-05". */
export const plantDay = (moment: string): string => onClock(moment).slice(0, 10);

/**
 * The ISO text of a moment that the app gives: with a zone of its own, or as the clock of the plant showed it,
 * unpadded, such as "2024-03-5 0:30:00".
 */
export function instant(value: unknown): string {
  const [, ...clock] = /^(\d{4})-(\d\d?)-(\d\d?) (\d\d?):(\d\d?)(?::(\d\d?))?$/.exec(text(value)) ?? [];
  const time = clock.length ? fromClock(clock.map((part) => Number(part ?? 0))) : Date.parse(text(value));
  if (Number.isNaN(time)) throw new Refusal('The date and time cannot be read.');
  return new Date(time).toISOString();
}

function fromClock([year, month, day, hour, minute, second]: number[]): number {
  const clock = Date.UTC(year, month - 1, day, hour, minute, second);
  // How far the plant's clock is ahead. Asked twice, as it may change between the first guess and the moment.
  const ahead = (time: number) => Date.parse(`${onClock(time).replace(' ', 'T')}Z`) - time;
  return clock - ahead(clock - ahead(clock));
}

/** The plant's clock as "2024-03-07 03:30 PM". */
export function twelveHours(moment: string): string {
  const time = new Date(moment).toLocaleTimeString('en-US', {
    timeZone: plantTimeZone,
    hour: '2-digit',
    minute: '2-digit',
  });
  // Newer versions put a narrow blank before AM and PM.
  return `${plantDay(moment)} ${time.replace(/\s/, ' ')}`;
}

/** For people to read, such as "5 Mar 2024, 14:30". */
export const readable = (moment: string): string =>
  new Date(moment).toLocaleString('en-GB', {
    timeZone: plantTimeZone,
    dateStyle: 'medium',
    timeStyle: 'short',
  });
