import { Component, computed, input } from '@angular/core';

/** A ring, filled clockwise to a percentage that stands in its middle. */
@Component({
  selector: 'app-progress-ring',
  template: `<span>{{ whole() }}%</span>`,
  styles: `
    :host {
      display: grid;
      place-items: center;
      width: 64px;
      aspect-ratio: 1;
      border-radius: 50%;
      background: conic-gradient(
        var(--tone, var(--ion-color-primary)) calc(var(--percent) * 1%),
        var(--app-line) 0
      );
    }

    span {
      display: grid;
      place-items: center;
      width: 80%;
      aspect-ratio: 1;
      border-radius: 50%;
      background: var(--app-surface);
      font-weight: 650;
    }
  `,
  host: { '[style.--percent]': 'percent() ?? 0' },
})
export class ProgressRing {
  /** From 0 to 100. While it isn't known the ring stays empty. */
  readonly percent = input<number | string>();
  /** Rounded down: 100 means that nothing is left. */
  protected readonly whole = computed(() => {
    const percent = this.percent();
    return percent === undefined ? '' : Math.floor(Number(percent));
  });
}
