import { DestroyRef, ElementRef, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { Platform } from '@ionic/angular/platform';
import { closeApp } from './app';

/**
 * Answers the device's back key while the calling page, or the page around the calling component, is
 * the visible one. The highest priority answers; Ionic itself goes one page back at 0.
 */
export function deviceBack(priority: number, handler: () => unknown): void {
  const host: HTMLElement = inject(ElementRef).nativeElement;
  const answer = inject(Platform).backButton.subscribeWithPriority(priority, (next) => {
    // Ionic keeps pages alive, hidden, below the visible one.
    if (host.closest('.ion-page-hidden, .ion-page-invisible')) next();
    else handler();
  });
  inject(DestroyRef).onDestroy(() => answer.unsubscribe());
}

/** For screens with nothing behind them. Ionic has gone back already where it could. */
export function backClosesApp(): void {
  const outlet = inject(IonRouterOutlet);
  deviceBack(-1, () => {
    if (!outlet.canGoBack()) closeApp();
  });
}
