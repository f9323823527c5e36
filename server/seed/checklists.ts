/*
 * Assigns the sample checklists to people and answers some of them through the app's own handlers.
 * Assignments are pushed straight into the store; answers are then saved one by one as the person
 * they were assigned to, at a moment some days back, and submitted where the sample says so.
 * Answers match questions by position alone, so both lists must keep the same order.
 */
import type { DynamicResponse } from '../../src/app/core/wire/rows/checklists';
import { find, nextId, type Call, type Fields } from '../call';
import { checklists } from '../checklists';
import { notify } from '../notifications';
import { plantDay } from '../plant-time';
import type { Data } from '../store';
import { sampleChecklists } from './checklist-lists';
import { daysFromNow } from './observations';
import { personId, type Who } from './organisations';

const organization_ref_id = 2;
const person = (who: Who) => personId(organization_ref_id, who);

/**
 * One round of answers on one day. It may stop early: questions after the last answer stay open.
 */
interface Answers {
  daysAgo: number;
  /** By the position of the question */
  answers: Fields[];
  /**
   * Left out, the answers are saved but not handed in.
   */
  isSubmitted?: boolean;
}

interface Sample {
  /**
   * Has to equal a name in `sampleChecklists`, or seeding fails.
   */
  checklist: string;
  to: Who;
  by: Who;
  frequency: number;
  /**
   * Taken as 1 if left out, while `share` is taken as 0.
   */
  is_filled?: number;
  share?: number;
  answered?: Answers[];
}

/**
 * The keys are positions of the table's columns: 0 the extinguisher, 1 the pressure, 2 the
 * condition. The second row leaves its pressure out.
 */
const extinguishers: DynamicResponse[] = [
  { 0: 'CO2, gate 2', 1: '57', 2: 'Good', file: ['/uploads/progress.svg', '/uploads/certificate.pdf'] },
  { 0: 'Powder, pump house', 2: 'Dented' },
];

/**
 * Five answers in the order of the questions of "Daily fire round": table, exits, hose reel,
 * repairs, detectors.
 */
const round = (reel: string, repairs: string, detectors: string): Fields[] => [
  { dynamic_resp: extinguishers },
  { selected_options: 'Yes', comments: 'OK' },
  { selected_options: reel, images: ['report.svg'] },
  { input_answer: repairs },
  { input_answer: detectors, comments: 'Two batteries changed' },
];

const hydrantAnswers = (hydrant: number): Fields[] => {
  // Thirty in all
  const images = [hydrant % 2 ? 'report.svg' : 'progress.svg'];
  // All eight hydrants have a picture at the first two answers, which makes 16. Hydrants 0 to 6
  // have one at the next two as well, which adds 14 and makes the thirty.
  const last = hydrant < 7 ? images : undefined;
  // Same order as the five questions of each hydrant. `hydrant` counts from 0 while the questions
  // count from 1, so 3 here answers for "Hydrant 4". The flow runs from 900 to 1005.
  return [
    { selected_options: hydrant === 3 ? 'Partly' : 'Yes', comments: 'OK', images },
    { selected_options: 'Good', comments: 'Greased the spindle and renewed the chain of the cap.', images },
    {
      input_answer: 'pressure <5 bar',
      comments: 'It rose again after half a minute & stayed there.',
      images: last,
    },
    { input_answer: String(900 + hydrant * 15), images: last },
    {
      dynamic_resp: [
        { 0: `H${hydrant}-1`, 1: '20', ...(hydrant === 2 && { file: ['/uploads/certificate.pdf'] }) },
        { 0: `H${hydrant}-2` },
      ],
    },
  ];
};

/**
 * Where a sample has two rounds, the older comes first, so replies are saved in the order of their
 * days.
 */
