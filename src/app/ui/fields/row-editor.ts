import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChild,
  inject,
  input,
  signal,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { addCircleOutline, checkmarkDoneCircleOutline } from 'ionicons/icons';
import { firesInput } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { fresh } from '../fresh';
import { TextField, FormFields, emptyFields, fillFrom, missingIn, shows, textOf } from './form-fields';
import { ListedRow } from './listed-row';

addIcons({ addCircleOutline, checkmarkDoneCircleOutline });

/** Rows that are typed in one after the other. The page holds them, so they outlive the step that shows them. */
export class EnteredRows<Row extends object> {
  readonly rows = signal<readonly Row[]>([]);
  /** The row that the entry fields hold; nothing while they hold a new one. */
  readonly edited = signal<Row | undefined>(undefined);
  /** Something is typed that is not among the rows yet. */
  readonly pending = computed(() => this.fields.some((field) => field.value().trim()));

  constructor(
    /** The entry fields, each named like the field of a row that it holds. Two may take turns in holding one. */
    readonly fields: readonly (TextField & { name: keyof Row & string })[],
    /** What keeps an entry from being added. */
    private readonly check = (_rows: readonly Row[]) => missingIn(fields),
  ) {}

  edit(row: Row): void {
    emptyFields(this.fields);
    fillFrom(row, this.fields);
    this.edited.set(row);
  }

  /** If it is being edited, what the entry fields hold is a new row from now on. */
  remove(row: Row): void {
    this.rows.update((rows) => rows.filter((other) => other !== row));
    if (row === this.edited()) this.edited.set(undefined);
  }

  /** Adds what is typed, or puts it in the place of the row that it came from. Gives what is wrong with it. */
  add(): string | undefined {
    const wrong = this.check(this.rows());
    if (wrong) return wrong;
    const entries = this.fields.filter(shows).map((field) => [field.name, textOf(field)]);
    const row = Object.fromEntries(entries) as Row;
    const edited = this.edited();
    this.rows.update((rows) => (edited ? rows.map((old) => (old === edited ? row : old)) : [...rows, row]));
    emptyFields(this.fields);
    this.edited.set(undefined);
    return undefined;
  }
}

/** Rows with pencil and bin, and one line of fields to enter them. The template between its tags draws a row. */
@Component({
  selector: 'app-row-editor',
  templateUrl: './row-editor.html',
  styleUrl: './row-editor.css',
  imports: [FormFields, IonIcon, ListedRow, NgTemplateOutlet],
})
export class RowEditor<Row extends object> {
  readonly rows = input.required<EnteredRows<Row>>();
  /** Said while there are none. */
  readonly emptyText = input('');
  /** The entry fields stand over the rows. */
  readonly entryFirst = input(false, { transform: booleanAttribute });

  protected readonly template =
    contentChild.required<TemplateRef<{ $implicit: Row; number: number }>>(TemplateRef);
  private readonly fireInput = firesInput();
  private readonly overlays = inject(Overlays);
  private readonly isJustAdded = fresh(() => this.rows().rows());

  protected remove(row: Row): void {
    this.rows().remove(row);
    this.fireInput();
  }

  protected add(): void {
    // The second tap of one finger adds nothing, and misses nothing.
    const isSecondTap = this.isJustAdded() && !this.rows().pending();
    const wrong = isSecondTap ? undefined : this.rows().add();
    if (wrong) this.overlays.toastMsg(wrong);
  }
}
