import { Injectable, inject } from '@angular/core';
import { TAG_IS_USER_LOGIN, respSavedLocallyText } from './constants';
import { reloadSignal } from './data-changed';
import { FileUploadService, KeepableUpload, sayUnreadable } from './file-upload';
import { Id, sameId } from './identifiers';
import { KeptUpload, keepUpload, openUpload, withId } from './kept-upload';
import { LocalStore } from './local-store';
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

/** What a user may want to hear at the end: that all has been sent, or that something still waits. */
type News = 'sent' | 'kept';

/** The next thing to send. */
interface Errand {
  entry: object;
  /** Given for records: what comes after on the same permit waits for them. */
  permit?: string;
  send: () => Promise<unknown>;
  /** It has its answer. */
  leave: (answer: Answer) => Promise<void> | void;
}

/** Work that is still to be sent. It survives restarts and sign-outs, and goes out while somebody is signed in. */
@Injectable({ providedIn: 'root' })
export class Outbox {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);
  private readonly permitsChanged = reloadSignal('dataUpdateAdminEPTW');
  private readonly store = inject(LocalStore);
  private readonly uploads = inject(FileUploadService);

  private readonly queue = new Queue<QueuedRecord>(this.store, 'unsaved_data_array');
  private readonly marks = new Queue<SignatureMark>(this.store, 'unsaved_sign_new_array');
  private readonly files = new Queue<KeptUpload>(this.store, 'unsaved_upload_array');
  private pass?: Promise<void>;
  /** Entries, and permits by their identifier, that got no answer in this pass. */
  private readonly held = new Set<object | string>();
  /** Requests that a form has made and no longer waits for, by the text of their record. */
  private readonly underway = new Map<string, Promise<Answer>>();
  /** What the next report is to tell beside refusals, and those. */
  private readonly asked = new Set<News>();
  private readonly refusals = new Set<string>();
  private reporting?: ReturnType<typeof setTimeout>;

  /** Oldest first. */
  get records(): readonly QueuedRecord[] {
    return this.queue.entries;
  }

  isEmpty(): boolean {
    return [this.queue, this.marks, this.files].every(({ entries }) => !entries.length);
  }

  /** Whether older records of the same permit have to go first. What was turned down for good holds up nothing. */
  isAwaited(params: Row): boolean {
    const permit = permitOf(params);
    return this.records.some((one) => permitOf(one.params) === permit && !this.held.has(one));
  }

  /** Whether files of a permit still wait, while the server may have all the rest. */
  hasFilesOf(permit: Id): boolean {
    return this.files.entries.some(({ form }) => sameId(form['eptwId'], permit));
  }

  /**
   * Settles, as all that adds here, when everything is on disk. Rejects when it can't be kept, and then keeps nothing
   * of it. While the record is `underway` already, it doesn't go again.
   */
  async addRecord(
    url: string,
    params: object,
    uploads: readonly KeepableUpload[],
    underway?: Promise<Answer>,
  ): Promise<void> {
    if (underway) this.underway.set(JSON.stringify(params), underway);
    await this.keep(uploads, (kept) => {
      const files = kept.length ? { uploads: kept } : {};
      return this.queue.add({ url, params: params as Row, sync_status: '0', ...files });
    });
  }

  addFiles(uploads: readonly KeepableUpload[]): Promise<void> {
    return this.keep(uploads, (kept) => this.files.add(...kept));
  }

  addMark(mark: SignatureMark): Promise<void> {
    return this.marks.add(mark);
  }

  /**
   * Sends what waits. A call while that is under way gives what has failed in it another try. Of calls that follow
   * one another closely the user hears once.
   */
  send(...news: readonly News[]): Promise<void> {
    if (this.isEmpty()) return Promise.resolve();
    for (const one of news) this.asked.add(one);
    this.held.clear();
    return (this.pass ??= this.sendAll().finally(() => (this.pass = undefined)));
  }

  private get signedIn(): boolean {
    return this.store.get(TAG_IS_USER_LOGIN) === '1';
  }

  /** One request at a time. Only an answer ends an entry. */
  private async sendAll(): Promise<void> {
    if (!this.signedIn) return;
    const started = Date.now();
    const refuse = ({ message }: Answer) =>
      this.refusals.add(message || 'The server refused a saved record.');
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
    clearTimeout(this.reporting);
    this.reporting = setTimeout(() => this.report(), started + 2000 - Date.now());
  }

  private report(): void {
    const news = [...this.refusals];
    this.refusals.clear();
    // How a newer pass ends is told when it has.
    const asked = this.pass ? [] : [...this.asked];
    if (!this.pass) this.asked.clear();
    if (asked.includes('kept') && !this.isEmpty()) news.push(respSavedLocallyText);
    if (news.length) this.overlays.toastMsgLong(news.join(' '));
    else if (asked.includes('sent') && this.isEmpty()) this.overlays.toastMsg('Data synced with server.');
  }

  /** Records first, then what belongs to those that the server has. */
  private async next(): Promise<Errand | undefined> {
    // What has been sent leaves the disk before anything else goes: a restart would send it again.
    const queues = [this.queue, this.marks, this.files];
    const written = await Promise.all(queues.map((queue) => queue.written())).catch(() => null);
    if (!written || !this.signedIn) return undefined;

    const isFree = (entry: object | string) => !this.held.has(entry);
    const record = this.records.find((one) => isFree(one) && isFree(permitOf(one.params)));
    if (record) return this.recordErrand(record);
    const mark = this.marks.entries.find((one) => isFree(one) && !this.isAwaited({ id: one.id }));
    if (mark) return this.markErrand(mark);
    const file = this.files.entries.find(isFree);
    return file && this.fileErrand(file);
  }

  private recordErrand(entry: QueuedRecord): Errand {
    const { url, params, uploads = [] } = entry;
    return {
      entry,
      permit: permitOf(params),
      send: () => {
        const text = JSON.stringify(params);
        const underway = this.underway.get(text);
        this.underway.delete(text);
        return underway ?? this.api.sendDataToServerNew(url, params);
      },
      leave: async (answer) => {
        if (!refused(answer)) {
          // Those that are there already came with an answer after which the record could not leave.
          const fresh = uploads.filter(({ files }) => !this.files.entries.some((one) => one.files === files));
          if (fresh.length) await this.files.add(...fresh.map((kept) => withId(kept, answer.data)));
        }
        this.queue.remove(entry);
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

/** The permit that a record belongs to; a new one, which has no identifier yet, stands for itself. */
function permitOf(params: Row): string {
  const { eptwId, eptw_id, permitId, id } = params;
  return String(eptwId || eptw_id || permitId || id || JSON.stringify(params));
}
