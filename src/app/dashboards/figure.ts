import { Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { alike } from '../core/alike';
import { DashboardScope, Scope } from './scope';

/**
 * What the server last said to one question of a section. It shows only under the scope that it belongs to, and
 * where the question is about one record of several, only for that one. `Figures` makes it.
 */
export class Figure<T> {
  private readonly last = signal<{ scope: Scope; subject: unknown; answer: T | null } | undefined>(undefined);
  private asked = 0;
  private taken = 0;
  /** What the newest question was about. */
  askedAbout: unknown;

  /** Undefined while it is on its way, null when it can't be had. */
  readonly value = computed(
    () => {
      const last = this.last();
      return last?.scope === this.chosen() && last?.subject === this.subject() ? last?.answer : undefined;
    },
    { equal: alike },
  );

  constructor(
    private readonly scope: DashboardScope,
    private readonly chosen: () => Scope | undefined,
    private readonly ask: (scope: Scope) => Promise<T | undefined>,
    private readonly subject: () => unknown = () => 'all',
  ) {}

  /** A failure leaves what is shown as it is; so does an answer that others have overtaken. */
  async load(): Promise<void> {
    const scope = this.chosen();
    const subject = this.subject();
    this.scope.lost.delete(this);
    this.askedAbout = subject;
    if (!scope || subject === undefined) return;
    const turn = ++this.asked;
    this.scope.loading.update((count) => count + 1);
    // Before any plant is known there is nothing to count.
    const ask = async () => (scope.plant ? this.ask(scope) : undefined);
    const answer = await ask().catch(() => {
      this.scope.lost.add(this);
      return undefined;
    });
    this.scope.loading.update((count) => count - 1);
    if (scope !== this.chosen() || subject !== this.subject() || turn < this.taken) return;
    const last = this.last();
    if (answer !== undefined) this.taken = turn;
    else if (last?.scope === scope && last.subject === subject) return;
    this.last.set({ scope, subject, answer: answer ?? null });
  }
}

/**
 * Makes the figures of a section and keeps them loaded: when the section comes into sight, when the scope changes
 * and when the network returns, and every `period` milliseconds from then on. To be created with the section.
 */
export class Figures {
  private readonly scope = inject(DashboardScope);
  private readonly made: Figure<unknown>[] = [];
  private readonly chosen: () => Scope | undefined;

  /** Where all figures belong to one `place`, whatever is chosen, they wait for no list of plants. */
  constructor(open: Signal<boolean>, period: number, place?: Scope) {
    this.chosen = place ? () => place : this.scope.chosen;
    const reload = () => {
      // Effects rest while another page covers the dashboard, so that the timer goes on.
      if (!this.scope.inSight()) return;
      this.scope.refresh();
      for (const figure of this.made) void figure.load();
    };
    effect((onCleanup) => {
      if (!open() || !this.scope.inSight() || !this.chosen()) return;
      this.scope.online();
      untracked(reload);
      const timer = setInterval(reload, period);
      onCleanup(() => clearInterval(timer));
    });
  }

  add<T>(ask: (scope: Scope) => Promise<T | undefined>): Figure<T> {
    return this.keep(new Figure(this.scope, this.chosen, ask));
  }

  /** The question waits while `subject` is undefined, and is asked anew as soon as it is another one. */
  addAbout<T, Subject>(
    subject: () => Subject | undefined,
    ask: (scope: Scope, subject: Subject) => Promise<T | undefined>,
  ): Figure<T> {
    const figure = new Figure(this.scope, this.chosen, (scope) => ask(scope, subject()!), subject);
    effect(() => {
      if (subject() !== figure.askedAbout) untracked(() => void figure.load());
    });
    return this.keep(figure);
  }

  private keep<T>(figure: Figure<T>): Figure<T> {
    this.made.push(figure);
    return figure;
  }
}
