import { Component, input } from '@angular/core';
import { Position } from '../device/position';

export interface MapPoint extends Position {
  label: string;
}

/** "Location": a map of the places where a record was worked on. On iOS there is none. */
@Component({
  selector: 'app-stage-map',
  template: `@if (!points().length) {
    {{ emptyText() }}
  }`,
})
export class StageMap {
  /** The map is centred on the first. */
  readonly points = input.required<readonly MapPoint[]>();
  /** Stands in the map's place while there are no points. */
  readonly emptyText = input('Location not available');
}
