import { inject, signal } from '@angular/core';
import { Platform } from '@ionic/angular';
import { Overlays } from './overlays';
import { Answer, accepted } from './rest-api';

interface Submission<Sent> {
  /** Shown until the work has ended. */
  busy?: string;
  /** Settles with the server's answer, or with nothing for a record that was stored on the device. */
  send: () => Promise<Sent>;
  done?: (answer: Sent) => unknown;
  /** What is said when the call fails. */
  failed?: string | ((error: unknown) => string | undefined);
}

/** The one way in which forms save: once at a time, and a refusal or failure leaves every entry as it is. */
export function submission<Sent extends Answer | void>({ busy, send, done, failed }: Submission<Sent>) {
  const overlays = inject(Overlays);
  const { backButton } = inject(Platform);
  const running = signal(false);

  const explain = (error?: unknown) => {
    const text = typeof failed === 'function' ? failed(error) : failed;
    if (text) overlays.toastMsgLong(text);
  };
  const exchange = async () => {
    let answer: Sent;
    try {
      answer = await send();
    } catch (error) {
      return explain(error);
    }
    if (!answer || accepted(answer)) await done?.(answer);
    else if (answer.message) overlays.toastMsgLong(answer.message);
    else explain();
  };
  const save = async (): Promise<void> => {
    if (running()) return;
    running.set(true);
    if (busy) overlays.showLoadingForDuration(busy, 0);
    // The entries must still be there if the answer is a no, so the device's back key waits too.
    const hold = backButton.subscribeWithPriority(100, () => undefined);
    try {
      await exchange();
    } finally {
      if (busy) overlays.dismissLoading();
      hold.unsubscribe();
      running.set(false);
    }
  };
  return Object.assign(save, { running: running.asReadonly() });
}
