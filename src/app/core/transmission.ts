import { Injectable, inject } from '@angular/core';
import { API } from './endpoints';
import { clause, listQuery } from './list-query';
import { Answer, PermitPage, refused, rowsOf, turnedDown } from './answer';
import { RestApi } from './rest-api';

interface Posted {
  url: string;
  params: object;
}

interface Parts<One extends Posted, File> extends Partial<Posted> {
  answers?: readonly One[];
  uploads?: readonly File[];
}

/** How one save reaches the server. */
@Injectable({ providedIn: 'root' })
export class Transmission {
  private readonly api = inject(RestApi);

  /**
   * The answers side by side, and the record when the server has accepted them all. Without a record the files go, in
   * their order. Gives the first refusal, else the last answer; fails when something got none. `turnedDown` hears of a
   * refusal at once, while other answers are on their way.
   */
  async send<One extends Posted, File>(
    { answers = [], params, uploads = [], url }: Parts<One, File>,
    start: (file: File) => Promise<unknown>,
    accepted: (part: One | File, answer: Answer) => unknown,
    turnedDown?: (answer: Answer) => void,
  ): Promise<Answer> {
    const take = async (part: One | File, sending: Promise<Answer>) => {
      const answer = await sending;
      if (refused(answer)) turnedDown?.(answer);
      else await accepted(part, answer);
      return answer;
    };
    const taken = await Promise.allSettled(answers.map((one) => take(one, this.post(one))));
    const replies = taken.flatMap((one) => (one.status === 'fulfilled' ? one.value : []));
    const refusal = replies.find(refused);
    if (refusal) return refusal;
    if (replies.length < answers.length) throw new Error('Some answers got lost.');
    if (url) return this.post({ url, params: params ?? {} });

    let last: Answer = { data: null };
    for (const file of uploads) {
      last = await take(file, orRefusal(start(file)));
      if (refused(last)) break;
    }
    return last;
  }

  private post({ url, params }: Posted): Promise<Answer> {
    return orRefusal(this.current(url, params).then((record) => this.api.sendDataToServerNew(url, record)));
  }

  /** An assignment names the status of its permit, which others may have taken on since it was saved. */
  private async current(url: string, params: object): Promise<object> {
    if (url !== API.API_EPTW_ASSIGN_USER) return params;
    const whereData = [clause('eptw_permit', 'id', (params as { id?: unknown }).id)];
    const answer = await this.api.sendDataToServerNew(API.API_EPTW_LIST, listQuery({ whereData }));
    const status = rowsOf(answer as PermitPage)[0]?.status;
    return (status ?? '') === '' ? params : { ...params, status };
  }
}

/** A refusal with an error status counts like any other. */
const orRefusal = (sending: Promise<unknown>): Promise<Answer> =>
  sending.catch((error: unknown) => turnedDown(error) ?? Promise.reject(error)) as Promise<Answer>;
