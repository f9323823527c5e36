import { Injectable, inject, signal } from '@angular/core';
import { CachedLists } from './cached-lists';
import { ConnectionService } from './connection';
import { TAG_IS_USER_ID, TAG_IS_USER_LOGIN, respSavedLocallyText } from './constants';
import { reloadSignal } from './data-changed';
import { API, Endpoint } from './endpoints';
import { FileUploadService, KeepableUpload, insist, sayUnreadable, upload } from './file-upload';
import { Id, sameId } from './identifiers';
import { KeptUpload, keepUpload, openUpload, withId } from './kept-upload';
import { Overlays } from './overlays';
import { Queue } from './queue';
import { Answer, RestApi, refused, turnedDown } from './rest-api';
import { Row } from './rows';

interface QueuedRecord {
  /** Endpoint path below the server's address. */
  url: string;
  params: Row;
  sync_status: '0';
  /** Its files; they wait for the identifier that its answer gives. */
  uploads?: KeptUpload[];
}

/** A stage that was signed without network and without a drawing. */
interface SignatureMark {
  url: string;
  id: Id;
  permit_user_type: Id;
  permit_type: Id;
}

/**
 * What has to outlive a screen: cached lists, and work that is still to be sent. The queues survive restarts and
 * sign-outs, and go out while somebody is signed in.
 *
 * Permits, which people also write without network, save with `sendOrKeep`.
 */
@Injectable({ providedIn: 'root' })
export class OfflineStorage extends CachedLists {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  private readonly overlays = inject(Overlays);
  private readonly permitsChanged = reloadSignal('dataUpdateAdminEPTW');
  private readonly uploads = inject(FileUploadService);

  private readonly records = new Queue<QueuedRecord>(this.store, 'unsaved_data_array');
  private readonly marks = new Queue<SignatureMark>(this.store, 'unsaved_sign_new_array');
  private readonly files = new Queue<KeptUpload>(this.store, 'unsaved_upload_array');
  private pass?: Promise<void>;
  /** Entries, and permits by their identifier, that got no answer in this pass. */
  private readonly held = new Set<object | string>();
  /** The pass was asked for, so that its good end is told as well. */
  private announced = false;

  /** For sync controls: the work on their tap has not ended yet. */
  readonly syncing = signal(false);

  /**
   * The one way in which a permit and its stages save. Settles with the server's answer, or with nothing when the
   * record is kept and will be sent later: because there is no network, the call failed, or older records of the
   * same permit have to go first. Rejects when it can't be kept either. So it fits `submission` as it is:
   *
   *     send: () => this.offline.sendOrKeep(API.API_SAVE_EPTW, record, uploads),
   *     done: (answer) => { if (!answer) this.overlays.toastMsgLong(respSavedLocallyText); … }
   *
   * The uploads are those of `FileUploadService`, not started. They follow their record, one after another. One
   * that is made with an empty text as "eptwId" or "answerId" gets the `data` of the record's answer in its place;
   * one that names its permit keeps it. Nobody has to wait for them or ask about them: they are on disk before the
   * first is sent, and stay there until they have arrived. A refused record takes its files along.
   */
  async sendOrKeep<Data = unknown>(
    url: Endpoint,
    params: object,
    uploads: readonly KeepableUpload[] = [],
  ): Promise<Answer<Data> | void> {
    const online = this.connection.isConnectionAvailable();
    const queued = this.isAwaited(permitOf(params as Row));
    if (online && !queued) {
      const answer = await this.api.sendDataToServerNew(url, params).catch(turnedDown);
      if (answer && !refused(answer)) await this.sendUploads(uploads, answer.data);
      if (answer) return answer as Answer<Data>;
    }
    await this.saveDataLocally(url, params, uploads);
    if (online && queued) void this.send();
  }

