import { LocalStore } from './local-store';

type Fault = 'none' | 'full' | 'reported late';

/** Files by name on a disk that can fail. */
const disk = vi.hoisted(() => ({ files: new Map<string, string>(), unreadable: '', fault: 'none' as Fault }));

vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Encoding: {},
  Filesystem: {
    mkdir: async () => undefined,
    readdir: async () => ({ files: [...disk.files.keys()].map((name) => ({ name })) }),
    readFile: async ({ path }: { path: string }) => {
      const name = path.replace('store/', '');
      if (name === disk.unreadable) throw new Error('The disk is busy.');
      return { data: disk.files.get(name) };
    },
    writeFile: async ({ path, data }: { path: string; data: string }) => {
      disk.files.set(path.replace('store/', ''), disk.fault === 'full' ? data.slice(0, 9) : data);
      if (disk.fault === 'reported late') throw new Error('The disk has gone.');
    },
    rename: async ({ from, to }: { from: string; to: string }) => {
      disk.files.set(to.replace('store/', ''), disk.files.get(from.replace('store/', ''))!);
      disk.files.delete(from.replace('store/', ''));
    },
  },
}));

async function start() {
  const store = new LocalStore();
  return { store, whole: await store.load() };
}

describe('LocalStore', () => {
  beforeEach(() => {
    Object.assign(disk, { files: new Map(), unreadable: '', fault: 'none' });
    vi.spyOn(console, 'error').mockReturnValue();
  });

  it('has the last of many quick changes after a restart', async () => {
    const { store } = await start();
    for (let count = 0; count < 20; count++) {
      store.set('count', String(count));
      store.set('gone', 'here');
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
    disk.fault = 'full';
    for (const value of ['second', 'third']) {
      store.set('queue', value);
      await expect(store.flushed('queue')).rejects.toThrow();
      expect((await start()).store.get('queue')).toBe('first');
    }

    disk.fault = 'none';
    await store.flushed();
    expect((await start()).store.get('queue')).toBe('third');
  });

  it('takes back a value whose write was said to have failed, though it had not', async () => {
    const { store } = await start();
    store.set('queue', 'first');
    await store.flushed();
    disk.fault = 'reported late';
    store.set('queue', 'second');
    await expect(store.flushed()).rejects.toThrow();
    disk.fault = 'none';
    store.set('queue', 'first');
    await store.flushed();
    expect((await start()).store.get('queue')).toBe('first');
  });

  it('writes nothing over a key that could not be read', async () => {
    const first = (await start()).store;
    first.set('queue', 'unsent records');
    first.set('other', 'text');
    await first.flushed();

    disk.unreadable = 'queue.1';
    const { store, whole } = await start();
    expect([whole, store.get('queue'), store.get('other')]).toEqual([false, null, 'text']);
    store.set('queue', 'as if it had been empty');
    await expect(store.flushed('queue')).rejects.toThrow();
    await store.flushed('other');

    disk.unreadable = '';
    expect((await start()).store.get('queue')).toBe('unsent records');
  });

  it('puts spoilt files aside and goes on', async () => {
    disk.files.set('queue.0', '{"version":2,"va').set('queue.1', '');
    const { store, whole } = await start();
    expect(whole).toBe(false);
    store.set('queue', 'new');
    await store.flushed();

    const next = await start();
    expect([next.whole, next.store.get('queue')]).toEqual([true, 'new']);
    expect([...disk.files.values()]).toContain('{"version":2,"va');
  });
});
