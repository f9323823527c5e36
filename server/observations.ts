/*
 * Answers the questions about observations: lists, details, pictures and who is assigned. It also
 * defines the stored shape, a report joined with the progress made on it. Nothing here changes a
 * stored observation. Each handler starts from the rows of the caller's organisation, picks what
 * was asked for and adds names looked up in the other tables. The generations share these
 * handlers; only the lists are bound to one of them.
 */
import { find, ours, type Call, type Fields, type Handler, type Handlers } from './call';
import { nameOf } from './people';
import { readable } from './plant-time';
import { descriptions } from './seed/descriptions';
import type { Data } from './store';
import { select, type Columns } from './where-data';

/** An unsafe act or condition as it was reported. */
interface Report {
  id: number;
  incident_id: string;
  /** The generation of its forms: 1, 2 or 3 */
  observation_type: number;
  organization_ref_id: number;
  plant_ref_id: number;
  area_ref_id: number;
  /**
   * Null where no location was given; the details then show null for its name.
   */
  location_ref_id: number | null;
  incident_category_ref_id: number;
  what_happned: string;
  severity: string;
  /** "open", "in progress", "review" or "close"; old ones also "in process" or "closed" */
  status: string;
  /** 1 where `incident_description` is free text, 0 where it is the identifier of an offered one */
  Incident_desc_type: number;
  /**
   * An identifier is kept as text here and looked up among the offered descriptions when a list is
   * made.
   */
  incident_description: string;
  remarks: string;
  employee_ref_id: number;
  /**
   * Stored as a moment in UTC, whatever clock the report was written by.
   */
  date_time: string;
  created_at: string;
  /** Of the report alone: screens show it as the open date */
  updated_at: string;
  /**
   * Latitude and longitude joined by a comma, such as "22.3,82.6".
   */
  open_lat_long: string;
}

/** What was done about it since: nothing yet. */
export const untouched = () => ({
  assignee: null as number | null,
  assigned3_by: null as number | null,
  assigned_date: null as string | null,
  recommendation: null as string | null,
  imc_action: '',
  underlying_cause: '',
  root_cause: '',
  short_desc: '',
  so_close_comment: '',
  /** Flags ~ texts ~ assignees ~ attachments, as the app writes it */
  action_points: '',
  /** Who approves, by name, and until when */
  assigned_to: '',
  due_date: '',
  /** 1 where the form leaves the underlying cause out */
  field_customization: 0,
  by_plant_admin: null as number | null,
  by_org_admin: null as number | null,
  org_a_date_time: null as string | null,
  plant_a_date_time: null as string | null,
  closed_at: null as string | null,
  in_progress_lat_long: '',
  review_lat_long: '',
  close_lat_long: '',
  images: [] as string[],
  images_by_plant_a: [] as string[],
  images_by_org_a: [] as string[],
  so_recommendation_image: [] as string[],
});

/**
 * Taken from the function, so that the type and the starting values cannot drift apart. The casts
 * there keep a field that starts as null from being typed as null alone.
 */
export type Progress = ReturnType<typeof untouched>;

export interface Observation extends Report, Progress {
  /** Each record that led here, by its step, as it came; samples have none */
  saves?: { step: string; by: number; record: Fields }[];
}

/**
 * Takes the id as it came in the request, text or number. Handlers use the result without checking
 * it, so an id outside the caller's organisation has to end in a refusal here.
 */
export const observationOf = (id: unknown, { data, caller }: Call) =>
  find(ours(data.observations, caller), id);

/**
 * What a query may filter by, and where the value stands in the row. The generation is missing
 * because the list settles it before any condition is read.
 */
export const columns: Columns<Observation> = {
  'incident_details.id': (row) => row.id,
  'incident_details.organization_ref_id': (row) => row.organization_ref_id,
  'incident_details.plant_ref_id': (row) => row.plant_ref_id,
  'incident_details.area_ref_id': (row) => row.area_ref_id,
  'incident_details.severity': (row) => row.severity,
  'incident_details.status': (row) => row.status,
};

const list =
  (generation: number): Handler =>
  (query, { data, caller }) => {
    // Without whereData the list is held to the caller's plant. An empty array counts as given, so
    // it opens the whole organisation.
    const rows = ours(data.observations, caller).filter(
      (row) =>
        row.observation_type === generation &&
        (query['whereData'] || row.plant_ref_id === caller.plant_ref_id),
    );
    // Rows are stored oldest first, and the lists want the newest on top. The filter above made a
    // new array, so reversing it in place leaves the stored order alone. Only the rows of the
    // chosen page go on to rowOf.
    const found = select(rows.reverse(), query, columns);
    return { ...found, data: found.data.map((observation) => rowOf(observation, data)) };
  };

/**
 * Copied into a list row unchanged. The const assertion keeps the exact names, so a misspelt field
 * fails to compile.
 */
const rowFields = [
  'id',
  'incident_id',
  'status',
  'severity',
  'what_happned',
  'area_ref_id',
  'incident_category_ref_id',
  'Incident_desc_type',
  'incident_description',
  'date_time',
  'created_at',
  'updated_at',
  'org_a_date_time',
  'plant_a_date_time',
  'employee_ref_id',
] as const;

function rowOf(observation: Observation, data: Data): object {
  const { area_ref_id, incident_category_ref_id, Incident_desc_type, incident_description, assignee } =
    observation;
  // The assignee goes out under two names, as the forms of generations 2 and 3 read different
  // ones. The description is looked up only for an offered text; for free text it is null and the
  // words are in incident_description.
  return {
    ...Object.fromEntries(rowFields.map((field) => [field, observation[field]])),
    area_name: find(data.areas, area_ref_id).name,
    category_name: find(data.categories, incident_category_ref_id).inc_cat_name,
    description: Incident_desc_type ? null : find(descriptions, incident_description).description,
    assigned2_to: assignee,
    assigned3_to: assignee,
    emp_name: nameOf(data, assignee),
  };
}

/**
 * The list of areas is split before comparing, because a plain text search for area 31 would also
 * find it inside "311".
 */
export const areaHeads = (data: Data, area: number) =>
  data.employees.filter(
    ({ area_employee_role, area_ref_id }) =>
      area_employee_role === 1 && area_ref_id.split(',').includes(String(area)),
  );

const details: Handler = (record, call) => {
  const { data, fileUrl } = call;
  const observation = observationOf(record['incId'], call);
  const reporter = find(data.employees, observation.employee_ref_id);
  // No pictures give an empty text.
  const addresses = (names: string[]) => names.map(fileUrl).join(',');
  // The observation is spread first and the keys after it replace its own: picture lists become
  // addresses, and the undefined saves drop out of the JSON. Unlike in the lists, description is
  // the stored value, so an offered text appears as its identifier.
  return {
    soName: nameOf(data, observation.by_org_admin),
    areaHead: areaHeads(data, observation.area_ref_id).map(({ id, emp_name }) => ({ id, empName: emp_name })),
    data: [
      {
        ...observation,
        saves: undefined,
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
  // Nobody assigned yet is an ordinary answer with an empty list, not a refusal.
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
  'incident/getMapMyIndiaToken': () => ({ data: [{ mapmyindia_token: 'stand-in' }] }),
};
