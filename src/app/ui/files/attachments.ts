import { Injectable, inject } from '@angular/core';
import { PendingUpload, insist, outcomeOf, sayUnreadable } from '../../core/file-upload';
import { SentPictures } from '../../core/outbox/sent-pictures';
import { Answer, granted } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { within } from '../../core/within';
import { addresses } from './file-tiles';

/** A picture of the camera, or a `File` that was chosen and has a name. */
export type Attachment = Blob;

/** One of several things that belong to a record. */
export interface Part {
  /** What the user is told when it doesn't arrive. */
  name: string;
  items?: readonly Attachment[];
  /** Also called when there are no files. */
  send: (files: Blob[]) => PendingUpload;
}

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
   * Sends everything in one request. What doesn't arrive is kept while the users are asked, wherever they are by
   * then; what can't be read is named to them. Settles when that has ended, at the latest after `atMost` ms. Never
   * rejects; true says that all that could be read has arrived. Where they join a `list` that shows `stored`
   * pictures so far, `SentPictures` tells its views to wait for them.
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
   * Sends the parts of a record one after the other, with `busy` on the screen; those without files are small and go
   * side by side. A single question names those that don't arrive; only they are sent again. Where one finds no
   * answer, the others would wait as long in vain: they go first at the next try. Settles when all have arrived or the
   * user leaves the others.
   */
  async uploadAll(parts: readonly Part[], busy: string): Promise<void> {
    this.running++;
    const lost: string[] = [];
    const left: { name: string; upload: PendingUpload; isSmall: boolean }[] = [];
    for (const { name, items, send } of parts) {
      const read = await this.read(items ?? []);
      lost.push(...read.lost.map((file) => `${name} (${file})`));
      left.push({ name, upload: send(read.readable), isSmall: !items });
    }
    const all = [...left];
    const next = () => {
      const large = left.findIndex(({ isSmall }) => !isSmall);
      return left.splice(0, large < 0 ? left.length : Math.max(large, 1));
    };
    for (;;) {
      this.overlays.showLoadingForDuration(busy, 0);
      const tried: typeof left = [];
      for (let some = next(); some.length; some = next()) {
        const outcomes = await Promise.all(some.map(({ upload }) => outcomeOf(upload)));
        tried.push(...some.filter((_, i) => outcomes[i] !== 'arrived'));
        if (outcomes.includes('lost')) break;
      }
      await this.overlays.dismissLoading();
      left.push(...tried);
      const names = all.filter((part) => left.includes(part)).map(({ name }) => name);
      const message = `Could not be sent: ${names.join(', ')}`;
      const question = { message, yes: 'Try again', no: 'Leave', firm: true };
      if (!left.length || !(await this.overlays.ask(question))) break;
    }
    this.running--;
    sayUnreadable(lost, this.overlays);
  }

  /**
   * Sends everything ahead of a record that names it, and gives the addresses under which the server keeps it.
   * Rejects when it doesn't arrive; what can't be read is named to the user and left out.
   */
  async store(items: readonly Attachment[], send: (files: Blob[]) => PendingUpload): Promise<string[]> {
    const { readable, lost } = await this.read(items);
    sayUnreadable(lost, this.overlays);
    if (!readable.length) return [];
    const answer = granted((await send(readable).start()) as Answer & { Image?: string | string[] });
    const stored = addresses(answer.Image);
    if (!stored.length) throw new Error('The server kept no file.');
    return stored;
  }

  private async send(items: readonly Attachment[], send: (files: Blob[]) => PendingUpload): Promise<boolean> {
    const { readable, lost } = await this.read(items);
    sayUnreadable(lost, this.overlays);
    return readable.length ? insist(send(readable), this.overlays) : !lost.length;
  }

  /** What is still there to send, and what is not. */
  private async read(items: readonly Attachment[]): Promise<{ readable: Blob[]; lost: string[] }> {
    const readable: Blob[] = [];
    const lost: string[] = [];
    for (const item of items) {
      try {
        // One that has gone from the device would fail the whole request.
        await item.slice(0, 1).arrayBuffer();
        readable.push(item);
      } catch {
        lost.push(item instanceof File ? item.name : 'photo');
      }
    }
    return { readable, lost };
  }
}
