import { find, nextId, ours, text, type Call, type Fields, type Handlers, type Uploads } from './call';
import { notify } from './notifications';
import type { Employee } from './people';
import { instant, readable } from './plant-time';
import { descriptions } from './seed/descriptions';
import type { Data } from './store';
import { select, type Columns } from './where-data';

/** An unsafe act or condition as it was reported. */
export interface Report {
  id: number;
  incident_id: string;
  /** The generation of its forms: 1, 2 or 3 */
  observation_type: number;
  organization_ref_id: number;
  plant_ref_id: number;
  area_ref_id: number;
  location_ref_id: number | null;
  incident_category_ref_id: number;
  what_happned: string;
  severity: string;
  /** "open", "in progress", "review" or "close"; old ones also "in process" or "closed" */
  status: string;
  /** 1 where `incident_description` is free text, 0 where it is the identifier of an offered one */
  Incident_desc_type: number;
  incident_description: string;
  remarks: string;
  employee_ref_id: number;
  date_time: string;
  created_at: string;
  /** Of the report alone: screens show it as the open date */
  updated_at: string;
  open_lat_long: string;
}

/** What was done about it since. */
export interface Progress {
  assignee: number | null;
  assigned3_by: number | null;
  assigned_date: string | null;
  recommendation: string | null;
  imc_action: string;
  underlying_cause: string;
  root_cause: string;
  short_desc: string;
  so_close_comment: string;
  /** Flags ~ texts ~ assignees ~ attachments, as the app writes it */
  action_points: string;
  /** Who approves, by name, and until when */
  assigned_to: string;
  due_date: string;
  /** 1 where the form leaves the underlying cause out */
  field_customization: number;
  by_plant_admin: number | null;
  by_org_admin: number | null;
  org_a_date_time: string | null;
  plant_a_date_time: string | null;
  closed_at: string | null;
  in_progress_lat_long: string;
  review_lat_long: string;
  close_lat_long: string;
  images: string[];
  images_by_plant_a: string[];
  images_by_org_a: string[];
  so_recommendation_image: string[];
}

export type Observation = Report & Progress;

export const untouched = (): Progress => ({
  assignee: null,
  assigned3_by: null,
  assigned_date: null,
  recommendation: null,
  imc_action: '',
  underlying_cause: '',
  root_cause: '',
  short_desc: '',
  so_close_comment: '',
  action_points: '',
  assigned_to: '',
  due_date: '',
  field_customization: 0,
  by_plant_admin: null,
  by_org_admin: null,
  org_a_date_time: null,
  plant_a_date_time: null,
  closed_at: null,
  in_progress_lat_long: '',
  review_lat_long: '',
  close_lat_long: '',
  images: [],
  images_by_plant_a: [],
  images_by_org_a: [],
  so_recommendation_image: [],
});

type Handler = (record: Fields, call: Call) => object;

const observationOf = (id: unknown, { data, caller }: Call) => find(ours(data.observations, caller), id);

const nameOf = (data: Data, id: number | null) =>
  data.employees.find((row) => row.id === id)?.emp_name ?? null;

const now = () => new Date().toISOString();

/** "latitude,longitude"; empty where the device had none, which old forms send as two zeros. */
const position = (latitude: unknown, longitude: unknown) =>
  Number(latitude) || Number(longitude) ? `${text(latitude)},${text(longitude)}` : '';

// Lists

export const columns: Columns<Observation> = {
  'incident_details.organization_ref_id': (row) => row.organization_ref_id,
  'incident_details.plant_ref_id': (row) => row.plant_ref_id,
  'incident_details.area_ref_id': (row) => row.area_ref_id,
  'incident_details.severity': (row) => row.severity,
  'incident_details.status': (row) => row.status,
};

const list =
  (generation: number): Handler =>
  (query, { data, caller }) => {
    const rows = ours(data.observations, caller).filter(
      (row) =>
        row.observation_type === generation &&
        (query['whereData'] || row.plant_ref_id === caller.plant_ref_id),
    );
    const found = select(rows.reverse(), query, columns);
    return { ...found, data: found.data.map((observation) => rowOf(observation, data)) };
  };

