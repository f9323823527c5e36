import { inject, signal } from '@angular/core';
import { Answer, refusal, refused } from '../wire/answer';
import { Overlays } from './overlays';

interface Submission<Sent> {
  /** Shown until the work has ended. */
  busy?: string | (() => string);
  /** Settles with the server's answer, or with nothing for a record that was stored on the device. */
  send: () => Promise<Sent>;
  done?: (answer: Sent) => unknown;
  /** Said when the server gives no reason; without this text nothing is said then. */
  failed?: string | (() => string | undefined);
  /** Finds the reason in a failed call, where the server's own words are not what users are to read. */
  reason?: (error: unknown) => string | undefined;
}

/**
 * The one way in which forms save: once at a time, and a refusal or failure leaves every entry as it is. The function
 * that it gives settles with whether all went well.
 */
export function submission<Sent extends Answer | void>(options: Submission<Sent>) {
  const { busy, send, done, failed, reason = refusal } = options;
  const overlays = inject(Overlays);
  const running = signal(false);

  let takeBack: (() => void) | undefined;
  const say = (why?: string) => {
    const text = why || (typeof failed === 'function' ? failed() : failed);
    if (text) takeBack = overlays.toastMsgLong(text);
  };

  const exchange = async (): Promise<boolean> => {
    let answer: Sent;
    try {
      answer = await send();
    } catch (error) {
      say(reason(error));
      return false;
    }
    if (answer && refused(answer)) {
      say(answer.message);
      return false;
    }
    await done?.(answer);
    return true;
  };
  const save = async (): Promise<boolean> => {
    if (running()) return false;
    running.set(true);
    takeBack?.(); // What was wrong the last time may be right by now.
    if (busy) overlays.showLoadingForDuration(typeof busy === 'function' ? busy() : busy, 0);
    try {
      return await exchange();
    } finally {
      if (busy) overlays.dismissLoading();
      running.set(false);
    }
  };
  return Object.assign(save, { running: running.asReadonly() });
}
