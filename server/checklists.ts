import type {
  ChecklistAnswer,
  ChecklistAssignment,
  ChecklistPerson,
  DynamicResponse,
} from '../src/app/core/wire/rows/checklists';
import {
  find,
  nextId,
  ours,
  Refusal,
  text,
  type Call,
  type Fields,
  type Handlers,
  type Uploads,
} from './call';
import type { Employee } from './people';
import { withHost, withoutHost } from './permits';
import { plantDay } from './plant-time';
import { categories, sampleChecklists, dropdowns, type SampleChecklist } from './seed/checklist-lists';
import { select, type Columns } from './where-data';

/** Who is to answer a checklist, over and over: once in every period. */
export interface StoredAssignment {
  id: number;
  organization_ref_id: number;
  checklist_id: number;
  emp_id: number;
  assigned_by: number;
  /** The days of a period. The first one begins on the day `since`. */
  frequency: number;
  since: string;
  is_filled: number;
  share: number;
}

/** There is one for each person, question and period: a new one takes the place of the old one. */
export interface StoredReply {
  id: number;
  organization_ref_id: number;
  emp_id: number;
  checklist_id: number;
  question_ref_id: number;
  /** The period's first day */
  period: string;
  selected_options: string;
  input_answer: string;
  comments: string;
  images: string[];
  dynamic_resp: DynamicResponse[];
  is_final_submit: number;
  updated_at: string;
}

const employeeColumns: Columns<Employee> = {
  'employee.organization_ref_id': (row) => row.organization_ref_id,
  'employee.plant_ref_id': (row) => row.plant_ref_id,
  'employee.emp_type_ref_id': (row) => row.emp_type_ref_id,
};

const numberOf = (day: string) => Date.parse(day) / 86_400_000;
const dayOf = (number: number) => new Date(number * 86_400_000).toISOString().slice(0, 10);

/** Days come padded or not: "2024-3-7", "2024-03-7" and "2024-03-07" are one. */
function readDay(value: unknown): string {
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)$/.exec(text(value)) ?? [];
  if (!year) throw new Refusal('This day cannot be read.');
  return [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-');
}

/** The first day of the period in which a day lies. Who declares without being told to does so day by day. */
function periodOf(assignment: StoredAssignment | undefined, day: string): string {
  if (!assignment) return day;
  const { since, frequency } = assignment;
  const gone = numberOf(day) - numberOf(since);
  return dayOf(numberOf(since) + Math.floor(gone / frequency) * frequency);
}

const assignmentOf = ({ data }: Call, checklist: unknown, person: unknown) =>
  data.checklistAssignments.find(
    (row) => String(row.checklist_id) === text(checklist) && String(row.emp_id) === text(person),
  );

const repliesOf = ({ data, caller }: Call, checklist: unknown, person: unknown): StoredReply[] =>
  ours(data.checklistReplies, caller).filter(
    (row) => String(row.checklist_id) === text(checklist) && String(row.emp_id) === text(person),
  );

/** What a person has answered in the period of a day, by default today's. */
function repliesOn(call: Call, checklist: unknown, person: unknown, day = plantDay(call.now)): StoredReply[] {
  const period = periodOf(assignmentOf(call, checklist, person), day);
  return repliesOf(call, checklist, person).filter((row) => row.period === period);
}

/** A declaration has no final submit: it is made with its last answer. */
const isSubmitted = ({ identifier, questions }: SampleChecklist, replies: StoredReply[]): boolean =>
  identifier === 'SD'
    ? replies.length >= questions.length
    : replies.some(({ is_final_submit }) => is_final_submit);

const checklistOf = (id: unknown, { caller }: Call): SampleChecklist =>
  find(ours(sampleChecklists, caller), id);

const percent = (part: number, whole: number) => (whole ? Math.floor((part * 100) / whole) : 0);

function answerOf(reply: StoredReply, call: Call): ChecklistAnswer & { id: number } {
  const { id, question_ref_id, selected_options, input_answer, comments, is_final_submit } = reply;
  const responses = reply.dynamic_resp.map(({ file, ...cells }) => ({
    ...cells,
    ...(file && { file: file.map((address) => withHost(address, call)) }),
  }));
  return {
    id,
    question_ref_id,
    selected_options,
    input_answer,
    comments,
    images: reply.images.map(call.fileUrl).join(','),
    dynamic_resp: JSON.stringify(responses),
    is_final_submit,
  };
}

/** Plant staff read what they have answered themselves, administrators also what others have. */
function answersOf(record: Fields, call: Call): object {
  const { id, emp_type_ref_id } = call.caller;
  const person = text(record['userId']);
  if (emp_type_ref_id === 1 && person !== String(id)) return { data: [] };
  const replies = repliesOn(call, record['checklistId'], person, readDay(record['date']));
  return { data: replies.map((reply) => answerOf(reply, call)) };
}

