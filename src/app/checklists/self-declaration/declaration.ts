import type { Id } from '../../core/identifiers';
import { type RestApi, rowsOf } from '../../core/rest-api';
import type { ChecklistAnswer } from '../../core/rows/checklists';

/** So many answers make a declaration; fewer say nothing about anybody. */
export const ANSWERS = 5;

/** The checklist that people declare with. The server is asked for 0 where there is none. */
export async function declarationId(api: RestApi): Promise<Id> {
  const checklists = rowsOf(await api.getCheckList({ page: 0, searchText: '', sortby: '' }));
  return checklists.findLast(({ identifier }) => identifier === 'SD')?.id ?? 0;
}

export const isDeclared = (answers: readonly unknown[]) => answers.length >= ANSWERS;

/** Each question asks for a danger: a single "Yes" keeps a person out. */
export const isSafe = (answers: readonly Pick<ChecklistAnswer, 'selected_options'>[]) =>
  !answers.some(({ selected_options }) => selected_options === 'Yes' || selected_options === 'yes');

/**
 * The order in which chosen options are sent, with the positions of their questions: when the rest of a second
 * declaration gets lost, the first one of the day lets nobody in any more.
 */
export function unsafeFirst(chosen: Readonly<Record<number, string>>): [position: string, option: string][] {
  const isHarmless = (selected_options: string) => Number(isSafe([{ selected_options }]));
  return Object.entries(chosen).sort(([, a], [, b]) => isHarmless(a) - isHarmless(b));
}

export const titleOf = (safe: boolean) => (safe ? 'Safe to Enter' : 'Unsafe to Enter');
