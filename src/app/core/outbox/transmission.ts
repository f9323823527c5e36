import { Injectable, inject } from '@angular/core';
import { TAG_IS_USER_ID } from '../constants';
import { sameId } from '../identifiers';
import { LocalStore } from '../local-store';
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
    const taken = await bringUpToDate();
    if (taken) return taken;
    const sent = await Promise.allSettled(answers.map((one) => take(one, this.post(one))));
    const replies = sent.flatMap((one) => (one.status === 'fulfilled' ? one.value : []));
    const refusal = replies.find(refused);
    if (refusal) return refusal;
    if (replies.length < answers.length) throw new Error('Some answers got lost.');
    // The answers took their time.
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
   * Since an assignment was saved, others may have changed what it repeats of its permit. Where they have assigned that
   * themselves, this gives the refusal.
   */
  private async bringUpToDate(
    url: string | undefined,
    assignment: Row,
    places: readonly Posted[],
  ): Promise<Answer | undefined> {
    if (url !== API.API_EPTW_ASSIGN_USER) return undefined;
    const whereData = [clause('eptw_permit', 'id', assignment['id'])];
    const answer = await this.api.sendDataToServerNew(API.API_EPTW_LIST, listQuery({ whereData }));
    const permit = rowsOf(answer as PermitPage)[0] ?? {};
    if (isAnothers(permit, this.store.get(TAG_IS_USER_ID)))
      return { success: 0, message: anothers, data: null };
    repeat(permit, assignment, { status: 'status', isolator_id: 'isolator_id' });
    for (const { params } of places) repeat(permit, params, ofPlace);
    return undefined;
  }
}

type Repeated = Readonly<Record<string, keyof PermitRow>>;

/** What the record of the place repeats, and where the permit has it */
const ofPlace: Repeated = {
  company: 'agency_name',
  medical_records: 'medical_files',
  id_proof: 'id_proof_files',
  certificate: 'certificate_files',
  permit_docs: 'permit_docs',
};

function repeat(permit: PermitRow, record: object, names: Repeated): void {
  for (const [name, field] of Object.entries(names)) {
    if ((permit[field] ?? '') !== '') Object.assign(record, { [name]: permit[field] });
  }
}

export const anothers = 'Somebody else has this permit by now.';

/** A permit belongs to the custodian who has assigned it or, until somebody has, to the one who has edited it. */
export function isAnothers(permit: PermitRow, userId: unknown): boolean {
  const owner = permit.custodian_id || permit.custodian_update_initiator;
  return !!owner && !sameId(owner, userId);
}

/** A refusal with an error status counts like any other. */
const orRefusal = <Result = Answer>(sending: Promise<unknown>): Promise<Result> =>
  sending.catch((error: unknown) => turnedDown(error) ?? Promise.reject(error)) as Promise<Result>;
