import { Component, computed, input, signal } from '@angular/core';
import { IonInput } from '@ionic/angular';
import { Id } from '../core/identifiers';
import { PickField } from './pick-field';
import { TextBox } from './text-box';

export interface ChoiceOptions<Row> {
  idField: keyof Row & string;
  textField: keyof Row & string;
  /** Identifier of the entry "Others", which ends the list. */
  others: Id;
  /** Said when nothing is chosen, and when "Others" has no text. */
  missing: string;
  untyped: string;
  /** A text of blanks will do. */
  blanks?: boolean;
  /** Creates the typed entry and gives its identifier. Without it the text travels in the record. */
  save?: (text: string) => Promise<Id>;
}

/** What is chosen or typed in an `app-pick-or-add`. The page holds it, so it outlives the step that shows it. */
export class Choice<Row extends object> {
  /** The list as the server gave it, without "Others"; nothing until it has come, and the field stays shut. */
  readonly rows = signal<readonly Row[] | undefined>(undefined);
  /** The chosen row; in edit mode the record's own. */
  readonly chosen = signal<Row | undefined>(undefined);
  /** What is typed for "Others". */
  readonly text = signal('');

  readonly id = computed(() => this.chosen()?.[this.options.idField] as Id | undefined);
  readonly isOthers = computed(() => String(this.id()) === String(this.options.others));
  /** What the field offers; the record's own row stays among it when the list no longer has it. */
  readonly entries = computed(() => {
    const rows = this.rows();
    const chosen = this.chosen();
    const listed = this.isOthers() || !chosen || rows?.some((row) => this.idOf(row) === String(this.id()));
    return [...(rows ?? []), ...(listed ? [] : [chosen]), ...(rows || this.isOthers() ? [this.others] : [])];
  });

  private readonly others: Row;

  constructor(readonly options: ChoiceOptions<Row>) {
    this.others = this.entry(options.others, 'Others');
  }

  /** Chooses "Others", with the record's free text. */
  type(text: string): void {
    this.chosen.set(this.others);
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
    const typed = this.text();
    const plain = (text: unknown) => String(text).trim().toLowerCase();
    const same = this.rows()?.find((row) => plain(row[this.options.textField]) === plain(typed));
    if (same) return same[this.options.idField] as Id;
    const id = await this.options.save?.(typed);
    if (id === undefined) return this.options.others;
    // Should the record fail now, the next try finds the entry.
    this.rows.update((rows = []) => [...rows, this.entry(id, typed)]);
    return id;
  }

  private idOf(row: Row): string {
    return String(row[this.options.idField]);
  }

  private entry(id: Id, text: string): Row {
    return { [this.options.idField]: id, [this.options.textField]: text } as Row;
  }
}

/** A pick field whose list ends with "Others", which opens a text box. */
@Component({
  selector: 'app-pick-or-add',
  template: `
    @let picked = choice();
    <app-pick-field
      [items]="picked.entries()"
      [idField]="picked.options.idField"
      [textField]="picked.options.textField"
      [value]="picked.id()"
      [emptyText]="emptyText()"
      [canOpen]="hasCome"
      [fieldId]="fieldId()"
      (picked)="picked.chosen.set($event)"
    />
    @if (picked.isOthers()) {
      @if (lines() > 1) {
        <app-text-box [rows]="lines()" [hint]="hint()" [(text)]="picked.text" />
      } @else {
        <ion-input
          [placeholder]="hint()"
          [attr.aria-label]="hint()"
          [value]="picked.text()"
          (ionInput)="picked.text.set($event.detail.value ?? '')"
        />
      }
    }
  `,
  styles: ':host { display: grid; gap: 12px }',
  imports: [IonInput, PickField, TextBox],
})
export class PickOrAdd<Row extends object> {
  readonly choice = input.required<Choice<Row>>();
  /** What the field says while nothing is chosen. */
  readonly emptyText = input.required<string>();
  /** Of the text box. */
  readonly hint = input.required<string>();
  /** Lines of the text box. */
  readonly lines = input(1);
  readonly fieldId = input<string>();

  protected readonly hasCome = () => !!this.choice().rows();
}
