import { Injectable, signal } from '@angular/core';
import { todayText } from '../../core/dates';
import type { Id } from '../../core/identifiers';
import { type RestApi, rowsOf } from '../../core/rest-api';
import type { ChecklistAnswer } from '../../core/wire/rows/checklists';

export type DeclaredAnswer = Pick<ChecklistAnswer, 'selected_options'>;

/** So many answers make a declaration; fewer say nothing about anybody. */
export const ANSWERS = 5;

/** The checklist that people declare with. The server is asked for 0 where there is none. */
export async function declarationId(api: RestApi): Promise<Id> {
  const checklists = rowsOf(await api.getCheckList({ page: 0, searchText: '', sortby: '' }));
  return checklists.findLast(({ identifier }) => identifier === 'SD')?.id ?? 0;
}

export const isDeclared = (answers: readonly unknown[]) => answers.length >= ANSWERS;

/** Each question asks for a danger: a single "Yes" keeps a person out. */
export const isSafe = (answers: readonly DeclaredAnswer[]) =>
  !answers.some(({ selected_options }) => selected_options === 'Yes' || selected_options === 'yes');

/**
 * The two groups in which answers are sent, each side by side: when the rest of a second declaration gets lost, the
 * first one of the day lets nobody in any more.
 */
export function unsafeFirst<Answer extends DeclaredAnswer>(answers: readonly Answer[]): Answer[][] {
  return [answers.filter((answer) => !isSafe([answer])), answers.filter((answer) => isSafe([answer]))];
}

/** What the user has declared here today: the server may tell of it a moment later. */
@Injectable({ providedIn: 'root' })
export class JustDeclared {
  private readonly last = signal<{ day: string; answers: readonly DeclaredAnswer[] } | undefined>(undefined);

  keep(answers: readonly DeclaredAnswer[]): void {
    this.last.set({ day: todayText(), answers });
  }

  on(day: string): readonly DeclaredAnswer[] | undefined {
    const last = this.last();
    return last?.day === day ? last.answers : undefined;
  }
}

export const titleOf = (safe: boolean) => (safe ? 'Safe to Enter' : 'Unsafe to Enter');
