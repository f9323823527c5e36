import { type Id, sameId } from '../core/identifiers';
import { type RestApi, granted, rowsOf, rowsThere } from '../core/rest-api';
import { settings } from '../core/settings';
import { isOn, storedList } from '../core/stored';
import type {
  ChecklistAnswer,
  ChecklistQuestion,
  DynamicColumn,
  DynamicDropdown,
  DynamicResponse,
} from '../core/wire/rows/checklists';
import { addresses } from '../ui/files/file-tiles';

interface Kind {
  control: 'one-of' | 'lines' | 'number' | 'table';
  /** The field of the answer that holds it; a table has its responses. */
  held?: 'selected_options' | 'input_answer';
  /** Said while nothing is answered. */
  missing: string;
  /** Stands before the answer in reports. */
  label: string;
}

const typed = {
  held: 'input_answer',
  missing: 'Please enter your answer.',
  label: 'Input Answer : ',
} as const;

/** How questions are answered, by their `question_type`. */
const KINDS: Partial<Record<string, Kind>> = {
  1: {
    control: 'one-of',
    held: 'selected_options',
    missing: 'Please select your answer.',
    label: 'Selected Answer : ',
  },
  2: { control: 'lines', ...typed },
  3: { control: 'number', ...typed },
  4: { control: 'table', missing: typed.missing, label: 'Answers : ' },
};

/** A text without its letters. All signs and separators stay: without them, 5-7 would become 57, and <5 would be 5. */
export const measured = (text: string) => text.replace(/\p{L}/gu, '');
export const numberWanted = 'Please enter a number, such as 5.7 or -5.';
/** Blanks say nothing, nor does a sign without its number. */
export const isFilled = (text: string, isNumber: boolean) => (isNumber ? /\d/ : /\S/).test(text);

/** Undefined for a kind that this app doesn't know yet. */
export const kindOf = ({ question_type }: ChecklistQuestion): Kind | undefined =>
  KINDS[String(question_type)];

/** What there is to choose from. */
export function optionsOf(question: ChecklistQuestion): string[] {
  const { option_a, option_b, option_c, option_d, option_e, option_f } = question;
  return [option_a, option_b, option_c, option_d, option_e, option_f].flatMap((option) => option || []);
}

/** The columns of a table question; the others have none. */
export const columnsOf = (question: ChecklistQuestion): DynamicColumn[] =>
  kindOf(question)?.control === 'table' ? (storedList<DynamicColumn>(question.dynamicTables) ?? []) : [];

/** What a dropdown column offers; nothing while its list is not known. */
export function entriesOf(column: DynamicColumn, dropdowns: readonly DynamicDropdown[]): string[] {
  const list = dropdowns.find((row) => sameId(row.checklist_drop_ref_id, column.checklist_drop_ref_id));
  return (storedList<{ drop_values: string }>(list?.drop_values) ?? []).map((entry) => entry.drop_values);
}

/** The addresses of an answer's pictures. Some rows hold a word such as "null" in their place. */
export const picturesOf = (answer?: ChecklistAnswer): string[] =>
  addresses(answer?.images?.trim())
    .map((picture) => settings.IMG_URL_NEW + picture)
    .filter((address) => address.length > 5);

/** The responses to a table question. What can't be read counts as unanswered. */
export const responsesOf = (answer?: ChecklistAnswer): DynamicResponse[] =>
  storedList<DynamicResponse>(answer?.dynamic_resp) ?? [];

/** A question with what one person has answered to it in one period. */
export interface Answered {
  question: ChecklistQuestion;
  columns: readonly DynamicColumn[];
  /** Undefined where there is none */
  answer?: ChecklistAnswer;
  /** Addresses */
  pictures: readonly string[];
  responses: readonly DynamicResponse[];
}

/** One for each question, in their order. Of several answers to a question the first counts. */
export function joinAnswers(
  questions: readonly ChecklistQuestion[],
  answers: readonly ChecklistAnswer[],
): Answered[] {
  return questions.map((question) => {
    const answer = answers.find((row) => sameId(row.question_ref_id, question.id));
    const columns = columnsOf(question);
    const responses = kindOf(question)?.control === 'table' ? responsesOf(answer) : [];
    return { question, columns, answer, pictures: picturesOf(answer), responses };
  });
}

/** What a person has answered to a checklist in the period of a day. */
export async function loadAnswered(
  api: RestApi,
  query: { checklistId: Id | null; date: string; userId: Id | null },
): Promise<Answered[]> {
  const [questions, answers] = await Promise.all([
    api.getQuestionByID({ checklistId: query.checklistId }),
    api.getCheckListAnswerDetails(query),
  ]);
  return joinAnswers(rowsThere(questions), rowsOf(answers));
}

/** Whether there is anything to report. */
export const isAnswered = (answered: readonly Answered[] = []) => answered.some(({ answer }) => answer);

/** Stores one answer and gives its identifier. Only `success` 1 says that it was stored. */
export async function saveAnswer(
  api: RestApi,
  record: Parameters<RestApi['saveQuestionAnswer']>[0],
): Promise<Id> {
  const { success, answerId } = granted(await api.saveQuestionAnswer(record));
  if (!isOn(success)) throw new Error('The server stored no answer.');
  return answerId;
}
