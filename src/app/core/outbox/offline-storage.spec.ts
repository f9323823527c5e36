import { TestBed } from '@angular/core/testing';
import { ConnectionService } from '../connection';
import { respSavedLocallyText } from '../constants';
import { FileUploadService } from '../file-upload';
import { LocalStore } from '../local-store';
import { RestApi } from '../rest-api';
import { Overlays } from '../screen/overlays';
import { decrypt } from '../wire/cipher';
import { API } from '../wire/endpoints';
import { OfflineStorage } from './offline-storage';
import { Queue } from './queue';

const answers = (success: number, message?: string, data: unknown = []) =>
  Response.json({ success, message, data });
const status = (code: number, message?: string) => () =>
  new Response(JSON.stringify({ message }), { status: code });
const noAnswer = () => new Promise<Response>(() => undefined);
const noNetwork = () => Promise.reject(new TypeError('No network'));
const after = (ms: number, answer = answers(1)) =>
  new Promise<Response>((answered) => setTimeout(() => answered(answer), ms));

const plan = new File(['plan'], 'plan.pdf', { type: 'application/pdf' });
const photo = new Blob(['photo'], { type: 'image/jpeg' });
const gone = new File(['gone'], 'gone.png');
gone.arrayBuffer = () => Promise.reject(new Error('NotFoundError'));

const wordOf = ({ status = '', word }: { word: string; status?: number | string }) =>
  `${word} ${status}`.trim();

