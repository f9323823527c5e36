import type { Settings } from './app/core/settings';

/**
 * The settings of a build. These serve the stand-in back end; for a real server copy this file to
 * `settings.local.ts`, which git ignores and every build prefers, and fill in its own values there.
 */
export const settings: Settings = {
  NODE_URL: '/',
  IMG_URL_NEW: '',
  SECRET_KEY: 'StandInPassPhrase2026!',
  ONESIGNAL_APPID: '',
  STORE_URL_IOS: '',
  STORE_URL_ANDROID: '',
  MAP_TILE_URL: '/tiles/{z}/{x}/{y}.png',
};