function personOf({ id, emp_name, emp_mobile }: Employee, replies: StoredReply[] = []): ChecklistPerson {
  const updated_at =
    replies
      .map((row) => row.updated_at)
      .sort()
      .pop() ?? null;
  return { id: replies[0]?.id ?? null, emp_name, emp_mobile, submitted_by: id, updated_at };
}

/** Those who have submitted a checklist: in this period, and one row for each earlier one, the latest first. */
function submitters(staff: Employee[], checklist: SampleChecklist, call: Call) {
  const data: ChecklistPerson[] = [];
  const datapast: ChecklistPerson[] = [];
  for (const employee of staff) {
    const replies = repliesOf(call, checklist.id, employee.id);
    const now = periodOf(assignmentOf(call, checklist.id, employee.id), plantDay(call.now));
    for (const period of new Set(replies.map((row) => row.period))) {
      const answered = replies.filter((row) => row.period === period);
      if (!isSubmitted(checklist, answered)) continue;
      (period === now ? data : datapast).push(personOf(employee, answered));
    }
  }
  datapast.sort((a, b) => text(b.updated_at).localeCompare(text(a.updated_at)));
  return { data, datapast };
}

/** Whose checklists the caller oversees: the organisation's or the plant's staff. */
const staffOf = ({ data, caller }: Call): Employee[] =>
  ours(data.employees, caller).filter(
    ({ plant_ref_id }) => caller.emp_type_ref_id === 3 || plant_ref_id === caller.plant_ref_id,
  );

/** The assignments of a plant's people, each with whether it has been submitted in the period of a day. */
function assignedIn(plant: unknown, call: Call) {
  const { data, caller } = call;
  const staff = ours(data.employees, caller).filter((row) => String(row.plant_ref_id) === text(plant));
  return ours(data.checklistAssignments, caller).flatMap((assignment) => {
    const employee = staff.find(({ id }) => id === assignment.emp_id);
    const checklist = checklistOf(assignment.checklist_id, call);
    const isDone = (day?: string) =>
      isSubmitted(checklist, repliesOn(call, checklist.id, assignment.emp_id, day));
    return employee ? [{ assignment, employee, checklist, isDone }] : [];
  });
}

type Assigned = ReturnType<typeof assignedIn>;

const share = (rows: Assigned, day?: string) =>
  percent(rows.filter(({ isDone }) => isDone(day)).length, rows.length);

const ofChecklist = (record: Fields, call: Call): Assigned =>
  assignedIn(record['plant_ref_id'], call).filter(
    ({ checklist }) => String(checklist.id) === text(record['id']),
  );

const ofCategory = (record: Fields, call: Call): Assigned =>
  assignedIn(record['plant_ref_id'], call).filter(
    ({ checklist }) => String(checklist.cat_id) === text(record['id']),
  );

