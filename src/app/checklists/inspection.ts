import { computed, inject, untracked } from '@angular/core';
import { FileUploadService } from '../core/file-upload';
import { type Id, sameId } from '../core/identifiers';
import { RestApi, TransportError, granted, rowsSoFar, rowsThere } from '../core/rest-api';
import { Reading } from '../core/screen/reading';
import { today } from '../core/screen/today';
import { isOn } from '../core/stored';
import { beforeSaving } from '../core/wire/exchange';
import type { ChecklistAnswer, ChecklistQuestion, DynamicResponse } from '../core/wire/rows/checklists';
import { Attachments } from '../ui/files/attachments';
import { AnswerDraft } from './answer-draft';
import { Assignments } from './assignments';
import { saveAnswer } from './questions';

const tooLate = 'The inspection had been submitted already, without your last change.';

const isFinal = (answers: readonly ChecklistAnswer[]) =>
  answers.some(({ is_final_submit }) => isOn(is_final_submit));

/** The questions of a checklist and what the user has answered in this period. To be created with its page. */
export class Inspection {
  private readonly api = inject(RestApi);
  private readonly assignments = inject(Assignments);
  private readonly attachments = inject(Attachments);
  private readonly uploads = inject(FileUploadService);
  private readonly today = today();

  readonly questions = new Reading(() => this.api.getQuestionByID(this.query).then(rowsThere));
  readonly answers = new Reading(() => {
    // Another day may begin another period.
    this.today();
    return this.storedAnswers();
  });
  /** Both or nothing: without the stored answers, the next save would replace them. */
  readonly loaded = computed(() => {
    const questions = this.questions.value();
    return questions && this.answers.value() ? { questions } : undefined;
  });
  /** Nothing can be changed any more. */
  readonly isFinal = computed(() => isFinal(this.answers.value() ?? []));

  /** What is entered, by question, until it is saved */
  private readonly drafts = new Map<Id, AnswerDraft>();
  private readonly query: { checklistId: Id | null };

  constructor(checklistId: Id | null) {
    this.query = { checklistId };
  }

  /** The last one counts, should there be several. */
  answerTo({ id }: ChecklistQuestion): ChecklistAnswer | undefined {
    return this.answers.value()?.findLast((row) => sameId(row.question_ref_id, id));
  }

  /** The place of the first question without a stored answer, or -1. */
  firstOpen(): number {
    return this.loaded()?.questions.findIndex((question) => !this.answerTo(question)) ?? -1;
  }

  draftOf(question: ChecklistQuestion): AnswerDraft {
    const stored = this.answerTo(question);
    const known = this.isFinal() ? undefined : this.drafts.get(question.id);
    const draft = known && untracked(() => known.isChanged()) ? known : new AnswerDraft(question, stored);
    this.drafts.set(question.id, draft);
    return draft;
  }

  /** Whether something is entered that isn't saved. */
  isChanged(): boolean {
    return [...this.drafts.values()].some((draft) => draft.isChanged());
  }

  /** Saves a whole answer with its pictures. It shows at once; the pictures come when the answers are asked for again. */
  async save(question: ChecklistQuestion, responses: readonly DynamicResponse[]): Promise<void> {
    const draft = this.draftOf(question);
    const files = draft.files();
    const record = draft.record(this.query.checklistId, responses);
    const answerId = await saveAnswer(this.api, record);
    if (files.length && !answerId) throw new Error('The pictures have nowhere to go.');
    await this.attachments.upload(files, (pictures) => this.uploads.uploadFileInspection(pictures, answerId));
    this.drafts.delete(question.id);
    const { images } = this.answerTo(question) ?? {};
    const saved = { ...record, images, dynamic_resp: JSON.stringify(responses) };
    this.answers.amend((answers) => [...without(question, answers), saved], !files.length);
  }

  /**
   * Saves the last answer and makes all of them final, unless one is missing by now: since it was given, a new
   * period may have begun.
   */
  async submit(question: ChecklistQuestion, responses: readonly DynamicResponse[]): Promise<void> {
    const [stored, saved] = await Promise.allSettled([
      beforeSaving(this.storedAnswers()),
      this.save(question, responses),
    ]);
    if (stored.status === 'rejected') throw stored.reason;
    // They may be final already, by an earlier submit whose answer got lost. What was entered since is too late.
    const isLate = saved.status === 'rejected' && this.draftOf(question).isChanged();
    if (!isFinal(stored.value)) {
      if (saved.status === 'rejected') throw saved.reason;
      const last = this.answerTo(question)!;
      this.answers.amend(() => [...without(question, stored.value), last], true);
      if (this.firstOpen() >= 0) return;
      granted(await this.api.saveInspectionFinalSubmit({ ...this.query, is_final_submit: 1 }));
    }
    this.assignments.finish(this.query.checklistId);
    this.answers.amend((answers) => answers.map((row) => ({ ...row, is_final_submit: 1 })), true);
    if (isLate) throw new TransportError(200, { message: tooLate });
  }

  private storedAnswers(): Promise<ChecklistAnswer[]> {
    return this.api.getCHKAnsByList(this.query).then(rowsSoFar);
  }
}

const without = ({ id }: ChecklistQuestion, answers: readonly ChecklistAnswer[]) =>
  answers.filter((row) => !sameId(row.question_ref_id, id));
