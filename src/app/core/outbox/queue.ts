import { Injectable, inject } from '@angular/core';
import { TAG_IS_USER_ID } from '../constants';
import { type Id, sameId } from '../identifiers';
import { LocalStore } from '../local-store';
import type { Answer } from '../wire/answer';
import { API } from '../wire/endpoints';
import type { PermitRow } from '../wire/rows/eptw';
import type { Row } from '../wire/rows/shared';
import { type KeptUpload, textsOf } from './kept-upload';

/** A record as it goes to the server, with the files that follow it. */
export interface QueuedRecord {
  /** Endpoint path below the server's address. */
  url: string;
  params: Row;
  /** They wait for the identifier that its answer gives. */
  uploads?: KeptUpload[];
}

/** One save on the device. Without a record it is about its files alone, as what is left once the record has gone. */
export interface QueuedSave extends Partial<QueuedRecord> {
  sync_status: '0';
  /** They go before the record, and leave the save one by one as the server accepts them. */
  answers?: QueuedRecord[];
  /** Given at the tap: the record of its step waits until the server has accepted it. */
  isAnswer?: true;
  /** Who saved it: records go in their own name alone. */
  by?: string | null;
  about?: Subject;
  /** The fields that it changes in the row of its permit */
  amends?: PermitRow;
  /** Why the server has turned it down. It goes no more, unless somebody asks for that. */
  refusal?: string;
  /** Its owner has read that. */
  isTold?: true;
  /** Its record has been sent before: the server may have it, although no answer came. */
  tried?: true;
}

/** What a save is called when it is spoken of. */
export interface Subject {
  /** The number that people know */
  permit: string;
  step: string;
}

/** An answer that the server has, with the identifier that it gave for it */
export interface Accepted {
  url: string;
  params: object;
  data: unknown;
}

/** A form that waits to hear what becomes of its save */
interface WaitingForm {
  settle: (answer?: Answer) => void;
  accepted: Accepted[];
  /** An answer was turned down, and others are still on their way. */
  refusal?: Answer;
}

/** What people have saved and the server doesn't have yet, oldest first. */
@Injectable({ providedIn: 'root' })
export class Queue {
  private readonly store = inject(LocalStore);
  private all: readonly QueuedSave[] = this.store.json<QueuedSave[]>('unsaved_data_array') ?? [];
  /** On their way to the disk. Until they are there, nobody may send them. */
  private readonly unwritten = new Set<QueuedSave>();
  /** Forms that stand open over their save. To everybody else it doesn't wait yet. */
  readonly forms = new Map<QueuedSave, WaitingForm>();
  /** Permits whose rescue plan the server has taken since the start: not every row tells of it. */
  readonly planned = new Set<string>();

  /** What may go now. A record waits until who saved it is signed in; uploads carry no sign-in. */
  get entries(): readonly QueuedSave[] {
    return this.all.filter(
      (save) => !this.unwritten.has(save) && (this.isOwn(save) || (!save.url && !save.refusal)),
    );
  }

  get waiting(): readonly QueuedSave[] {
    return this.entries.filter((save) => !this.forms.has(save));
  }

  /** Nothing goes by itself any more: what was refused waits for its owner. */
  get isDone(): boolean {
    return this.waiting.every(({ refusal }) => refusal);
  }

  /** The numbers of permits whose cancelling the server doesn't know of */
  get uncancelled(): readonly string[] {
    const saves = this.waiting.filter(({ url }) => url === API.API_CANCEL_EPTW);
    return saves.map((save) => save.about?.permit ?? permitOf(save));
  }

  /** Whether records of the permit still wait. What was turned down holds up nothing. */
  isAwaited(permit: Id): boolean {
    return this.waiting.some((save) => save.url && !save.refusal && sameId(permitOf(save), permit));
  }

  /** Files of the permit that still wait, while the server may have all the rest. */
  waitingFiles(permit: Id): readonly KeptUpload[] {
    return this.waiting
      .filter(({ refusal, url }) => !refusal && !url)
      .flatMap(({ uploads = [] }) => uploads)
      .filter(({ form }) => sameId(form['eptwId'], permit));
  }

  /** What was refused of the same step of the same permit: what is saved anew takes its place. */
  refusedBefore(save: QueuedSave): readonly QueuedSave[] {
    const subject = subjectOf(save);
    return this.waiting.filter((one) => one !== save && one.refusal && subjectOf(one) === subject);
  }

  /** Settles with the answer, or with nothing when there is none for now. To be called before the save is added. */
  listen(save: QueuedSave) {
    const accepted: Accepted[] = [];
    const outcome = new Promise<Answer | void>((settle) => this.forms.set(save, { settle, accepted }));
    return { accepted, outcome };
  }

