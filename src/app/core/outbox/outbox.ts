/*
 * How a save travels, from the tap to the server's answer:
 *
 * 1. The form of a permit, or of one of its stages, hands it to `sendOrKeep` (offline-storage.ts) from within its
 *    `submission` (screen/submission.ts).
 * 2. The files go to the disk, each by itself (save.ts, kept-upload.ts), then the record that names them (queue.ts).
 *    From here on it outlives the app.
 * 3. When its turn has come, `Outbox` gives it to `Transmission` (transmission.ts): the answers to questions go first,
 *    then the record (rest-api.ts, wire/exchange.ts).
 * 4. Once accepted it leaves the queue, and its files go the same way (file-upload.ts). A refusal goes back to the form
 *    or, when that waits no more, to the user (outbox-news.ts). What gets no answer goes again.
 */

import { Injectable, inject } from '@angular/core';
import { ConnectionService } from '../connection';
import { TAG_IS_USER_LOGIN } from '../constants';
import { FileUploadService, sayUnreadable } from '../file-upload';
import { LocalStore } from '../local-store';
import { reloadSignal } from '../screen/data-changed';
import { Overlays } from '../screen/overlays';
import { Answer, mayHaveArrived, refused } from '../wire/answer';
import { API } from '../wire/endpoints';
import { CachedLists } from './cached-lists';
import { takeInEarlierLists } from './earlier-lists';
import { KeptUpload, dropFiles, openUpload, withId } from './kept-upload';
import { News, OutboxNews } from './outbox-news';
import { Queue, QueuedSave, apart, filesOf, permitOf } from './queue';
import { Transmission } from './transmission';

const firstPause = 10_000;
const longestPause = 120_000;

/** Sends what waits in the queue. It goes out while somebody is signed in, and only an answer ends it. */
@Injectable({ providedIn: 'root' })
export class Outbox {
  private readonly connection = inject(ConnectionService);
  private readonly lists = inject(CachedLists);
  private readonly news = inject(OutboxNews);
  private readonly overlays = inject(Overlays);
  private readonly permitsChanged = reloadSignal('dataUpdateAdminEPTW');
  private readonly queue = inject(Queue);
  private readonly store = inject(LocalStore);
  private readonly transmission = inject(Transmission);

  private pass?: Promise<void>;
  /** Has the pass look for what was saved meanwhile. */
  private wake?: () => void;
  /** Lanes, and single files, that got no answer in this pass */
  private readonly held = new Set<unknown>();
  /** Refused ones that somebody wants to go once more */
  private readonly again = new Set<QueuedSave>();
  private isListOld = false;
  private retry?: ReturnType<typeof setTimeout>;
  private pause = firstPause;

  constructor() {
    takeInEarlierLists(this.store, this.queue, inject(FileUploadService));
    void this.queue.dropOrphans();
  }

  /** Sends what waits. Of calls that follow one another closely the user hears once. */
  send(...news: readonly News[]): Promise<void> {
    if (this.queue.isDone && !this.again.size) {
      this.news.tellRefusals();
      return Promise.resolve();
    }
    this.news.ask(news);
    this.pause = firstPause;
    return this.start();
  }

  /** The same with what was refused. What is turned down again, the user keeps or deletes. */
  sendAgain(...news: readonly News[]): Promise<void> {
    for (const save of this.queue.waiting) if (save.refusal) this.again.add(save);
    return this.send(...news);
  }

  /** Also gives what has failed in a pass under way another try. */
  start(): Promise<void> {
    clearTimeout(this.retry);
    this.held.clear();
    this.wake?.();
    return (this.pass ??= this.sendAll().finally(() => this.retryLater()));
  }

  /** Takes a save off the device. */
  async drop(save: QueuedSave): Promise<void> {
    this.queue.replace(save);
    await this.dropFiles(filesOf(save));
  }

  /** What is saved anew takes the place of what was refused. */
  async dropRefused(successor: QueuedSave): Promise<void> {
    for (const save of this.queue.refusedBefore(successor)) await this.drop(save);
  }

  async dropFiles(uploads: readonly KeptUpload[]): Promise<void> {
    await this.queue.written().catch(() => undefined);
    await dropFiles(this.store, uploads);
  }

