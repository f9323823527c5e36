import { formatDate } from '@angular/common';

export type Instant = string | number | Date;
type Maybe = Instant | null | undefined;

/** Some web views can't read a blank between date and time. */
const readable = (instant: Instant) =>
  typeof instant === 'string' ? instant.replace(/^(\d{4}-\d\d-\d\d) (?=\d\d:)/, '$1T') : instant;

/**
 * A point in time in the device's zone, by an LDML pattern. A text without a zone is read as local
 * time, a date alone as its midnight.
 */
export function formatInstant(instant: Instant, pattern: string): string {
  return formatDate(readable(instant), pattern, 'en-US');
}

/** Today by the device's clock, as yyyy-MM-dd. */
export const todayText = (): string => formatInstant(new Date(), 'yyyy-MM-dd');

const orNothing = (pattern: string) => (instant: Maybe) => (instant ? formatInstant(instant, pattern) : null);
const orEmpty = (pattern: string) => (instant: Maybe) => (instant ? formatInstant(instant, pattern) : '');

export const getyyyyMMddFormattedDate = orNothing('yyyy-MM-dd');
export const getyyyyMMddHHmmssFormattedDateTimeFromZuluTime = orEmpty('yyyy-MM-dd HH:mm:ss');

// No screen calls these: `dateText` shows dates, also those that can't be read
export const getFormattedDateInFormat = orNothing('dd-MM-yyyy');
export const getFormattedDateTimeInFormat = orNothing('dd-MM-yyyy hh:mm aa');
export const geddMMyyyyFormattedDate = getFormattedDateTimeInFormat;
export const getddMMyyyyhhmmssFormattedDate = (instant: Maybe) =>
  instant === '' ? '' : getFormattedDateTimeInFormat(instant);
export const getMMddyyyyHHmmssFormattedDateTimeFromZuluTime = orEmpty('MM-dd-yyyy HH:mm:ss');
/** The 24-hour clock beside AM or PM, as people know it from the cards. */
export const getFormattedDateFromZulu = orEmpty('dd-MM-yyyy | HH:mm aa');

/** In the device's zone; what is no date shows as it came. */
export function dateText(instant: Maybe, pattern = 'dd/MM/yyyy hh:mm aa'): string {
  try {
    return instant ? formatInstant(instant, pattern) : '';
  } catch {
    return String(instant);
  }
}

/** A time of day as "22:00", also where it comes with seconds or as a point in time. */
export function timeText(instant: Maybe): string {
  // A time of day belongs to no date.
  return dateText(/^\d\d:\d\d/.test(String(instant)) ? `1970-01-01T${instant}` : instant, 'HH:mm');
}

/**
 * The time as some lists write it: "30.12.2024 | 1:05 PM", and "00:15 AM" after midnight. In the device's zone
 * where the text names its own, else as it stands.
 */
export function storedTime(text: string | null | undefined): string {
  const known = /:\d.*(Z|[+-]\d\d:?\d\d)$/.test(text ?? '') && Date.parse(text!);
  const clockTime = known ? getyyyyMMddHHmmssFormattedDateTimeFromZuluTime(known) : text;
  const [, year, month, day, hour, minute] = /^(\d+)-(\d+)-(\d+)[T ](\d+):(\d+)/.exec(clockTime ?? '') ?? [];
  if (!year) return '';
  const clock = Number(hour) > 12 ? Number(hour) - 12 : hour;
  return `${day}.${month}.${year} | ${clock}:${minute} ${Number(hour) < 12 ? 'AM' : 'PM'}`;
}

/** Whole days gone by; 0 when there is no such date, and when the device's clock is behind the server's. */
export function daysSince(instant: Maybe): number {
  const start = instant ? new Date(readable(instant)).getTime() : NaN;
  return Math.max(Math.floor((Date.now() - start) / 86_400_000) || 0, 0);
}
