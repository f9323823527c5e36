import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

export const isDevice = () => Capacitor.isNativePlatform();
export const isIOS = () => Capacitor.getPlatform() === 'ios';

/** Only a device can do this; a browser keeps its page. */
export function closeApp(): void {
  if (isDevice()) void App.exitApp();
}

/** Opens an address outside the app: a store page, a document. */
export function openOutside(address: string): void {
  window.open(address, '_blank', 'noopener');
}
