/*
 * Runs the store against a disk held in a `Map`, whose faults the tests switch on and off. A
 * restart is a new `LocalStore` loaded from the same map, so what it finds is what really reached
 * the disk. Most tests change a value, wait for `flushed`, then start again and compare.
 */
import { FileInfo } from '@capacitor/filesystem';
import { Disk, LocalStore } from './local-store';

/** Files by path on a disk that can fail. */
let files: Map<string, string>;
let unreadable: string;
/**
 * "full" cuts a write short without an error, "reported late" writes everything and then throws.
 */
let fault: 'none' | 'full' | 'reported late';

const disk: Disk = {
  mkdir: async () => undefined,
  readdir: async () => ({
    files: [...files.keys()].map((path) => ({ name: path.replace('store/', '') }) as FileInfo),
  }),
  readFile: async ({ path }) => {
    if (path === unreadable) throw new Error('The disk is busy.');
    if (!files.has(path)) throw new Error('File does not exist.');
    return { data: files.get(path)! };
  },
  writeFile: async ({ path, data }) => {
    // Nine characters of a stored version are `{"version`, which is no valid JSON, so the store
    // can tell that the file is spoilt.
    files.set(path, fault === 'full' ? String(data).slice(0, 9) : String(data));
    if (fault === 'reported late') throw new Error('The disk has gone.');
    return { uri: path };
  },
  deleteFile: async ({ path }) => {
    if (!files.delete(path)) throw new Error('File does not exist.');
  },
  rename: async ({ from, to }) => {
    files.set(to, files.get(from)!);
    files.delete(from);
  },
};

async function start() {
  const store = new LocalStore();
  return { store, whole: await store.load(disk) };
}

describe('LocalStore', () => {
  beforeEach(() => {
    files = new Map();
    unreadable = '';
    fault = 'none';
    // `set` and `remove` log a failed write in the background, which these tests provoke on
    // purpose.
    vi.spyOn(console, 'error').mockReturnValue();
  });

  it('has the last of many quick changes after a restart', async () => {
    const { store } = await start();
    for (let count = 0; count < 20; count++) {
      store.set('count', String(count));
      store.set('gone', 'here');
      // Letting go every third round allows writes to begin midway, so that later changes meet a
      // write under way.
      if (count % 3 === 0) await Promise.resolve();
    }
    store.remove('gone');
    await store.flushed();

    const next = (await start()).store;
    expect([next.get('count'), next.get('gone')]).toEqual(['19', null]);
  });

  it('keeps the last whole value however often a write is cut short', async () => {
    const { store } = await start();
    store.set('queue', 'first');
    await store.flushed();
    fault = 'full';
    for (const value of ['second', 'third']) {
      store.set('queue', value);
      await expect(store.flushed('queue')).rejects.toThrow();
      // "first" is version 1 in queue.1. A failed write doesn't raise the version, so "second" and
      // "third" both go to queue.0 and leave queue.1 alone.
      expect((await start()).store.get('queue')).toBe('first');
    }

    fault = 'none';
    // Changing any key writes all that are behind, so "third" gets its second chance here.
    store.set('other', 'text');
    await vi.waitFor(async () => expect((await start()).store.get('queue')).toBe('third'));
  });

  it('takes back a value whose write was said to have failed, though it had not', async () => {
    const { store } = await start();
    store.set('queue', 'first');
    await store.flushed();
    fault = 'reported late';
    store.set('queue', 'second');
    await expect(store.flushed()).rejects.toThrow();
    fault = 'none';
    // The disk holds "second" as version 2 by now. Had the store still believed "first" to be
    // stored, it would write nothing, and the next start would bring "second" back.
    store.set('queue', 'first');
    await store.flushed();
    expect((await start()).store.get('queue')).toBe('first');
  });

  it('leaves nothing of a removed value, not even on a full disk', async () => {
    const { store } = await start();
    for (const token of ['first token', 'second token']) {
      store.set('token', token);
      await store.flushed();
    }
    // Two values in turn have filled both files of the key, so removal has to delete both.
    expect(files.size).toBe(2);
    fault = 'full';
    store.remove('token');
    await store.flushed('token');
    expect(files.size).toBe(0);
  });

  it('keeps a big text apart from what each start reads', async () => {
    const { store } = await start();
    await store.keepBig('photo', 'a very long text');
    // `load` reads only names that end in .0 or .1, so this file can't make the start incomplete.
    unreadable = 'store/photo.big';
    const next = await start();
    expect(next.whole).toBe(true);
    unreadable = '';
    expect(await next.store.bigText('photo')).toBe('a very long text');
    await next.store.dropBig('photo');
    await next.store.dropBig('photo');

    fault = 'full';
    await expect(next.store.keepBig('photo', 'a very long text')).rejects.toThrow();
    // The text cut short is deleted before `keepBig` rejects.
    expect(files.size).toBe(0);
  });

  it('drops the big texts of earlier runs that nobody names, unless a list that may name them is spoilt', async () => {
    const { store } = await start();
    for (const name of ['kept', 'orphan']) await store.keepBig(name, name);
    const next = (await start()).store;
    await next.keepBig('new', 'new');
    await next.dropBigBut(['kept']);
    // "new" survives though it isn't named, because it was written after this start had listed
    // what earlier runs left.
    expect([...files.values()]).toEqual(['kept', 'new']);

    // A name of this form marks a file put aside. While one is there, `load` lists no leftovers,
    // and even an empty list of names deletes nothing.
    files.set('store/queue.0-1735', 'half');
    await (await start()).store.dropBigBut([]);
    expect([...files.values()]).toEqual(['kept', 'new', 'half']);
  });

  it('writes nothing over a key that could not be read', async () => {
    const first = (await start()).store;
    first.set('queue', 'unsent records');
    first.set('other', 'text');
    await first.flushed();

    // The first version of a key is 1, and odd versions go to the file ending in .1.
    unreadable = 'store/queue.1';
    const { store, whole } = await start();
    expect([whole, store.get('queue'), store.get('other')]).toEqual([false, null, 'text']);
    store.set('queue', 'as if it had been empty');
    await expect(store.flushed('queue')).rejects.toThrow();
    await store.flushed('other');

    unreadable = '';
    expect((await start()).store.get('queue')).toBe('unsent records');
  });

  it('puts spoilt files aside and goes on', async () => {
    files.set('store/queue.0', '{"version":2,"va').set('store/queue.1', '');
    const { store, whole } = await start();
    expect(whole).toBe(false);
    store.set('queue', 'new');
    await store.flushed();

    const next = await start();
    // The files put aside no longer end in .0 or .1, so the next start counts as whole.
    expect([next.whole, next.store.get('queue')]).toEqual([true, 'new']);
    expect([...files.values()]).toContain('{"version":2,"va');
  });
});
