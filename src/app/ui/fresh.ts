import { Signal, afterRenderEffect, linkedSignal } from '@angular/core';

/**
 * True until half a second after `shown` has changed and been drawn. Buttons are locked as long: a second tap on
 * what led here would land on what has taken its place. To be called while the component is created.
 */
export function fresh(shown: () => unknown): Signal<boolean> {
  const isFresh = linkedSignal({ source: shown, computation: () => true });
  afterRenderEffect((onCleanup) => {
    shown();
    const timer = setTimeout(() => isFresh.set(false), 500);
    onCleanup(() => clearTimeout(timer));
  });
  return isFresh.asReadonly();
}
