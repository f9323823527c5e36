/*
 * Turns permit counts into charts that can also be handed on as an HTML page. `stages` and `kinds`
 * fix names, colours and order, and the server's lists are matched to them by position.
 * `byActivity` and `byCategory` each return a `ChartPage` that holds the same figures twice, as
 * chart values and as text; `pageOf` sets that text and a picture of the chart into HTML.
 */
import {
  bagCheckOutline,
  buildOutline,
  clipboardOutline,
  constructOutline,
  eyeOutline,
  flashOutline,
  lockClosed,
  newspaperOutline,
} from 'ionicons/icons';
import { Id } from '../core/identifiers';
import type { PermitCounts } from '../core/wire/rows/eptw';
import { ChartData } from './chart-data';

interface StageFigure {
  field: keyof PermitCounts;
  tile: string;
  icon: string;
  /** What the chart calls it. */
  series: string;
  colour: string;
}

/**
 * The chart uses the tile's name unless a fifth argument says otherwise: "Closed Permits" on the
 * tile is "Closed" in the chart.
 */
const stage = (
  field: keyof PermitCounts,
  tile: string,
  icon: string,
  colour: string,
  series = tile,
): StageFigure => ({ field, tile, icon, colour, series });

/** In the order in which a permit passes them, and in which the server counts them. */
export const stages: StageFigure[] = [
  stage('create', 'New Permits', newspaperOutline, '#addfe1'),
  stage('custodian_approval', 'Custodian Approval', bagCheckOutline, '#f6cf76'),
  stage('issuer_approval', 'Issuer Approval', constructOutline, '#7ffc03'),
  stage('initiator_review', 'Initiator Review', eyeOutline, '#874491'),
  stage('gas_tester', 'Gas Tester', clipboardOutline, '#f73231', 'Gas Testers'),
  stage('isolator', 'Isolator', buildOutline, '#c9722a'),
  stage('energy_res', 'Energy Restoration', flashOutline, '#e3b17f'),
  stage('closed', 'Closed Permits', lockClosed, '#bd2820', 'Closed'),
];

/** In the server's order. The page has names of its own for two of them. */
const kinds = [
  { name: 'General Permit', colour: '#e8cd00' },
  { name: 'Hot Work Permit', colour: '#ff4500' },
  { name: 'Confined Space Permit', colour: '#008000' },
  { name: 'Electrical & Loto Work Permit', onPage: 'Electrical &amp; Loto Permit', colour: '#0000ff' },
  { name: 'Work At Height', onPage: 'Work at Height Permit', colour: '#808080' },
];

/** A chart that can be handed on as a page, with all its figures in words. */
export interface ChartPage {
  chart: ChartData;
  fileName: string;
  title: string;
  /**
   * Left out, the page has no subheading above the figures.
   */
  figuresTitle?: string;
  /** They go into HTML: names and colours of ours, and numbers. */
  figures: { colour: string; text: string }[];
}

export function byActivity({
  date,
  activity,
}: {
  date?: string[] | null;
  activity?: Id[][] | null;
}): ChartPage {
  const series = stages.map(({ series: name, colour }, place) => {
    // The list at index 0 belongs to the first stage, and a missing one becomes an empty series.
    // `Number` also keeps markup out of the page: a text like "<script>" turns into NaN.
    return { name, colour, values: (activity?.[place] ?? []).map(Number) };
  });
  return {
    chart: { heading: 'By Activity', kind: 'bar', labels: date ?? [], series },
    fileName: 'activity_dashboard_chart.pdf',
    title: 'ePTW activity dashboard',
    figuresTitle: 'Date wise Activity',
    figures: series.map(({ name, colour, values }) => ({ colour, text: `${name} - ${values.join(', ')}` })),
  };
}

export function byCategory(counts: Id[]): ChartPage {
  // Goes by our kinds, not by the answer: `['4', 0]` becomes 4, 0, 0, 0, 0, and surplus counts are
  // ignored.
  const values = kinds.map((_, place) => Number(counts[place] ?? 0));
  return {
    chart: {
      heading: 'By Category',
      kind: 'pie',
      labels: kinds.map(({ name }) => name),
      series: [{ values, colour: kinds.map(({ colour }) => colour) }],
    },
    fileName: 'category_dashboard_chart.pdf',
    title: 'ePTW category dashboard',
    figures: kinds.map(({ name, onPage = name, colour }, place) => {
      // The name falls back to the chart's own where `onPage` is absent. `onPage` is written as
      // HTML, hence its `&amp;`; the chart's label has a plain "&".
      return { colour, text: `${onPage} - ${values[place]}` };
    }),
  };
}

const swatch = 'display: inline-block; width: 12px; height: 12px; margin-right: 6px';

/**
 * Everything is inserted without escaping, so titles, headings and figures must arrive as valid
 * HTML, and `picture` as something that can stand in a `src` attribute.
 */
export const pageOf = ({ chart, title, figuresTitle, figures }: ChartPage, picture: string) => `
  <p>${title}</p>
  <p style="text-align: right"><img src="assets/imgs/logo.png" width="80"></p>
  <div style="padding: 0 16px; border: 2px solid #6b6a6a">
    <h1 style="color: #E9CD00; text-align: center">${chart.heading}</h1>
    <p>${chart.heading}</p>
    <p style="text-align: center"><img src="${picture}" style="max-width: 100%"></p>
    <div style="text-align: center">
      ${figuresTitle ? `<h2>${figuresTitle}</h2>` : ''}
      ${figures
        .map(({ colour, text }) => `<p><i style="${swatch}; background: ${colour}"></i>${text}</p>`)
        .join('')}
    </div>
  </div>`;
