import { computed, effect, signal, untracked } from '@angular/core';
import { Id, sameEntry } from '../../core/identifiers';
import { comparable } from '../../core/texts';

export interface ChoiceOptions<Row> {
  idField: keyof Row & string;
  textField: keyof Row & string;
  /** Identifier of the entry "Others", which ends the list; without it nothing can be typed. */
  others?: Id;
  /** Said when nothing is chosen, and when "Others" has no text. */
  missing: string;
  untyped?: string;
  /** A text of blanks will do. */
  blanks?: boolean;
  /** Creates the typed entry and gives its identifier. Without it the text travels in the record. */
  save?: (text: string) => Promise<Id>;
}

/** What has to be chosen before a list is known: another `Choice`, or what stands for one. */
interface Lead<Key> {
  id: () => Key | undefined;
  /** What is said while it is missing. */
  check: () => string | undefined;
  first?: () => string | undefined;
}

/** What is chosen or typed in an `app-pick-or-add`. The page holds it, so it outlives the step that shows it. */
export class Choice<Row extends object> {
  /** The list as the server gave it, without "Others"; nothing until it has come, and the field stays shut. */
  readonly rows = signal<readonly Row[] | undefined>(undefined);
  /** The list is on its way. */
  readonly loading = signal(false);
  /** The chosen row; in edit mode the record's own. */
  readonly chosen = signal<Row | undefined>(undefined);
  /** What is typed for "Others". */
  readonly text = signal('');

  readonly id = computed(() => this.idOf(this.chosen()));
  readonly isOthers = computed(() => sameEntry(this.id(), this.options.others));
  /** What the field offers; the record's own row stays among it when the list no longer has it. */
  readonly entries = computed(() => {
    const rows = this.rows();
    const chosen = this.chosen();
    const isListed = !chosen || this.isOthers() || rows?.some((row) => sameEntry(this.idOf(row), this.id()));
    const own = isListed ? [] : this.unlistedRow(chosen);
    return [...(rows ?? []), ...own, ...(rows || this.isOthers() ? this.others : [])];
  });
  /** The list has failed to come; known until it comes or another one is wanted. */
  readonly failed = signal(false);
  /** Why the field stays shut. */
  readonly trouble = computed(() => {
    if (this.failed()) return 'The list could not be loaded. Tap to try again.';
    return this.rows() && !this.entries().length ? 'There is nothing to choose from.' : undefined;
  });
  /** What is typed for "Others" and not in the list yet. */
  readonly unlisted = computed(() => (this.isOthers() && !this.twin() ? this.text() : ''));

  /** The listed row that says what is typed. */
  private readonly twin = computed(() => {
    const same = (row: Row) => comparable(row[this.options.textField]) === comparable(this.text());
    return this.isOthers() ? this.rows()?.find(same) : undefined;
  });
  private readonly others: Row[];
  private lead?: Lead<unknown>;
  private source?: () => Promise<readonly Row[]>;
  private arrival?: Promise<void>;
  private creation?: Promise<void>;

  constructor(readonly options: ChoiceOptions<Row>) {
    this.others = options.others === undefined ? [] : [this.entry(options.others, 'Others')];
  }

  /** Asks for the list. */
  load(source: () => Promise<readonly Row[]>): Promise<void> {
    if (source !== this.source) this.forget();
    this.source = source;
    this.loading.set(true);
    const arrival: Promise<void> = source()
      .catch(() => undefined)
      .then((rows) => {
        // Meanwhile another list may be wanted.
        if (arrival !== this.arrival) return;
        this.loading.set(false);
        if (rows) this.rows.set(rows);
        this.failed.set(!this.rows());
      });
    return (this.arrival = arrival);
  }

  private forget(): void {
    this.source = this.arrival = undefined;
    this.loading.set(false);
    this.failed.set(false);
    this.rows.set(undefined);
  }

