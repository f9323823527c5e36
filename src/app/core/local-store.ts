import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Directory, Encoding, Filesystem, FilesystemPlugin } from '@capacitor/filesystem';

/**
 * The app's texts by key: who is signed in, cached lists, records still to be sent. Changes take effect at once
 * and follow to the disk.
 */
@Injectable({ providedIn: 'root' })
export class LocalStore {
  private readonly items = new Map<string, Item>();
  /** Big texts, where there is no disk. */
  private readonly big = new Map<string, string>();
  /** Big texts that earlier runs have left */
  private left: readonly string[] = [];
  private disk?: Disk;

  /**
   * Takes in what is on disk; a store that was never loaded lives in memory only. False when some of it could
   * not be read: those keys count as absent.
   */
  async load(disk: Disk = Filesystem): Promise<boolean> {
    // Fails from the second start on, when the folder is there.
    await disk.mkdir({ ...folder, recursive: true }).catch(() => null);
    const { files } = await disk.readdir(folder);
    const names = files.map((file) => file.name).filter((name) => /\.[01]$/.test(name));
    for (const name of names) this.item(name.slice(0, -2)).files.push(name);
    const whole = await Promise.all([...this.items.values()].map((item) => item.read(disk)));
    this.disk = disk;
    // What can't be read, now or once, may name any of them.
    const isSpoilt = !whole.every(Boolean) || files.some(({ name }) => /\.[01]-\d+$/.test(name));
    if (!isSpoilt) {
      this.left = files.flatMap(({ name }) => (name.endsWith('.big') ? name.slice(0, -4) : []));
    }
    return whole.every(Boolean);
  }

  get(key: string): string | null {
    return this.items.get(key)?.value ?? null;
  }

  set(key: string, value: string): void {
    this.change(key, value);
  }

  /** The parsed value; null when it is absent, JSON null or unreadable. */
  json<T>(key: string): T | null {
    try {
      return JSON.parse(this.get(key) ?? 'null') as T | null;
    } catch {
      return null;
    }
  }

  setJson(key: string, value: unknown): void {
    this.set(key, JSON.stringify(value ?? null));
  }

  /** Leaves nothing of the value on disk, not even on a full one. */
  remove(key: string): void {
    this.change(key, null);
  }

  /** Keeps a big text on disk alone, where no start reads it. Rejects when there is no room for it. */
  async keepBig(key: string, text: string): Promise<void> {
    if (!this.disk) this.big.set(key, text);
    else
      await write(this.disk, `${key}.big`, text).catch(async (error: unknown) => {
        await this.dropBig(key);
        throw error;
      });
  }

  async bigText(key: string): Promise<string> {
    const { disk } = this;
    if (!disk) return this.big.get(key)!;
    // Who can't read it gives it up, so once is not enough.
    return textOf(disk, `${key}.big`).catch(() => textOf(disk, `${key}.big`));
  }

  async dropBig(key: string): Promise<void> {
    this.big.delete(key);
    if (this.disk) await wipe(this.disk, `${key}.big`);
  }

  /** Of those that earlier runs have left, nobody needs more than these: the app has ended while it wrote the others. */
  async dropBigBut(keys: readonly string[]): Promise<void> {
    const orphans = this.left.filter((key) => !keys.includes(key));
    this.left = [];
    await Promise.allSettled(orphans.map((key) => this.dropBig(key)));
  }

  /** Settles when all changes, or those of one key, are on disk; rejects when they could not be written. */
  async flushed(key?: string): Promise<void> {
    const { disk } = this;
    const items = key ? [this.item(key)] : [...this.items.values()];
    if (disk) await Promise.all(items.map((item) => item.save(disk)));
  }

  private change(key: string, value: string | null): void {
    this.item(key).value = value;
    // All of them: what found the disk full before may find room by now.
    this.flushed().catch((error: unknown) => console.error('Not everything is on disk.', error));
  }

  private item(key: string): Item {
    let item = this.items.get(key);
    if (!item) this.items.set(key, (item = new Item(key)));
    return item;
  }
}

export type Disk = Pick<
  FilesystemPlugin,
  'mkdir' | 'readdir' | 'readFile' | 'writeFile' | 'deleteFile' | 'rename'
>;

/** Neither cleared when the device runs short nor copied to a cloud. */
const folder = { path: 'store', directory: Directory.LibraryNoCloud };
const file = (name: string) => ({ ...folder, path: `${folder.path}/${name}`, encoding: Encoding.UTF8 });
const textOf = async (disk: Disk, name: string) => (await disk.readFile(file(name))).data as string;

async function write(disk: Disk, name: string, data: string): Promise<void> {
  await disk.writeFile({ ...file(name), data });
  // A browser reports the write first and drops it afterwards when the disk is full.
  const kept = Capacitor.isNativePlatform() ? data : await textOf(disk, name);
  if (kept !== data) throw new Error('The disk is full.');
}

/** Deletes a file, if there is one. */
async function wipe(disk: Disk, name: string): Promise<void> {
  try {
    await disk.deleteFile(file(name));
  } catch (error) {
    const isThere = await textOf(disk, name).then(
      () => true,
      () => false,
    );
    if (isThere) throw error;
  }
}

/** One key. Its two files are written in turn, since a write that is cut short spoils what it writes over. */
class Item {
  value: string | null = null;
  readonly files: string[] = [];
  private version = 0;
  /** What the newest file holds; undefined while nobody can tell. */
  private stored: string | null | undefined = null;
  private unread = false;
  private writing?: Promise<void>;

  constructor(private readonly key: string) {}

  /** False when there is something that the app can't read. */
  async read(disk: Disk): Promise<boolean> {
    try {
      const texts = await Promise.all(
        this.files.map((name) => textOf(disk, name).catch(() => textOf(disk, name))),
      );
      const newest = texts.flatMap(version).sort((a, b) => b.version - a.version)[0];
      if (newest) {
        this.version = newest.version;
        this.value = this.stored = newest.value;
        return true;
      }
      // Both are spoilt. Out of the way they stay, for what a person may still find in them.
      for (const name of this.files) {
        await disk.rename({
          directory: folder.directory,
          from: file(name).path,
          to: file(`${name}-${Date.now()}`).path,
        });
      }
    } catch {
      // It may be whole at the next start, so nothing is written over it until then.
      this.unread = true;
    }
    return false;
  }

  /** Joins a write under way, which goes on until it has caught up with the value. */
  save(disk: Disk): Promise<void> {
    return (this.writing ??= this.write(disk));
  }

  private file(version: number): string {
    return `${this.key}.${version % 2}`;
  }

  private async write(disk: Disk): Promise<void> {
    try {
      await Promise.resolve(); // Changes of one moment are one write.
      while (this.value !== this.stored) {
        if (this.unread) throw new Error('The files of this key could not be read.');
        const next = { version: this.version + 1, value: this.value };
        this.stored = undefined;
        if (next.value !== null) {
          await write(disk, this.file(next.version), JSON.stringify(next));
          this.version = next.version;
        } else {
          // The newest file goes last: without it, the value before would count again.
          await wipe(disk, this.file(next.version));
          await wipe(disk, this.file(this.version));
        }
        this.stored = next.value;
      }
    } finally {
      this.writing = undefined;
    }
  }
}

interface Version {
  version: number;
  value: string | null;
}

/** The version that a file holds, if it is whole. */
function version(text: string): Version[] {
  try {
    return [JSON.parse(text) as Version];
  } catch {
    return [];
  }
}