export const checklists: Handlers = {
  'checklist/category/list': (_query, { caller }) => ({ data: ours(categories, caller) }),
  'checklist/list': (_query, { caller }) => ({
    data: ours(sampleChecklists, caller).map(({ id, name, identifier }) => ({ id, name, identifier })),
  }),
  'checklist/assignlist'(query, call) {
    const { data, caller } = call;
    const staff = select(ours(data.employees, caller), query, employeeColumns).data;
    const rows = ours(data.checklistAssignments, caller).flatMap((assignment) => {
      const employee = staff.find(({ id }) => id === assignment.emp_id);
      if (!employee) return [];
      const { id, cat_id, name, identifier } = checklistOf(assignment.checklist_id, call);
      const { emp_name, emp_type_ref_id } = employee;
      const { cat_name } = find(categories, cat_id);
      return [{ ...assignment, checkId: id, name, identifier, cat_name, emp_name, emp_type_ref_id }];
    });
    return {
      data: rows satisfies Omit<ChecklistAssignment, 'percent'>[],
      data_percent: rows.map(({ checklist_id, emp_id }) => ({
        percent: percent(
          repliesOn(call, checklist_id, emp_id).length,
          checklistOf(checklist_id, call).questions.length,
        ),
      })),
      self_checklist: caller.id,
    };
  },
  'checklist/question/listbyid': (record, call) => ({
    data: checklistOf(record['checklistId'], call).questions,
  }),
  'checklist/dropdown/values/list': () => ({ data: dropdowns }),

  'checklist/answer/save'(record, call) {
    const { data, caller, now } = call;
    const { id: checklist_id, identifier, questions } = checklistOf(record['checklist_ref_id'], call);
    const question_ref_id = find(questions, record['question_ref_id']).id;
    const assignment = assignmentOf(call, checklist_id, caller.id);
    if (!assignment && identifier !== 'SD') throw new Refusal('This inspection is not assigned to you.');
    const known = repliesOn(call, checklist_id, caller.id);
    if (known.some((row) => row.is_final_submit)) throw new Refusal('This inspection was already submitted.');

    const responses = Array.isArray(record['dynamic_resp'])
      ? (record['dynamic_resp'] as DynamicResponse[])
      : [];
    const answer = {
      selected_options: text(record['selected_options']),
      input_answer: text(record['input_answer']),
      comments: text(record['comments']),
      dynamic_resp: responses.map(({ file, ...cells }) => ({
        ...cells,
        ...(file && { file: file.map(withoutHost) }),
      })),
      updated_at: now,
    };
    const stored = known.find((row) => row.question_ref_id === question_ref_id);
    if (stored) return { answerId: Object.assign(stored, answer).id };
    const answerId = nextId(data.checklistReplies);
    data.checklistReplies.push({
      id: answerId,
      organization_ref_id: caller.organization_ref_id,
      emp_id: caller.id,
      checklist_id,
      question_ref_id,
      period: periodOf(assignment, plantDay(now)),
      images: [],
      is_final_submit: 0,
      ...answer,
    });
    return { answerId };
  },
  'checklist/answer/finalSubmit'(record, call) {
    const { questions } = checklistOf(record['checklistId'], call);
    const replies = repliesOn(call, record['checklistId'], call.caller.id);
    if (replies.length < questions.length) throw new Refusal('Please answer all questions first.');
    for (const reply of replies) reply.is_final_submit = 1;
    return {};
  },
  'checklist/answer/assignedchecklist': (record, call) => ({
    data: repliesOn(call, record['checklistId'], call.caller.id).map((reply) => answerOf(reply, call)),
  }),
  'checklist/users/answer': answersOf,
  'checklist/answer/multiple': answersOf,

  'checklist/users/view'(query, call) {
    const checklist = checklistOf(query['checklistId'], call);
    const staff = select(staffOf(call), query, employeeColumns).data;
    if (!text(query['date'])) return submitters(staff, checklist, call);
    const day = readDay(query['date']);
    return {
      data: staff.map((employee) => {
        const replies = repliesOn(call, checklist.id, employee.id, day);
        return personOf(employee, isSubmitted(checklist, replies) ? replies : []);
      }),
    };
  },
  'checklist/progress': (record, call) => ({
    data: assignedIn(call.caller.plant_ref_id, call)
      .filter(({ checklist, isDone }) => String(checklist.id) === text(record['checklist_id']) && !isDone())
      .map(({ employee }) => personOf(employee)),
  }),

  'checklist/category/homelist'(record, call) {
    const used = assignedIn(record['plant_ref_id'], call).map(({ checklist }) => checklist.cat_id);
    return { data: categories.filter(({ id }) => used.includes(id)) };
  },
  'checklist/category/checklist'(record, call) {
    const assigned = ofCategory(record, call);
    const data = [...new Set(assigned.map(({ checklist }) => checklist))];
    const done = data.map((one) => share(assigned.filter(({ checklist }) => checklist === one)));
    return { data: data.map(({ id, name }) => ({ id, name })), data_percent: done.join(',') };
  },
  'checklist/home/areachart'(record, call) {
    const assigned = ofCategory(record, call);
    const areas = ours(call.data.areas, call.caller)
      .map(({ id, name }) => ({
        name,
        rows: assigned.filter(({ employee }) => employee.area_ref_id.split(',').includes(String(id))),
      }))
      .filter(({ rows }) => rows.length);
    return { data: areas.map(({ name }) => name), data_percent: areas.map(({ rows }) => share(rows)) };
  },
  'checklist/details/list'(record, call) {
    const assigned = ofChecklist(record, call);
    const user_completed = assigned.filter(({ isDone }) => isDone()).length;
    return {
      data: assigned.length,
      user_completed,
      user_not_completed: assigned.length - user_completed,
    };
  },
  'checklist/last/records'(record, call) {
    const assigned = ofChecklist(record, call);
    if (!assigned.length) return { date: [], data: [] };
    const { assignment } = assigned[0];
    const { frequency } = assignment;
    const now = numberOf(periodOf(assignment, plantDay(call.now)));
    const periods = Array.from({ length: 7 }, (_, i) => now - (6 - i) * frequency).filter(
      (first) => first >= numberOf(assignment.since),
    );
    return {
      // The app expects the last day of a longer period before its first.
      date: periods.map((first) =>
        frequency === 1 ? dayOf(first) : `${dayOf(first + frequency - 1)}_${dayOf(first)}`,
      ),
      data: periods.map((first) => share(assigned, dayOf(first))),
    };
  },
};

export const checklistUploads: Uploads = {
  'users/answer/image': (record, files, data) =>
    void find(data.checklistReplies, record['answerId']).images.push(...files),
  // The answer that is saved next names the file.
  'users/image/getUrl': () => undefined,
};