const samples: Sample[] = [
  {
    checklist: 'Daily fire round',
    to: 'user',
    by: 'plantadmin',
    frequency: 1,
    answered: [{ daysAgo: 0, answers: round('Good', '', '').slice(0, 2) }],
  },
  { checklist: 'Forklift check', to: 'user', by: 'plantadmin', frequency: 7 },
  { checklist: 'Crane inspection', to: 'user', by: 'plantadmin', frequency: 30 },
  {
    checklist: 'Guards of rotating machines',
    to: 'user',
    by: 'plantadmin',
    frequency: 15,
    answered: [
      {
        daysAgo: 0,
        answers: [{ selected_options: 'Yes' }, { input_answer: 'Mixer 1, mixer 2 and the fan' }],
      },
    ],
  },
  {
    checklist: 'Daily fire round',
    to: 'assignee',
    by: 'plantadmin',
    frequency: 1,
    answered: [
      { daysAgo: 7, answers: round('Leaking', 'The hose reel beside the lift', '11'), isSubmitted: true },
      { daysAgo: 0, answers: round('Good', 'Nothing', '12'), isSubmitted: true },
    ],
  },
  {
    checklist: 'Hydrant test',
    to: 'assignee',
    by: 'plantadmin',
    frequency: 90,
    answered: [{ daysAgo: 0, answers: [0, 1, 2, 3, 4, 5, 6, 7].flatMap(hydrantAnswers), isSubmitted: true }],
  },
  { checklist: 'First-aid boxes', to: 'plantadmin', by: 'superadmin', frequency: 30, is_filled: 0, share: 1 },
  { checklist: 'First-aid boxes', to: 'superadmin', by: 'orgadmin', frequency: 30, is_filled: 0, share: 1 },
  { checklist: 'Emergency showers', to: 'superadmin', by: 'orgadmin', frequency: 7 },
  { checklist: 'Self declaration', to: 'superadmin', by: 'orgadmin', frequency: 1 },
];

/** Assigns the sample checklists and answers them the way the app does. */
export function assignChecklists(data: Data): void {
  for (const { checklist: name, to, by, frequency, is_filled = 1, share = 0, answered = [] } of samples) {
    const { id: checklist_id, questions } = sampleChecklists.find((row) => row.name === name)!;
    // Comes before the answers, so that the handlers find the assignment in place. It began 21
    // days ago, earlier than the oldest round, which is 7 days back.
    data.checklistAssignments.push({
      id: nextId(data.checklistAssignments),
      organization_ref_id,
      checklist_id,
      emp_id: person(to),
      assigned_by: person(by),
      frequency,
      since: plantDay(daysFromNow(-21)),
      is_filled,
      share,
    });
    for (const { daysAgo, answers, isSubmitted } of answered) {
      const caller = find(data.employees, person(to));
      // The moment of the call is moved back, so a round counts for its own day and not for the
      // day of seeding.
      const call: Call = { data, caller, now: daysFromNow(-daysAgo), fileUrl: (file) => file };
      // Pictures are kept out of the record and set on the reply afterwards. More answers than
      // questions would fail at `questions[i].id`.
      answers.forEach(({ images, ...answer }, i) => {
        const record = { checklist_ref_id: checklist_id, question_ref_id: questions[i].id, ...answer };
        checklists['checklist/answer/save']!(record, call);
        // Relies on the save having just appended its reply at the end.
        if (images) data.checklistReplies.at(-1)!.images = images as string[];
      });
      // Handing in comes after all answers of the round are saved.
      if (isSubmitted) {
        checklists['checklist/answer/finalSubmit']!({ checklistId: checklist_id }, call);
      }
    }
  }
  const shared = sampleChecklists.find(({ name }) => name === 'First-aid boxes')!;
  // An assignment pushed straight into the store tells nobody, so the notice for the plant admin's
  // checklist is sent by hand.
  notify(
    data,
    [person('plantadmin')],
    find(data.employees, person('superadmin')),
    `"${shared.name}" was assigned to you`,
    { checklist_id: shared.id },
  );
}
