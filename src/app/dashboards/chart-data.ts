interface Series {
  name?: string;
  /** One for each label; the server may give them as texts. */
  values: readonly (number | string)[];
  /** One for the series or, in pies and doughnuts, one for each value. */
  colour?: string | string[];
  /** Bars of one stack stand on each other, those of another beside them. */
  stack?: string;
}

export interface ChartData {
  heading: string;
  kind: 'pie' | 'doughnut' | 'line' | 'bar';
  labels: readonly string[];
  series: readonly Series[];
  /** Leaves out of the legend what counts nothing. */
  shortLegend?: boolean;
  /** A line writes every label, upright, and counts in ones. */
  inOnes?: boolean;
}

/** Whether there is anything to draw. */
export const hasFigures = ({ series }: ChartData) =>
  series.some(({ values }) => values.some((value) => Number(value)));
