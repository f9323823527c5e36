/*
 * Runs `submission` against stubbed `Overlays` and looks at what the user is told, whether `done`
 * is called and whether saving can start again. `saving` builds the function under test around a
 * given `send`, with "Not saved." as the text for when no reason is found. The stubs are shared by
 * all tests, so they are reset before each one.
 */
import { TestBed } from '@angular/core/testing';
import { Answer, TransportError } from '../wire/answer';
import { Overlays } from './overlays';
import { submission } from './submission';

describe('submission', () => {
  const overlays = { toastMsgLong: vi.fn(), showLoadingForDuration: vi.fn(), dismissLoading: vi.fn() };
  const done = vi.fn();

  const failing = (status: number, message: string) => () =>
    Promise.reject(new TransportError(status, { message }));

  const saving = (send: () => Promise<Answer | void>) => {
    TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: overlays }] });
    return TestBed.runInInjectionContext(() =>
      submission({ busy: 'Saving', send, done, failed: 'Not saved.' }),
    );
  };

  // Resetting also removes return values and rejections that a test has set, such as the rejecting
  // `done` of the last one.
  beforeEach(() => void vi.resetAllMocks());

  it('sends once however often it is tapped, and can be used again', async () => {
    const send = vi.fn(async () => ({ success: 1, data: 8 }));
    const save = saving(send);
    // The second call comes while `running` is already true, so it returns false without sending.
    await Promise.all([save(), save()]);
    expect(send).toHaveBeenCalledTimes(1);
    expect(done.mock.calls).toEqual([[{ success: 1, data: 8 }]]);
    expect(save.running()).toBe(false);
    await save();
    expect(send).toHaveBeenCalledTimes(2);
  });

  // An empty or absent reason falls back to "Not saved.", and so does the message of a 500, while
  // that of a 409 is shown. A `success` of "0" as text refuses just like the number.
  it.each([
    ['a refusal', async () => ({ success: 0, message: 'Already closed.', data: [] }), 'Already closed.'],
    ['a refusal without a word', async () => ({ success: '0', data: [] }), 'Not saved.'],
    ['a reason in a 4xx', failing(409, 'Already closed.'), 'Already closed.'],
    ['an empty reason', failing(409, ''), 'Not saved.'],
    ["the server's own fault", failing(500, 'Column missing'), 'Not saved.'],
    ['a failure', () => Promise.reject(new Error('offline')), 'Not saved.'],
  ])('says what went wrong after %s and stays', async (_, send, text) => {
    const save = saving(send);
    await save();
    expect(overlays.toastMsgLong.mock.calls).toEqual([[text]]);
    expect(done).not.toHaveBeenCalled();
    expect(overlays.dismissLoading).toHaveBeenCalled();
    expect(save.running()).toBe(false);
  });

  it('takes an answer that does not say `success` for a yes', async () => {
    await saving(async () => ({ data: 8 }))();
    expect(done).toHaveBeenCalledWith({ data: 8 });
  });

  it('takes back what it said of the last try', async () => {
    const takeBack = vi.fn();
    overlays.toastMsgLong.mockReturnValue(takeBack);
    const save = saving(() => Promise.reject(new Error('offline')));
    await save();
    expect(takeBack).not.toHaveBeenCalled();
    // The first try had nothing to take back. This one calls what the first toast returned, then
    // fails and keeps a new function that is not called yet, hence once.
    await save();
    expect(takeBack).toHaveBeenCalledTimes(1);
  });

  it('never calls an accepted record unsaved because of what came after', async () => {
    done.mockRejectedValue(new Error('upload'));
    // `done` is awaited outside the `try` around `send`, so its error reaches the caller and no
    // "Not saved." is shown.
    await expect(saving(async () => ({ success: 1, data: 8 }))()).rejects.toThrow('upload');
    expect(overlays.toastMsgLong).not.toHaveBeenCalled();
  });
});
