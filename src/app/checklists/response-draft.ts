import { type WritableSignal, signal } from '@angular/core';
import type { DynamicColumn, DynamicResponse } from '../core/rows/checklists';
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
  missing(canFill: (position: number) => boolean = () => true): string | undefined {
    const filled = this.cells.map((cell, i) => isFilled(cell(), this.columns[i].input_type === 'number'));
    const open = filled.flatMap((isDone, i) => (!isDone && canFill(i) ? i : []));
    if (!open.length) return undefined;
    if (this.position === 0) return 'Please fill all the answers';
    return filled.includes(true) ? undefined : 'Please fill at least one answer';
  }

  /** All responses, with this one in its place. */
  joined(): DynamicResponse[] {
    const response: DynamicResponse = Object.fromEntries(this.cells.map((cell, i) => [i, cell()]));
    if (this.hadFiles || this.files().length) response.file = [...this.files()];
    return [...this.responses.slice(0, this.position), response, ...this.responses.slice(this.position + 1)];
  }
}
