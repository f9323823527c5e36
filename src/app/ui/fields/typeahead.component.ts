import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import {
  IonContent,
  IonInfiniteScroll,
  IonInfiniteScrollContent,
  IonSearchbar,
  IonToolbar,
} from '@ionic/angular';
import { ChoiceHeader } from './choice-header';

/** Rows drawn at first, and added each time the reader nears the end: a list may hold thousands. */
const STEP = 100;

/** The searchable list behind a pick field. It hands the choice over and leaves the closing to its host. */
@Component({
  selector: 'app-typeahead',
  templateUrl: './typeahead.component.html',
  styleUrl: './choices.css',
  styles: ':host { display: contents }',
  imports: [ChoiceHeader, IonContent, IonInfiniteScroll, IonInfiniteScrollContent, IonSearchbar, IonToolbar],
})
export class TypeaheadComponent<Row extends object> {
  readonly items = input<readonly Row[]>([]);
  readonly selectedItem = input<unknown>();
  readonly title = input('Select One');
  readonly itemIDField = input.required<keyof Row & string>();
  readonly itemTextField = input.required<keyof Row & string>();
  readonly selectionChange = output<unknown>();
  readonly selectionCancel = output();

  protected readonly workingSelectedValue = linkedSignal(() => this.selectedItem());
  private readonly searchText = signal('');
  protected readonly filteredItems = computed(() => {
    const wanted = this.searchText().toLowerCase();
    return wanted
      ? this.items().filter((row) => this.text(row).toLowerCase().includes(wanted))
      : this.items();
  });
  private readonly limit = linkedSignal({ source: this.filteredItems, computation: () => STEP });
  protected readonly drawn = computed(() => this.filteredItems().slice(0, this.limit()));
  protected readonly more = computed(() => this.limit() < this.filteredItems().length);

  protected text(row: Row): string {
    return String(row[this.itemTextField()] ?? '');
  }

  protected filterList(text?: string | null): void {
    this.searchText.set(text ?? '');
  }

  protected drawMore(scroll: { complete(): Promise<void> }): void {
    this.limit.update((limit) => limit + STEP);
    void scroll.complete();
  }

  protected selectRadio(id: unknown): void {
    this.workingSelectedValue.set(id);
    this.confirmChanges();
  }

  protected confirmChanges(): void {
    this.selectionChange.emit(this.workingSelectedValue());
  }
}