describe('The queues of OfflineStorage', () => {
  const uploads = new FileUploadService();
  let store: LocalStore;
  let offline: OfflineStorage;
  let toasts: string[];
  let asked: string[];
  /** What the user answers to questions */
  let says: boolean;
  /** What the server received, in order: the word of a record, or the files and texts of an upload. */
  let received: string[];
  /** How it answers one of them; success when nothing is said. */
  let answer: Record<string, () => Response | Promise<Response>>;

  /** The app as it starts with what is stored. */
  function start() {
    toasts = [];
    asked = [];
    const toast = (text: string) => toasts.push(text);
    says = false;
    const ask = async ({ message }: { message: string }) => !!asked.push(message) && says;
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        { provide: LocalStore, useValue: store },
        { provide: Overlays, useValue: { toastMsg: toast, toastMsgLong: toast, ask } },
      ],
    });
    offline = TestBed.inject(OfflineStorage);
  }

  async function described(body: FormData): Promise<string> {
    const words = [...body].map(async ([name, value]) => {
      if (value instanceof File) return `${value.name}:${await value.text()}`;
      return name === 'image' ? '' : `${name}=${decrypt(value)}`;
    });
    const kept = (await Promise.all(words)).filter(
      (word) => !/^$|^filetype|^permit_type|^is_online/.test(word),
    );
    return kept.join(' ');
  }

  const save = (word: string, permit?: number | string) =>
    offline.saveDataLocally('eptw/save', { eptwId: permit, word });

  async function sync(ms = 2000) {
    void offline.clearLocallySavedData();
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
          ? await described(body)
          : wordOf(JSON.parse(decrypt(JSON.parse(body).data)) as { word: string; status?: number });
      received.push(word);
      return answer[word]?.() ?? answers(1);
    });
    store = new LocalStore();
    store.set('is_login', '1');
    store.set('access_token', 'token');
    start();
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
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

  it.each([
    ['an error', status(500)],
    ['a session that has ended', status(401)],
    ['an answer that cannot be read', () => Response.json({ res: 'made with another pass phrase' })],
    ['a page in place of an answer', () => new Response('<html>')],
    ['no network', noNetwork],
  ])('after %s keeps the record and all that follows it on its permit', async (_, failure) => {
    await save('a', 1);
    await save('b', 2);
    await offline.saveDataLocally('eptw/closure', { id: '2', word: 'stage' });
    await offline.saveSignatureLocallyNew('users/closure', 2, '', 1);
    await offline.saveSignatureLocallyNew('users/closure', 3, '', 1);
    answer['b'] = failure;
    await sync();
    expect([received, toasts]).toEqual([['a', 'b', 'eptwId=3'], [respSavedLocallyText]]);
    answer = {};
    expect(await sentBySync()).toEqual(['b', 'stage', 'eptwId=2']);
    expect(offline.checkForUnsyncedData()).toBe(false);
  });

  it('leaves it to the form to say that what it saves is kept', async () => {
    vi.stubGlobal('fetch', noNetwork);
    for (const word of ['answer', 'stage']) {
      await offline.sendOrKeep({ url: API.API_CLOSE_EPTW, params: { eptwId: 1, word } });
    }
    await vi.advanceTimersByTimeAsync(5000);
    expect([offline.checkForUnsyncedData(), toasts]).toEqual([true, []]);
  });

  it('says once that files wait, however many there are', async () => {
    answer['eptwId=1'] = answer['eptwId=2'] = status(503);
    for (const permit of [1, 2]) await offline.sendUploads([uploads.uploadEPTW_S_Image_CLOSURE('', permit)]);
    await vi.advanceTimersByTimeAsync(5000);
    expect(toasts).toEqual([respSavedLocallyText]);
  });

  describe('when the server turns a record down later', () => {
    const about = { permit: 'EPTW-7', step: 'Gas Tester Action' };
    const keepStage = async (word: string) => {
      TestBed.inject(ConnectionService).connectionState.next(false);
      const uploaded = [uploads.uploadEPTW_S_Image_CLOSURE(photo, 1)];
      await offline.sendOrKeep({
        url: API.API_CLOSE_EPTW,
        params: { eptwId: 1, word },
        uploads: uploaded,
        about,
        amends: { status: 3 },
      });
    };

    it.each([
      ['a refusal', () => answers(0, 'It is cancelled.')],
      ['an error of its own', status(400, 'It is cancelled.')],
    ])('keeps it with its files after %s, holds up nothing, and says why', async (_, refusal) => {
      await keepStage('stage');
      await save('next', 1);
      answer['stage'] = refusal;
      expect(TestBed.inject(Queue).amended({ id: 1, status: 2 }).status).toBe(3);
      await sync();
      expect(received).toEqual(['stage', 'next']);
      expect(asked).toEqual([expect.stringContaining('Permit EPTW-7, Gas Tester Action: It is cancelled.')]);
      start();
      expect([await sentBySync(), offline.checkForUnsyncedData(), asked]).toEqual([[], true, []]);
      expect(TestBed.inject(Queue).amended({ id: 1, status: 2 }).status).toBe(2);

      answer = {};
      void offline.syncData();
      await vi.advanceTimersByTimeAsync(2000);
      expect([received, offline.checkForUnsyncedData()]).toEqual([['stage', 'blob:photo eptwId=1'], false]);
    });

    it('asks whether to keep it once somebody has sent it again in vain', async () => {
      await keepStage('stage');
      answer['stage'] = () => answers(0, 'It is cancelled.');
      await sync();
      TestBed.inject(ConnectionService).connectionState.next(true);
      for (const isUnwanted of [false, true]) {
        says = isUnwanted;
        void offline.syncData();
        await vi.advanceTimersByTimeAsync(2000);
        expect([asked.at(-1), offline.checkForUnsyncedData()]).toEqual([
          expect.stringMatching(/It is cancelled.*delete it\?/s),
          !isUnwanted,
        ]);
      }
    });

    it('gives its place to what is saved anew', async () => {
      await keepStage('stage');
      answer['stage'] = () => answers(0, 'It is cancelled.');
      await sync();
      await keepStage('again');
      expect(await sentBySync()).toEqual(['again', 'blob:photo eptwId=1']);
      expect(offline.checkForUnsyncedData()).toBe(false);
    });

    it('holds back the record of a step when an answer is refused that was given at its tap', async () => {
      TestBed.inject(ConnectionService).connectionState.next(false);
      const step = (word: string, isAnswer?: true) =>
        offline.sendOrKeep({ url: API.API_EPTW_LOTO_ANSWERS, params: { eptwId: 1, word }, about, isAnswer });
      await step('locked', true);
      await step('isolated');
      await save('other step', 1);
      answer['locked'] = () => answers(0, 'No such lock.');
      await sync();
      expect([received, asked]).toEqual([
        ['locked', 'other step'],
        [expect.stringContaining('No such lock.')],
      ]);
    });

    it('sends the files all the same when it may have the record', async () => {
      await keepStage('stage');
      answer['stage'] = noNetwork;
      await sync();
      answer['stage'] = () => answers(0, 'It is closed already.');
      expect(await sentBySync()).toEqual(['stage', 'blob:photo eptwId=1']);
    });
  });

  it('sends a record only while who saved it is signed in, and shows it to nobody else', async () => {
    store.set('user_id', '3');
    await offline.saveDataLocally(API.API_SAVE_EPTW, { word: 'mine', initiator_id: '3' });
    store.set('user_id', '4');
    expect([await sentBySync(), offline.checkForUnsyncedData()]).toEqual([[], false]);
    store.set('user_id', '3');
    expect([offline.unsentEPTW(), await sentBySync()]).toEqual([[expect.anything()], ['mine']]);
  });

  it('cancels a permit also while its older records get no answer', async () => {
    await save('stage', 1);
    await save('later', 1);
    await offline.saveDataLocally(API.API_CANCEL_EPTW, { eptwId: 1, word: 'cancel' });
    answer['stage'] = status(502);
    await sync();
    expect(received).toEqual(['stage', 'cancel']);
  });

  it('knows a step as done whose record arrives while the server still answers without it', async () => {
    TestBed.inject(ConnectionService).connectionState.next(false);
    const amends = { status: 4 };
    await offline.sendOrKeep({ url: API.API_CLOSE_EPTW, params: { eptwId: 1, word: 'close' }, amends });
    answer['undefined'] = () => after(1000, answers(1, '', [{ id: 1, status: 3 }]));
    const asked = TestBed.inject(RestApi).getEPTWListDetails({});
    await sync();
    expect(offline.checkForUnsyncedData()).toBe(false);
    expect((await asked).data).toEqual([{ id: 1, status: 4 }]);
    expect(offline.retrieveEPTWDetailResponse(1)).toEqual({ id: 1, status: 4 });
  });

  it('sends an assignment with the status that its permit has by then', async () => {
    await offline.saveDataLocally(API.API_EPTW_ASSIGN_USER, { id: 61, word: 'assign', status: 1 });
    answer['undefined'] = () => answers(1, '', [{ id: 61, status: 4 }]);
    await sync();
    expect(received).toEqual(['undefined', 'assign 4']);
  });

  describe('before it assigns a permit, asks for that', () => {
    const documents = {
      medical_records: 'a.pdf',
      id_proof: 'b.pdf',
      certificate: 'c.pdf',
      permit_docs: null,
    };
    const assign = () => {
      const place = { url: API.API_UPDATE_CSE_LOCATION, params: { word: 'place', ...documents } };
      const params = { id: 61, word: 'assign', status: 1 };
      return offline.sendOrKeep({ url: API.API_EPTW_ASSIGN_USER, params, answers: [place] });
    };

    it.each([
      ['another custodian has assigned it', [{ id: 61, status: 4, custodian_id: 99 }]],
      ['the server refuses to tell', null],
    ])('and sends nothing where %s', async (_, rows) => {
      answer['undefined'] = () => answers(rows ? 1 : 0, '', rows);
      expect(await assign()).toMatchObject({ success: 0 });
      expect([received, offline.checkForUnsyncedData()]).toEqual([['undefined'], false]);
    });

    it('and repeats its documents as they are by then, also for who has assigned it already', async () => {
      store.set('user_id', '3');
      const now = { medical_files: null, id_proof_files: 'b.pdf,d.pdf', permit_docs: null };
      answer['undefined'] = () => answers(1, '', [{ id: 61, status: null, custodian_id: 3, ...now }]);
      answer['assign 1'] = () => answers(0, 'It is cancelled.');
      const sent = { ...documents, medical_records: '', id_proof: 'b.pdf,d.pdf' };
      expect((await assign())!.accepted).toMatchObject([{ params: sent }]);
    });
  });

  it('keeps a signature mark until it has an answer, whatever that says', async () => {
    for (const permit of [1, 2, 3]) await offline.saveSignatureLocallyNew('users/closure', permit, '', 1);
    answer['eptwId=1'] = status(502);
    answer['eptwId=2'] = () => answers(0, 'The permit is closed.');
    answer['eptwId=3'] = status(400, 'No such permit.');
    await sync();
    expect(await sentBySync()).toEqual(['eptwId=1']);
  });

  it('sends nothing twice when somebody taps sync during a slow answer', async () => {
    await save('slow', 1);
    answer['slow'] = () => after(3000);
    await sync(1000);
    await sync(1000);
    await sync(5000);
    expect([received, toasts]).toEqual([['slow'], ['Data synced with server.']]);
  });

  it('tries again in the same pass what had failed before the network returned', async () => {
    await save('a', 1);
    await save('slow', 2);
    answer['a'] = noNetwork;
    answer['slow'] = () => after(3000);
    await sync(1000);
    answer['a'] = () => answers(1);
    await sync(5000);
    expect([received, toasts]).toEqual([['a', 'slow', 'a'], ['Data synced with server.']]);
  });

  it('sends what is saved during a pass, and keeps it when the pass ends', async () => {
    await save('first', 1);
    answer['first'] = () => after(500);
    answer['second'] = noNetwork;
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

  it('waits while nobody is signed in, and takes no refusal that came after', async () => {
    await save('a', 1);
    await save('b', 1);
    answer['a'] = () => after(500, answers(0, 'Please sign in.'));
    await sync(100);
    store.remove('is_login');
    await vi.advanceTimersByTimeAsync(2000);
    expect(await sentBySync()).toEqual([]);
    store.set('is_login', '1');
    answer = {};
    expect(await sentBySync()).toEqual(['a', 'b']);
  });

  it('tries again by itself, ever less often, and says nothing of it', async () => {
    await save('declined', 1);
    await save('lost', 2);
    answer['declined'] = status(400, 'The permit number is too long.');
    answer['lost'] = noNetwork;
    await sync();
    toasts = [];
    await vi.advanceTimersByTimeAsync(100_000);
    expect(received).toEqual(['declined', 'lost', 'lost', 'lost', 'lost']);
    delete answer['lost'];
    await vi.advanceTimersByTimeAsync(3_600_000);
    expect([received.length, toasts]).toEqual([6, []]);
  });

  it('does not try by itself while the device is offline', async () => {
    await save('a');
    answer['a'] = noNetwork;
    await sync();
    TestBed.inject(ConnectionService).connectionState.next(false);
    await vi.advanceTimersByTimeAsync(100_000);
    expect(received).toEqual(['a']);
  });

  it('sends nothing twice, though a full disk still holds it', async () => {
    await offline.saveDataLocally('eptw/save', { eptwId: 1, word: 'a' }, [
      uploads.uploadEPTW_S_Image_CLOSURE(photo, 1),
    ]);
    await save('b', 2);
    vi.spyOn(console, 'error').mockReturnValue();
    vi.spyOn(store, 'flushed').mockRejectedValue(new Error('The disk is full.'));
    answer['blob:photo eptwId=1'] = noNetwork;
    await sync();
    expect(received).toEqual(['a', 'b', 'blob:photo eptwId=1']);
    answer = {};
    expect([await sentBySync(), await sentBySync()]).toEqual([['blob:photo eptwId=1'], []]);
  });

  it('leaves a record to its form when the disk is full', async () => {
    await save('kept');
    vi.spyOn(console, 'error').mockReturnValue();
    const disk = vi.spyOn(store, 'flushed').mockRejectedValue(new Error('The disk is full.'));
    await expect(save('too much')).rejects.toThrow();
    disk.mockRestore();
    expect(await sentBySync()).toEqual(['kept']);
  });

  it('lets a sync control go after five seconds', async () => {
    await save('a', 1);
    answer['a'] = () => after(9000);
    void offline.syncData();
    await vi.advanceTimersByTimeAsync(4999);
    expect([offline.syncing(), toasts]).toEqual([true, []]);
    await vi.advanceTimersByTimeAsync(1);
    expect([offline.syncing(), toasts]).toEqual([false, [respSavedLocallyText]]);
    await vi.advanceTimersByTimeAsync(5000);
    expect(toasts.at(-1)).toBe('Data synced with server.');
  });

  describe('with files', () => {
    const files = () => [
      uploads.uploadBPFiles([plan, photo], '', false, 'BP'),
      uploads.uploadToolTrainerChklistImage('', photo),
      uploads.uploadEPTW_S_Image_CLOSURE(photo, 5),
    ];
    const raise = (word: string) =>
      offline.sendOrKeep({
        url: API.API_SAVE_EPTW,
        params: { word, initiator_id: '3' },
        uploads: files(),
      });
    const sentFiles = (id: number) => [
      `plan.pdf:plan blob:photo sl_no="2" eptwId=${id} doc_name="BP"`,
      `blob:photo answerId=${id}`,
      'blob:photo eptwId=5',
    ];
    const settled = async <Sent>(sending: Promise<Sent>, ms = 3200) => {
      await vi.advanceTimersByTimeAsync(ms);
      return sending;
    };

    beforeEach(() => {
      store.set('user_id', '3');
      answer['permit'] = () => answers(1, '', 77);
    });

    it('sends them after the record, with the identifier that its answer gives', async () => {
      await sync(); // What the app's start asked for is no news of this record.
      expect(await settled(raise('permit'), 100)).toMatchObject({ success: 1, data: 77 });
      expect(received).toEqual(['permit', ...sentFiles(77)]);
      await vi.advanceTimersByTimeAsync(2000);
      expect([offline.checkForUnsyncedData(), toasts]).toEqual([false, []]);
    });

    it('keeps them with their record over a restart, and tells the lists when it has gone', async () => {
      const connection = TestBed.inject(ConnectionService);
      connection.connectionState.next(false);
      expect(await settled(raise('permit'))).toBeUndefined();
      expect(received).toEqual([]);
      start();
      expect(offline.unsentEPTW()).toEqual([{ word: 'permit', initiator_id: '3' }]);
      expect(await sentBySync()).toEqual(['permit', ...sentFiles(77)]);
      expect([offline.unsentEPTW(), store.get('dataUpdateAdminEPTW')]).toEqual([[], '1']);
    });

    it('keeps the record when its answer is lost, and sends its files once', async () => {
      answer['permit'] = noNetwork;
      expect(await settled(raise('permit'))).toBeUndefined();
      answer['permit'] = () => answers(1, '', 77);
      expect(await sentBySync()).toEqual(['permit', ...sentFiles(77)]);
      expect(await sentBySync()).toEqual([]);
    });

    it('has all on disk before the record goes out, for an app that is closed meanwhile', async () => {
      answer['permit'] = () => after(9000, answers(1, '', 77));
      void raise('permit');
      await sync();
      expect([received, offline.checkForUnsyncedData(), offline.unsentEPTW()]).toEqual([
        ['permit'],
        false,
        [],
      ]);
      start();
      answer = { permit: () => answers(1, '', 77) };
      expect(await sentBySync()).toEqual(['permit', ...sentFiles(77)]);
    });

    describe('and answers', () => {
      const test = (since?: number) =>
        offline.sendOrKeep(
          {
            url: API.API_SAVE_ISSUER_RESP,
            params: { eptwId: 5, word: 'test' },
            answers: ['one', 'two', 'three'].map((word) => ({
              url: API.API_SAVE_CHECKLIST_RESPONSE,
              params: { eptwId: 5, word },
              uploads: word === 'two' ? [uploads.uploadToolTrainerChklistImage('', photo)] : [],
            })),
            uploads: [uploads.uploadEPTW_S_Image_CLOSURE(photo, 5)],
          },
          since,
        );
      const sentFiles = ['blob:photo answerId=12', 'blob:photo eptwId=5'];
      beforeEach(() => {
        for (const word of ['one', 'two', 'three']) answer[word] = () => after(5000, answers(1, '', 12));
      });

      it('sends the answers side by side, then the record, then the files', async () => {
        expect(await settled(test(), 5500)).toMatchObject({ success: 1 });
        expect(received).toEqual(['one', 'two', 'three', 'test', ...sentFiles]);
      });

      it.each([1000, 6000])('lets all of it arrive when the app is closed after %i ms', async (ms) => {
        answer['test'] = noAnswer;
        void test();
        await vi.advanceTimersByTimeAsync(ms);
        vi.clearAllTimers();
        start();
        answer['test'] = () => answers(1);
        const before = ms > 5000 ? [] : ['one', 'two', 'three'];
        received = [];
        await sync(8000);
        expect(received).toEqual([...before, 'test', ...sentFiles]);
        expect(offline.checkForUnsyncedData()).toBe(false);
      });

      it('waits 15 s for the whole, and goes on by itself', async () => {
        answer['test'] = () => after(11_000);
        expect(await settled(test(), 15_000)).toBeUndefined();
        await vi.advanceTimersByTimeAsync(5000);
        expect(received).toEqual(['one', 'two', 'three', 'test', ...sentFiles]);
      });

      it('lets the form go when that time is over before the save begins', async () => {
        expect(await settled(test(Date.now() - 16_000), 100)).toBeUndefined();
      });

      it('keeps the signature with a refused record that has gone only once, after lost answers', async () => {
        answer['two'] = status(502);
        expect(await settled(test(), 5500)).toBeUndefined();
        answer['two'] = () => answers(1, '', 12);
        answer['test'] = () => answers(0, 'It is cancelled.');
        received = [];
        await sync(6000);
        expect([received, offline.checkForUnsyncedData()]).toEqual([['two', 'test'], true]);
      });

      it("doesn't take the record for done while an answer is refused", async () => {
        TestBed.inject(ConnectionService).connectionState.next(false);
        await test();
        answer['two'] = () => answers(0, 'No such question.');
        await sync(6000);
        expect(received).toEqual(['one', 'two', 'three']);
        expect(asked).toEqual([expect.stringContaining('No such question.')]);
      });

      it('tells the form of a refusal while other answers take longer than it waits', async () => {
        answer['one'] = () => answers(0, 'No such question.');
        answer['two'] = () => after(60_000);
        const outcome = await settled(test(), 15_100);
        expect(outcome).toMatchObject({ success: 0, message: 'No such question.' });
        expect([outcome!.accepted!.length, offline.checkForUnsyncedData()]).toEqual([1, false]);
        await vi.advanceTimersByTimeAsync(60_000);
        expect([received, asked, offline.checkForUnsyncedData()]).toEqual([
          ['one', 'two', 'three'],
          [],
          false,
        ]);
      });

      it('goes out when the network returns while the device writes it down', async () => {
        const { connectionState } = TestBed.inject(ConnectionService);
        connectionState.next(false);
        const saving = test();
        connectionState.next(true);
        expect(await settled(saving, 6000)).toBeUndefined();
        expect(received).toEqual(['one', 'two', 'three', 'test', ...sentFiles]);
      });

      it('tells a form that is refused which answers have gone, and keeps nothing', async () => {
        answer['test'] = () => answers(0, 'It is cancelled.');
        const outcome = await settled(test(), 5500);
        expect(outcome).toMatchObject({ success: 0, message: 'It is cancelled.' });
        expect(outcome!.accepted).toHaveLength(3);
        expect([received.length, offline.checkForUnsyncedData()]).toEqual([4, false]);
      });
    });

    it('lets the form go when the answer takes long, and sends nothing twice', async () => {
      answer['permit'] = () => after(30_000, answers(1, '', 77));
      expect(await settled(raise('permit'), 15_100)).toBeUndefined();
      expect(offline.unsentEPTW()).toHaveLength(1);
      await sync(15_000);
      expect(received).toEqual(['permit', ...sentFiles(77)]);
      expect([offline.checkForUnsyncedData(), toasts]).toEqual([false, ['Data synced with server.']]);
    });

    it.each([
      ['a refusal', () => answers(0, 'The plant is closed.')],
      ['an error of its own', status(422, 'The plant is closed.')],
    ])('hands %s to the form and keeps nothing', async (_, failure) => {
      answer['permit'] = failure;
      expect(await settled(raise('permit'))).toMatchObject({ success: 0, message: 'The plant is closed.' });
      start();
      expect([received, offline.checkForUnsyncedData()]).toEqual([['permit'], false]);
    });

    it('sends later, also after a restart, what did not arrive', async () => {
      const [first, second, third] = sentFiles(77);
      answer[first] = status(500);
      answer[second] = noAnswer;
      expect(await settled(raise('permit'))).toMatchObject({ data: 77 });
      start();
      answer = {};
      expect(await sentBySync()).toEqual([first, second, third]);
    });

    it('sends them once, though the app was closed before their record had left the disk', async () => {
      answer['permit'] = noNetwork;
      await settled(raise('permit'));
      answer['permit'] = () => answers(1, '', 77);
      const record = store.get('unsaved_data_array')!;
      answer[sentFiles(77)[0]] = noAnswer;
      await sync();
      store.set('unsaved_data_array', record);
      start();
      delete answer[sentFiles(77)[0]];
      expect(await sentBySync()).toEqual(['permit', ...sentFiles(77)]);
      expect(offline.checkForUnsyncedData()).toBe(false);
    });

    it('lets older records of the permit go first', async () => {
      await save('older', 5);
      const sending = offline.sendOrKeep({
        url: API.API_CLOSE_EPTW,
        params: { eptwId: '5', word: 'closed' },
      });
      expect(await settled(sending)).toMatchObject({ success: 1 });
      expect(received).toEqual(['older', 'closed']);
    });

    it('names what can no longer be read, and sends the rest', async () => {
      const given = [
        uploads.uploadBPFiles([gone, photo], 5, false, 'BP'),
        uploads.uploadAllGovIDFiles([gone], 5),
      ];
      await settled(offline.sendUploads(given));
      expect(received).toEqual(['blob:photo sl_no="2" eptwId=5 doc_name="BP"']);
      expect(asked).toEqual(['Could not be read and was not uploaded: gone.png, gone.png']);
    });

    it('sends them at once when there is no room to keep them, and asks when that fails', async () => {
      vi.spyOn(store, 'keepBig').mockRejectedValue(new Error('The disk is full.'));
      const [first, ...others] = sentFiles(77);
      answer[first] = status(500);
      await settled(raise('permit'));
      expect(received).toEqual(['permit', first, ...others]);
      expect(asked).toEqual(['Some files could not be sent.']);
    });

    it('refuses a save with a file that can no longer be read, before anything goes', async () => {
      const sending = offline.sendOrKeep({ uploads: [uploads.uploadAllGovIDFiles([gone], 5)] });
      expect(await settled(sending)).toMatchObject({
        success: 0,
        message: expect.stringContaining('gone.png'),
      });
      expect([received, offline.checkForUnsyncedData()]).toEqual([[], false]);
    });

    it('knows what an upload has changed in its permit once it has gone', async () => {
      offline.saveEPTWList([{ id: 5 }]);
      const amends = { initiator_toolkit_sign: 'drawn' };
      await settled(offline.sendOrKeep({ uploads: [uploads.uploadEPTW_S_Image_CLOSURE(photo, 5)], amends }));
      expect(offline.retrieveEPTWDetailResponse(5)).toEqual({ id: 5, ...amends });
    });

    it('names a waiting file that is damaged, and ends it', async () => {
      TestBed.inject(ConnectionService).connectionState.next(false);
      await raise('permit');
      vi.spyOn(store, 'bigText').mockResolvedValue('{"half":');
      await sync();
      expect([received, offline.checkForUnsyncedData()]).toEqual([['permit'], false]);
      expect(asked[0]).toContain('plan.pdf');
    });

    it('sends the others when one of several is damaged, and names that one once they have arrived', async () => {
      TestBed.inject(ConnectionService).connectionState.next(false);
      const kept = vi.spyOn(store, 'keepBig');
      await offline.sendOrKeep({ uploads: [uploads.uploadAllGovIDFiles([plan, photo, photo], 5)] });
      await store.keepBig(kept.mock.calls[0][0], '[{"half":');
      const others = 'blob:photo blob:photo eptwId=5';
      answer[others] = noNetwork;
      await sync();
      expect([received, asked]).toEqual([[others], []]);
      answer = {};
      expect([await sentBySync(), asked]).toEqual([
        [others],
        ['Could not be read and was not uploaded: plan.pdf'],
      ]);
    });

    it('leaves none of them on a disk that has room for some', async () => {
      const keepBig = store.keepBig.bind(store);
      const kept = vi.spyOn(store, 'keepBig').mockImplementation(async (key, text) => {
        if (kept.mock.calls.length > 2) throw new Error('The disk is full.');
        await keepBig(key, text);
      });
      const given = [
        uploads.uploadEPTW_S_Image_CLOSURE(photo, 5),
        uploads.uploadAllGovIDFiles([plan, plan], 5),
      ];
      await expect(offline.saveDataLocally('eptw/save', {}, given)).rejects.toThrow();
      const left = await Promise.all(kept.mock.calls.map(([key]) => store.bigText(key)));
      expect(left).toEqual([undefined, undefined, undefined]);
    });

    it('sends what earlier versions have kept in one text, and in lists of their own', async () => {
      store.setJson('unsaved_upload_array', [
        { url: 'users/closure', form: { eptwId: 5, image: '' }, files: 'unsaved_upload_1' },
      ]);
      const old = { type: 'image/png', data: btoa('old') };
      await store.keepBig('unsaved_upload_1', JSON.stringify([old, { ...old, name: 'b.png' }]));
      store.setJson('unsaved_sign_new_array', [
        { url: 'users/closure', id: 6, permit_user_type: '', permit_type: 1 },
      ]);
      start();
      expect((await sentBySync()).sort()).toEqual(['eptwId=5 blob:old b.png:old', 'eptwId=6']);
      expect(store.get('unsaved_upload_array')).toBeNull();
    });
  });
});
