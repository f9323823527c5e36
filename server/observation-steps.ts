/*
 * Takes observations from their report to their closing, for three generations of forms. Apart
 * from a new report and edits of action points, each request goes through `step`, which looks up
 * in `steps` who may act and at which stage, recognises repeats, applies the change and has `tell`
 * notify the people concerned. `observation_type` picks the rules, whichever path the request came
 * by. The history in `saves` is what makes repeats recognisable, so a new observation starts it
 * with its own report.
 */
import { isDeepStrictEqual } from 'node:util';
import {
  find,
  nextId,
  ours,
  Refusal,
  text,
  type Call,
  type Fields,
  type Handler,
  type Handlers,
  type Uploads,
} from './call';
import { notify } from './notifications';
import { areaHeads, observationOf, untouched, type Observation } from './observations';
import type { Employee } from './people';
import { instant } from './plant-time';
import { descriptions } from './seed/descriptions';
import type { Data } from './store';

const now = () => new Date().toISOString();

/** "latitude,longitude"; empty where the device had none, which old forms send as two zeros. */
const position = (latitude: unknown, longitude: unknown) =>
  Number(latitude) || Number(longitude) ? `${text(latitude)},${text(longitude)}` : '';

/** Tells those who have to do with an observation: who reported it, who works on it, who oversees it. */
function tell(call: Call, observation: Observation, event: string): void {
  const { data, caller } = call;
  const { id, what_happned, severity, area_ref_id, employee_ref_id, assignee } = observation;
  // Worked out from the observation as it is now, so after a change the overseers of the new area
  // and severity hear of it.
  const overseers = overseersOf(observation, call).map((employee) => employee.id);
  // Gives, for instance, "Oil spill in Boiler House (High) was reported".
  const title = `${what_happned} in ${find(data.areas, area_ref_id).name} (${severity}) ${event}`;
  // The list may hold nulls, doubles and the caller; `notify` leaves them out.
  notify(data, [employee_ref_id, assignee, ...overseers], caller, title, { incident_id: id });
}

/**
 * Finds who oversees an observation: for generation 3 the heads of its area, for the others the
 * employees with the right role. A "High" one of generation 1 goes to role 4 of its plant and to
 * role 3 of the whole organisation, any other of that generation to role 2 of its plant.
 */
function overseersOf(observation: Observation, { data, caller }: Call): Employee[] {
  const { observation_type, severity, plant_ref_id, area_ref_id } = observation;
  if (observation_type === 3) return areaHeads(data, area_ref_id);
  const roles = observation_type === 2 ? [5] : severity === 'High' ? [3, 4] : [2];
  return ours(data.employees, caller).filter(
    // The organisation's admins oversee every plant.
    (row) =>
      roles.includes(row.emp_type_ref_id) && (row.plant_ref_id === plant_ref_id || row.emp_type_ref_id === 3),
  );
}

type StepName =
  'report' | 'change' | 'assign' | 'recommend' | 'progress' | 'changeAnswer' | 'review' | 'close';
/**
 * Decides whether the caller may take a step; the stage is checked separately.
 */
type Who = (observation: Observation, call: Call) => boolean;

const reportedIt: Who = ({ employee_ref_id }, { caller }) => employee_ref_id === caller.id;
const hasIt: Who = ({ assignee }, { caller }) => assignee === caller.id;
/**
 * `includes` compares objects, not ids, so `call.caller` has to be the very employee object kept
 * in the data; a copy would never match.
 */
const oversees: Who = (observation, call) => overseersOf(observation, call).includes(call.caller);
const reportedOrOversees: Who = (...it) => reportedIt(...it) || oversees(...it);
/** What one of them has given to somebody, the others leave alone. */
const gaveIt: Who = (observation, call) =>
  oversees(observation, call) && [null, call.caller.id].includes(observation.assigned3_by);
/** Only who took up a "High" issue may close it. */
const tookItUp: Who = (observation, call) =>
  oversees(observation, call) &&
  (observation.severity !== 'High' || observation.by_org_admin === call.caller.id);

/**
 * By the generation of the forms: who takes each step, and in which stages. What isn't here, nobody does. A report has
 * no stage: what is known already has only been sent again.
 */