  /**
   * A device counts as online also where no server can be reached, so that nothing tells when it can. Silent, but for
   * what the server refuses then. Who comes online or signs in starts a pass anyway.
   */
  private retryLater(): void {
    if (this.queue.isDone) return;
    this.retry = setTimeout(() => {
      if (this.signedIn && this.connection.isConnectionAvailable()) void this.start();
    }, this.pause);
    this.pause = Math.min(2 * this.pause, longestPause);
  }

  private get signedIn(): boolean {
    return this.store.get(TAG_IS_USER_LOGIN) === '1';
  }

  /** One at a time in each lane, and the lanes side by side. */
  private async sendAll(): Promise<void> {
    const started = Date.now();
    const lanes = new Map<unknown, Promise<void>>();
    await Promise.resolve();
    for (;;) {
      for (const save of this.next(lanes)) {
        const lane = laneOf(save);
        lanes.set(
          lane,
          this.sendOne(save).finally(() => lanes.delete(lane)),
        );
      }
      const isBusy = [...lanes.keys()].some((lane) => lane !== 'files');
      if (!isBusy) this.tellOfRecords();
      if (!lanes.size) break;
      await Promise.race([...lanes.values(), new Promise<void>((wake) => (this.wake = wake))]);
    }
    // At once: what is saved from here on needs another pass.
    this.pass = undefined;
    this.news.report(started + 2000, () => (this.pass ? undefined : this.queue.waiting));
  }

  /** The oldest of each lane that is free */
  private next(lanes: ReadonlyMap<unknown, unknown>): QueuedSave[] {
    if (!this.signedIn) return [];
    const taken = new Set(lanes.keys());
    return this.queue.entries.filter((save) => {
      const lane = laneOf(save);
      const isDue = !save.refusal || this.again.has(save);
      const isHeld = this.held.has(save) || (this.held.has(lane) && !isCancelling(save));
      const isFree = !taken.has(lane) && !isHeld && !this.isBehindPapers(save);
      return isDue && isFree && taken.add(lane);
    });
  }

  /** An assignment lists the papers of its permit: one that arrives meanwhile would be left out. */
  private isBehindPapers(save: QueuedSave): boolean {
    if (save.url !== API.API_EPTW_ASSIGN_USER) return false;
    const papers = this.queue.entries.filter((one) => laneOf(one) === 'files' && !one.refusal);
    return papers.some((one) => !this.held.has(one) && permitOf(one) === permitOf(save));
  }

  private async sendOne(save: QueuedSave): Promise<void> {
    // The server may have it already: an earlier try got no answer.
    const isRepeated = !!save.tried;
    if (save.url && !isRepeated && !save.answers?.length) {
      this.queue.update(save, { tried: true });
      await this.queue.written().catch(() => undefined);
    }
    const lost: string[] = [];
    const start = async (upload: KeptUpload): Promise<unknown> => {
      const unreadable: string[] = [];
      const opened = await openUpload(this.store, upload, unreadable);
      const answer = opened ? await opened.start() : { data: null };
      // While the others have to go again, so does this news.
      if (!refused(answer)) lost.push(...unreadable);
      return answer;
    };
    const accepted = (part: object, answer: Answer) => this.leave(save, part, answer);
    const turnedDown = (refusal: Answer) => {
      const form = this.queue.forms.get(save);
      if (form) form.refusal = refusal;
    };
    const reply = await this.transmission.send(save, start, accepted, turnedDown).catch((error: unknown) => {
      if (!isRepeated && !mayHaveArrived(error)) this.queue.update(save, { tried: undefined });
    });
    sayUnreadable(lost, this.overlays);
    // A session that has ended meanwhile gets no other answer, whatever the record.
    if (!reply || (refused(reply) && !this.signedIn)) this.hold(save);
    else if (refused(reply)) await this.turnBack(save, reply, isRepeated);
    else this.end(save, reply);
    // What the server has leaves the disk first: a restart would send it again. On a full one it can't.
    await this.queue.written().catch(() => undefined);
  }

