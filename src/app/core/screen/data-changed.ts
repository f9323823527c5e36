import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, filter } from 'rxjs';
import { LocalStore } from '../local-store';

/** What can change, named by the keys that keep a pending reload across a restart. */
export type ChangeTopic =
  | 'dataUpdate'
  | 'dataUpdateStatus'
  | 'dataUpdateAdminAcc'
  | 'dataUpdateCheckAction'
  | 'dataUpdateAdminEPTW'
  | 'dataUpdateAdminInc'
  | 'dataUpdateAdminIRInc'
  | 'dataUpdateAdminUAUC2'
  | 'dataUpdateAdminUAUC2Filter'
  | 'dataUpdateAdminUAUC3'
  | 'dataUpdateAdminUAUC3Filter';

/** Tells the lists of one topic that they have to reload, even those that are opened later. */
class ReloadSignal {
  private readonly changed: BehaviorSubject<boolean>;

  constructor(
    private readonly store: LocalStore,
    private readonly topic: ChangeTopic,
  ) {
    // A list by filter is opened with a fresh filter: what an earlier run left pending is no concern of it.
    this.changed = new BehaviorSubject(!topic.endsWith('Filter') && this.pending);
  }

  get pending(): boolean {
    return this.store.get(this.topic) === '1';
  }

  raise(): void {
    this.publish(true);
  }

  settle(): void {
    this.publish(false);
  }

  /** To be called while a page is created: ends with that page. */
  onChange(reload: () => unknown): void {
    this.changed.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(() => {
      reload();
      this.settle();
    });
  }

  private publish(changed: boolean): void {
    this.store.set(this.topic, changed ? '1' : '0');
    this.changed.next(changed);
  }
}

@Injectable({ providedIn: 'root' })
class ReloadSignals {
  private readonly store = inject(LocalStore);
  private readonly signals = new Map<ChangeTopic, ReloadSignal>();

  of(topic: ChangeTopic): ReloadSignal {
    let signal = this.signals.get(topic);
    if (!signal) this.signals.set(topic, (signal = new ReloadSignal(this.store, topic)));
    return signal;
  }
}

/** The one signal of a topic; to be called while a page or service is created. */
export function reloadSignal(topic: ChangeTopic): ReloadSignal {
  return inject(ReloadSignals).of(topic);
}
