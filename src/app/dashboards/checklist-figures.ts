import { dateText } from '../core/dates';
import { Id } from '../core/identifiers';
import type { Named } from '../core/wire/rows/shared';
import { ChartData } from './chart-data';

export interface CategoryFigures {
  id: Id;
  cat_name: string;
  /** Undefined while they can't be had. */
  checklists?: Named[];
  /** How far its checklists have come, on average; undefined where the server doesn't say. */
  percent?: number;
}

/** The mean of percentages joined by commas; undefined without any. */
export function meanOf(percentages?: string | null): number | undefined {
  if (percentages === undefined || percentages === null) return undefined;
  const parts = percentages.split(',').map(Number);
  return Math.round(parts.reduce((sum, part) => sum + part, 0) / parts.length);
}

/** One bar for each period, named by its day, or by its first and last one. None without periods. */
export function scoreChart(dates: readonly string[] = [], values: readonly Id[] = []): ChartData | undefined {
  if (!dates.length) return undefined;
  // The last day comes first.
  const labels = dates.map((date) =>
    date
      .split('_')
      .reverse()
      .map((day) => dateText(day, 'd'))
      .join('-'),
  );
  return { heading: 'Score', kind: 'bar', labels, series: [{ values }] };
}
