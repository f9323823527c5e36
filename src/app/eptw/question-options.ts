import { isOn, storedList } from '../core/stored';
import type { StageChecklistQuestion, StoredAnswer } from '../core/wire/rows/eptw';
import type { Ticks } from '../ui/fields/tick-list';

/** What there is to choose from: texts, or addresses of pictures. */
export function optionsOf(question: StageChecklistQuestion): string[] {
  const { option_a, option_b, option_c, option_d, options, question_type } = question;
  if (Number(question_type) === 3) return options ? options.split(',') : [];
  return [option_a, option_b, option_c, option_d].filter((option) => !!option).map(String);
}

/** The boxes that were touched. */
export const ticksOf = (answer?: StoredAnswer): Ticks => ticksIn(answer) ?? {};

/** The same; undefined when they can't be read. */
export function ticksIn(answer?: StoredAnswer): Ticks | undefined {
  const stored = answer?.check_options;
  const records = stored === '-' ? [] : storedList<Record<string, unknown>>(stored);
  if (records === undefined) return undefined;
  return Object.fromEntries(
    (records ?? []).flatMap((record) =>
      Object.entries(record).map(([option, value]) => [option, isOn(value)]),
    ),
  );
}