  /** Why the server has turned down an answer to this step that was given at the tap, if it has. */
  refusedAnswer({ permit, step }: Subject): string | undefined {
    const answers = this.waiting.filter(({ isAnswer, refusal }) => isAnswer && refusal);
    return answers.find(({ about }) => about?.permit === permit && about.step === step)?.refusal;
  }

  /** Later records of the step to which an answer belongs that was given at the tap */
  basedOn(answer: QueuedSave): readonly QueuedSave[] {
    const { about, isAnswer } = answer;
    if (!isAnswer || !about) return [];
    const isSame = (other?: Subject) => other?.permit === about.permit && other.step === about.step;
    const later = this.entries.slice(this.entries.indexOf(answer) + 1);
    return later.filter((save) => !save.isAnswer && save.url && isSame(save.about));
  }

  /** The permit with all that this user has saved about it. What was turned down changes nothing. */
  amended<Permit extends PermitRow>(permit: Permit, saves = this.waiting): Permit {
    return saves
      .filter((save) => save.amends && !save.refusal && this.isOwn(save) && sameId(permitOf(save), permit.id))
      .reduce((row, { amends }) => amend(row, amends!), permit);
  }

  /** Settles when it is on disk. When it can't be written, nothing of it stays. */
  async add(...saves: QueuedSave[]): Promise<void> {
    for (const save of saves) this.unwritten.add(save);
    this.change([...this.all, ...saves]);
    try {
      await this.written();
    } catch (error) {
      this.change(this.all.filter((save) => !saves.includes(save)));
      throw error;
    } finally {
      for (const save of saves) this.unwritten.delete(save);
    }
  }

  /** For what is on the disk already, and may go. */
  takeIn(saves: readonly QueuedSave[]): Promise<void> {
    this.change([...this.all, ...saves]);
    return this.written();
  }

  /** Drops the files that no save names: the app has ended while it wrote them. */
  dropOrphans(): Promise<void> {
    return this.store.dropBigBut(this.all.flatMap(filesOf).flatMap(textsOf));
  }

  update(save: QueuedSave, changes: Partial<QueuedSave>): void {
    Object.assign(save, changes);
    this.change(this.all);
  }

  /** In one write, so that nothing gets lost between them. */
  replace(save: QueuedSave, ...successors: QueuedSave[]): void {
    this.change(this.all.flatMap((one) => (one === save ? successors : one)));
  }

  /** Rejects while the disk still holds something else. */
  written(): Promise<void> {
    return this.store.flushed('unsaved_data_array');
  }

  private isOwn({ by }: QueuedSave): boolean {
    return !by || by === this.store.get(TAG_IS_USER_ID);
  }

  private change(saves: readonly QueuedSave[]): void {
    this.all = saves;
    // A full disk lets go of a list, but takes no shorter one.
    if (saves.length) this.store.setJson('unsaved_data_array', saves);
    else this.store.remove('unsaved_data_array');
  }
}

/** Each file as a save of its own, for when their record has arrived. */
export const apart = ({ about, by }: QueuedSave, files: readonly KeptUpload[]): QueuedSave[] =>
  files.map((file) => ({ sync_status: '0', by, about, uploads: [file] }));

/** All files that a save holds on the device. */
export const filesOf = ({ answers = [], uploads = [] }: QueuedSave): KeptUpload[] => [
  ...answers.flatMap((answer) => answer.uploads ?? []),
  ...uploads,
];

/** The permit that a save is about; a new one, which has no identifier yet, stands for itself. */
export function permitOf({ params = {}, uploads = [] }: QueuedSave): string {
  const { eptwId, eptw_id, permitId, id } = params;
  const named = eptwId || eptw_id || permitId || id || uploads[0]?.form['eptwId'];
  return String(named || JSON.stringify(params));
}

/** Steps that share a path tell themselves apart by these, and so do answers that go one by one. */
const telling = ['question_for', 'question_ref_id', 'type', 'form_type'];

function subjectOf(save: QueuedSave): string {
  const { about, params = {}, uploads = [], url = about?.step ?? uploads[0]?.url } = save;
  return JSON.stringify([url, permitOf(save), 'remarks' in params, ...telling.map((name) => params[name])]);
}

/** Whoever was first, a permit never goes back, and a cancelled one stays cancelled. */
export function amend<Permit extends PermitRow>(permit: Permit, changes: PermitRow): Permit {
  const statuses = [permit.status, changes.status].flatMap((status) =>
    (status ?? '') === '' ? [] : Number(status),
  );
  const status = statuses.includes(0) ? 0 : Math.max(...statuses);
  return { ...permit, ...changes, ...(statuses.length && { status }) };
}
