import { Component, computed, input, output, signal } from '@angular/core';
import { IonModal, IonSpinner } from '@ionic/angular';
import { sameEntry } from '../../core/identifiers';
import { firesInput } from '../../core/screen/entries';
import { lateTaps } from '../../core/screen/navigation';
import { TypeaheadComponent } from './typeahead.component';

/** A form field whose value is picked from a list: the box with its arrow, and the list that it opens. */
@Component({
  selector: 'app-pick-field',
  templateUrl: './pick-field.html',
  styleUrl: './pick-field.css',
  imports: [IonModal, IonSpinner, TypeaheadComponent],
})
export class PickField<Row extends object> {
  readonly items = input.required<readonly Row[]>();
  readonly idField = input.required<keyof Row & string>();
  readonly textField = input.required<keyof Row & string>();
  /** Identifier of the chosen row, as number or text. */
  readonly value = input<unknown>();
  /** What the box says while nothing is chosen; also its name for screen readers. */
  readonly emptyText = input('');
  readonly locked = input(false);
  /** The items are still on their way. */
  readonly loading = input(false);
  /** Asked at each tap, and may take its time; a page that answers false tells the user why. */
  readonly canOpen = input<() => boolean | Promise<boolean>>(() => true);
  readonly picked = output<Row>();

  private readonly fireInput = firesInput();
  private readonly tapped = lateTaps();
  protected readonly open = signal(false);
  protected readonly chosen = computed(() =>
    this.items().find((row) => sameEntry(row[this.idField()], this.value())),
  );
  protected readonly text = computed(() => this.chosen()?.[this.textField()]);

  protected async tap(): Promise<void> {
    const isWanted = this.tapped();
    if ((await this.canOpen()()) && isWanted()) this.open.set(true);
  }

  protected take(id: unknown): void {
    const row = this.items().find((item) => item[this.idField()] === id);
    if (!row) return;
    this.open.set(false);
    this.picked.emit(row);
    this.fireInput();
  }
}