const steps: Record<number, Partial<Record<StepName, [who: Who, ...stages: string[]]>>> = {
  1: {
    report: [reportedIt],
    progress: [oversees, 'open'],
    close: [tookItUp, 'in progress'],
  },
  2: {
    report: [reportedIt],
    change: [reportedOrOversees, 'open'],
    assign: [oversees, 'open'],
    recommend: [gaveIt, 'open', 'assigned'],
    progress: [hasIt, 'assigned'],
    review: [hasIt, 'in progress'],
    close: [oversees, 'review'],
  },
  3: {
    report: [reportedIt],
    change: [reportedIt, 'open'],
    assign: [oversees, 'open'],
    recommend: [gaveIt, 'open', 'assigned'],
    progress: [hasIt, 'assigned'],
    changeAnswer: [hasIt, 'in progress', 'review'],
    review: [hasIt, 'in progress', 'review'],
    close: [gaveIt, 'review'],
  },
};

/** The status; an open one that somebody has is "assigned". */
const stageOf = ({ assignee, status }: Observation) => (assignee && status === 'open' ? 'assigned' : status);

/**
 * Lets those take a step whose it is; `take` gives what others hear of it. Who sends theirs again, because its answer
 * got lost, is let through and changes nothing that was done since. Until something is, they may also have changed a
 * word.
 */
function step(
  name: StepName,
  observation: Observation,
  record: Fields,
  call: Call,
  take: () => string | void,
): void {
  // Observations without a history get an empty one, which is stored at once so that the push
  // below lasts.
  const saves = (observation.saves ??= []);
  // The person is part of the comparison: the same words from somebody else are no repeat.
  const saved = { step: name, by: call.caller.id, record };
  // Taken before the change, since it is needed again at the end to see whether the observation
  // has moved.
  const stage = stageOf(observation);
  // An unknown generation or a step missing from the table is refused for everybody. Generation 1,
  // for instance, has no 'assign'.
  const [who, ...stages] = steps[observation.observation_type]?.[name] ?? [() => false];
  const isDue = stages.includes(stage);
  // While the step is due, only the latest save counts as a repeat: after A and then B, sending A
  // again puts A back. Once the step is over, any earlier save matches, so a late A is answered
  // without undoing B.
  const earlier = saves.filter((one) => one.step === name);
  // Who may still change it may also go back to what they said before.
  const compared = isDue ? earlier.slice(-1) : earlier;
  // Must come before the checks. 'progress' moves an observation out of 'assigned', so its repeat
  // would otherwise be refused as too late.
  if (compared.some((one) => isDeepStrictEqual(one, saved))) return;

  if (!who(observation, call)) throw new Refusal('This step is for somebody else.');
  // The last save of any step, not just of this one: as soon as another step follows, rewording is
  // over.
  const last = saves.at(-1);
  // Whoever was given it keeps it.
  const isReworded = name !== 'assign' && last?.step === name && last.by === saved.by;
  // 'report' lists no stages and so is never due. It passes here only as a rewording, while
  // nothing else has been saved.
  if (!isDue && !isReworded) {
    throw new Refusal('This observation has moved on meanwhile. Please load it again.');
  }
  // Runs after all checks, so a refusal above leaves the observation untouched. The save is
  // recorded afterwards; if the change throws, a second try is not mistaken for a repeat.
  const event = take();
  saves.push(saved);
  // Rewording keeps the stage and so sends no second notice.
  if (event && stageOf(observation) !== stage) tell(call, observation, event);
}

/**
 * Serves both new observations and changes to them. All lookups come first, so an unknown area,
 * location or category stops the request before anything is stored.
 */
