import { Injectable, inject } from '@angular/core';
import type { PendingUpload } from '../core/file-upload';
import { Overlays } from '../core/overlays';
import { refused } from '../core/rest-api';

/** A picture of the camera, or a `File` that was chosen and has a name. */
export type Attachment = Blob;

/** Sends what an `AttachmentBox` holds. */
@Injectable({ providedIn: 'root' })
export class Attachments {
  private readonly overlays = inject(Overlays);

  /**
   * Sends everything in one request, the camera's pictures first. Settles when that has ended, at the latest
   * after `atMost` ms; the upload then goes on, and the user hears of a failure wherever he is. Never rejects;
   * true says that everything has arrived.
   */
  async upload(
    items: readonly Attachment[],
    send: (files: Blob[]) => PendingUpload,
    atMost?: number,
  ): Promise<boolean> {
    const late = new Promise<boolean>((resolve) => atMost && setTimeout(resolve, atMost, false));
    return Promise.race([this.send(items, send), late]);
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
    if (lost.length) this.overlays.toastMsgLong(`Could not be read and was not uploaded: ${lost.join(', ')}`);
    if (lost.length === items.length) return !lost.length;
    try {
      if (!refused(await send([...photos, ...files]).start())) return !lost.length;
    } catch {
      // Said below, like a refusal.
    }
    this.overlays.toastMsgLong('Issue while uplaoding images.');
    return false;
  }
}