  /** The server has a part of it: an answer, whose files go on with the save, or a file. */
  private async leave(save: QueuedSave, part: object, answer: Answer): Promise<void> {
    const { answers = [], uploads = [] } = save;
    const record = answers.find((one) => one === part);
    if (record) {
      const { url, params } = record;
      this.queue.forms.get(save)?.accepted.push({ url, params, data: answer.data });
      const files = (record.uploads ?? []).map((file) => withId(file, answer.data));
      const others = answers.filter((one) => one !== record);
      // After the last of them the record goes out.
      const isNext = !others.length && { tried: true as const };
      this.queue.update(save, { answers: others, uploads: [...files, ...uploads], ...isNext });
      await this.queue.written().catch(() => undefined);
    } else {
      const file = part as KeptUpload;
      this.queue.update(save, { uploads: uploads.filter((one) => one !== file) });
      await this.dropFiles([file]);
    }
  }

  private end(save: QueuedSave, answer: Answer): void {
    this.again.delete(save);
    const files = (save.uploads ?? []).map((file) => withId(file, answer.data ?? save.params?.['id']));
    this.queue.replace(save, ...apart(save, files));
    if (save.amends) this.lists.saveChangedEPTW(permitOf(save), save.amends);
    const form = this.queue.forms.get(save);
    if (form) form.settle(answer);
    else this.isListOld ||= !!(save.url || save.amends);
  }

  private hold(save: QueuedSave): void {
    this.again.delete(save);
    const lane = laneOf(save);
    this.held.add(save);
    if (lane !== 'files') this.held.add(lane);
    // Those behind it have nothing to wait for either.
    for (const [other, form] of this.queue.forms) {
      if (other === save || (laneOf(other) === lane && !isCancelling(other))) form.settle();
    }
  }

  /** The user hears why, and decides about what was turned down before. */
  private async turnBack(save: QueuedSave, answer: Answer, isRepeated: boolean): Promise<void> {
    const isAskedFor = this.again.has(save);
    const based = this.queue.basedOn(save);
    for (const one of based) {
      await this.refuse(one, answer);
      this.queue.update(one, { isTold: true });
    }
    if (!(await this.refuse(save, answer, isRepeated))) return;
    this.isListOld = true;
    if (!isAskedFor) return;
    this.queue.update(save, { isTold: true });
    // Nothing else waits for that.
    void this.news.isUnwanted(save).then(async (isUnwanted) => {
      if (isUnwanted) for (const one of [save, ...based]) await this.drop(one);
    });
  }

  /** It stays, and goes no more. False where its form still waits and has every entry: then nothing stays. */
  private async refuse(save: QueuedSave, answer: Answer, isRepeated = false): Promise<boolean> {
    this.again.delete(save);
    const form = this.queue.forms.get(save);
    form?.settle(answer);
    // Nothing is lost with the mark of an empty pad.
    if (form || isMark(save)) {
      await this.drop(save);
      return false;
    }
    const { uploads = [], url } = save;
    // The server may have the record from an earlier try, and only refuse the repeat: then it lacks the files. They go
    // on alone where they name what they belong to.
    const named = isRepeated && url ? uploads.filter(isNamed) : [];
    const others = uploads.filter((file) => !named.includes(file));
    const refusal = answer.message || 'The server gave no reason.';
    this.queue.update(save, { refusal, isTold: undefined, tried: undefined, uploads: others });
    this.queue.replace(save, save, ...apart(save, named));
    return true;
  }

  private tellOfRecords(): void {
    this.news.tellRefusals();
    if (this.isListOld) this.permitsChanged.raise();
    this.isListOld = false;
  }
}

/**
 * What belongs to one permit goes in its order. Files whose record has gone follow one after the other, so that they
 * hold up nothing; those that are all of a save, as the signature under a talk, don't wait for them.
 */
function laneOf(save: QueuedSave): unknown {
  if (save.url || isMark(save)) return permitOf(save);
  return save.amends ? save : 'files';
}

/** People stop working by it: it goes also when an older record of the permit gets no answer. */
const isCancelling = ({ url }: QueuedSave): boolean => url === API.API_CANCEL_EPTW;

const isMark = ({ uploads = [], url }: QueuedSave): boolean => !url && uploads.every(({ files }) => !files);

/** It names what it belongs to, without the answer to its record. */
const isNamed = ({ form }: KeptUpload): boolean => form['eptwId'] !== '' && form['answerId'] !== '';
