import { DestroyRef, Signal, inject, signal } from '@angular/core';
import { todayText } from '../dates';

/**
 * Today by the device's clock, as yyyy-MM-dd. It changes at midnight, or when the user comes back to the app after
 * it. To be called while a page is created.
 */
export function today(): Signal<string> {
  const day = signal(todayText());
  const look = () => day.set(todayText());
  const timer = setInterval(look, 5000);
  document.addEventListener('visibilitychange', look);
  inject(DestroyRef).onDestroy(() => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', look);
  });
  return day.asReadonly();
}
