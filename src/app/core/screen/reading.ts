import { DestroyRef, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skip } from 'rxjs';
import { ConnectionService } from '../connection';
import { refused } from '../wire/answer';
import { patience } from '../wire/exchange';
import { within } from '../within';
import { inSight, onReturn } from './navigation';

/**
 * What a page shows of the server's. To be created with the page, or with a part of it:
 *
 *     readonly permits = new Reading(async () => rowsOf(await this.api.getPTWList(this.query)));
 *     readonly permit = new Reading(async () => rowsOf(await this.api.getPTWDetails({ id: this.id }))[0]);
 *
 * `value()` is undefined until it is known, so that unknown never reads like none; `state()` tells whether it
 * is on its way ("coming"), "there", or not to be had ("missing"). It asks by itself: at once, when the user
 * comes back to the page, and when a signal changes that the question reads before its first `await`. What
 * fails, is refused or gives undefined is asked for again every few seconds while the page is in sight.
 * `reload` asks now, for a pull; `amend` shows what was just saved. What is known stays until it is known
 * better, unless it is about something else by now.
 */
export class Reading<T> {
  private readonly last = signal<{ about: unknown; known?: T } | undefined>(undefined);
  private readonly current = computed(() => {
    const last = this.last();
    return last?.about === this.about() ? last : undefined;
  });
  private asked = 0;
  private underway?: Promise<void>;
  /** Whether to ask again by and by. */
  private due = () => false;

  readonly value = computed(() => this.current()?.known);
  readonly state = computed(() => {
    if (!this.current()) return 'coming';
    return this.value() === undefined ? 'missing' : 'there';
  });

  /**
   * A question that can't be asked yet gives undefined in place of a promise. An answer that is `early`, as
   * that without the pictures of a record just saved, shows and is asked for again. Where `about` changes, such as
   * the day in question, what is known belongs to another one and shows no longer.
   */
  constructor(
    private readonly ask: () => Promise<T | undefined> | undefined,
    private readonly early: (answer: T) => boolean = () => false,
    private readonly about: () => unknown = () => undefined,
  ) {
    onRetry(() => {
      if (this.due()) void this.reload();
    });
    onReturn(() => this.reload());
    effect(() => void this.reload());
  }

  /** Settles when the answer has come, or is known not to come. One that a newer question has overtaken is dropped. */
  reload(): Promise<void> {
    const reading = this.read().finally(() => {
      if (this.underway === reading) this.underway = undefined;
    });
    return (this.underway = reading);
  }

  private async read(): Promise<void> {
    const turn = ++this.asked;
    this.due = () => false;
    const about = this.about();
    const answer = this.ask();
    if (!answer) return;
    const value = await answer.catch(() => undefined);
    if (turn !== this.asked) return this.underway;
    if (value === undefined || refused(value)) {
      this.due = () => true;
      if (this.value() === undefined) this.last.set({ about });
    } else {
      this.due = () => this.early(value);
      this.last.set({ about, known: value });
    }
  }

  /**
   * For a tap that can't do without it: where nothing is known yet, waits for the question that is on its way or asks
   * once more, but not for long.
   */
  async needed(): Promise<T | undefined> {
    if (this.value() === undefined) await within(patience.needed, this.underway ?? this.reload());
    return this.value();
  }

  /**
   * What was just saved holds at once, whatever older answer is still on its way. The server is asked again, unless
   * that is the `whole` of it.
   */
  amend(change: (known: T) => T, whole = false): void {
    this.last.update((last) => (last?.known === undefined ? last : { ...last, known: change(last.known) }));
    if (!whole || this.value() === undefined) return void this.reload();
    this.asked++;
    this.underway = undefined;
  }
}

/**
 * Fills a form from a stored record: `take` gets what is known first. What comes later would overwrite what has been
 * entered since, so it goes by; the function that this gives lets the form begin anew with the next answer. To be
 * called while the page is created.
 */
export function first<T>(reading: Reading<T>, take: (known: T) => unknown): () => void {
  let isTaken = false;
  effect(() => {
    const known = reading.value();
    if (known === undefined || isTaken) return;
    isTaken = true;
    untracked(() => take(known));
  });
  return () => void (isTaken = false);
}

/**
 * The moments at which to ask again for what has failed: every few seconds and when the network returns, while
 * the user is on the page that is being created.
 */
export function onRetry(run: () => unknown): void {
  const seen = inSight();
  const retry = () => seen() && run();
  const timer = setInterval(retry, 5000);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  const changes = inject(ConnectionService).connectionState.pipe(skip(1));
  changes.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(retry);
}
