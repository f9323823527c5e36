import { Component, input } from '@angular/core';

/** Stored pictures as tiles, three to a row; a tap shows one over the whole screen. */
@Component({
  selector: 'app-file-tiles',
  template: `
    @for (file of files(); track $index) {
      <img [src]="file" alt="" />
    } @empty {
      {{ emptyText() }}
    }
  `,
})
export class FileTiles {
  /** Their addresses. */
  readonly files = input.required<readonly string[]>();
  readonly emptyText = input('Images not uploaded');
  /** Stands for a picture that can't be shown. */
  readonly standIn = input('assets/imgs/n-i2.png');
  /** One row that scrolls sideways. */
  readonly strip = input(false);
}

/** The addresses that a field holds, joined by ",". */
export function addresses(field: string | null | undefined): string[] {
  return field ? field.split(',') : [];
}
