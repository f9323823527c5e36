import { Injectable, signal } from '@angular/core';
import type { PendingUpload } from '../file-upload';
import { refused } from '../wire/answer';

interface Sent {
  list: string;
  count: number;
}

/** Pictures that are on their way, or arrived a moment ago: the server may list them only later. */
@Injectable({ providedIn: 'root' })
export class SentPictures {
  private readonly sent = signal<readonly Sent[]>([]);

  /**
   * The upload, from whose start on a list should come to hold `count` pictures. The list may have any name.
   * Two minutes after they have arrived, nobody waits for them any longer.
   */
  follow(upload: PendingUpload, list: string, count: number): PendingUpload {
    return {
      start: async () => {
        const sent = { list, count };
        const forget = () => this.sent.update((all) => all.filter((other) => other !== sent));
        this.sent.update((all) => [...all, sent]);
        const answer = await upload.start().catch((error) => {
          forget();
          throw error;
        });
        setTimeout(forget, refused(answer) ? 0 : 120_000);
        return answer;
      },
    };
  }

  /** How many the list should hold by now. */
  expected(list: string): number {
    return Math.max(0, ...this.sent().map((sent) => (sent.list === list ? sent.count : 0)));
  }
}
