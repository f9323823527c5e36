import { type WritableSignal, signal } from '@angular/core';
import type { Id } from '../core/identifiers';
import type { ChecklistAnswer, ChecklistQuestion, DynamicResponse } from '../core/wire/rows/checklists';
import type { Attachment } from '../ui/files/attachments';
import { isFilled, kindOf } from './questions';

/** What is entered for one question. Answers that arrive later don't touch it. */
export class AnswerDraft {
  /** The chosen option or the typed text; a table has responses in its place, which are saved one by one. */
  readonly answer: WritableSignal<string>;
  readonly comments: WritableSignal<string>;
  /** Pictures that are yet to be sent */
  readonly files = signal<readonly Attachment[]>([]);

  private readonly begun: readonly [answer: string, comments: string];

  constructor(
    private readonly question: ChecklistQuestion,
    stored?: ChecklistAnswer,
  ) {
    const held = kindOf(question)?.held;
    this.begun = [String((held && stored?.[held]) ?? ''), stored?.comments ?? ''];
    this.answer = signal(this.begun[0]);
    this.comments = signal(this.begun[1]);
  }

  isChanged(): boolean {
    const [answer, comments] = this.begun;
    return this.answer() !== answer || this.comments() !== comments || this.files().length > 0;
  }

  /** What has to be said before the answer can be saved. */
  missing(responses: readonly DynamicResponse[]): string | undefined {
    const kind = kindOf(this.question);
    const isAnswered = kind?.held ? isFilled(this.answer(), kind.control === 'number') : responses.length;
    return isAnswered ? undefined : kind?.missing;
  }

  /** The whole answer, which takes the place of the stored one. Its pictures are sent by themselves. */
  record(checklist_ref_id: Id | null, dynamic_resp: readonly DynamicResponse[]) {
    const record = { selected_options: '', input_answer: '', images: '', comments: this.comments() };
    const held = kindOf(this.question)?.held;
    if (held) record[held] = this.answer();
    return { ...record, dynamic_resp, checklist_ref_id, question_ref_id: this.question.id };
  }
}
