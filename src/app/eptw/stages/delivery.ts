import { type WritableSignal, inject } from '@angular/core';
import type { KeepableUpload } from '../../core/file-upload';
import { withId } from '../../core/outbox/kept-upload';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { type Accepted, Queue } from '../../core/outbox/queue';
import type { Save, Sending } from '../../core/outbox/save';
import { type Answer, granted, refused } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import type { Endpoint } from '../../core/wire/endpoints';
import type { Row } from '../../core/wire/rows/shared';
import type { Permit } from '../permit';
import { OpenPermit } from './open-permit';

/**
 * Sends what a sheet holds. When the server turns the stage down after it has accepted answers, these don't go again
 * at the next try. To be created with the sheet.
 */
export class Delivery {
  private readonly offline = inject(OfflineStorage);
  private accepted: readonly Accepted[] = [];

  /** Gives what `sendOrKeep` does. */
  async send({ answers = [], uploads = [], ...save }: Save, since?: number): Promise<Answer | void> {
    // What was changed since may be changed back: then it has to go again.
    const texts = answers.map(textOf);
    this.accepted = this.accepted.filter((one) => texts.includes(textOf(one)));
    const due: Sending[] = [];
    const files: KeepableUpload[] = [];
    for (const answer of answers) {
      const known = this.accepted.find((one) => textOf(one) === textOf(answer));
      if (known) files.push(...(answer.uploads ?? []).map((file) => withId(file, known.data)));
      else due.push(answer);
    }
    const outcome = await this.offline.sendOrKeep(
      { ...save, answers: due, uploads: [...files, ...uploads] },
      since,
    );
    this.accepted = refused(outcome) ? [...this.accepted, ...(outcome?.accepted ?? [])] : [];
    return outcome;
  }
}

const textOf = ({ url, params }: Pick<Sending, 'params' | 'url'>): string => JSON.stringify([url, params]);

export const notSaved = 'Could not save response. Please try again';

/** Sends answers as they are given. They arrive in that order: the last word on a question is the last. */
export class AtOnce {
  private readonly offline = inject(OfflineStorage);
  private readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);
  private readonly queue = inject(Queue);
  private last: Promise<unknown> = Promise.resolve();
  private refusal?: Answer;

  /**
   * Shows an answer while it goes out. One that the server refuses gives way to the one before. The answer that shows
   * already goes again only where the server has turned it down since its tap; else this gives nothing to wait for.
   */
  choose(
    shown: WritableSignal<string>,
    chosen: string,
    url: Endpoint,
    paramsOf: () => Row,
    amends?: Permit,
  ): Promise<Answer | void> | undefined {
    const before = shown();
    shown.set(chosen);
    const params = paramsOf();
    const isRefused = () => this.queue.refusedBefore({ sync_status: '0', url, params }).length > 0;
    if (before === chosen && !isRefused()) return undefined;
    return this.send(url, params, amends).then((reply) => {
      if (refused(reply) && shown() === chosen) shown.set(before);
      return reply;
    });
  }

  /** Gives what the server says, and nothing when it waits on the device. A refusal is told to the user. */
  send(url: Endpoint, params: object, amends?: Permit): Promise<Answer | void> {
    const about = this.open.subject();
    const lost = { success: 0, data: null };
    const exchange = this.offline
      .sendOrKeep({ url, params, about, amends, isAnswer: true })
      .catch(() => lost)
      .then((answer: Answer | void) => {
        if (answer && refused(answer)) {
          this.refusal = answer;
          this.overlays.toastMsgLong(answer.message || notSaved);
        }
        return answer;
      });
    this.last = Promise.all([this.last, exchange]);
    return exchange;
  }

  /** All that was given so far has gone. Fails when the server has refused some of it after its tap. */
  async settled(): Promise<void> {
    const earlier = this.refusal;
    await this.last;
    if (this.refusal && this.refusal !== earlier) granted(this.refusal);
    const reason = this.queue.refusedAnswer(this.open.subject());
    const message = `An answer was not accepted: ${reason} Please give it again, or delete it with "Sync".`;
    if (reason) granted({ success: 0, message, data: null });
  }
}
