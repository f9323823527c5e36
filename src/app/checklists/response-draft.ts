import { type WritableSignal, signal } from '@angular/core';
import type { DynamicColumn, DynamicResponse } from '../core/wire/rows/checklists';
import type { Check } from '../ui/fields/missing-part';
import { isFilled } from './questions';

/** A copy of one response to a table question, to be read, or changed and saved. */
export class ResponseDraft {
  readonly cells: readonly WritableSignal<string>[];
  /** Addresses of what is attached to it */
  readonly files: WritableSignal<readonly string[]>;
  private readonly hadFiles: boolean;

  constructor(
    readonly columns: readonly DynamicColumn[],
    private readonly responses: readonly DynamicResponse[],
    /** Its place among the responses; a new one stands behind them. */
    readonly position = responses.length,
    readonly isReadonly = false,
  ) {
    const response = responses[position] as DynamicResponse | undefined;
    this.cells = columns.map((_, i) => signal(String(response?.[i] ?? '')));
    this.files = signal(response?.file ?? []);
    this.hadFiles = !!response?.file;
  }

  get isNew(): boolean {
    return this.position === this.responses.length;
  }

  /** The first response fills every column, the others at least one, as far as they can be filled. */
  missing(canFill: (position: number) => boolean = () => true): Check[] {
    const isOpen = (cell: () => string, i: number) =>
      !isFilled(cell(), this.columns[i].input_type === 'number');
    const open = this.cells.filter(isOpen);
    if (this.position && open.length < this.cells.length) return [];
    const complaint = this.position ? 'Please fill at least one answer' : 'Please fill all the answers';
    return open.filter((cell) => canFill(this.cells.indexOf(cell))).map((cell) => [cell, complaint]);
  }

  /** All responses, with this one in its place. */
  joined(): DynamicResponse[] {
    const response: DynamicResponse = Object.fromEntries(this.cells.map((cell, i) => [i, cell()]));
    if (this.hadFiles || this.files().length) response.file = [...this.files()];
    return [...this.responses.slice(0, this.position), response, ...this.responses.slice(this.position + 1)];
  }
}