  /**
   * Sends the files of a record that the server has: `id` stands in for an "eptwId" or "answerId" that was left
   * empty. What doesn't arrive is sent again later. Settles when all have gone, after 3.2 s at the latest.
   */
  async sendUploads(uploads: readonly KeepableUpload[], id?: unknown): Promise<void> {
    if (!uploads.length) return;
    const late = new Promise<void>((resolve) => setTimeout(resolve, 3200));
    await Promise.race([this.keepAndSend(uploads.map((upload) => withId(upload, id))), late]);
  }

  /**
   * Keeps a record, with its files, until there is a network. Settles when all is on disk. Rejects when it can't
   * be kept: then only its form has it.
   */
  async saveDataLocally(url: string, params: object, uploads: readonly KeepableUpload[] = []): Promise<void> {
    await this.keep(uploads, (kept) => {
      const files = kept.length ? { uploads: kept } : {};
      return this.records.add({ url, params: params as Row, sync_status: '0', ...files });
    });
  }

  /** Keeps the mark of a stage that was signed with an empty pad. */
  saveSignatureLocallyNew(url: string, id: Id, permit_user_type: Id, permit_type: Id): Promise<void> {
    return this.marks.add({ url, id, permit_user_type, permit_type });
  }

  checkForUnsyncedData(): boolean {
    return [this.records, this.marks, this.files].some((queue) => queue.entries.length > 0);
  }

  /** Sends what waits. A call while that is under way gives what has failed in it another try. */
  clearLocallySavedData(): Promise<void> {
    this.announced = true;
    return this.send();
  }

  /** What a sync control does. */
  async syncData(): Promise<void> {
    if (!this.checkForUnsyncedData()) return this.overlays.toastMsg('Data already synced');
    if (!this.connection.isConnectionAvailable())
      return this.overlays.toastMsg('Please check network connection');
    this.syncing.set(true);
    const late = new Promise<string>((resolve) => setTimeout(resolve, 5000, respSavedLocallyText));
    const text = await Promise.race([this.clearLocallySavedData(), late]);
    this.syncing.set(false);
    if (text) this.overlays.toastMsgLong(text);
  }

  /** The permits that this user has raised and that still wait, the newest first. They have no `id` yet. */
  unsentEPTW(): Row[] {
    const userId = this.store.get(TAG_IS_USER_ID);
    return this.records.entries
      .filter(({ url, params }) => url === API.API_SAVE_EPTW && sameId(params['initiator_id'], userId))
      .map(({ params }) => params)
      .reverse();
  }

  private get signedIn(): boolean {
    return this.store.get(TAG_IS_USER_LOGIN) === '1';
  }

  private send(): Promise<void> {
    this.held.clear();
    return (this.pass ??= this.sendAll().finally(() => (this.pass = undefined)));
  }

  /** One request at a time. Only an answer ends an entry. */
  private async sendAll(): Promise<void> {
    if (!this.signedIn || !this.checkForUnsyncedData()) return;
    const started = Date.now();
    const refusals = new Set<string>();
    const refuse = ({ message }: Answer) => refusals.add(message || 'The server refused a saved record.');
    let changed = false;
    const tellLists = () => {
      if (changed) this.permitsChanged.raise();
      changed = false;
    };
    for (let errand = await this.next(); errand; errand = await this.next()) {
      if (!errand.permit) tellLists();
      try {
        const answer = (await errand.send()) as Answer;
        if (refused(answer)) {
          // A session that has ended meanwhile gets no other answer, whatever the record.
          if (!this.signedIn) break;
          refuse(answer);
        }
        await errand.leave(answer);
        changed ||= !!errand.permit;
      } catch (error) {
        const refusal = turnedDown(error);
        if (refusal) refuse(refusal);
        this.held.add((!refusal && errand.permit) || errand.entry);
      }
    }
    tellLists();
    const { announced } = this;
    this.announced = false;
    setTimeout(() => this.report([...refusals], announced), started + 2000 - Date.now());
  }

  private report(refusals: string[], announced: boolean): void {
    const news = this.checkForUnsyncedData() ? [...refusals, respSavedLocallyText] : refusals;
    if (news.length) this.overlays.toastMsgLong(news.join(' '));
    else if (announced) this.overlays.toastMsg('Data synced with server.');
  }

