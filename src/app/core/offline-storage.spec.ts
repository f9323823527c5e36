import { TestBed } from '@angular/core/testing';
import { decrypt } from './cipher';
import { respSavedLocallyText } from './constants';
import { LocalStore } from './local-store';
import { OfflineStorage } from './offline-storage';
import { Overlays } from './overlays';

const answers = (success: number, message?: string) => Response.json({ success, message, data: [] });
const noAnswer = () => new Promise<Response>(() => undefined);
const after = (ms: number) => new Promise<Response>((answered) => setTimeout(() => answered(answers(1)), ms));

describe('The queues of OfflineStorage', () => {
  let store: LocalStore;
  let offline: OfflineStorage;
  let toasts: string[];
  /** What the server received, in order: the word of a record, or the permit of a signature mark. */
  let received: string[];
  /** How it answers one of them; success when nothing is said. */
  let answer: Record<string, () => Response | Promise<Response>>;

  /** The app as it starts with what is stored. */
  function start() {
    toasts = [];
    const toast = (text: string) => toasts.push(text);
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        { provide: LocalStore, useValue: store },
        { provide: Overlays, useValue: { toastMsg: toast, toastMsgLong: toast } },
      ],
    });
    offline = TestBed.inject(OfflineStorage);
  }

  const save = (word: string, permit?: number | string) =>
    offline.saveDataLocally('eptw/save', { eptwId: permit, word });

  async function sync(ms = 2000) {
    void offline.clearLocallySavedData();
    void offline.clearLocallySavedSignatureNew();
    await vi.advanceTimersByTimeAsync(ms);
  }

  /** What a pass sends now. */
  async function sentBySync() {
    received = [];
    await sync();
    return received;
  }

  beforeEach(() => {
    vi.useFakeTimers();
    received = [];
    answer = {};
    vi.stubGlobal('fetch', async (_: string, { body }: { body: string | FormData }) => {
      const word =
        body instanceof FormData
          ? `signature ${decrypt(String(body.get('eptwId')))}`
          : (JSON.parse(decrypt(JSON.parse(body).data)) as { word: string }).word;
      received.push(word);
      return answer[word]?.() ?? answers(1);
    });
    store = new LocalStore();
    store.set('is_login', '1');
    start();
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('sends each record once, oldest first, and says so after two seconds', async () => {
    for (const word of ['a', 'b', 'c']) await save(word);
    await sync(1999);
    expect([received, toasts]).toEqual([['a', 'b', 'c'], []]);
    await vi.advanceTimersByTimeAsync(1);
    expect(toasts).toEqual(['Data synced with server.']);
    expect(await sentBySync()).toEqual([]);
    expect(toasts).toHaveLength(1);
  });

  it('keeps what failed and goes on with other permits', async () => {
    await save('a', 1);
    await save('b', 2);
    await save('c', 3);
    answer['b'] = () => new Response('{}', { status: 500 });
    await sync();
    expect([received, toasts]).toEqual([['a', 'b', 'c'], [respSavedLocallyText]]);
    answer = {};
    expect(await sentBySync()).toEqual(['b']);
  });

  it('lets nothing overtake a failed record of the same permit, whatever names it', async () => {
    await save('permit', 7);
    await offline.saveDataLocally('eptw/closure', { id: '7', word: 'stage' });
    await offline.saveSignatureLocallyNew('users/closure', 7, '', 1);
    await offline.saveSignatureLocallyNew('users/closure', 8, '', 1);
    answer['permit'] = () => Promise.reject(new DOMException('No answer', 'TimeoutError'));
    await sync();
    expect(received).toEqual(['permit', 'signature 8']);
    answer = {};
    expect(await sentBySync()).toEqual(['permit', 'stage', 'signature 7']);
    expect(offline.checkForUnsyncedData()).toBe(false);
  });

  it('sends nothing twice when the network returns and somebody taps sync during a slow answer', async () => {
    await save('slow', 1);
    answer['slow'] = () => after(3000);
    await sync(1000);
    await sync(1000);
    await sync(5000);
    expect([received, toasts]).toEqual([['slow'], ['Data synced with server.']]);
  });

  it('sends what is saved during a pass, and keeps it when the pass ends', async () => {
    await save('first', 1);
    answer['first'] = () => after(500);
    answer['second'] = () => Promise.reject(new TypeError('No network'));
    await sync(100);
    await save('second', 2);
    await vi.advanceTimersByTimeAsync(2000);
    expect(received).toEqual(['first', 'second']);
    answer = {};
    expect(await sentBySync()).toEqual(['second']);
  });

  it('sends again what had no answer when the app was closed', async () => {
    await save('a');
    await save('b');
    answer['b'] = noAnswer;
    await sync();
    start();
    answer = {};
    expect(await sentBySync()).toEqual(['b']);
  });

  it('waits while nobody is signed in, also when that happens during a pass', async () => {
    await save('a', 1);
    await save('b', 2);
    await offline.saveSignatureLocallyNew('users/closure', 3, '', 1);
    answer['a'] = () => after(500);
    await sync(100);
    store.set('is_login', 'null');
    await vi.advanceTimersByTimeAsync(2000);
    expect(await sentBySync()).toEqual([]);
    store.set('is_login', '1');
    expect(await sentBySync()).toEqual(['b', 'signature 3']);
  });

  it('says why a record was refused, and does not send it again', async () => {
    await save('a');
    await save('b');
    answer['a'] = () => answers(0, 'The permit is closed.');
    answer['b'] = () => new Response('{}', { status: 503 });
    await sync();
    expect(toasts).toEqual([`The permit is closed. ${respSavedLocallyText}`]);
    expect(await sentBySync()).toEqual(['b']);
  });

  it('keeps a signature mark until its own post is accepted', async () => {
    for (const permit of [1, 2, 3]) await offline.saveSignatureLocallyNew('users/closure', permit, '', 1);
    answer['signature 1'] = () => new Response('', { status: 502 });
    answer['signature 2'] = () => answers(0);
    await sync();
    answer = {};
    expect(await sentBySync()).toEqual(['signature 1', 'signature 2']);
  });

  it('leaves a record to its form when the disk is full', async () => {
    await save('kept');
    vi.spyOn(console, 'error').mockReturnValue();
    const disk = vi.spyOn(store, 'flushed').mockRejectedValue(new Error('The disk is full.'));
    await expect(save('too much')).rejects.toThrow();
    disk.mockRestore();
    expect(await sentBySync()).toEqual(['kept']);
  });
});
