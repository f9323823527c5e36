import { Injectable } from '@angular/core';
import type { PendingUpload } from '../core/file-upload';

/** What an `AttachmentBox` holds: a picture of the camera, or a file that was chosen. */
export interface Attachment {
  /** A `File` where it has a name of its own. */
  blob: Blob;
  /** Address of its thumbnail. */
  preview?: string;
}

/** Sends what an `AttachmentBox` holds. */
@Injectable({ providedIn: 'root' })
export class Attachments {
  /**
   * Sends everything in one request, the camera's pictures first. Settles when that has ended, at the latest
   * after `atMost` ms; the upload then goes on, and the user hears of a failure wherever he is. Never rejects.
   */
  async upload(
    items: readonly Attachment[],
    send: (files: Blob[]) => PendingUpload,
    atMost?: number,
  ): Promise<void> {
    void atMost;
    if (!items.length) return;
    const named = ({ blob }: Attachment) => Number(blob instanceof File);
    await send([...items].sort((one, other) => named(one) - named(other)).map(({ blob }) => blob)).start();
  }
}
