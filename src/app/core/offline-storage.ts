import { Injectable, inject } from '@angular/core';
import { CachedLists } from './cached-lists';
import { toBase64 } from './cipher';
import { TAG_IS_USER_LOGIN, respSavedLocallyText } from './constants';
import { FileUploadService } from './file-upload';
import { Id } from './identifiers';
import { LocalStore } from './local-store';
import { Overlays } from './overlays';
import { RestApi, refused } from './rest-api';

interface QueuedRecord {
  /** Endpoint path below the server's address. */
  url: string;
  params: Record<string, unknown>;
  sync_status: '0';
}

/** A stage that was signed without network; the drawing itself is not kept. */
interface SignatureMark {
  url: string;
  id: Id;
  permit_user_type: Id;
  permit_type: Id;
}

/**
 * What has to outlive a screen: cached lists, and work that is still to be sent. The queues survive restarts and
 * sign-outs, and go out while somebody is signed in.
 */
@Injectable({ providedIn: 'root' })
export class OfflineStorage extends CachedLists {
  private readonly api = inject(RestApi);
  private readonly uploads = inject(FileUploadService);
  private readonly overlays = inject(Overlays);

  private readonly records = new Queue<QueuedRecord>(this.store, 'unsaved_data_array');
  private readonly marks = new Queue<SignatureMark>(this.store, 'unsaved_sign_new_array');
  private readonly drawings = new Queue(this.store, 'unsaved_signature_array');
  private recordPass?: Promise<void>;
  private markPass?: Promise<void>;

  /** Settles when the record is on disk. Rejects when it can't be kept: then only its form has it. */
  saveDataLocally(url: string, params: object): Promise<void> {
    return this.records.add({ url, params: params as QueuedRecord['params'], sync_status: '0' });
  }

  saveSignatureLocallyNew(url: string, id: Id, permit_user_type: Id, permit_type: Id): Promise<void> {
    return this.marks.add({ url, id, permit_user_type, permit_type });
  }

  /** Keeps a drawing that nothing sends yet: its upload needs more than is known here. */
  async saveSignatureLocally(url: string, id: Id, image: Blob): Promise<void> {
    const blob = toBase64(new Uint8Array(await image.arrayBuffer()));
    await this.drawings.add({ url, id, blob });
  }

  checkForUnsyncedData(): boolean {
    return this.records.entries.length + this.marks.entries.length > 0;
  }

  /** Sends the queued records. A call during a pass joins it. */
  clearLocallySavedData(): Promise<void> {
    return (this.recordPass ??= this.sendRecords().finally(() => (this.recordPass = undefined)));
  }

  /** Sends the signature marks, after the records of their permits. */
  clearLocallySavedSignatureNew(): Promise<void> {
    return (this.markPass ??= this.sendMarks().finally(() => (this.markPass = undefined)));
  }

  private get signedIn(): boolean {
    return this.store.get(TAG_IS_USER_LOGIN) === '1';
  }

  /** One request at a time, oldest first. What fails stays, and so does all that follows it on its permit. */
  private async sendRecords(): Promise<void> {
    // Looked up anew for each request: while one is on its way records join, and people sign out.
    const held = new Set<string>();
    const next = () =>
      this.signedIn ? this.records.entries.find((record) => !held.has(permitOf(record))) : undefined;
    if (!next()) return;
    const started = Date.now();
    const refusals: string[] = [];
    for (let record = next(); record; record = next()) {
      const answer = await this.api.sendDataToServerNew(record.url, record.params).catch(() => null);
      if (answer) this.records.remove(record);
      else held.add(permitOf(record));
      if (answer && refused(answer)) refusals.push(answer.message || 'The server refused a saved record.');
    }
    setTimeout(() => this.report(refusals), started + 2000 - Date.now());
  }

  private report(refusals: string[]): void {
    const news = this.records.entries.length ? [...refusals, respSavedLocallyText] : refusals;
    if (news.length) this.overlays.toastMsgLong(news.join(' '));
    else this.overlays.toastMsg('Data synced with server.');
  }

  private async sendMarks(): Promise<void> {
    await this.recordPass;
    for (const mark of this.marks.entries) {
      const { url, id, permit_user_type, permit_type } = mark;
      const waits = this.records.entries.some((record) => permitOf(record) === String(id));
      if (waits || !this.signedIn) continue;
      const answer = await this.uploads
        .uploadSignatureForEPTWFromLocalStorage(url, id, permit_user_type, permit_type)
        .start()
        .catch(() => null);
      if (answer && !refused(answer)) this.marks.remove(mark);
    }
  }
}

/** A list in the store, in the order in which its entries came. */
class Queue<Entry extends object> {
  entries: readonly Entry[];

  constructor(
    private readonly store: LocalStore,
    private readonly key: string,
  ) {
    this.entries = store.json<Entry[]>(key) ?? [];
  }

  /** Settles when the entry is on disk; one that can't be written is taken back. */
  async add(given: Entry): Promise<void> {
    const entry = JSON.parse(JSON.stringify(given)) as Entry; // Its form may go on changing it.
    this.change([...this.entries, entry]);
    try {
      await this.store.flushed(this.key);
    } catch (error) {
      this.remove(entry);
      throw error;
    }
  }

  remove(entry: Entry): void {
    this.change(this.entries.filter((each) => each !== entry));
  }

  private change(entries: Entry[]): void {
    this.entries = entries;
    this.store.setJson(this.key, entries);
  }
}

/** The permit that a record belongs to; a new permit, which has no identifier yet, stands for itself. */
function permitOf({ params }: QueuedRecord): string {
  return String(params.eptwId || params.eptw_id || params.permitId || params.id || JSON.stringify(params));
}
