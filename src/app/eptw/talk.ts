import { signal } from '@angular/core';
import type { Id } from '../core/identifiers';
import { isOn, storedJson, unreadable } from '../core/stored';
import type { TalkRow } from '../core/wire/rows/eptw';
import type { Tick, Ticks } from '../ui/fields/tick-list';
import { TALK_SECTIONS } from './talk-sections';

/** Keys and labels are the server's, misspelt ones too. */
export const MAJOR_HAZARDS: readonly Tick[] = [
  { key: 'electricity', label: 'Electricity' },
  { key: 'work_at_heigth', label: 'Work At Height' },
  { key: 'chemical_handling', label: 'Chemical handling' },
  { key: 'confined_space', label: 'Confined Space' },
  { key: 'hot_work', label: 'Hot Work' },
  { key: 'scaffolding', label: 'Scaffolding' },
];

/** Somebody who was at a talk and has signed for it. */
export interface Attendee {
  signer_name: string;
  comment: string;
  signature: Blob;
}

export type Talk = ReturnType<typeof talkOf>;

/** A tool-box talk as the server keeps it; without rows a new one, in which no subject is touched. */
export function talkOf(rows: readonly TalkRow[] = []) {
  const talk = rows.find(({ type }) => type === 'Check');
  const hazards = storedJson<Record<string, unknown>>(talk?.major_hazards);
  const subjects = storedJson<Record<string, unknown>>(talk?.selected_question);
  return {
    /** False when the hazards are there, but can't be read */
    isHazardKnown: hazards !== undefined,
    job: signal(talk?.job_description ?? ''),
    measures: signal(talk?.control_measure ?? ''),
    hazards: signal<Ticks>(Object.fromEntries(MAJOR_HAZARDS.map(({ key }) => [key, isOn(hazards?.[key])]))),
    subjects: TALK_SECTIONS.map(({ type, whenYes = type, title, items }) => ({
      type,
      whenYes,
      title,
      answer: signal(subjects === undefined ? unreadable : answerOf(subjects?.[whenYes] ?? subjects?.[type])),
      items: items.map((text, i) => {
        const stored = rows.findLast((row) => row.type === type && Number(row.question_ref_id) === i + 1);
        return { id: i + 1, text, answer: signal(stored?.selected_option ?? '') };
      }),
    })),
  };
}

/** The talk that a trainer has recorded; null when there is none, as where documents alone were left. */
export const recordedTalk = (rows: readonly TalkRow[]): Talk | null =>
  rows.some(({ type }) => type === 'Check') ? talkOf(rows) : null;

const answerOf = (value: unknown): string => (isOn(value) ? 'Yes' : String(value) === '2' ? 'NA' : 'No');

/** What was answered to the items of a talk. Those of subjects that the work doesn't touch are none of it. */
export const itemRecords = ({ subjects }: Talk, eptw_id: Id, trainer_id: Id) =>
  subjects
    .filter(({ answer }) => answer() === 'Yes')
    .flatMap(({ type, items }) =>
      items.map(({ id, answer }) => ({
        eptw_id,
        question_ref_id: id,
        selected_option: answer(),
        trainer_id,
        type,
      })),
    );

/** The texts of a talk, and who was there. */
export function talkRecord({ job, measures, hazards, subjects }: Talk, attendees: readonly Attendee[]) {
  const ticked = MAJOR_HAZARDS.map(({ key }) => [key, !!hazards()[key]]);
  const touched = subjects.map(({ type, whenYes, answer }) =>
    answer() === 'Yes' ? [whenYes, 1] : [type, answer() === 'NA' ? 2 : 0],
  );
  return {
    control_measure: measures(),
    job_description: job(),
    major_hazards: JSON.stringify(Object.fromEntries(ticked)),
    selected_question: JSON.stringify(Object.fromEntries(touched)),
    signer_name: JSON.stringify(attendees.map(({ signer_name }) => ({ signer_name }))),
    toolkit_checklist_comment: JSON.stringify(attendees.map(({ comment }) => ({ comment }))),
  };
}
