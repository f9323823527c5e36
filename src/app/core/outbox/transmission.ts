import { Injectable, inject } from '@angular/core';
import { TAG_IS_USER_ID } from '../constants';
import { LocalStore } from '../local-store';
import { belongsToAnother, takenUp } from '../permit-owner';
import { RestApi } from '../rest-api';
import { Answer, PermitPage, refused, rowsOf, turnedDown } from '../wire/answer';
import { API } from '../wire/endpoints';
import { clause, listQuery } from '../wire/list-query';
import type { PermitRow } from '../wire/rows/eptw';
import type { Row } from '../wire/rows/shared';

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
  private readonly store = inject(LocalStore);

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
    const record: Row = { ...params };
    const bringUpToDate = () => orRefusal<Answer | undefined>(this.bringUpToDate(url, record, answers));
    const hindrance = await bringUpToDate();
    if (hindrance) return hindrance;
    const sent = await Promise.allSettled(answers.map((one) => take(one, this.post(one))));
    const replies = sent.flatMap((one) => (one.status === 'fulfilled' ? one.value : []));
    const refusal = replies.find(refused);
    if (refusal) return refusal;
    if (replies.length < answers.length) throw new Error('Some answers got lost.');
    // Others may have gone on with it while the answers were on their way.
    if (url) return (answers.length && (await bringUpToDate())) || this.post({ url, params: record });

    let last: Answer = { data: null };
    for (const file of uploads) {
      last = await take(file, orRefusal(start(file)));
      if (refused(last)) break;
    }
    return last;
  }

  private post({ url, params }: Posted): Promise<Answer> {
    return orRefusal(this.api.sendDataToServerNew(url, params));
  }

  /**
   * Since an assignment was saved, others may have changed what it repeats of its permit. Gives the refusal where they
   * have assigned that themselves, or where the server tells nothing of it.
   */
  private async bringUpToDate(
    url: string | undefined,
    assignment: Row,
    places: readonly Posted[],
  ): Promise<Answer | undefined> {
    if (url !== API.API_EPTW_ASSIGN_USER) return undefined;
    const whereData = [clause('eptw_permit', 'id', assignment['id'])];
    const query = listQuery({ sortby: '', whereData });
    const answer = (await this.api.sendDataToServerNew(API.API_EPTW_LIST, query)) as PermitPage;
    if (refused(answer) && !Array.isArray(answer.data)) return answer;
    const permit = rowsOf(answer)[0] ?? {};
    if (belongsToAnother(permit, this.store.get(TAG_IS_USER_ID))) {
      return { success: 0, message: takenUp, data: null };
    }
    for (const name of ['status', 'isolator_id'] as const) {
      // Until there is one, the assignment brings it.
      if ((permit[name] ?? '') !== '') assignment[name] = permit[name];
    }
    for (const { params } of places) repeatPlace(permit, params as Row);
    return undefined;
  }
}

/** What the record of the place repeats, and where the permit has it */
const ofPlace = {
  company: 'agency_name',
  medical_records: 'medical_files',
  id_proof: 'id_proof_files',
  certificate: 'certificate_files',
  permit_docs: 'permit_docs',
} as const;

function repeatPlace(permit: PermitRow, place: Row): void {
  for (const [name, field] of Object.entries(ofPlace)) {
    const now = permit[field];
    // Null says that all documents were taken out.
    if (now !== undefined && (now ?? '') !== (place[name] ?? '')) place[name] = now ?? '';
  }
}

/** A refusal with an error status counts like any other. */
const orRefusal = <Result = Answer>(sending: Promise<unknown>): Promise<Result> =>
  sending.catch((error: unknown) => turnedDown(error) ?? Promise.reject(error)) as Promise<Result>;
