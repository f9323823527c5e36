import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';
import { ConnectionService } from './connection';
import { inSight, onReturn } from './navigation';
import { refused } from './rest-api';

/**
 * What a page shows of the server's. To be created with the page, or with a part of it:
 *
 *     readonly permits = new Reading(async () => rowsOf(await this.api.getPTWList(this.query)));
 *
 * `value()` is undefined until it is known, so that unknown never reads like none; `state()` tells whether it
 * is on its way ("coming"), "there", or not to be had ("missing"). It asks by itself: at once, whenever the
 * user comes back to the page, and after a failure or refusal every few seconds while the page is in sight.
 * `reload` asks now, for a pull; `amend` shows what was just saved. What is known stays until it is known
 * better.
 */
export class Reading<T> {
  private readonly known = signal<T | undefined>(undefined);
  private readonly stage = signal<'coming' | 'there' | 'missing'>('coming');
  private asked = 0;
  private failed = false;

  readonly value = this.known.asReadonly();
  readonly state = this.stage.asReadonly();

  constructor(private readonly ask: () => Promise<T>) {
    const seen = inSight();
    const retry = () => {
      if (this.failed && seen()) void this.reload();
    };
    const timer = setInterval(retry, 5000);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
    inject(ConnectionService).connectionState.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(retry);
    onReturn(() => this.reload());
    // The question may need what its page has yet to set.
    queueMicrotask(() => this.reload());
  }

  /** Settles when the answer has come, or is known not to come. An answer that others have overtaken is dropped. */
  async reload(): Promise<void> {
    const turn = ++this.asked;
    this.failed = false;
    const answer = await this.ask().then(
      (value) => (refused(value) ? undefined : { value }),
      () => undefined,
    );
    if (turn !== this.asked) return;
    if (answer) this.known.set(answer.value);
    else this.failed = true;
    if (answer || this.stage() === 'coming') this.stage.set(answer ? 'there' : 'missing');
  }

  /** What was just saved holds at once, whatever older answer is still on its way. */
  amend(change: (known: T) => T): void {
    if (this.stage() === 'there') this.known.update((known) => change(known as T));
    void this.reload();
  }
}
