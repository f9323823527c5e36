import { settings as chosen } from 'orvane-settings';

export interface Settings {
  /** The server's base address with its closing "/"; every endpoint path is appended to it as it is. */
  NODE_URL: string;
  /** Stands before the picture addresses that the server gives; empty where these are whole. */
  IMG_URL_NEW: string;
  /** Pass phrase of the encrypted bodies, shared with the server. */
  SECRET_KEY: string;
  /** Application identifier at the push service; without one the app registers for no notifications. */
  ONESIGNAL_APPID: string;
  /** Where the update prompt leads. */
  STORE_URL_IOS: string;
  STORE_URL_ANDROID: string;
  /** Tile address of the maps, with {z}, {x}, {y} and, where the map service wants one, {token}. */
  MAP_TILE_URL: string;
}

export const settings: Settings = chosen;
