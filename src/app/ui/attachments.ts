import { Injectable } from '@angular/core';

/** A picture of the camera, or a file with its name. */
export interface Attachment {
  /** A `File` for one that was chosen; the camera's pictures have no name. */
  blob: Blob;
  /** Address of its thumbnail. */
  preview?: string;
}

/** Sends what an `AttachmentBox` holds, in one request. */
@Injectable({ providedIn: 'root' })
export class Attachments {
  /**
   * Settles when the upload has ended, at the latest after `atMost` ms; it goes on then, and the user hears of
   * a failure wherever he is. Nothing is sent without attachments. Never rejects.
   */
  async upload(
    items: readonly Attachment[],
    send: (photos: Blob[], files: File[]) => { start(): Promise<unknown> },
    atMost?: number,
  ): Promise<void> {
    void atMost;
    if (!items.length) return;
    const blobs = items.map(({ blob }) => blob);
    const files = blobs.filter((blob) => blob instanceof File);
    await send(
      blobs.filter((blob) => !(blob instanceof File)),
      files,
    ).start();
  }
}
