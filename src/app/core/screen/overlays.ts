import { Injectable, Type, inject } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { Platform } from '@ionic/angular/platform';
import { ToastController } from '@ionic/angular/toast-controller';

interface Question {
  header?: string;
  message: string;
  yes: string;
  /** Without it the alert only informs. */
  no?: string;
  /** Without it the button for `no` comes first. */
  yesFirst?: boolean;
  /** Only its buttons close it: for questions whose "no" can't be undone. */
  firm?: boolean;
}

/** Tabs and buttons that the user may need next. */
const needed = 'ion-footer ion-toolbar, ion-tab-bar, ion-fab-button, form > ion-button';

/** How far up from the lower edge a toast covers none of them. */
function heightOfNeeded(): number {
  const visible = [...document.querySelectorAll<HTMLElement>(needed)].filter((part) => part.offsetParent);
  const boxes = visible.map((part) => part.getBoundingClientRect());
  let height = 0;
  // From below: above one of them it may lie on the next.
  for (const { top, bottom } of boxes.sort((one, other) => other.bottom - one.bottom)) {
    const isCovered = top < innerHeight && bottom > innerHeight - height - 60;
    if (isCovered) height = Math.max(height, innerHeight - top);
  }
  return height;
}

/** Ionic places a toast once. But pages come and go under it, and their buttons may come later still. */
function keepAboveNeeded(toast: HTMLIonToastElement): void {
  const place = () => {
    const height = heightOfNeeded();
    toast.style.setProperty('--ion-safe-area-bottom', height ? `${height}px` : '');
  };
  place();
  const timer = setInterval(place, 200);
  void toast.onDidDismiss().then(() => clearInterval(timer));
}

/** What stands over a screen for a while: toasts, loading indicators, questions, modals. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  private readonly alerts = inject(AlertController);
  private readonly indicators = inject(LoadingController);
  private readonly modals = inject(ModalController);
  private readonly platform = inject(Platform);
  private readonly toasts = inject(ToastController);
  private indicator?: Promise<HTMLIonLoadingElement>;
  private closed: Promise<unknown> = Promise.resolve();
  private timer?: ReturnType<typeof setTimeout>;
  private takeBack?: () => void;
  private readonly unanswered = new Map<string, Promise<boolean>>();
  private answered: Promise<unknown> = Promise.resolve();

  toastMsg(message: string): void {
    this.toastMsgDuration(message, 0);
  }

  /** Gives the way to take the message back before its time. */
  toastMsgLong(message: string): () => void {
    return this.toastMsgDuration(message, 5000);
  }

  /** Shows it for that many ms, and never under 3 s: people have to find and read it. */
  toastMsgDuration(message: string, duration: number): () => void {
    // Two would lie over each other.
    this.takeBack?.();
    const shown = this.toasts
      .create({ message, duration: Math.max(duration, 3000), position: 'bottom' })
      .then(async (toast) => {
        keepAboveNeeded(toast);
        await toast.present();
        return toast;
      });
    return (this.takeBack = () => void shown.then((toast) => toast.dismiss()));
  }

  // No screen calls these two: forms save with `submission`, which shows its text until the answer has come
  showLoading(message: string): void {
    this.showLoadingForDuration(message, 3000);
  }

  showLoadingLong(message: string): void {
    this.showLoadingForDuration(message, 5000);
  }

  /** Also changes what an indicator says that is still there. With 0 it stays until `dismissLoading`. */
  showLoadingForDuration(message: string, duration: number): void {
    clearTimeout(this.timer);
    if (duration) this.timer = setTimeout(() => void this.dismissLoading(), duration);
    // One after the other: when two overlap, Ionic leaves the page hidden from screen readers.
    this.indicator ??= this.closed.then(async () => {
      const indicator = await this.indicators.create({ message, translucent: true, backdropDismiss: false });
      // Neither a tap nor the device's back key gets past it: below, a form may be waiting for its answer.
      this.holdBackKey(indicator);
      await indicator.present();
      return indicator;
    });
    void this.indicator.then((indicator) => (indicator.message = message));
  }

  /** An indicator stands, and its work has not ended yet. */
  get isBusy(): boolean {
    return !!this.indicator;
  }

  /** Settles when it has gone. What else closes has to wait for that: see `showLoadingForDuration`. */
  dismissLoading(): Promise<unknown> {
    clearTimeout(this.timer);
    if (this.indicator) this.closed = this.indicator.then((indicator) => indicator.dismiss());
    this.indicator = undefined;
    return this.closed;
  }

  /**
   * True only for `yes`: closing the question in any other way is a no. Questions stand one after the other. The
   * same one, asked again by a second tap, shares the first one's answer.
   */
  ask(question: Question): Promise<boolean> {
    const text = JSON.stringify(question);
    let answer = this.unanswered.get(text);
    if (!answer) {
      answer = this.answered.then(() => this.put(question)).finally(() => this.unanswered.delete(text));
      this.unanswered.set(text, answer);
      this.answered = answer.catch(() => undefined);
    }
    return answer;
  }

  private async put({ header, message, yes, no, yesFirst, firm }: Question): Promise<boolean> {
    const buttons = [{ text: yes, role: 'yes' }];
    if (no) buttons[yesFirst ? 'push' : 'unshift']({ text: no, role: 'cancel' });
    const alert = await this.alerts.create({ header, message, buttons, backdropDismiss: !firm });
    if (firm) this.holdBackKey(alert);
    await alert.present();
    return (await alert.onDidDismiss()).role === 'yes';
  }

  private holdBackKey(overlay: { onDidDismiss(): Promise<unknown> }): void {
    const hold = this.platform.backButton.subscribeWithPriority(100, () => undefined);
    void overlay.onDidDismiss().then(() => hold.unsubscribe());
  }

  /** Settles with what the component dismissed itself with; nothing when it was cancelled. */
  async modal<T>(
    component: Type<unknown>,
    inputs: object = {},
    options: Partial<ModalOptions> = {},
  ): Promise<T | undefined> {
    const htmlAttributes = { 'aria-label': 'title' in inputs ? inputs.title : undefined };
    const modal = await this.modals.create({ component, componentProps: inputs, htmlAttributes, ...options });
    if (options.backdropDismiss === false) this.holdBackKey(modal);
    await modal.present();
    return (await modal.onDidDismiss<T>()).data;
  }
}