const save: Handler = (record, call) => {
  const { data, caller } = call;
  const { organization_ref_id } = caller;
  // Decides how `incident_description` is read: as free text, or as the id of a listed
  // description, which is stored as text.
  const free = record['type'] === undefined || record['type'] === 'others';
  // The app sends -1 when the name typed in place of a listed area is nothing but blanks.
  if (text(record['area_ref_id']) === '-1') throw new Refusal('Please enter Area');
  // The plant is taken from the area, so the two cannot disagree.
  const area = find(ours(data.areas, caller), record['area_ref_id']);
  const location = text(record['location_ref_id']);
  // Holds everything that a change may overwrite. Reporter, status and creation time are set
  // further down, for new observations only.
  const report = {
    what_happned: text(record['what_happned']),
    severity: text(record['severity']),
    plant_ref_id: area.plant_ref_id,
    area_ref_id: area.id,
    location_ref_id: location ? find(ours(data.locations, caller), location).id : null,
    incident_category_ref_id: find(ours(data.categories, caller), record['incident_category_ref_id']).id,
    Incident_desc_type: free ? 1 : 0,
    incident_description: free
      ? text(record['incident_description'])
      : String(find(descriptions, record['incident_description']).id),
    remarks: text(record['remarks']),
    date_time: instant(record['date_time']),
    updated_at: now(),
  };
  const incident_id = text(record['incident_id']);
  const changed = text(record['updateId']);
  // With an `updateId` this is a change. Without one, the sender's `incident_id` shows whether the
  // report is already known; an empty one matches nothing.
  const known = changed
    ? observationOf(changed, call)
    : ours(data.observations, caller).find((row) => incident_id && row.incident_id === incident_id);
  if (known) {
    // `void` makes the function return undefined, so nobody is notified.
    step(changed ? 'change' : 'report', known, record, call, () => void Object.assign(known, report));
    return { data: known.id };
  }

  // The blank fields of `untouched` come first so that the report can overwrite them. Without an
  // `observation_type`, the observation belongs to generation 1.
  const observation: Observation = {
    ...untouched(),
    ...report,
    id: nextId(data.observations),
    incident_id,
    observation_type: Number(record['observation_type'] ?? 1),
    organization_ref_id,
    status: 'open',
    employee_ref_id: caller.id,
    created_at: report.updated_at,
    open_lat_long: position(record['lat'], record['lang']),
    saves: [{ step: 'report', by: caller.id, record }],
  };
  data.observations.push(observation);
  // Called directly, because a new observation has no earlier stage for `step` to compare with.
  tell(call, observation, 'was reported');
  return { data: observation.id };
};

/**
 * The endpoints differ only in the field that names the employee.
 */
const assign =
  (employeeField: string): Handler =>
  (record, call) => {
    const observation = observationOf(record['inc_ref_id'], call);
    const { id: assignee, emp_name } = find(ours(call.data.employees, call.caller), record[employeeField]);
    // The status stays 'open', but with an assignee the stage becomes 'assigned'. That is enough
    // for `step` to send the notice.
    step('assign', observation, record, call, () => {
      Object.assign(observation, { assignee, assigned3_by: call.caller.id, assigned_date: now() });
      return `was assigned to ${emp_name}`;
    });
    return {};
  };

const recommend: Handler = (record, call) => {
  const observation = observationOf(record['incidentId'], call);
  // The record may come inside `IncObj` or stand on its own.
  const { recommend } = (record['IncObj'] ?? record) as Fields;
  step('recommend', observation, record, call, () => void (observation.recommendation = text(recommend)));
  return {};
};

/**
 * Used for progress and closing alike. Closing writes all three fields again, so its request has
 * to repeat those that should stay.
 */
const answerOf = (record: Fields) => ({
  imc_action: text(record['imc_action']),
  underlying_cause: text(record['underlying_cause']),
  root_cause: text(record['root_cause']),
});

const progress: Handler = (record, call) => {
  const observation = observationOf(record['id'], call);
  const { observation_type, severity } = observation;
  // Changes the three answers only; status, times and position stay. The rules allow this step for
  // generation 3 alone.
  if (text(record['is_update']) === '1') {
    step('changeAnswer', observation, record, call, () => void Object.assign(observation, answerOf(record)));
    return { insertid: observation.id };
  }
  step('progress', observation, record, call, () => {
    Object.assign(observation, answerOf(record), { status: 'in progress' });
    observation.in_progress_lat_long = position(record['progress_lat'], record['progress_lang']);
    // In generation 1 the overseer takes up the issue personally, so the caller is recorded here.
    if (observation_type === 1) {
      observation.plant_a_date_time = now();
      observation.by_plant_admin = call.caller.id;
      // Read by `tookItUp`: a "High" issue can be closed only by the person stored here.
      if (severity === 'High') observation.by_org_admin = call.caller.id;
      observation.assigned_to = text(record['assigned_to']);
      observation.due_date = text(record['due_date']);
    } else {
      // For generations 2 and 3 this marks the progress; `plant_a_date_time` is set at the review.
      observation.org_a_date_time = now();
    }
    // Generation 3 leaves its stored action points alone here.
    if (observation_type < 3) setActionPoints(observation, record, call);
    return 'is in progress';
  });
  return { insertid: observation.id };
};

