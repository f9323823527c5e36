import { type WritableSignal, computed, inject, signal } from '@angular/core';
import { ConnectionService } from '../../core/connection';
import { FileUploadService, type KeepableUpload } from '../../core/file-upload';
import { type Id, sameId } from '../../core/identifiers';
import type { Sending } from '../../core/outbox/save';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { API } from '../../core/wire/endpoints';
import { patience } from '../../core/wire/exchange';
import type { StageChecklistQuestion, StoredAnswer } from '../../core/wire/rows/eptw';
import { within } from '../../core/within';
import type { Check } from '../../ui/fields/missing-part';
import type { Ticks } from '../../ui/fields/tick-list';
import type { Attachment } from '../../ui/files/attachments';
import { optionsOf, ticksOf } from '../question-options';
import { OpenPermit } from './open-permit';

/** A question with what has been answered to it. */
export interface Asked {
  question: StageChecklistQuestion;
  kind: number;
  options: readonly string[];
  /** The option or the text that counts as the answer; not for ticks */
  answer: WritableSignal<string>;
  /** What stands in the box of a text, which counts once it is saved */
  typed: WritableSignal<string>;
  ticked: WritableSignal<Ticks>;
  files: WritableSignal<readonly Attachment[]>;
}

/** The checklist of one stage, with its answers. To be created with the sheet, so that closing it loses nothing. */
export class Questions {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  private readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);
  private readonly uploader = inject(FileUploadService);

  readonly list = signal<readonly Asked[]>([]);
  private set = 0;
  /** The checklist that they belong to; the permit may have got another one since. */
  private checklistId = '';

  private readonly firstMissing = computed(
    () =>
      this.list().find((asked) => !hasAnswer(asked) || isUnsaved(asked)) ??
      this.list().find(({ kind, ticked }) => kind === 3 && !Object.values(ticked()).includes(true)),
  );

  /** Whether the permit has got another type of work since they were loaded. */
  isOutdated(): boolean {
    return !!this.list().length && this.checklistId !== this.permitsChecklist();
  }

  /**
   * Settles when there is something to answer, or is known to be nothing. What has come already stays as it is, unless
   * it is outdated. False when an edit lacks what was answered before: its save would wipe that out.
   */
  async load(set: number, isEdit = false): Promise<boolean> {
    if (this.list().length && !this.isOutdated()) return true;
    const checklistId = this.permitsChecklist();
    const [questions, answers] = await Promise.all([
      this.api.getCheckListQuestionsForEPTW({ checklistId, question_for: set }),
      isEdit ? this.storedAnswers(set, checklistId) : [],
    ]);
    if (!answers) return false;
    this.set = set;
    this.checklistId = checklistId;
    const rows = questions.data ?? [];
    this.list.set(
      rows.map((question) => {
        const stored = answers.find(({ eptw_question_ref_id: id }) => sameId(id, question.id));
        return ask(question, stored);
      }),
    );
    return true;
  }

  clear(): void {
    this.list.set([]);
  }

  check(): Check {
    const missing = this.firstMissing();
    const more = missing?.kind === 2 ? ' Make sure you have saved all text inputs before you submit' : '';
    return [missing, missing && `Please answer all the questions.${more}`];
  }

  records(): Sending[] {
    return this.list().map((asked) => ({
      url: API.API_SAVE_CHECKLIST_RESPONSE,
      params: {
        eptwId: this.open.id,
        check_options: asked.kind === 3 ? pairsOf(asked.ticked()) : '',
        checklist_ref_id: this.checklistId,
        comments: '',
        images: '',
        input_answer: asked.kind === 2 ? asked.answer() : '',
        question_ref_id: asked.question.id,
        selected_options: asked.kind === 1 || asked.kind === 4 ? asked.answer() : '',
        question_for: this.set,
      },
      uploads: this.uploadsOf(asked),
    }));
  }

  /** What is typed counts from now on. */
  saveText({ answer, typed }: Asked): void {
    const isThere = !!typed().trim();
    if (isThere) answer.set(typed());
    this.overlays.toastMsg(isThere ? 'Response Saved' : 'Please enter answer');
  }

  /** Files belong to an answer. */
  mayAttach(asked: Asked): boolean {
    const may = hasAnswer(asked);
    if (!may) this.overlays.toastMsg('Please select answer first');
    return may;
  }

  /** The photos of an answer go together, each document by itself. */
  private uploadsOf({ files }: Asked): KeepableUpload[] {
    const isDocument = (file: Attachment) => file instanceof File;
    const photos = files().filter((file) => !isDocument(file));
    const documents = files().filter(isDocument);
    return [photos, ...documents.map((file) => [file])]
      .filter((images) => images.length)
      .map((images) => this.uploader.uploadToolTrainerChklistImage('', images));
  }

  private readonly permitsChecklist = () => String(this.open.permit().checklist_id ?? '');

  /** What the issuer has answered before. Without network all is answered again; undefined when it doesn't come. */
  private async storedAnswers(set: number, checklistId: Id): Promise<StoredAnswer[] | undefined> {
    const { id, permit } = this.open;
    const query = { checklistId, eptw_id: id, submitById: permit().issuer_id, question_for: set };
    const answers = this.api.getCheckListAnswersForEPTW(query).then(rowsOf);
    const known = await within(patience.needed, answers).catch(() => undefined);
    return known ?? (this.connection.isConnectionAvailable() ? undefined : []);
  }
}

function ask(question: StageChecklistQuestion, stored?: StoredAnswer): Asked {
  const kind = Number(question.question_type);
  const text = (kind === 2 ? stored?.input_answer : stored?.selected_options) ?? '';
  return {
    question,
    kind,
    options: optionsOf(question),
    answer: signal(text),
    typed: signal(text),
    ticked: signal(ticksOf(stored)),
    files: signal([]),
  };
}

const hasAnswer = ({ kind, answer, ticked }: Asked) =>
  kind === 3 ? !!Object.keys(ticked()).length : !!answer();

/** A text that was changed since it was saved would go out as it was before. */
const isUnsaved = ({ kind, answer, typed }: Asked) => kind === 2 && typed() !== answer();

const pairsOf = (ticks: Ticks) => Object.entries(ticks).map(([option, is]) => ({ [option]: is }));
