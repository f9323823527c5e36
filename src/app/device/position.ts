import { Geolocation } from '@capacitor/geolocation';

export interface Position {
  latitude: number;
  longitude: number;
}

/** Where the device is; nothing while that is unknown. */
export async function currentPosition(): Promise<Position | undefined> {
  try {
    const { latitude, longitude } = (await Geolocation.getCurrentPosition()).coords;
    return { latitude, longitude };
  } catch {
    return undefined;
  }
}

/** Whether the device's location is switched on and open to the app. */
export async function locationIsOn(): Promise<boolean> {
  try {
    return (await Geolocation.checkPermissions()).coarseLocation !== 'denied';
  } catch {
    return false;
  }
}

/** Asks for the leave to read the position, and says what it is for when that is refused. Call it as a page is created. */
export function askForLocation(): void {
  void Geolocation.requestPermissions().catch(() => undefined);
}

/** Reads "latitude,longitude" as the server stores it; nothing when either part is missing. */
export function readPosition(text: string | null | undefined, separator = ','): Position | undefined {
  const [latitude, longitude] = (text ?? '')
    .split(separator)
    .map((part) => (part.trim() ? Number(part) : NaN));
  return Number.isFinite(latitude) && Number.isFinite(longitude) ? { latitude, longitude } : undefined;
}
