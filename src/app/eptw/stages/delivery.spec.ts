import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FileUploadService } from '../../core/file-upload';
import { LocalStore } from '../../core/local-store';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import type { Outcome, Save, Sending } from '../../core/outbox/save';
import { Overlays } from '../../core/screen/overlays';
import { API } from '../../core/wire/endpoints';
import { AtOnce, Delivery } from './delivery';
import { OpenPermit } from './open-permit';

describe('What a stage sends', () => {
  const uploads = new FileUploadService();
  /** What the device was given: the answers, and how many files go under which identifier */
  let given: string[];
  /** The server turns down the stage. */
  let isRefused: boolean;
  let delivery: Delivery;

  const sendOrKeep = async ({ answers = [], uploads: files = [] }: Save): Promise<Outcome> => {
    given = [
      ...answers.map(({ params }) => (params as { said: string }).said),
      ...files.map(({ form }) => `${[form.image].flat().length} to ${String(form['answerId'])}`),
    ];
    const accepted = answers.map(({ url, params }, place) => ({ url, params, data: place + 1 }));
    return isRefused ? { success: 0, data: null, accepted } : { data: null };
  };

  const answer = (said: string, ...photos: Blob[]): Sending => ({
    url: API.API_SAVE_CHECKLIST_RESPONSE,
    params: { said },
    uploads: photos.length ? [uploads.uploadToolTrainerChklistImage('', photos)] : [],
  });

  async function send(...answers: Sending[]) {
    await delivery.send({ url: API.API_SAVE_ISSUER_RESP, params: {}, answers });
    return given;
  }

  beforeEach(() => {
    isRefused = true;
    TestBed.configureTestingModule({ providers: [{ provide: OfflineStorage, useValue: { sendOrKeep } }] });
    delivery = TestBed.runInInjectionContext(() => new Delivery());
  });

  it('leaves out the answers that went before a refusal, but not their files', async () => {
    const photo = new Blob(['photo']);
    await send(answer('dead'), answer('locked', photo));
    expect(await send(answer('tested dead'), answer('locked', photo, photo))).toEqual([
      'tested dead',
      '2 to 2',
    ]);
    isRefused = false;
    expect(await send(answer('tested dead'), answer('locked'))).toEqual([]);
    // The next save is another one.
    expect(await send(answer('tested dead'), answer('locked'))).toEqual(['tested dead', 'locked']);
  });

  it('sends an answer again that was changed and changed back', async () => {
    await send(answer('dead'));
    await send(answer('live'));
    expect(await send(answer('dead'))).toEqual(['dead']);
  });
});

it('An answer that the server has turned down after its tap holds up its step, until it is given again', async () => {
  const store = new LocalStore();
  const about = { permit: 'EPTW-7', step: 'Isolator Action' };
  const subject = vi.fn(() => about);
  const sendOrKeep = vi.fn(async () => ({ data: null }));
  const url = API.API_EPTW_LOTO_ANSWERS;
  const answerTo = (question_ref_id: number) => () => ({ eptwId: '64', question_ref_id, type: 'loto' });
  const refused = { url, params: answerTo(1)(), about, isAnswer: true, refusal: 'No such lock.' };
  store.setJson('unsaved_data_array', [refused]);
  TestBed.configureTestingModule({
    providers: [
      { provide: LocalStore, useValue: store },
      { provide: OfflineStorage, useValue: { sendOrKeep } },
      { provide: OpenPermit, useValue: { subject } },
      { provide: Overlays, useValue: {} },
    ],
  });
  const answers = TestBed.runInInjectionContext(() => new AtOnce());
  await expect(answers.settled()).rejects.toMatchObject({
    body: { message: expect.stringContaining('No such lock.') },
  });
  const shown = signal('Yes');
  await answers.choose(shown, 'Yes', url, answerTo(2));
  expect(sendOrKeep).not.toHaveBeenCalled();
  await answers.choose(shown, 'Yes', url, answerTo(1));
  expect(sendOrKeep).toHaveBeenCalledOnce();
  subject.mockReturnValue({ ...about, step: 'Gas Tester Action' });
  await expect(answers.settled()).resolves.toBeUndefined();
});
