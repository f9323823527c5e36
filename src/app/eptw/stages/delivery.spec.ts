import { TestBed } from '@angular/core/testing';
import { API } from '../../core/endpoints';
import { FileUploadService, type KeepableUpload } from '../../core/file-upload';
import { OfflineStorage } from '../../core/offline-storage';
import { Delivery, type StageRecord } from './delivery';

describe('What a stage sends', () => {
  const { uploadToolTrainerChklistImage } = new FileUploadService();
  const panel = new Blob(['panel']);
  const lock = new Blob(['lock']);
  /** In order: what each record says, and its files with the identifier that they go to */
  let sent: string[];
  /** How the server answers a record; it accepts what isn't named. */
  let answers: Record<string, object | undefined>;
  let delivery: Delivery;

  const note = (uploads: readonly KeepableUpload[], id: unknown) => {
    for (const { form } of uploads)
      sent.push(`${[form.image].flat().length} files to ${form['answerId'] || id}`);
  };
  const offline = {
    sendOrKeep: async (_url: string, { said }: { said: string }, uploads: readonly KeepableUpload[]) => {
      sent.push(said);
      const answer = said in answers ? answers[said] : { success: 1, data: `id of ${said}` };
      note(uploads, (answer as { data?: string } | undefined)?.data);
      return answer;
    },
    sendUploads: async (uploads: readonly KeepableUpload[], id: unknown) => note(uploads, id),
  };

  const record = (said: string, ...files: Blob[]): StageRecord => ({
    url: API.API_SAVE_CHECKLIST_RESPONSE,
    params: { said },
    parcels: [{ files, upload: (images) => uploadToolTrainerChklistImage('', images) }],
  });

  async function send(...records: StageRecord[]) {
    sent = [];
    const answer = await delivery.send(records);
    return { answer, sent };
  }

  beforeEach(() => {
    answers = {};
    TestBed.configureTestingModule({ providers: [{ provide: OfflineStorage, useValue: offline }] });
    delivery = TestBed.runInInjectionContext(() => new Delivery());
  });

  it('goes on after a refusal where it stopped, with what was changed or added since', async () => {
    const refusal = { success: 0, message: 'This permit has been cancelled.' };
    answers = { stage: refusal };
    expect(await send(record('dead'), record('locked', panel), record('stage'), record('never'))).toEqual({
      answer: refusal,
      sent: ['dead', 'locked', '1 files to id of locked', 'stage'],
    });

    answers = {};
    expect((await send(record('tested dead'), record('locked', panel, lock), record('stage'))).sent).toEqual([
      'tested dead',
      '1 files to id of locked',
      'stage',
    ]);

    delivery.end();
    expect((await send(record('locked', panel), record('stage'))).sent).toHaveLength(3);
  });

  it('sends an answer again that was changed and changed back', async () => {
    answers = { stage: { success: 0 } };
    await send(record('dead'), record('stage'));
    await send(record('live'), record('stage'));
    expect((await send(record('dead'), record('stage'))).sent).toEqual(['dead', 'stage']);
  });

  it('keeps a record once on the device', async () => {
    answers = { dead: undefined, stage: { success: 0 } };
    await send(record('dead'), record('stage'));
    expect((await send(record('dead'), record('stage'))).sent).toEqual(['stage']);
  });
});
