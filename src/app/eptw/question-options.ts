import type { StageChecklistQuestion, StoredAnswer } from '../core/rows/eptw';
import { isOn, storedList } from '../core/stored';
import type { Ticks } from '../ui/tick-list';

/** What there is to choose from: texts, or addresses of pictures. */
export function optionsOf(question: StageChecklistQuestion): string[] {
  const { option_a, option_b, option_c, option_d, options, question_type } = question;
  if (Number(question_type) === 3) return options ? options.split(',') : [];
  return [option_a, option_b, option_c, option_d].filter((option) => !!option).map(String);
}

/** The boxes that were touched. */
export function ticksOf(answer?: StoredAnswer): Ticks {
  const records = storedList<Record<string, unknown>>(answer?.check_options) ?? [];
  return Object.fromEntries(
    records.flatMap((record) => Object.entries(record).map(([option, value]) => [option, isOn(value)])),
  );
}
