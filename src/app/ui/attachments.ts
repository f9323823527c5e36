import { Injectable, inject } from '@angular/core';
import { PendingUpload, insist, sayUnreadable } from '../core/file-upload';
import { Overlays } from '../core/overlays';
import { within } from '../core/within';

/** A picture of the camera, or a `File` that was chosen and has a name. */
export type Attachment = Blob;

/** Sends what an `AttachmentBox` holds. */
@Injectable({ providedIn: 'root' })
export class Attachments {
  private readonly overlays = inject(Overlays);

  /**
   * Sends everything in one request, the camera's pictures first. What doesn't arrive is kept while the user is
   * asked, wherever he is by then; what can't be read is named to him. Settles when that has ended, at the latest
   * after `atMost` ms. Never rejects; true says that all that could be read has arrived.
   */
  async upload(
    items: readonly Attachment[],
    send: (files: Blob[]) => PendingUpload,
    atMost?: number,
  ): Promise<boolean> {
    return within(atMost, this.send(items, send), false);
  }

  private async send(items: readonly Attachment[], send: (files: Blob[]) => PendingUpload): Promise<boolean> {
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
    const readable = [...photos, ...files];
    return readable.length ? insist(send(readable), this.overlays) : !lost.length;
  }
}