function rowOf(observation: Observation, data: Data): object {
  const { id, incident_id, status, severity, what_happned, area_ref_id, incident_category_ref_id } =
    observation;
  const { Incident_desc_type, incident_description, date_time, created_at, updated_at } = observation;
  const { org_a_date_time, plant_a_date_time, employee_ref_id, assignee } = observation;
  return {
    id,
    incident_id,
    status,
    severity,
    what_happned,
    area_ref_id,
    area_name: find(data.areas, area_ref_id).name,
    incident_category_ref_id,
    category_name: find(data.categories, incident_category_ref_id).inc_cat_name,
    Incident_desc_type,
    incident_description,
    description: Incident_desc_type ? null : find(descriptions, incident_description).description,
    date_time,
    created_at,
    updated_at,
    org_a_date_time,
    plant_a_date_time,
    employee_ref_id,
    assigned2_to: assignee,
    assigned3_to: assignee,
    emp_name: nameOf(data, assignee),
  };
}

// One observation

const areaHeads = (data: Data, area: number) =>
  data.employees.filter(
    ({ area_employee_role, area_ref_id }) =>
      area_employee_role === 1 && area_ref_id.split(',').includes(String(area)),
  );

const details: Handler = (record, call) => {
  const { data, fileUrl } = call;
  const observation = observationOf(record['incId'], call);
  const reporter = find(data.employees, observation.employee_ref_id);
  const addresses = (names: string[]) => names.map(fileUrl).join(',');
  return {
    soName: nameOf(data, observation.by_org_admin),
    areaHead: areaHeads(data, observation.area_ref_id).map(({ id, emp_name }) => ({ id, empName: emp_name })),
    data: [
      {
        ...observation,
        inc_cat_name: find(data.categories, observation.incident_category_ref_id).inc_cat_name,
        areaname: find(data.areas, observation.area_ref_id).name,
        location_name:
          data.locations.find((row) => row.id === observation.location_ref_id)?.location_name ?? null,
        name: find(data.plants, observation.plant_ref_id).name,
        org_name: find(data.organisations, observation.organization_ref_id).org_name,
        description: observation.incident_description,
        emp_name: reporter.emp_name,
        emp_email: reporter.emp_email,
        emp_mobile: reporter.emp_mobile,
        department_name: reporter.department_name,
        assigned3_date_time: observation.assigned_date && readable(observation.assigned_date),
        so_recommendation: observation.recommendation,
        areaHead_recommendation: observation.recommendation,
        images_by_plant_a: addresses(observation.images_by_plant_a),
        images_by_org_a: addresses(observation.images_by_org_a),
        so_recommendation_image: addresses(observation.so_recommendation_image),
        // The sample attachment was written before the server had an address.
        action_points: observation.action_points.replace('"/uploads/', `"${fileUrl('')}`),
      },
    ],
  };
};

const assignment: Handler = (record, call) => {
  const { assignee, assigned3_by, assigned_date } = observationOf(record['inc_ref_id'], call);
  if (!assignee) return { data: [] };
  return {
    data: [
      {
        assigned2_to: assignee,
        assigned3_to: assignee,
        emp_name: nameOf(call.data, assignee),
        assigned3_by,
        assigned_date,
      },
    ],
  };
};

// Its road

/** Tells those who have to do with an observation: who reported it, who works on it, who oversees it. */
function tell(call: Call, observation: Observation, event: string): void {
  const { data, caller } = call;
  const { id, what_happned, severity, area_ref_id, employee_ref_id, assignee } = observation;
  const overseers = overseersOf(observation, call).map((employee) => employee.id);
  const title = `${what_happned} in ${find(data.areas, area_ref_id).name} (${severity}) ${event}`;
  notify(data, [employee_ref_id, assignee, ...overseers], caller, title, { incident_id: id });
}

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

const save: Handler = (record, call) => {
  const { data, caller } = call;
  const { organization_ref_id } = caller;
  const free = record['type'] === undefined || record['type'] === 'others';
  const area = find(ours(data.areas, caller), record['area_ref_id']);
  const location = text(record['location_ref_id']);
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
  if (text(record['updateId'])) {
    const edited = Object.assign(observationOf(record['updateId'], call), report);
    return { data: edited.id };
  }
  // Sent again because the first answer got lost: it is the same observation.
  const incident_id = text(record['incident_id']);
  const known = ours(data.observations, caller).find((row) => row.incident_id === incident_id);
  if (known) return { data: known.id };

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
  };
  data.observations.push(observation);
  tell(call, observation, 'was reported');
  return { data: observation.id };
};

const assign =
  (employeeField: string): Handler =>
  (record, call) => {
    const observation = observationOf(record['inc_ref_id'], call);
    const assignee = find(ours(call.data.employees, call.caller), record[employeeField]);
    Object.assign(observation, { assignee: assignee.id, assigned3_by: call.caller.id, assigned_date: now() });
    tell(call, observation, `was assigned to ${assignee.emp_name}`);
    return {};
  };

