import { Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { alike } from '../core/alike';
import { Id } from '../core/identifiers';
import { DashboardScope, Scope } from './scope';

/**
 * What the server last said to one question of a section. It shows only under the scope that it belongs to, and
 * where the question is about one record of several, only for that one. To be created with the section.
 */
export class Figure<T> {
  private readonly scope = inject(DashboardScope);
  private readonly last = signal<{ scope: Scope; record?: Id; answer: T | null } | undefined>(undefined);
  private asked = 0;
  private taken = 0;

  /** Undefined while it is on its way, null when it can't be had. */
  readonly value = computed(
    () => {
      const last = this.last();
      return last?.scope === this.scope.chosen() && last?.record === this.record() ? last?.answer : undefined;
    },
    { equal: alike },
  );

  constructor(
    private readonly ask: (scope: Scope) => Promise<T | undefined>,
    private readonly record: () => Id | undefined = () => undefined,
  ) {}

  /** A failure leaves what is shown as it is; so does an answer that others have overtaken. */
  async load(): Promise<void> {
    const scope = this.scope.chosen();
    const record = this.record();
    if (!scope) return;
    const turn = ++this.asked;
    this.scope.lost.delete(this);
    this.scope.loading.update((count) => count + 1);
    // Before any plant is known there is nothing to count.
    const ask = async () => (scope.plant ? this.ask(scope) : undefined);
    const answer = await ask().catch(() => {
      this.scope.lost.add(this);
      return undefined;
    });
    this.scope.loading.update((count) => count - 1);
    if (scope !== this.scope.chosen() || record !== this.record() || turn < this.taken) return;
    const last = this.last();
    if (answer !== undefined) this.taken = turn;
    else if (last?.scope === scope && last.record === record) return;
    this.last.set({ scope, record, answer: answer ?? null });
  }
}

/**
 * Loads a section when it comes into sight, when the scope changes and when the network returns, and every
 * `period` milliseconds from then on. To be called while the section is created.
 */
export function keepLoaded(open: Signal<boolean>, period: number, load: () => unknown): void {
  const scope = inject(DashboardScope);
  const reload = () => {
    // Effects rest while another page covers the dashboard, so that the timer goes on.
    if (!scope.inSight()) return;
    scope.refresh();
    void load();
  };
  effect((onCleanup) => {
    if (!open() || !scope.inSight() || !scope.chosen()) return;
    scope.online();
    untracked(reload);
    const timer = setInterval(reload, period);
    onCleanup(() => clearInterval(timer));
  });
}
