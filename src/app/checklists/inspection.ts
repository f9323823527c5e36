import { computed, inject } from '@angular/core';
import { FileUploadService } from '../core/file-upload';
import { type Id, sameId } from '../core/identifiers';
import { Reading } from '../core/reading';
import { type Answer, RestApi, granted, rowsOf } from '../core/rest-api';
import type { ChecklistAnswer, ChecklistQuestion, DynamicResponse } from '../core/rows/checklists';
import { isOn } from '../core/stored';
import { Attachments } from '../ui/attachments';
import { AnswerDraft } from './answer-draft';
import { saveAnswer } from './questions';

/** The questions of a checklist and what the user has answered in this period. To be created with its page. */
export class Inspection {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly uploads = inject(FileUploadService);

  /** Both or nothing: without the stored answers, the next save would replace them. */
  readonly reading = new Reading(async () => {
    const query = { checklistId: this.checklistId };
    const [questions, answers] = await Promise.all([
      this.api.getQuestionByID(query).then(rowsOf),
      this.api.getCHKAnsByList(query).then(rowsOf),
    ]);
    return { questions, answers };
  });
  /** Nothing can be changed any more. */
  readonly isFinal = computed(() => !!this.reading.value()?.answers.some((row) => isOn(row.is_final_submit)));

  /** What is entered, by question, until it is saved */
  private readonly drafts = new Map<Id, AnswerDraft>();

  constructor(private readonly checklistId: Id | null) {}

  /** The last one counts, should there be several. */
  answerTo({ id }: ChecklistQuestion): ChecklistAnswer | undefined {
    return this.reading.value()?.answers.findLast((row) => sameId(row.question_ref_id, id));
  }

  draftOf(question: ChecklistQuestion): AnswerDraft {
    const known = this.isFinal() ? undefined : this.drafts.get(question.id);
    const draft = known ?? new AnswerDraft(question, this.answerTo(question));
    this.drafts.set(question.id, draft);
    return draft;
  }

  /** Saves a whole answer with its pictures. It shows at once; the pictures come with the reload. */
  async save(question: ChecklistQuestion, responses: readonly DynamicResponse[]): Promise<void> {
    const draft = this.draftOf(question);
    const record = draft.record(this.checklistId, responses);
    const answerId = await saveAnswer(this.api, record);
    await this.attachments.upload(draft.files(), (pictures) =>
      this.uploads.uploadFileInspection(pictures, answerId),
    );
    this.drafts.delete(question.id);
    const { images } = this.answerTo(question) ?? {};
    const saved = { ...record, images, dynamic_resp: JSON.stringify(responses) };
    this.amend((answers) => [...answers.filter((row) => !sameId(row.question_ref_id, question.id)), saved]);
  }

  async submit(): Promise<Answer> {
    const { checklistId } = this;
    const answer = granted(await this.api.saveInspectionFinalSubmit({ checklistId, is_final_submit: 1 }));
    this.amend((answers) => answers.map((row) => ({ ...row, is_final_submit: 1 })));
    return answer;
  }

  private amend(change: (answers: ChecklistAnswer[]) => ChecklistAnswer[]): void {
    this.reading.amend(({ questions, answers }) => ({ questions, answers: change(answers) }));
  }
}
