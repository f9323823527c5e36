import { type WritableSignal, inject } from '@angular/core';
import { ConnectionService } from '../../core/connection';
import type { Endpoint } from '../../core/endpoints';
import type { KeepableUpload } from '../../core/file-upload';
import { OfflineStorage } from '../../core/offline-storage';
import { Overlays } from '../../core/overlays';
import { type Answer, granted, refused, turnedDown } from '../../core/rest-api';
import { within } from '../../core/within';

/** Files that travel in one upload. */
export interface Parcel {
  files: readonly Blob[];
  upload: (files: readonly Blob[]) => KeepableUpload;
}

/** One thing that a stage sends, with the files that follow it. */
export interface StageRecord {
  /** Without one the files go alone. */
  url?: Endpoint;
  params: object;
  parcels?: readonly Parcel[];
}

/**
 * Sends what a sheet holds. It remembers what has gone, so that a save that was refused halfway goes on from there
 * at the next try. To be created with the sheet.
 */
export class Delivery {
  private readonly connection = inject(ConnectionService);
  private readonly offline = inject(OfflineStorage);
  /** By what was sent: the answers, and nothing for records that wait on the device. */
  private readonly gone = new Map<string, Answer | void>();
  private goneFiles = new WeakSet<Blob>();

  /**
   * One record after the other; those of an inner list side by side. Gives the first refusal, else the answer to the
   * last record: nothing when that one waits on the device.
   */
  async send(records: readonly (StageRecord | readonly StageRecord[])[]): Promise<Answer | void> {
    // What was changed since may be changed back: then it has to go again.
    const texts = new Set(records.flat().map(textOf));
    for (const text of this.gone.keys()) if (!texts.has(text)) this.gone.delete(text);
    let last: Answer | void = undefined;
    for (const next of records) {
      const answers = await Promise.all([next].flat().map((record) => this.sendOne(record)));
      const refusal = answers.find(refused);
      if (refusal) return refusal;
      last = answers.at(-1);
    }
    return last;
  }

  /** All is saved: the next save is another one. */
  end(): void {
    this.gone.clear();
    this.goneFiles = new WeakSet();
  }

  private async sendOne(record: StageRecord): Promise<Answer | void> {
    const { url, params, parcels = [] } = record;
    const fresh = parcels
      .map(({ files, upload }) => ({ files: files.filter((file) => !this.goneFiles.has(file)), upload }))
      .filter(({ files }) => files.length);
    const uploads = fresh.map(({ files, upload }) => upload(files));
    if (!url) return this.sendFiles(uploads);
    const text = textOf(record);
    const known = this.gone.get(text);
    if (known) await this.offline.sendUploads(uploads, known.data);
    else if (!this.gone.has(text) || uploads.length) {
      const answer = await this.offline.sendOrKeep(url, params, uploads);
      if (refused(answer)) return answer;
      this.gone.set(text, answer);
    }
    for (const { files } of fresh) for (const file of files) this.goneFiles.add(file);
    return this.gone.get(text);
  }

  /** Files without a record. Gives the first refusal, and nothing when some of them wait on the device. */
  async sendFiles(uploads: readonly KeepableUpload[]): Promise<Answer | void> {
    for (const upload of uploads) {
      // What waits on the device goes first.
      const isFirst = this.connection.isConnectionAvailable() && !this.offline.checkForUnsyncedData();
      // One that comes late goes once more: the later drawing takes the place of the former.
      const start = () => within(15_000, upload.start().catch(turnedDown)) as Promise<Answer | undefined>;
      const answer = isFirst ? await start() : undefined;
      if (!answer) return this.offline.sendUploads(uploads);
      if (refused(answer)) return answer;
    }
    return { data: null };
  }
}

const textOf = ({ url, params }: StageRecord): string => JSON.stringify([url, params]);

export const notSaved = 'Could not save response. Please try again';

/** Sends answers as they are given, one after the other: the last word on a question has to arrive last. */
export class AtOnce {
  private readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);
  private last: Promise<unknown> = Promise.resolve();
  private refusal?: Answer;

  /** Gives what the server says, and nothing when it waits on the device. A refusal is told to the user. */
  send(url: Endpoint, params: object): Promise<Answer | void> {
    const exchange = this.last.then(async () => {
      const lost = { success: 0, data: null };
      const answer: Answer | void = await this.offline.sendOrKeep(url, params).catch(() => lost);
      if (answer && refused(answer)) {
        this.refusal = answer;
        this.overlays.toastMsgLong(answer.message || notSaved);
      }
      return answer;
    });
    this.last = exchange;
    return exchange;
  }

  /** All that was given so far has gone. Fails when the server refuses some of it meanwhile. */
  async settled(): Promise<void> {
    const earlier = this.refusal;
    await this.last;
    if (this.refusal && this.refusal !== earlier) granted(this.refusal);
  }
}

/** Shows an answer while it goes out. One that the server refuses gives way to the one before. */
export async function choose(
  answer: WritableSignal<string>,
  chosen: string,
  send: () => Promise<Answer | void>,
): Promise<Answer | void> {
  const before = answer();
  answer.set(chosen);
  const reply = await send();
  if (refused(reply) && answer() === chosen) answer.set(before);
  return reply;
}
