import { Injectable, inject } from '@angular/core';
import { ConnectionService } from './connection';
import { TAG_IS_USER_LOGIN, respSavedLocallyText } from './constants';
import { reloadSignal } from './data-changed';
import { FileUploadService, KeepableUpload, sayUnreadable } from './file-upload';
import { Id, sameId } from './identifiers';
import { KeptUpload, keepUpload, openUpload, withId } from './kept-upload';
import { LocalStore } from './local-store';
import { Overlays } from './overlays';
import { Queue } from './queue';
import { Answer, RestApi, refused, turnedDown } from './rest-api';
import type { Row } from './rows/shared';

export interface QueuedRecord {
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

const firstPause = 10_000;
const longestPause = 120_000;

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
  private readonly connection = inject(ConnectionService);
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
  /** Entries that the server has turned down. They go again only when somebody asks for it. */
  private readonly declined = new Set<object>();
  private retry?: ReturnType<typeof setTimeout>;
  private pause = firstPause;
  /** Records that a form is sending itself. They are on disk for a restart, and nobody else sends or counts them. */
  private readonly inForms = new WeakSet<QueuedRecord>();
  /** Requests that a form has made and no longer waits for. */
  private readonly underway = new Map<QueuedRecord, Promise<Answer>>();
  /** What the next report is to tell beside refusals, and those. */
  private readonly asked = new Set<News>();
  private readonly refusals = new Set<string>();
  private reporting?: ReturnType<typeof setTimeout>;

  /** Oldest first. */
  get records(): readonly QueuedRecord[] {
    return this.queue.entries.filter((one) => !this.inForms.has(one));
  }

  isEmpty(): boolean {
    return !this.waiting.length;
  }

  /** Whether older records of the same permit have to go first. What was turned down for good holds up nothing. */
  isAwaited(params: Row): boolean {
    const permit = permitOf(params);
    return this.records.some((one) => permitOf(one.params) === permit && !this.declined.has(one));
  }

  /** Whether files of a permit still wait, while the server may have all the rest. */
  hasFilesOf(permit: Id): boolean {
    return this.files.entries.some(({ form }) => sameId(form['eptwId'], permit));
  }

  /**
   * Settles, as all that adds here, when everything is on disk. Rejects when it can't be kept, and then keeps nothing
   * of it. One that is `inForm` is sent by its form, which ends that with `settle` or `release`.
   */
  async addRecord(
    url: string,
    params: object,
    uploads: readonly KeepableUpload[],
    inForm = false,
  ): Promise<QueuedRecord> {
    let entry!: QueuedRecord;
    await this.keep(uploads, (kept) => {
      const files = kept.length ? { uploads: kept } : {};
      const added = this.queue.add({ url, params: params as Row, sync_status: '0', ...files });
      entry = this.queue.entries.at(-1)!;
      if (inForm) this.inForms.add(entry);
      return added;
    });
    return entry;
  }

  /** Its form has the answer: the record leaves, and its files wait by themselves or leave with it. */
  async settle(entry: QueuedRecord, answer: Answer): Promise<void> {
    try {
      await this.recordErrand(entry).leave(answer);
    } catch {
      // The disk is full by now. The record stays with its files, and goes once more.
    }
    this.inForms.delete(entry);
  }

  /** Its form waits no longer: the record is one like the others. While it is `underway`, it doesn't go again. */
  release(entry: QueuedRecord, underway?: Promise<Answer>): void {
    if (underway) this.underway.set(entry, underway);
    this.inForms.delete(entry);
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
    this.declined.clear();
    this.pause = firstPause;
    return this.start();
  }

  private start(): Promise<void> {
    clearTimeout(this.retry);
    this.held.clear();
    return (this.pass ??= this.sendAll().finally(() => {
      this.pass = undefined;
      this.retryLater();
    }));
  }

  /**
   * A device counts as online also where no server can be reached, so that nothing tells when it can. Silent, but for
   * what the server refuses then. Who comes online or signs in starts a pass anyway.
   */
  private retryLater(): void {
    if (this.waiting.every((entry) => this.declined.has(entry))) return;
    this.retry = setTimeout(() => {
      if (this.signedIn && this.connection.isConnectionAvailable()) void this.start();
    }, this.pause);
    this.pause = Math.min(2 * this.pause, longestPause);
  }

  private get waiting(): readonly object[] {
    return [...this.records, ...this.marks.entries, ...this.files.entries];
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
        if (refusal) {
          refuse(refusal);
          this.declined.add(errand.entry);
        } else this.held.add(errand.permit ?? errand.entry);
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

    const isFree = (entry: object) => !this.held.has(entry) && !this.declined.has(entry);
    const record = this.records.find((one) => isFree(one) && !this.held.has(permitOf(one.params)));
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
        const underway = this.underway.get(entry);
        this.underway.delete(entry);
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
