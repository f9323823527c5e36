import { dateText } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { unreadable } from '../../core/stored';
import type { StageChecklistQuestion, StoredAnswer } from '../../core/wire/rows/eptw';
import type { Ticks } from '../../ui/fields/tick-list';
import { filesIn } from '../documents';
import { YES_NO_NA } from '../lock-out';
import { optionsOf, ticksIn, ticksOf } from '../question-options';

/** A question with all that was answered to it. */
export interface Answered {
  question: string;
  /** 1 one of some texts, 2 a text, 3 any of some texts, 4 one of some pictures */
  kind: number;
  options: readonly string[];
  ticked?: Ticks;
  answers: readonly Given[];
}

interface Given {
  label?: string;
  text: string;
  /** The address of the one that was chosen; empty for none */
  picture?: string;
  files?: readonly string[];
}

/** What was answered at a stage that is done once: its boxes are ticked as they were. */
export function answersOf(
  questions: readonly StageChecklistQuestion[],
  rows: readonly StoredAnswer[],
): Answered[] {
  return questions.map((question) => {
    const row = rows.find(({ eptw_question_ref_id: id }) => sameId(id, question.id));
    const { kind, ...asked } = askedOf(question);
    // Its boxes tell, if they can be read.
    const given = kind === 3 && ticksIn(row) ? { text: '' } : givenTo(kind, row);
    return { ...asked, kind, ticked: ticksOf(row), answers: [{ ...given, files: filesIn(row?.image) }] };
  });
}

/** What was measured at each gas test, with its time. The rows come by question, in the order of the questions. */
export function gasTests(
  questions: readonly StageChecklistQuestion[],
  tests: readonly (readonly StoredAnswer[])[] | null | undefined,
): Answered[] {
  return questions.map((question, i) => {
    const asked = askedOf(question);
    const answers = (tests?.[i] ?? []).map((row) => {
      const given = givenTo(asked.kind, row);
      const time = dateText(row.created_at, "y-M-d 'at' H:mm");
      return { ...given, text: `${given.text} on ${time}`.trimStart(), files: filesIn(row.image) };
    });
    return { ...asked, answers };
  });
}

/** Questions about lock-out, which are the same for every permit. The note stands behind the first one. */
export function lockOutAnswers(
  questions: readonly { text: string; answer: () => string; remark?: () => string }[],
  note = '',
): Answered[] {
  return questions.map(({ text, answer, remark }, i) => {
    const remarks = remark?.() ? [{ label: 'Remarks: ', text: remark() }] : [];
    const answers = [{ label: 'Selected Option : ', text: answer() }, ...remarks];
    return { question: i ? text : text + note, kind: 1, options: YES_NO_NA, answers };
  });
}

function askedOf(question: StageChecklistQuestion) {
  const kind = Number(question.question_type);
  const isChoice = kind === 1 || kind === 3 || kind === 4;
  return { question: question.question, kind, options: isChoice ? optionsOf(question) : [] };
}

/** Without a row, "-" says that there is no answer. */
function givenTo(kind: number, row?: StoredAnswer): Given {
  const chosen = row?.selected_options;
  switch (kind) {
    case 1:
      return { label: 'Selected Answer : ', text: chosen ?? '-' };
    case 2:
      return { label: 'Input Answer : ', text: row?.input_answer ?? '-' };
    case 3: {
      const ticks = ticksIn(row);
      const ticked = ticks && Object.entries(ticks).filter(([, is]) => is);
      const text = ticked ? ticked.map(([option]) => `${option}, `).join('') : unreadable;
      return { label: 'Check Option : ', text };
    }
    case 4:
      return { label: 'Selected Answer : ', text: '', picture: chosen ?? '' };
  }
  return { text: '' };
}