  private async keepAndSend(uploads: readonly KeepableUpload[]): Promise<void> {
    try {
      await this.keep(uploads, (kept) => this.files.add(...kept));
    } catch {
      // No room on the disk: now or never.
      for (const { path, form } of uploads) await insist(upload(path, form), this.overlays);
    }
    await this.send();
  }

  /** Records, the oldest first; then what belongs to those that the server has. */
  private async next(): Promise<Errand | undefined> {
    // What has been sent leaves the disk before anything else goes: a restart would send it again.
    const queues = [this.records, this.marks, this.files];
    const written = await Promise.all(queues.map((queue) => queue.written())).catch(() => null);
    if (!written || !this.signedIn) return undefined;

    const isFree = (entry: object | string) => !this.held.has(entry);
    const record = this.records.entries.find((one) => isFree(one) && isFree(permitOf(one.params)));
    if (record) return this.recordErrand(record);
    const mark = this.marks.entries.find((one) => isFree(one) && !this.isAwaited(String(one.id)));
    if (mark) return this.markErrand(mark);
    const file = this.files.entries.find(isFree);
    return file && this.fileErrand(file);
  }

  private recordErrand(entry: QueuedRecord): Errand {
    const { url, params, uploads = [] } = entry;
    return {
      entry,
      permit: permitOf(params),
      send: () => this.api.sendDataToServerNew(url, params),
      leave: async (answer) => {
        if (!refused(answer)) {
          // Those that are there already came with an answer after which the record could not leave.
          const fresh = uploads.filter(({ files }) => !this.files.entries.some((one) => one.files === files));
          if (fresh.length) await this.files.add(...fresh.map((kept) => withId(kept, answer.data)));
        }
        this.records.remove(entry);
        if (refused(answer)) await this.dropFiles(uploads);
      },
    };
  }

  private markErrand(entry: SignatureMark): Errand {
    const { url, id, permit_user_type, permit_type } = entry;
    const mark = this.uploads.uploadSignatureForEPTWFromLocalStorage(url, id, permit_user_type, permit_type);
    return {
      entry,
      // Nothing is lost with it, so that any answer ends it.
      send: () => mark.start().catch((error: unknown) => turnedDown(error) ?? Promise.reject(error)),
      leave: () => this.marks.remove(entry),
    };
  }

  private fileErrand(entry: KeptUpload): Errand {
    return {
      entry,
      send: async () => (await openUpload(this.store, entry)).start(),
      leave: async () => {
        this.files.remove(entry);
        await this.files.written();
        await this.dropFiles([entry]);
      },
    };
  }

  /** Whether something else has to go first. What was turned down for good holds up nothing. */
  private isAwaited(permit: string): boolean {
    return this.records.entries.some((one) => permitOf(one.params) === permit && !this.held.has(one));
  }

  /** Writes the files to disk and then what names them; neither stays without the other. */
  private async keep(
    uploads: readonly KeepableUpload[],
    add: (kept: KeptUpload[]) => Promise<void>,
  ): Promise<void> {
    const kept: KeptUpload[] = [];
    const lost: string[] = [];
    try {
      for (const upload of uploads) kept.push(...(await keepUpload(this.store, upload, lost)));
      await add(kept);
    } catch (error) {
      await this.dropFiles(kept);
      throw error;
    }
    sayUnreadable(lost, this.overlays);
  }

  private async dropFiles(uploads: readonly KeptUpload[]): Promise<void> {
    for (const { files } of uploads) await this.store.dropBig(files);
  }
}

/** The next thing to send. */
interface Errand {
  entry: object;
  /** Given for records: what comes after on the same permit waits for them. */
  permit?: string;
  send: () => Promise<unknown>;
  /** It has its answer. */
  leave: (answer: Answer) => Promise<void> | void;
}

/** The permit that a record belongs to; a new one, which has no identifier yet, stands for itself. */
function permitOf(params: Row): string {
  const { eptwId, eptw_id, permitId, id } = params;
  return String(eptwId || eptw_id || permitId || id || JSON.stringify(params));
}
