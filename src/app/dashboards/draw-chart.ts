/*
 * Turns a `ChartData` into a Chart.js chart on a given canvas. Loading the module registers the
 * parts of Chart.js and sets the shared font and colour defaults; `drawChart` then makes a dataset
 * of each series and picks the axes by kind. It keeps no hold of the chart, so the caller must
 * destroy it before drawing on the same canvas again, or Chart.js throws.
 */
import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  ChartConfiguration,
  DoughnutController,
  LineController,
  LineElement,
  LinearScale,
  PieController,
  PointElement,
  Tooltip,
} from 'chart.js';
import { ChartData } from './chart-data';

// Chart.js throws on a controller or scale that isn't registered, so a new kind of chart needs its
// parts here too.
Chart.register(
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  DoughnutController,
  LineController,
  LineElement,
  LinearScale,
  PieController,
  PointElement,
  Tooltip,
);
/**
 * Read once, at load: a theme that changes these variables later does not reach the defaults.
 */
const style = getComputedStyle(document.documentElement);
Chart.defaults.font.family = style.getPropertyValue('--ion-font-family');
Chart.defaults.font.size = 13;
Chart.defaults.color = style.getPropertyValue('--app-muted');

type Options = ChartConfiguration['options'];

/**
 * Nine ticks in steps of 4 reach from 0 to 32; for higher counts Chart.js widens the step.
 */
const line: Options = {
  scales: {
    x: { grid: { display: false } },
    y: { beginAtZero: true, ticks: { stepSize: 4, maxTicksLimit: 9 }, grid: { display: false } },
  },
};

const lineInOnes: Options = {
  scales: {
    x: { ticks: { autoSkip: false, minRotation: 90 }, grid: { display: false } },
    y: { beginAtZero: true, ticks: { stepSize: 1, maxTicksLimit: 9 }, grid: { display: false } },
  },
};

const bar: Options = {
  scales: {
    x: {
      stacked: true,
      ticks: {
        autoSkip: false,
        maxRotation: 90,
        // A long one would lay the others flat over each other. Two names often differ at their ends alone.
        callback(value) {
          // On a category axis `value` is the index of the label. `this` is the scale, so the
          // callback can't become an arrow function.
          const label = this.getLabelForValue(Number(value));
          // Eight characters, the ellipsis and the last seven make 16: "Confined Space Permit"
          // becomes "Confined… Permit".
          return label.length > 16 ? `${label.slice(0, 8)}…${label.slice(-7)}` : label;
        },
      },
      grid: { display: false },
    },
    y: { stacked: true, beginAtZero: true, ticks: { precision: 0 }, grid: { display: false } },
  },
};

const options: Record<ChartData['kind'], Options> = { pie: {}, doughnut: {}, line, bar };

/** Follows the size of the element around the canvas, also when that was hidden at first. */
export function drawChart(canvas: HTMLCanvasElement, { kind, labels, series, inOnes }: ChartData): Chart {
  // `inOnes` overrules the options of the kind. Without a fixed aspect ratio the chart takes the
  // height of its container.
  return new Chart(canvas, {
    type: kind,
    data: {
      labels: [...labels],
      datasets: series.map(({ name, values, colour, stack }) => ({
        label: name,
        data: values.map(Number),
        backgroundColor: colour,
        ...(kind === 'line' && { borderColor: colour, borderWidth: 2, tension: 0.4 }),
        ...(kind === 'bar' && { stack, maxBarThickness: 40 }),
      })),
    },
    options: { ...(inOnes ? lineInOnes : options[kind]), maintainAspectRatio: false },
  });
}
