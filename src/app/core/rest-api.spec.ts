import { TestBed } from '@angular/core/testing';
import { LocalStore } from './local-store';
import { OfflineStorage } from './outbox/offline-storage';
import { RestApi, Rows, refusal, refused, rowsOf, rowsSoFar, rowsThere } from './rest-api';
import { Overlays } from './screen/overlays';
import { settings } from './settings';
import { decrypt, encrypt } from './wire/cipher';

describe('RestApi', () => {
  const fetch = vi.fn<typeof globalThis.fetch>();
  let api: RestApi;
  let store: LocalStore;

  const answer = (body: unknown, status = 200) => new Response(JSON.stringify(body), { status });
  const encrypted = (body: unknown) => answer({ res: encrypt(JSON.stringify(body)) });
  /** Resolves or fails after a while, and sooner when the client gives up. */
  const after = (milliseconds: number, settle: () => Response) =>
    fetch.mockImplementation(
      (_, request) =>
        new Promise((resolve, reject) => {
          setTimeout(
            () => new Promise<Response>((done) => done(settle())).then(resolve, reject),
            milliseconds,
          );
          request?.signal?.addEventListener('abort', () => reject(request.signal!.reason));
        }),
    );
  const fail = () => {
    throw new TypeError('Failed to fetch');
  };
  const sent = () => {
    const [url, { method, headers, body }] = fetch.mock.lastCall as [string, RequestInit];
    return { path: url.slice(settings.NODE_URL.length), method, headers, body: body as string };
  };

  beforeEach(() => {
    vi.stubGlobal('fetch', fetch);
    fetch.mockImplementation(async () => encrypted({ success: 1 }));
    TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: {} }] });
    api = TestBed.inject(RestApi);
    store = TestBed.inject(LocalStore);
    store.set('access_token', 'token-1');
    store.set('user_role', '4');
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  const common = {
    'Access-Control-Allow-Origin': '*',
    'Content-Type': 'application/json',
    'x-access-token': 'token-1',
    'x-access-type': 'plantsadmin',
  };

  it('sends an encrypted record under the token and role of the moment', async () => {
    fetch.mockImplementation(async () => encrypted({ success: 1, data: [{ id: 7 }] }));
    expect(await api.getNodeEMPList({ page: 0 })).toEqual({ success: 1, data: [{ id: 7 }] });
    const { body, ...request } = sent();
    expect(request).toEqual({ path: 'emp/list', method: 'POST', headers: common });
    expect(Object.keys(JSON.parse(body))).toEqual(['data']);
    expect(decrypt(JSON.parse(body).data)).toBe('{"page":0}');

    store.set('access_token', 'token-2');
    store.set('user_role', '1');
    await api.sendDataToServerNew('eptw/save', {});
    expect(sent().path).toBe('eptw/save');
    expect(sent().headers).toEqual({ ...common, 'x-access-token': 'token-2', 'x-access-type': 'user' });
  });

  it('signs in without the headers of an earlier user', async () => {
    await api.nodeUserLogin({ username: 'a', password: 'b' });
    expect(sent().headers).toEqual({ 'Content-Type': 'application/json' });
    expect(sent().body).not.toContain('password');
  });

  it('asks for the map token in plain, and with GET where there is no record', async () => {
    await api.getMapToken();
    expect(sent()).toMatchObject({ method: 'POST', headers: common, body: '{}' });
    await api.logoutUser();
    expect(sent()).toEqual({ path: 'emp/logout', method: 'GET', headers: common, body: null });
  });

  it.each([
    ['plain', { success: 0, message: 'No.' }],
    ['made with another pass phrase', { res: encrypt('{}', 'another') }],
  ])('hands on an answer that is %s', async (_, body) => {
    fetch.mockResolvedValue(answer(body));
    expect(await api.saveEPTW({})).toEqual(body);
  });

  it.each([
    ['a refusal', () => answer({ message: 'Invalid Credentials' }, 401), 'Invalid Credentials'],
    ['an error page', () => new Response('<html>', { status: 502 }), undefined],
    ['a page in place of an answer', () => new Response('<html>'), undefined],
    ['a lost connection', fail, undefined],
  ])('fails with %s', async (_, settle, message) => {
    after(0, settle);
    const error = await api.nodeUserLogin({}).then(
      () => null,
      (reason: unknown) => reason,
    );
    expect(error).toBeInstanceOf(Error);
    expect(refusal(error)).toBe(message);
  });

  it('notices that the session has ended, but not at a sign-in or after a sign-out', async () => {
    after(0, () => answer({ message: 'Please sign in again.' }, 401));
    await expect(api.nodeUserLogin({})).rejects.toThrow();
    store.remove('access_token');
    await expect(api.getNodeEMPList()).rejects.toThrow();
    expect(api.sessionEnded()).toBe(false);
    store.set('access_token', 'token-1');
    await expect(api.getNodeEMPList()).rejects.toThrow();
    expect(api.sessionEnded()).toBe(true);
  });

  describe('in time', () => {
    const late = () => encrypted({ data: ['from the server'] });
    const refuse = () => encrypted({ success: 0 });
    const settled = async (promise: Promise<unknown>, milliseconds: number) => {
      let state: unknown = 'pending';
      promise.then(
        (value) => (state = value),
        () => (state = 'failed'),
      );
      await vi.advanceTimersByTimeAsync(milliseconds);
      return state;
    };

    beforeEach(() => {
      vi.useFakeTimers();
      vi.spyOn(AbortSignal, 'timeout').mockImplementation((milliseconds) => {
        const controller = new AbortController();
        setTimeout(() => controller.abort(new DOMException('Too late', 'TimeoutError')), milliseconds);
        return controller.signal;
      });
    });

    it('gives up a save after 30 s and a list after 150 s, but waits for the down times', async () => {
      after(1_000_000, late);
      expect(await settled(api.saveEPTW({}), 29_999)).toBe('pending');
      expect(await settled(api.saveEPTW({}), 30_000)).toBe('failed');
      expect(await settled(api.getNodeEMPList({}), 149_999)).toBe('pending');
      expect(await settled(api.getNodeEMPList({}), 150_000)).toBe('failed');
      expect(await settled(api.getAIRDashboardByDownTime({}), 999_999)).toBe('pending');
    });

    it.each([
      ['the answer', 59_000, late, 59_000, { data: ['from the server'] }],
      ['the list last kept after a minute', 61_000, late, 60_000, { data: ['kept'], isCopy: true }],
      ['the list last kept at once when the call fails', 10, fail, 10, { data: ['kept'], isCopy: true }],
    ])('gives the permits: %s', async (_, delay, settle, milliseconds, expected) => {
      TestBed.inject(OfflineStorage).saveEPTWListResponseObject({ data: ['kept'] });
      after(delay, settle);
      expect(await settled(api.getEPTWList({}), milliseconds)).toEqual(expected);
    });

    it('gives no permits when none were kept', async () => {
      after(10, fail);
      expect(await settled(api.getEPTWList({}), 10)).toBeNull();
    });

    it.each([
      ['the answer', '7', 1000, late, 1000, ['from the server']],
      ['those last kept after 1.5 s', '7', 2000, late, 1500, ['kept']],
      ['those last kept at once when the call fails', '7', 10, fail, 10, ['kept']],
      ['those last kept when the server refuses', '7', 10, refuse, 10, ['kept']],
      ['the answer however late when none were kept', '8', 9000, late, 9000, ['from the server']],
      ['none when none were kept and the call fails', '8', 10, fail, 10, []],
    ])('gives the questions: %s', async (_, checklistId, delay, settle, milliseconds, data) => {
      const kept = { chklist_id: 7, queFor: 1, array: ['kept'] };
      TestBed.inject(OfflineStorage).addDataToCheckListQuestions(kept);
      after(delay, settle);
      const questions = api.getCheckListQuestionsForEPTW({ checklistId, question_for: 1 });
      expect(await settled(questions, milliseconds)).toEqual({ data });
    });
  });
});

describe('rows', () => {
  const read = (take: (answer: Rows<number>) => number[], answer: object) => {
    try {
      return take(answer as Rows<number>);
    } catch {
      return 'failed';
    }
  };

  it.each([
    { answer: { success: 1, data: [7] }, refuses: false, rows: [7], soFar: [7], there: [7] },
    { answer: { success: 0, data: [7] }, refuses: true, rows: [7], soFar: [7], there: [7] },
    { answer: { success: 0, data: [] }, refuses: true, rows: [], soFar: [], there: [] },
    { answer: { success: '0', data: null }, refuses: true, rows: 'failed', soFar: [], there: 'failed' },
    { answer: { success: false }, refuses: true, rows: 'failed', soFar: [], there: 'failed' },
    { answer: { success: 1, data: null }, refuses: false, rows: [], soFar: [], there: 'failed' },
    { answer: {}, refuses: false, rows: [], soFar: [], there: 'failed' },
  ])('of $answer', ({ answer, refuses, rows, soFar, there }) => {
    expect(refused(answer)).toBe(refuses);
    expect([read(rowsOf, answer), read(rowsSoFar, answer), read(rowsThere, answer)]).toEqual([
      rows,
      soFar,
      there,
    ]);
  });
});
