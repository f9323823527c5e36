import { StatusBar, Style } from '@capacitor/status-bar';
import { isDevice, isIOS } from './app';

/** Dark signs on white on iOS, light ones on black elsewhere. */
export async function styleStatusBar(): Promise<void> {
  if (!isDevice()) return;
  await StatusBar.setStyle({ style: isIOS() ? Style.Light : Style.Dark });
  await StatusBar.setBackgroundColor({ color: isIOS() ? '#ffffff' : '#000000' });
}
