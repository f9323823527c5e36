import { Injectable, inject } from '@angular/core';
import { PendingUpload, insist, sayUnreadable } from '../core/file-upload';
import { Overlays } from '../core/overlays';
import { Answer, granted } from '../core/rest-api';
import { SentPictures } from '../core/sent-pictures';
import { within } from '../core/within';
import { addresses } from './file-tiles';

/** A picture of the camera, or a `File` that was chosen and has a name. */
export type Attachment = Blob;

/** Sends what an `AttachmentBox` holds. */
@Injectable({ providedIn: 'root' })
export class Attachments {
  private readonly overlays = inject(Overlays);
  private readonly pictures = inject(SentPictures);
  private running = 0;

  /** Whether some files are still on their way. They would be lost with the app. */
  get underway(): boolean {
    return this.running > 0;
  }

  /**
   * Sends everything in one request, the camera's pictures first. What doesn't arrive is kept while the user is
   * asked, wherever he is by then; what can't be read is named to him. Settles when that has ended, at the latest
   * after `atMost` ms. Never rejects; true says that all that could be read has arrived. Where they join a `list`
   * that shows `stored` pictures so far, `SentPictures` tells its views to wait for them.
   */
  async upload(
    items: readonly Attachment[],
    send: (files: Blob[]) => PendingUpload,
    atMost?: number,
    joined?: { list: string; stored: number },
  ): Promise<boolean> {
    const follow = (files: Blob[]) =>
      joined ? this.pictures.follow(send(files), joined.list, joined.stored + files.length) : send(files);
    this.running++;
    const sent = this.send(items, follow).finally(() => this.running--);
    return within(atMost, sent, false);
  }

  /**
   * Sends everything ahead of a record that names it, and gives the addresses under which the server keeps it.
   * Rejects when it doesn't arrive; what can't be read is named to the user and left out.
   */
  async store(items: readonly Attachment[], send: (files: Blob[]) => PendingUpload): Promise<string[]> {
    const { readable } = await this.read(items);
    if (!readable.length) return [];
    const answer = granted((await send(readable).start()) as Answer & { Image?: string | string[] });
    const stored = [answer.Image ?? []].flat().flatMap(addresses);
    if (!stored.length) throw new Error('The server kept no file.');
    return stored;
  }

  private async send(items: readonly Attachment[], send: (files: Blob[]) => PendingUpload): Promise<boolean> {
    const { readable, isWhole } = await this.read(items);
    return readable.length ? insist(send(readable), this.overlays) : isWhole;
  }

  /** What is still there to send, the camera's pictures first. */
  private async read(items: readonly Attachment[]): Promise<{ readable: Blob[]; isWhole: boolean }> {
    const photos: Blob[] = [];
    const files: File[] = [];
    const lost: string[] = [];
    for (const item of items) {
      const file = item instanceof File ? item : undefined;
      try {
        // One that has gone from the device would fail the whole request.
        await item.slice(0, 1).arrayBuffer();
        if (file) files.push(file);
        else photos.push(item);
      } catch {
        lost.push(file?.name ?? 'photo');
      }
    }
    sayUnreadable(lost, this.overlays);
    return { readable: [...photos, ...files], isWhole: !lost.length };
  }
}
