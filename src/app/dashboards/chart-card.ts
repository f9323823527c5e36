import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle } from '@ionic/angular';
import type { Chart } from 'chart.js';
import { alike } from '../core/alike';
import type { ChartData } from './chart-data';
import type { drawChart } from './draw-chart';

/** For slices and bars; the 23rd looks like the first. */
const palette = [
  '#e6194b',
  '#3cb44b',
  '#ffe119',
  '#4363d8',
  '#f58231',
  '#911eb4',
  '#46f0f0',
  '#f032e6',
  '#bcf60c',
  '#fabebe',
  '#008080',
  '#e6beff',
  '#9a6324',
  '#fffac8',
  '#800000',
  '#aaffc3',
  '#808000',
  '#ffd8b1',
  '#000075',
  '#808080',
  '#ffffff',
  '#000000',
];

/**
 * A chart under its heading, with its figures or series in words. A button for it goes between the tags. Slices
 * come and go with a tap on their words.
 */
@Component({
  selector: 'app-chart-card',
  templateUrl: './chart-card.html',
  styleUrl: './chart-card.css',
  imports: [IonCard, IonCardContent, IonCardHeader, IonCardTitle, NgTemplateOutlet],
})
export class ChartCard {
  readonly chart = input.required<ChartData>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly draw = signal<typeof drawChart | undefined>(undefined);
  private drawn?: Chart;

  protected readonly isRound = computed(() => ['pie', 'doughnut'].includes(this.chart().kind));
  private readonly coloured = computed<ChartData>(
    () => {
      const chart = this.chart();
      const usual =
        chart.kind === 'line' ? '#307268' : chart.labels.map((_, i) => palette[i % palette.length]);
      return {
        ...chart,
        series: chart.series.map((series) => ({ ...series, colour: series.colour ?? usual })),
      };
    },
    { equal: alike },
  );
  /** What a single series counts, or the names of several. */
  protected readonly legend = computed(() => {
    const { labels, series, shortLegend } = this.coloured();
    if (series.length > 1) return series.map(({ name, colour }, place) => ({ place, name, colour }));
    const [{ values, colour }] = series;
    return labels
      .map((name, i) => ({ place: i, name, value: values[i], colour: Array.isArray(colour) && colour[i] }))
      .filter(({ value }) => !shortLegend || Number(value));
  });

  /** The places of slices; other figures bring all of them back. */
  protected readonly hidden = linkedSignal({
    source: this.coloured,
    computation: (): ReadonlySet<number> => new Set(),
  });

  constructor() {
    void import('./draw-chart').then((module) => this.draw.set(module.drawChart));
    afterRenderEffect((onCleanup) => {
      this.drawn = this.draw()?.(this.canvas().nativeElement, this.coloured());
      onCleanup(() => this.drawn?.destroy());
    });
  }

  protected toggle(slice: number): void {
    if (!this.drawn) return;
    const hidden = new Set(this.hidden());
    if (!hidden.delete(slice)) hidden.add(slice);
    this.hidden.set(hidden);
    this.drawn.toggleDataVisibility(slice);
    this.drawn.update();
  }

  /** The address of a PNG of the chart as it stands, or will stand when all has moved to its place. */
  picture(): string {
    this.drawn?.stop().update('none');
    return this.canvas().nativeElement.toDataURL();
  }
}
