import { Injectable, inject, signal } from '@angular/core';
import { CachedLists } from './cached-lists';
import { ConnectionService } from './connection';
import { TAG_IS_USER_ID, respSavedLocallyText } from './constants';
import { API, Endpoint } from './endpoints';
import { KeepableUpload, insist, upload } from './file-upload';
import { Id, sameId } from './identifiers';
import { withId } from './kept-upload';
import { Outbox } from './outbox';
import { Overlays } from './overlays';
import { Answer, RestApi, refused, turnedDown } from './rest-api';
import type { Row } from './rows/shared';
import { within } from './within';

/**
 * What has to outlive a screen: cached lists, and work that is still to be sent. Permits, which people also write
 * without network, save with `sendOrKeep`.
 */
@Injectable({ providedIn: 'root' })
export class OfflineStorage extends CachedLists {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  private readonly outbox = inject(Outbox);
  private readonly overlays = inject(Overlays);

  /** For sync controls: what their tap has started has not ended yet. */
  readonly syncing = signal(false);

  /**
   * The one way in which a permit and its stages save. Settles with the server's answer, or with nothing when the
   * record is kept and will be sent later: because there is no network, the call failed or takes longer than 15 s,
   * or older records of the same permit have to go first. Rejects when it can't be kept either. So it fits
   * `submission` as it is:
   *
   *     send: () => this.offline.sendOrKeep(API.API_SAVE_EPTW, record, uploads),
   *     done: (answer) => { if (!answer) this.overlays.toastMsgLong(respSavedLocallyText); … }
   *
   * The uploads are those of `FileUploadService`, not started. They follow their record, one after another. One
   * that is made with an empty text as "eptwId" or "answerId" gets the `data` of the record's answer in its place;
   * one that names its permit keeps it. Nobody has to wait for them or ask about them: they are on disk, as their
   * record is, before that goes out, and stay there until they have arrived, even when the app is closed meanwhile.
   * A refused record takes its files along.
   */
  async sendOrKeep<Data = unknown>(
    url: Endpoint,
    params: object,
    uploads: readonly KeepableUpload[] = [],
  ): Promise<Answer<Data> | void> {
    const online = this.connection.isConnectionAvailable();
    if (!online || this.outbox.isAwaited(params as Row)) await this.outbox.addRecord(url, params, uploads);
    else {
      // Without room on the disk, the network may take it all the same.
      const kept = await this.outbox.addRecord(url, params, uploads, true).catch(() => undefined);
      const request = this.api.sendDataToServerNew(url, params);
      const answer = await within(15_000, request.catch(turnedDown), 'late');
      if (answer && answer !== 'late') {
        if (kept) await this.outbox.settle(kept, answer);
        if (uploads.length && !refused(answer)) {
          await (kept ? within(3200, this.outbox.send('kept')) : this.sendUploads(uploads, answer.data));
        }
        return answer as Answer<Data>;
      }
      const entry = kept ?? (await this.outbox.addRecord(url, params, uploads, true));
      this.outbox.release(entry, answer === 'late' ? request : undefined);
    }
    // That it is kept, the form says.
    if (online) void this.outbox.send('sent');
  }

  /**
   * Sends the files of a record that the server has: `id` stands in for an "eptwId" or "answerId" that was left
   * empty. What doesn't arrive is sent again later. Settles when all have gone, after 3.2 s at the latest.
   */
  async sendUploads(uploads: readonly KeepableUpload[], id?: unknown): Promise<void> {
    if (!uploads.length) return;
    await within(3200, this.keepAndSend(uploads.map((one) => withId(one, id))));
  }

  private async keepAndSend(uploads: readonly KeepableUpload[]): Promise<void> {
    try {
      await this.outbox.addFiles(uploads);
    } catch {
      // No room on the disk: now or never.
      for (const { path, form } of uploads) await insist(upload(path, form), this.overlays);
    }
    await this.outbox.send('kept');
  }

  /**
   * Keeps a record, with its files, until there is a network. Settles when all is on disk. Rejects when it can't
   * be kept: then only its form has it.
   */
  async saveDataLocally(url: string, params: object, uploads: readonly KeepableUpload[] = []): Promise<void> {
    await this.outbox.addRecord(url, params, uploads);
  }

  /** Keeps the mark of a stage that was signed with an empty pad. */
  saveSignatureLocallyNew(url: string, id: Id, permit_user_type: Id, permit_type: Id): Promise<void> {
    return this.outbox.addMark({ url, id, permit_user_type, permit_type });
  }

  checkForUnsyncedData(): boolean {
    return !this.outbox.isEmpty();
  }

  /** Sends what waits, and says how it went. Settles when that has ended. */
  clearLocallySavedData(): Promise<void> {
    return this.outbox.send('sent', 'kept');
  }

  /** What a sync control does. */
  async syncData(): Promise<void> {
    if (!this.checkForUnsyncedData()) return this.overlays.toastMsg('Data already synced');
    if (!this.connection.isConnectionAvailable())
      return this.overlays.toastMsg('Please check network connection');
    this.syncing.set(true);
    const text = await within(5000, this.clearLocallySavedData(), respSavedLocallyText);
    this.syncing.set(false);
    if (text) this.overlays.toastMsgLong(text);
  }

  /** The permits that this user has raised and that still wait, the newest first. They have no `id` yet. */
  unsentEPTW(): Row[] {
    const userId = this.store.get(TAG_IS_USER_ID);
    return this.outbox.records
      .filter(({ url, params }) => url === API.API_SAVE_EPTW && sameId(params['initiator_id'], userId))
      .map(({ params }) => params)
      .reverse();
  }
}
