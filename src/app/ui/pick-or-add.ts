import { Component, computed, input, signal } from '@angular/core';

type Id = number | string;

export interface ChoiceOptions<Row> {
  idField: keyof Row & string;
  textField: keyof Row & string;
  /** Identifier of the entry "Others", which ends the list. */
  others: Id;
  /** Said when nothing is chosen, and when "Others" has no text. */
  missing: string;
  untyped: string;
  /** Whether a text of blanks will do. */
  blanks?: boolean;
  /** Creates the typed entry and gives its identifier. Without it the text travels in the record. */
  save?: (text: string) => Promise<Id>;
}

/** What is chosen or typed in an `app-pick-or-add`. The page holds it, so it outlives the step that shows it. */
export class Choice<Row extends object> {
  /** The list as the server gave it, without "Others". */
  readonly rows = signal<readonly Row[]>([]);
  /** The chosen row; in edit mode the record's own. */
  readonly chosen = signal<Row | undefined>(undefined);
  /** What is typed for "Others". */
  readonly text = signal('');
  readonly isOthers = computed(() => String(this.id()) === String(this.options.others));

  constructor(readonly options: ChoiceOptions<Row>) {}

  id(): Id | undefined {
    return this.chosen()?.[this.options.idField] as Id | undefined;
  }

  /** Chooses "Others", with the record's free text. */
  type(text: string): void {
    this.chosen.set({
      [this.options.idField]: this.options.others,
      [this.options.textField]: 'Others',
    } as Row);
    this.text.set(text);
  }

  clear(): void {
    this.chosen.set(undefined);
    this.text.set('');
  }

  /** What is still missing. */
  check(): string | undefined {
    if (!this.chosen()) return this.options.missing;
    const text = this.options.blanks ? this.text() : this.text().trim();
    return this.isOthers() && !text ? this.options.untyped : undefined;
  }

  /** The identifier to send: a typed text that equals a listed one takes that one's, else it is saved. */
  async resolve(): Promise<Id | undefined> {
    if (!this.isOthers()) return this.id();
    const { idField, textField, others, save } = this.options;
    const plain = (text: unknown) => String(text).trim().toLowerCase();
    const same = this.rows().find((row) => plain(row[textField]) === plain(this.text()));
    if (same) return same[idField] as Id;
    if (!save) return others;
    const id = await save(this.text());
    this.rows.update((rows) => [...rows, { [idField]: id, [textField]: this.text() } as Row]);
    return id;
  }
}

/** A pick field whose list ends with "Others", which opens a text box. */
@Component({
  selector: 'app-pick-or-add',
  template: `<input [placeholder]="placeholder()" [value]="choice().text()" />`,
})
export class PickOrAdd<Row extends object> {
  readonly choice = input.required<Choice<Row>>();
  /** What the field says while nothing is chosen. */
  readonly emptyText = input.required<string>();
  /** Of the text box. */
  readonly placeholder = input.required<string>();
  /** Lines of the text box. */
  readonly lines = input(1);
  readonly fieldId = input<string>();
}
