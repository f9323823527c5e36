import { Component, input } from '@angular/core';
import { dateText } from '../core/dates';
import { EmptyState } from '../ui/empty-state';
import { LabelCard, type Labelled } from '../ui/lists/label-card';
import { type Answered, isAnswered, kindOf } from './questions';

/** What somebody has answered to a checklist: a card for each question. */
@Component({
  selector: 'app-answer-report',
  template: `
    @if (isAnswered(answered())) {
      @for (one of answered(); track one.question.id) {
        <app-label-card [heading]="$index + 1 + mark() + one.question.question" [rows]="linesOf(one)" />
      }
    } @else if (answered().length) {
      <app-empty-state text="Nothing was answered on {{ dateText(day(), 'MMM d, y') }}." />
    }
  `,
  styles: ':host { display: contents }',
  imports: [EmptyState, LabelCard],
})
export class AnswerReport {
  readonly answered = input.required<readonly Answered[]>();
  /** Whose answers they are */
  readonly day = input.required<string>();
  /** Stands between the number of a question and its text. */
  readonly mark = input('.\u00a0');

  protected readonly dateText = dateText;
  protected readonly isAnswered = isAnswered;
  protected readonly linesOf = linesOf;
}

function linesOf(answered: Answered): Labelled[] {
  const { question, answer, pictures } = answered;
  const { description } = question;
  const recommendation = { label: 'Recommendation : ', value: description, when: description };
  const kind = kindOf(question);
  if (kind?.control === 'table') return [recommendation, ...tableLines(answered, kind.label)];

  const textOf = (field: 'selected_options' | 'input_answer' | 'comments') =>
    answer ? (answer[field] ?? '') : 'N/A';
  return [
    recommendation,
    ...(kind?.held ? [{ label: kind.label, value: textOf(kind.held) }] : []),
    { label: 'Comments : ', value: textOf('comments') },
    pictures.length ? { label: 'Uploaded Images : ', files: pictures } : { label: 'Images Not Uploaded ' },
  ];
}

function tableLines({ columns, responses }: Answered, label: string): Labelled[] {
  const none = 'No response added';
  return [
    { label, value: responses.length ? '' : none },
    ...responses.flatMap((response, i): Labelled[] => [
      { label: `Response ${i + 1}:`, bold: true, apart: i > 0 },
      ...columns.map(({ table_heading }, position) => ({
        label: `${table_heading}: `,
        value: String(response[position] ?? '') || none,
      })),
      { label: ' Documents/Images: ', files: response.file, when: response.file?.length },
    ]),
  ];
}
