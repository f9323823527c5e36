import { Injectable, inject, signal } from '@angular/core';
import { ConnectionService } from '../connection';
import { TAG_IS_USER_ID, respSavedLocallyText } from '../constants';
import { FileUploadService, KeepableUpload, insist, sayUnreadable, upload } from '../file-upload';
import { Id, sameId } from '../identifiers';
import { Overlays } from '../screen/overlays';
import { Answer, refused } from '../wire/answer';
import { API } from '../wire/endpoints';
import { patience } from '../wire/exchange';
import type { Row } from '../wire/rows/shared';
import { within } from '../within';
import { CachedLists } from './cached-lists';
import { withId } from './kept-upload';
import { Outbox } from './outbox';
import { Accepted, QueuedSave, apart, permitOf } from './queue';
import { KeptSave, Outcome, Save, Sending, keepSave } from './save';
import { Transmission } from './transmission';

/** How long a form waits for the device to write its save down, with a network and without, in ms */
const diskPatience = 7000;
const diskOnlyPatience = 120_000;

/**
 * What has to outlive a screen: cached lists, and work that is still to be sent. Permits, which people also write
 * without network, save with `sendOrKeep`.
 */
@Injectable({ providedIn: 'root' })
export class OfflineStorage extends CachedLists {
  private readonly connection = inject(ConnectionService);
  private readonly outbox = inject(Outbox);
  private readonly overlays = inject(Overlays);
  private readonly transmission = inject(Transmission);
  private readonly uploader = inject(FileUploadService);

  /** For sync controls: what their tap has started has not ended yet. */
  readonly syncing = signal(false);

  /**
   * The one way in which a permit and its stages save. Settles with the server's answer, or with nothing when the
   * device keeps the save and sends it by itself: because there is no network, or because the whole got no answer
   * within 15 s of `since`. Rejects when it can't be kept either. So it fits `submission` as it is:
   *
   *     send: () => this.offline.sendOrKeep({ url: API.API_SAVE_EPTW, params, uploads, about }),
   *     done: (answer) => { if (!answer) this.overlays.toastMsgLong(respSavedLocallyText); … }
   *
   * All of it is on disk before the first part goes out: when the app is closed, nothing has been saved, or everything
   * arrives. The answers go first, side by side, then the record, then the files. After a refusal the device keeps
   * nothing of it, and the form still has every entry.
   */
  async sendOrKeep<Data = unknown>(save: Save, since = Date.now()): Promise<Outcome<Data> | void> {
    const isOnline = this.connection.isConnectionAvailable();
    const lost: string[] = [];
    const kept = await this.toDisk(save, lost, isOnline ? diskPatience : diskOnlyPatience);
    // Nothing has gone yet, so the user can put another one in its place.
    if (lost.length) {
      if (kept) await this.outbox.dropFiles(kept.files);
      const message = `Could not be read: ${lost.join(', ')}. Please add it again.`;
      return { success: 0, message, data: null as Data };
    }
    if (!isOnline) {
      await this.keep(kept);
      // The network may have returned while the device wrote it down.
      if (this.connection.isConnectionAvailable()) void this.outbox.send('sent');
      return;
    }
    const form = kept && this.queue.listen(kept.save);
    if (!form || !(await this.enqueue(kept).then(yes, no))) {
      return this.sendUnkept(save) as Promise<Outcome<Data>>;
    }

    void this.outbox.start();
    // The device's clock may have been set back meanwhile.
    const timeLeft = () => Math.min(patience.keptSave, Math.max(0, since + patience.keptSave - Date.now()));
    let answer = await within(timeLeft(), form.outcome);
    const refusal = this.queue.forms.get(kept.save)?.refusal;
    if (!answer && refusal) {
      answer = refusal;
      await this.outbox.drop(kept.save);
    }
    this.queue.forms.delete(kept.save);
    if (refused(answer)) return { ...answer, accepted: form.accepted } as Outcome<Data>;
    await this.outbox.dropRefused(kept.save);
    // That it is kept, the form says.
    if (!answer) void this.outbox.send('sent');
    // Who saves pictures wants to see them.
    else if (kept.files.length) await within(Math.min(3200, timeLeft()), this.outbox.send('kept'));
    return answer as Outcome<Data> | void;
  }

  /**
   * Sends the files of a record that the server has: `id` stands in for an "eptwId" or "answerId" that was left
   * empty. What doesn't arrive is sent again later. Settles when all have gone, after 3.2 s at the latest.
   */
  async sendUploads(uploads: readonly KeepableUpload[], id?: unknown): Promise<void> {
    if (!uploads.length) return;
    await within(3200, this.keepAndSend(uploads.map((one) => withId(one, id))));
  }

  // No screen calls these two: `sendOrKeep` also keeps what can't be sent
  /**
   * Keeps a record, with its files, until there is a network. Settles when all is on disk. Rejects when it can't
   * be kept: then only its form has it.
   */
  async saveDataLocally(url: string, params: object, uploads: readonly KeepableUpload[] = []): Promise<void> {
    const lost: string[] = [];
    await this.keep(await this.toDisk({ url, params, uploads }, lost, diskOnlyPatience));
    sayUnreadable(lost, this.overlays);
  }

