import { settings } from '../core/settings';
import { isDevice } from './app';

/** The push service exists on devices alone, and in builds that name an application there. */
async function pushService() {
  if (!isDevice() || !settings.ONESIGNAL_APPID) return null;
  const { OneSignalPlugin } = await import('onesignal-cordova-plugin');
  const service = new OneSignalPlugin();
  service.initialize(settings.ONESIGNAL_APPID);
  return service;
}

/** Once somebody is signed in. `changed` hears the device's identifier at the service, now and whenever it changes. */
export async function setupPush(changed: (playerId: string) => void): Promise<void> {
  const service = await pushService();
  if (!service) return;
  const { pushSubscription } = service.User;
  pushSubscription.addEventListener('change', ({ current }) => current.id && changed(current.id));
  // Asks for the user's permission where the device wants one.
  pushSubscription.optIn();
  const known = await pushSubscription.getIdAsync();
  if (known) changed(known);
}

export async function registerEmail(address: string): Promise<void> {
  (await pushService())?.User.addEmail(address);
}

/** This device gets no notifications any more. */
export async function stopNotification(): Promise<void> {
  (await pushService())?.User.pushSubscription.optOut();
}
