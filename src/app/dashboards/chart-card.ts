import { Component, ElementRef, afterRenderEffect, computed, input, signal, viewChild } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle } from '@ionic/angular';
import type { drawChart } from './draw-chart';

export type ChartKind = 'pie' | 'doughnut' | 'line' | 'bar';

export interface Series {
  name?: string;
  /** One for each label; the server may give them as texts. */
  values: readonly (number | string)[];
  /** One for the series or, in pies and doughnuts, one for each value. */
  colour?: string | string[];
  /** Bars of one stack stand on each other, those of another beside them. */
  stack?: string;
}

export interface ChartData {
  labels: readonly string[];
  series: readonly Series[];
}

/** Whether there is anything to draw. */
export const hasFigures = ({ series }: ChartData) =>
  series.some(({ values }) => values.some((value) => Number(value)));

const palette = [
  '#307268',
  '#44c8f5',
  '#f19a4c',
  '#3140b5',
  '#c0ca33',
  '#874491',
  '#ee6c6c',
  '#8fb8ae',
  '#ffc94d',
  '#6c8ae4',
  '#b97a56',
  '#9aa5a1',
];

/** A chart under its heading, with its figures or series in words. */
@Component({
  selector: 'app-chart-card',
  templateUrl: './chart-card.html',
  styleUrl: './chart-card.css',
  imports: [IonCard, IonCardContent, IonCardHeader, IonCardTitle],
})
export class ChartCard {
  readonly heading = input.required<string>();
  readonly kind = input.required<ChartKind>();
  readonly chart = input.required<ChartData>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly draw = signal<typeof drawChart | undefined>(undefined);

  protected readonly isRound = computed(() => this.kind() === 'pie' || this.kind() === 'doughnut');
  private readonly coloured = computed<ChartData>(() => {
    const { labels, series } = this.chart();
    const colours = this.isRound() ? labels.map((_, i) => palette[i % palette.length]) : palette[0];
    return { labels, series: series.map((one) => ({ colour: colours, ...one })) };
  });
  /** What a single series counts, or the names of several. */
  protected readonly legend = computed(() => {
    const { labels, series } = this.coloured();
    if (series.length > 1) return series.map(({ name, colour }) => ({ name, colour, value: undefined }));
    const [{ values, colour }] = series;
    return labels.map((name, i) => ({ name, value: values[i], colour: Array.isArray(colour) && colour[i] }));
  });

  constructor() {
    void import('./draw-chart').then((module) => this.draw.set(module.drawChart));
    afterRenderEffect((onCleanup) => {
      const chart = this.draw()?.(this.canvas().nativeElement, this.kind(), this.coloured());
      onCleanup(() => chart?.destroy());
    });
  }
}
