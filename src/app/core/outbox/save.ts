import { TAG_IS_USER_ID } from '../constants';
import type { KeepableUpload } from '../file-upload';
import type { LocalStore } from '../local-store';
import type { Answer } from '../wire/answer';
import type { Endpoint } from '../wire/endpoints';
import type { PermitRow } from '../wire/rows/eptw';
import type { Row } from '../wire/rows/shared';
import { KeptUpload, dropFiles, keepUpload } from './kept-upload';
import type { Accepted, QueuedRecord, QueuedSave, Subject } from './queue';

/** A record, with the files that follow it. */
export interface Sending {
  url: Endpoint | (string & {});
  params: object;
  /**
   * Those of `FileUploadService`, not started. One that is made with an empty text as "eptwId" or "answerId" gets the
   * `data` of the record's answer in its place; one that names its permit keeps it.
   */
  uploads?: readonly KeepableUpload[];
}

/** All that one tap on "Save" sends. Without a record the files are what counts. */
export interface Save extends Partial<Sending> {
  /** They go first, side by side. The record goes when the server has accepted them all. */
  answers?: readonly Sending[];
  /** Given at the tap, before the record of its step, which counts on it */
  isAnswer?: true;
  /** What it is called if the server turns it down when no form waits any more */
  about?: Subject;
  /** The fields that it changes in the row of its permit. They lie over that row until the server has them. */
  amends?: PermitRow;
}

/** With a refusal come the answers that the server has accepted before it: the next try leaves them out. */
export type Outcome<Data = unknown> = Answer<Data> & { accepted?: readonly Accepted[] };

/** A save as the device keeps it, and all its files */
export interface KeptSave {
  save: QueuedSave;
  files: readonly KeptUpload[];
}

/**
 * Writes the files of a save to disk, and gives what names them. Files that can no longer be read are named in `lost`.
 * When there is no room, nothing stays.
 */
export async function keepSave(store: LocalStore, given: Save, lost: string[]): Promise<KeptSave> {
  const files: KeptUpload[] = [];
  const keepFiles = async (uploads: readonly KeepableUpload[] = []) => {
    const before = files.length;
    for (const one of uploads) files.push(...(await keepUpload(store, one, lost)));
    const own = files.slice(before);
    return own.length ? { uploads: own } : {};
  };
  // The form may go on changing them.
  const copy = (record: object) => JSON.parse(JSON.stringify(record)) as Row;
  const { about, amends, answers = [], isAnswer, params = {}, uploads, url } = given;
  try {
    const save: QueuedSave = { sync_status: '0', by: store.get(TAG_IS_USER_ID), about, isAnswer };
    if (url) Object.assign(save, { url, params: copy(params) });
    // Its files leave one by one, and what it changes still has to find the permit.
    else if (uploads?.length) save.params = copy({ eptwId: uploads[0].form['eptwId'] });
    if (amends) save.amends = copy(amends);
    const queued: QueuedRecord[] = [];
    for (const one of answers) {
      queued.push({ url: one.url, params: copy(one.params), ...(await keepFiles(one.uploads)) });
    }
    if (queued.length) save.answers = queued;
    return { save: { ...save, ...(await keepFiles(uploads)) }, files };
  } catch (error) {
    await dropFiles(store, files);
    throw error;
  }
}
