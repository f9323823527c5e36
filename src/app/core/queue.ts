import { LocalStore } from './local-store';

/** A list in the store, in the order in which its entries came. */
export class Queue<Entry extends object> {
  entries: readonly Entry[];

  constructor(
    private readonly store: LocalStore,
    private readonly key: string,
  ) {
    this.entries = store.json<Entry[]>(key) ?? [];
  }

  /** Settles when the entries are on disk; when they can't be written, they are taken back. */
  async add(...given: Entry[]): Promise<void> {
    const entries = JSON.parse(JSON.stringify(given)) as Entry[]; // Their form may go on changing them.
    this.change([...this.entries, ...entries]);
    try {
      await this.written();
    } catch (error) {
      this.change(this.entries.filter((entry) => !entries.includes(entry)));
      throw error;
    }
  }

  remove(entry: Entry): void {
    this.change(this.entries.filter((each) => each !== entry));
  }

  /** Rejects while the disk still holds something else. */
  written(): Promise<void> {
    return this.store.flushed(this.key);
  }

  private change(entries: Entry[]): void {
    this.entries = entries;
    // A full disk lets go of a list, but takes no shorter one.
    if (entries.length) this.store.setJson(this.key, entries);
    else this.store.remove(this.key);
  }
}
