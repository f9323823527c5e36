import { Component, input } from '@angular/core';

/** One line of a `LabelCard`. */
export interface Labelled {
  /** With its colon: "Name : ". */
  label: string;
  value: unknown;
  /** False leaves the line out. */
  when?: unknown;
  /** Stands in place of an empty text. */
  empty?: string;
  /** The value is HTML; what could run code is taken out of it. */
  html?: boolean;
}

/** A card of a detail view: heading, time, labelled values, and what stands between its tags. */
@Component({
  selector: 'app-label-card',
  template: `
    <h3>{{ heading() }}</h3>
    {{ time() }}
    @for (row of rows(); track row.label) {
      @if (row.when ?? true) {
        <p>{{ row.label }}{{ row.value === '' ? row.empty : row.value }}</p>
      }
    }
    <ng-content />
  `,
})
export class LabelCard {
  readonly heading = input.required<string>();
  /** Stands at the end of the heading. */
  readonly time = input('');
  readonly rows = input<readonly Labelled[]>([]);
}
