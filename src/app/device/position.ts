import { inject } from '@angular/core';
import { Geolocation, PositionOptions } from '@capacitor/geolocation';
import { Overlays } from '../core/screen/overlays';

export interface Position {
  latitude: number;
  longitude: number;
}

/** Where the device is; nothing while that is unknown. */
export async function currentPosition(options?: PositionOptions): Promise<Position | undefined> {
  try {
    const { latitude, longitude } = (await Geolocation.getCurrentPosition(options)).coords;
    return { latitude, longitude };
  } catch {
    return undefined;
  }
}

const permission = () => Geolocation.checkPermissions().then(({ coarseLocation }) => coarseLocation);

/** Whether the device's location service is on: while it is off, the question for the permission fails. */
export const locationIsOn = () =>
  permission().then(
    () => true,
    () => false,
  );

/** Has the device ask the user for what reading the position needs. To be called while a page is created. */
export async function askForLocation(): Promise<void> {
  const overlays = inject(Overlays);
  // The first reading brings up the system's own questions.
  if (await currentPosition({ enableHighAccuracy: true })) return;
  if ((await permission().catch(() => undefined)) === 'granted') return;
  await overlays.ask({
    message: 'Please allow Orvane to access GPS location services for smooth functioning of application.',
    yes: 'OK',
  });
}

/** Reads a stored "latitude,longitude"; nothing when it holds no usable place. Two zeros stand for an unknown one. */
export function readPosition(text: string | null | undefined, separator = ','): Position | undefined {
  const [latitude, longitude] = (text ?? '').split(separator).map((part) => (part.trim() ? +part : NaN));
  const isKnown = Number.isFinite(latitude) && Number.isFinite(longitude) && !!(latitude || longitude);
  return isKnown ? { latitude, longitude } : undefined;
}