  /** Asks once more for the same list; what is known stays until the answer. */
  async reload(): Promise<void> {
    if (this.source) await this.load(this.source);
  }

  retry(): void {
    if (this.failed() && !this.loading()) void this.reload();
  }

  /** What has to be chosen first, in the words of that one's check. */
  first(): string | undefined {
    const lead = this.lead;
    return lead && lead.id() === undefined ? (lead.first?.() ?? lead.check()) : undefined;
  }

  /**
   * Loads the list that belongs to what was chosen elsewhere, and with every change there a new one, of which
   * the user has to choose again. Where that is another `Choice`, a tap on this one says so while it is missing. To be
   * called while the page is created.
   */
  follow<Key extends Id | readonly Id[]>(
    lead: Lead<Key> | Lead<Key>['id'],
    list: (key: Key) => Promise<readonly Row[]>,
  ): void {
    const key = typeof lead === 'function' ? lead : lead.id;
    if (typeof lead !== 'function') this.lead = lead;
    let followed: Key | undefined;
    let before: Row | undefined;
    effect(() => {
      const wanted = key();
      const chosen = this.chosen();
      // A record that is loaded anew brings its own entry along.
      const isStale = chosen === before || wanted === undefined;
      before = chosen;
      // A route tells "31" where a row has 31, and whoever chooses the same again loses nothing.
      if (wanted === followed || sameEntry(wanted, followed)) return;
      if (followed !== undefined && isStale) {
        this.chosen.set(undefined);
        this.text.set('');
      }
      followed = wanted;
      if (wanted === undefined) this.forget();
      else untracked(() => void this.load(() => list(wanted)));
    });
  }

  /** Whether there is something to choose from, once that is known. What has failed to come is asked for again. */
  async canOpen(): Promise<boolean> {
    if (!this.rows()?.length) {
      if (!this.loading()) void this.reload();
      while (this.loading()) await this.arrival;
    }
    return !!this.rows() && this.entries().length > 0;
  }

  /** Chooses "Others", with the record's free text. */
  type(text: string): void {
    this.chosen.set(this.others[0]);
    this.text.set(text);
  }

  /** What is still missing. */
  check(): string | undefined {
    if (!this.chosen()) return this.options.missing;
    const text = this.options.blanks ? this.text() : this.text().trim();
    return this.isOthers() && !text ? this.options.untyped : undefined;
  }

  /** The typed entry exists now: should the record fail, the next try finds it in the list. */
  add(id: Id, text = this.text()): void {
    this.rows.update((rows = []) => [...rows, this.entry(id, text)]);
  }

  /**
   * The identifier to send. For a typed text that equals a listed one, that one becomes the choice; else it is created,
   * once for all who ask meanwhile.
   */
  async resolve(): Promise<Id | undefined> {
    const twin = this.twin();
    const { save } = this.options;
    if (!save) return this.idOf(twin) ?? this.id();
    if (twin) {
      this.chosen.set(twin);
      this.text.set('');
    }
    const text = this.unlisted().trim();
    if (!text) return this.id();
    await (this.creation ??= this.create(text, save));
    // The user may have chosen or typed another one since.
    return this.resolve();
  }

  private async create(text: string, save: (text: string) => Promise<Id>): Promise<void> {
    const { source } = this;
    try {
      const id = await save(text);
      // The list may be another place's by now.
      if (source !== this.source) return;
      this.add(id, text);
    } finally {
      this.creation = undefined;
    }
  }

  /** One that was chosen by its identifier alone has no name until the list has come. */
  private unlistedRow(chosen: Row): Row[] {
    if (chosen[this.options.textField]) return [chosen];
    return this.rows() ? [this.entry(this.idOf(chosen)!, '(no longer listed)')] : [];
  }

  private idOf(row: Row | undefined): Id | undefined {
    return row?.[this.options.idField] as Id | undefined;
  }

  private entry(id: Id, text: string): Row {
    return { [this.options.idField]: id, [this.options.textField]: text } as Row;
  }
}