/**
 * Generation 3 may send its review again while it is in 'review'. The text and time are then
 * replaced, but the stage stays, so no new notice goes out.
 */
const review: Handler = (record, call) => {
  const observation = observationOf(record['incidentId'], call);
  step('review', observation, record, call, () => {
    // Generation 2.0 sends the record inside another.
    const { short_desc, review_lat, review_long } = (record['IncObj'] ?? record) as Fields;
    Object.assign(observation, {
      status: 'review',
      short_desc: text(short_desc),
      review_lat_long: position(review_lat, review_long),
      plant_a_date_time: now(),
    });
    return 'is up for review';
  });
  return {};
};

const close: Handler = (record, call) => {
  const observation = observationOf(record['id'], call);
  step('close', observation, record, call, () => {
    // The status 'close' is the end: no step in the table lists it as a stage. A repeat of an
    // earlier save is still answered.
    Object.assign(observation, answerOf(record), {
      status: 'close',
      so_close_comment: text(record['so_close_comment']),
      close_lat_long: position(record['close_lat'], record['close_lang']),
      closed_at: now(),
      by_org_admin: call.caller.id,
    });
    // Generation 1 sends its action points again on closing; those who already had one are not
    // told twice.
    if (observation.observation_type === 1) setActionPoints(observation, record, call);
    return 'was closed';
  });
  return { insertid: observation.id };
};

/**
 * The two endpoints name the observation by different fields, `id` and `incId`.
 */
const editActionPoints =
  (idField: string): Handler =>
  (record, call) => {
    setActionPoints(observationOf(record[idField], call), record, call);
    return {};
  };

/** Stores the points and tells those who got one. */
function setActionPoints(observation: Observation, record: Fields, { data, caller }: Call): void {
  // Kept before the overwrite, to tell new assignees from those who had a point already.
  const before = observation.action_points;
  observation.action_points = text(record['action_points']);
  // The third part between the tildes lists employee ids: 'a~b~301,305' gives 301 and 305. Missing
  // or empty, it gives a single 0, which the next line drops.
  const assignees = (points: string) => (points.split('~')[2] ?? '').split(',').map(Number);
  // If the points went to 301 before and go to 301 and 305 now, only 305 is told. Whoever is taken
  // off hears nothing.
  const added = assignees(observation.action_points).filter((id) => id && !assignees(before).includes(id));
  notify(data, added, caller, 'You have a new action point', { incident_id: observation.id });
}

/**
 * The paths with `observation3` share their handlers with the older ones; the observation itself
 * says whose rules apply.
 */
export const observationSteps: Handlers = {
  'incident/save': save,
  'observation3/save': save,
  'incident/observation2response': assign('empId'),
  'observation3/assign': assign('assign_id'),
  'incident/observationrecommendation': recommend,
  'observation3/recommendation': recommend,
  'incident/progress': progress,
  'observation3/progress': progress,
  'incident/observationreview': review,
  'observation3/review': review,
  'incident/close': close,
  'observation3/close': close,
  'incident/edit-action': editActionPoints('id'),
  'incident/view/actionsave': editActionPoints('incId'),
};

/**
 * The fields that hold lists of file names, the only ones that `add` may append to.
 */
type Pictures = 'images' | 'images_by_plant_a' | 'images_by_org_a' | 'so_recommendation_image';

/**
 * Makes the handler that appends uploaded files to one field. `idPart` names the request field
 * with the observation's id, which differs for recommendations.
 */
const add =
  (field: Pictures, idPart = 'id') =>
  (record: Fields, files: string[], data: Data) =>
    void find(data.observations, record[idPart])[field].push(...files);

/** Generation 3 goes against the names: its progress is `images_by_org_a`, its closure `images_by_plant_a`. */
export const observationUploads: Uploads = {
  'users/incident-issue-image': add('images'),
  'users/incidentImage': add('images_by_plant_a'),
  'users/incident-progress-image': add('images_by_org_a'),
  'users/observation3-progress-image': add('images_by_org_a'),
  'users/observation3-close-image': add('images_by_plant_a'),
  'users/so-recommendation-image': add('so_recommendation_image', 'incidentId'),
  // The action points that the app saves next name the file.
  'users/action-point-image': () => undefined,
};