  /** Keeps the mark of a stage that was signed with an empty pad. */
  async saveSignatureLocallyNew(url: string, id: Id, permit_user_type: Id, permit_type: Id): Promise<void> {
    const mark = this.uploader.uploadSignatureForEPTWFromLocalStorage(url, id, permit_user_type, permit_type);
    await this.keep(await this.toDisk({ uploads: [mark] }, [], diskOnlyPatience));
  }

  checkForUnsyncedData(): boolean {
    return !!this.queue.waiting.length;
  }

  /** Sends what waits, and says how it went. Settles when that has ended. */
  clearLocallySavedData(): Promise<void> {
    return this.outbox.send('sent', 'kept');
  }

  /** What a sync control does. What was refused goes once more. */
  async syncData(): Promise<void> {
    if (!this.checkForUnsyncedData()) return this.overlays.toastMsg('Data already synced');
    if (!this.connection.isConnectionAvailable())
      return this.overlays.toastMsg('Please check network connection');
    this.syncing.set(true);
    const text = await within(5000, this.outbox.sendAgain('sent', 'kept'), respSavedLocallyText);
    this.syncing.set(false);
    if (text) this.overlays.toastMsgLong(text);
  }

  /** The permits that this user has raised and the server hasn't taken yet, the newest first. They have no `id`. */
  unsentEPTW(): Row[] {
    const userId = this.store.get(TAG_IS_USER_ID);
    return this.queue.waiting
      .filter(({ url, params }) => url === API.API_SAVE_EPTW && sameId(params?.['initiator_id'], userId))
      .map(({ params, refusal }) => ({ ...params, refusal }))
      .reverse();
  }

  /** For later. What this save was to mend has its place from now on. */
  private async keep(kept?: KeptSave): Promise<void> {
    if (!kept) throw new Error('There is no room for it on this device.');
    await this.enqueue(kept);
    await this.outbox.dropRefused(kept.save);
  }

  /** Nothing when there is no room; what takes the device longer than some seconds is too much for it. */
  private async toDisk(save: Save, lost: string[], atMost: number): Promise<KeptSave | undefined> {
    const keeping = keepSave(this.store, save, lost);
    const kept = await within(atMost, keeping).catch(() => undefined);
    if (!kept) void keeping.then(({ files }) => this.outbox.dropFiles(files)).catch(() => undefined);
    return kept;
  }

  /** Without room for the list its files go too. */
  private async enqueue({ files, save }: KeptSave, saves: readonly QueuedSave[] = [save]): Promise<void> {
    try {
      await this.queue.add(...saves);
    } catch (error) {
      this.queue.forms.delete(save);
      await this.outbox.dropFiles(files);
      throw error;
    }
  }

  /** Without room on the disk nobody can promise anything, so that the form waits for the server itself. */
  private async sendUnkept(save: Save): Promise<Outcome> {
    const { about, amends, params, uploads = [], url } = save;
    const named = uploads.map(({ form, path }) => ({ url: path, form }));
    const unkept: QueuedSave = { sync_status: '0', about, url, params: params as Row, uploads: named };
    const permit = permitOf(unkept);
    if (this.queue.isAwaited(permit)) await within(patience.needed, this.outbox.start());
    if (this.queue.isAwaited(permit)) throw new Error('Older records of the permit have to go first.');
    const accepted: Accepted[] = [];
    const files: KeepableUpload[] = [];
    const take = (part: Sending | KeepableUpload, { data }: Answer) => {
      if (!('url' in part)) return;
      accepted.push({ url: part.url, params: part.params, data });
      files.push(...(part.uploads ?? []).map((file) => withId(file, data)));
    };
    const answer = await this.transmission
      .send<Sending, KeepableUpload>(save, (one) => one.start(), take)
      .catch((error: unknown): Answer => {
        // What has arrived doesn't go again with the next try.
        if (accepted.length) return { success: 0, data: null };
        throw error;
      });
    if (refused(answer)) return { ...answer, accepted };
    await this.outbox.dropRefused(unkept);
    if (amends) this.saveChangedEPTW(permit, amends);
    if (url) files.push(...uploads.map((file) => withId(file, answer.data)));
    await within(3200, this.insistOn(files));
    return answer;
  }

  private async keepAndSend(uploads: readonly KeepableUpload[]): Promise<void> {
    const lost: string[] = [];
    const kept = await this.toDisk({ uploads }, lost, diskPatience);
    sayUnreadable(lost, this.overlays);
    const isKept = kept && (await this.enqueue(kept, apart(kept.save, kept.files)).then(yes, no));
    if (!isKept) await this.insistOn(uploads);
    await this.outbox.send('kept');
  }

  /** For files that are on no disk: now or never. */
  private async insistOn(uploads: readonly KeepableUpload[]): Promise<void> {
    for (const { path, form } of uploads) await insist(upload(path, form), this.overlays);
  }
}

const yes = () => true;
const no = () => false;
