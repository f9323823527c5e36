import { Component, input, output } from '@angular/core';

/** One row of a feature's status table. Its lists, views and menus read the same table. */
export interface Status {
  /** As the server writes it, and what else means the same. */
  code: string;
  aliases?: readonly string[];
  text: string;
  /** Name of its colours in the theme. */
  colour: string;
  /** Field of the record with the time since when it holds. */
  since?: string;
  /** The step that may follow. */
  next?: string;
}

/** The row of a status, whatever its case. */
export function statusOf<Row extends Status>(table: readonly Row[], code: unknown): Row | undefined {
  const wanted = String(code ?? '').toLowerCase();
  return table.find((row) => [row.code, ...(row.aliases ?? [])].some((own) => own.toLowerCase() === wanted));
}

/** The status among the buttons of a page header; for whoever may take the next step it opens a menu. */
@Component({
  selector: 'app-status-menu',
  template: `<button type="button" (click)="entries().length && chosen.emit(entries()[0])">
    {{ status()?.text }}
  </button>`,
})
export class StatusMenu {
  readonly status = input.required<Status | undefined>();
  /** The steps that this user may take now. */
  readonly entries = input<readonly string[]>([]);
  readonly chosen = output<string>();
}