const answerOf = (record: Fields) => ({
  imc_action: text(record['imc_action']),
  underlying_cause: text(record['underlying_cause']),
  root_cause: text(record['root_cause']),
});

const progress: Handler = (record, call) => {
  const observation = observationOf(record['id'], call);
  Object.assign(observation, answerOf(record));
  if (text(record['is_update']) === '1') return { insertid: observation.id };

  observation.status = 'in progress';
  observation.in_progress_lat_long = position(record['progress_lat'], record['progress_lang']);
  if (observation.observation_type === 1) {
    observation.plant_a_date_time = now();
    observation.by_plant_admin = call.caller.id;
    // Only who took up a "High" one may close it.
    if (observation.severity === 'High') observation.by_org_admin = call.caller.id;
    observation.assigned_to = text(record['assigned_to']);
    observation.due_date = text(record['due_date']);
  } else {
    observation.org_a_date_time = now();
  }
  if (observation.observation_type < 3) setActionPoints(observation, record, call);
  tell(call, observation, 'is in progress');
  return { insertid: observation.id };
};

const review: Handler = (record, call) => {
  const observation = observationOf(record['incidentId'], call);
  // Generation 2.0 wraps what it says.
  const { short_desc, review_lat, review_long } = (record['IncObj'] ?? record) as Fields;
  observation.status = 'review';
  observation.short_desc = text(short_desc);
  observation.review_lat_long = position(review_lat, review_long);
  observation.plant_a_date_time = now();
  tell(call, observation, 'is up for review');
  return {};
};

const close: Handler = (record, call) => {
  const observation = observationOf(record['id'], call);
  Object.assign(observation, answerOf(record), {
    status: 'close',
    so_close_comment: text(record['so_close_comment']),
    close_lat_long: position(record['close_lat'], record['close_lang']),
    closed_at: now(),
    by_org_admin: call.caller.id,
  });
  if (observation.observation_type === 1) setActionPoints(observation, record, call);
  tell(call, observation, 'was closed');
  return { insertid: observation.id };
};

const recommend: Handler = (record, call) => {
  const { recommend } = (record['IncObj'] ?? record) as Fields;
  observationOf(record['incidentId'], call).recommendation = text(recommend);
  return {};
};

const editActionPoints =
  (idField: string): Handler =>
  (record, call) => {
    setActionPoints(observationOf(record[idField], call), record, call);
    return {};
  };

/** Stores the points and tells those who got one. */
function setActionPoints(observation: Observation, record: Fields, { data, caller }: Call): void {
  const before = observation.action_points;
  observation.action_points = text(record['action_points']);
  const assignees = (points: string) => (points.split('~')[2] ?? '').split(',').map(Number);
  const added = assignees(observation.action_points).filter((id) => id && !assignees(before).includes(id));
  notify(data, added, caller, 'You have a new action point', { incident_id: observation.id });
}

export const observations: Handlers = {
  'incident/list': list(1),
  'incident/observation2list': list(2),
  'observation3/list': list(3),
  'incident/view2/details': details,
  'observation3/view/details': details,
  'incident/images': (record, call) => ({
    data: observationOf(record['incId'], call).images.map((name) => ({ name: call.fileUrl(name) })),
  }),
  'incident/assigned2Id': assignment,
  'observation3/assignedId': assignment,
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
  'incident/getMapMyIndiaToken': () => ({ data: [{ mapmyindia_token: 'stand-in' }] }),
};

type Pictures = 'images' | 'images_by_plant_a' | 'images_by_org_a' | 'so_recommendation_image';

const add =
  (field: Pictures, idPart = 'id') =>
  (record: Fields, files: string[], data: Data) =>
    void find(data.observations, record[idPart])[field].push(...files);

/** The generations cross: what 1 and 2.0 keep as pictures of the plant admin, 3 keeps as the organisation's. */
export const observationUploads: Uploads = {
  'users/incident-issue-image': add('images'),
  'users/incidentImage': add('images_by_plant_a'),
  'users/incident-progress-image': add('images_by_org_a'),
  'users/observation3-progress-image': add('images_by_org_a'),
  'users/observation3-close-image': add('images_by_plant_a'),
  'users/so-recommendation-image': add('so_recommendation_image', 'incidentId'),
  // Its address goes into the action points, which the app saves next.
  'users/action-point-image': () => undefined,
};
