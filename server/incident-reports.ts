/*
 * Keeps incident reports and the lists people pick from when they fill one in. A save turns the
 * request into a form, then either replaces the form of an existing report, recognises a report
 * sent twice, or stores a new one and notifies its heads. Reading splits that same form in two:
 * `rowFields` go to the list, everything else to the details. What the server itself decides, such
 * as status and reporter, is stored beside the form and never taken from it.
 */
import type { IncidentDetails } from '../src/app/core/wire/rows/incidents';
import {
  addOnce,
  find,
  nextId,
  ours,
  records,
  Refusal,
  text,
  type Call,
  type Fields,
  type Handler,
  type Handlers,
  type Uploads,
} from './call';
import { notify } from './notifications';
import { instant, readable } from './plant-time';
import { incidentTypes, injuryNatures, type incidentEntries } from './seed/incident-lists';
import { select } from './where-data';

/** An entry of a list to which people add what they miss. */
export interface IncidentEntry {
  id: number;
  /**
   * Entries of all kinds share one array, so whoever reads them has to filter by this.
   */
  kind: keyof typeof incidentEntries;
  organization_ref_id: number;
  /** For sections */
  plant_ref_id: number | null;
  name: string;
}

/**
 * A change through `save` replaces `plant_ref_id` and `form` together and leaves the other fields
 * as they are.
 */
export interface StoredIncident {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  /**
   * Chosen by the sender; a second save with the same one is taken for a repeat.
   */
  incident_report_id: string;
  /**
   * Set from the caller when the report is created. Later it decides, with the unit head, who may
   * change the report.
   */
  reported_by_id: number;
  /** From 1, reported, to 7, closed */
  status: number;
  /** What its form said last */
  form: Fields;
  /**
   * Names of the uploaded files in order of arrival; they become addresses only when the details
   * are read.
   */
  images: string[];
  /** Team, investigation, corrective actions and signatures, with files as "/uploads/name" */
  outcome: IncidentDetails;
}

/** What the list tells of the form. All the rest belongs to the details, new fields included. */
const rowFields = [
  'incident_date_time',
  'reported_by_date_time',
  'reported_to_date_time',
  'shift_ref_id',
  'incident_type',
  'near_miss_category',
  'eye_witness',
  'description',
  'section_ref_id',
  'area_ref_id',
  'department_ref_id',
  'department_head_id',
  'unit_head_id',
  'shift_incharge_id',
  'area_incharge_id',
  'location_ref_id',
  'injured_person',
  'property_damage',
  'reported_by_name',
  'reported_by_shift',
  'reported_to_name',
  'reported_to_shift',
];

/** What a report has beside its form, and what becomes of it later: no form can set these. */
const ownFields = [
  'id',
  'updateId',
  'incident_report_id',
  'status',
  'reported_by_id',
  'org_ref_id',
  'plant_ref_id',
  'images',
  'teams',
  'team_title',
  'team_formed_date',
  'team_created_by',
  'team_lead',
  'team_lead_resp',
  'investigation_save_by',
  'form_type',
  'updatedInjured',
  'lead_images',
  'corrective_actions',
  'signatures',
];

const filtered = (record: Fields, isKept: (field: string) => boolean): Fields =>
  Object.fromEntries(Object.entries(record).filter(([field]) => isKept(field)));

/** All that a request says of the form, with its times as instants. */
function formOf(record: Fields): Fields {
  // Unknown fields are kept, so a new field in the form needs no change here. Own fields are
  // dropped: a request that says status 7 still makes a report with status 1.
  const form = filtered(record, (field) => !ownFields.includes(field));
  // The ending of the name decides, so new time fields are converted too. '2024-03-05 00:30:00'
  // becomes '2024-03-04T19:00:00.000Z'.
  for (const field of Object.keys(form).filter((name) => name.endsWith('_date_time'))) {
    form[field] = instant(form[field]);
  }
  // Both keys are set even if the request lacks them. A text in place of a list is refused here,
  // before anything is stored.
  for (const field of ['immediate_corrective', 'injured_response']) form[field] = records(form[field]);
  return form;
}

/**
 * The exact complement of what `rowOf` takes from the form: a field added to `rowFields` leaves
 * the details at the same moment.
 */
const detailsOf = ({ form }: StoredIncident): Fields => filtered(form, (field) => !rowFields.includes(field));

/**
 * Looks among the caller's own reports only, so the id of any other report counts as unknown.
 */
const reportOf = (id: unknown, { data, caller }: Call): StoredIncident =>
  find(ours(data.incidentReports, caller), id);

/**
 * Names are looked up at each reading, not stored: incident type 3 gives 'Fire'. This relies on
 * the ids that `save` has checked.
 */
function rowOf({ form, ...report }: StoredIncident, { data }: Call): object {
  const { id, plant_ref_id, incident_report_id, reported_by_id, status } = report;
  return {
    id,
    status,
    incident_report_id,
    reported_by_id,
    org_ref_id: report.organization_ref_id,
    plant_ref_id,
    ...filtered(form, (field) => rowFields.includes(field)),
    date_time: readable(text(form['incident_date_time'])),
    inc_type_name: find(incidentTypes, form['incident_type']).inc_type_name,
    department_name: find(data.departments, form['department_ref_id']).department_name,
    org_name: find(data.organisations, report.organization_ref_id).org_name,
    plant_name: find(data.plants, plant_ref_id).name,
  };
}

const list: Handler = (query, call) => {
  const { data, caller } = call;
  // Puts the newest first. `reverse` turns an array in place, so `ours` has to hand out an array
  // of its own, or the stored order would flip with each request.
  const found = select(ours(data.incidentReports, caller).reverse(), query, {
    'incident_report.org_ref_id': (row) => row.organization_ref_id,
    'incident_report.plant_ref_id': (row) => row.plant_ref_id,
    'incident_report.id': (row) => row.id,
  });
  // Rows are built after the selection, so names are looked up only for the reports that are sent.
  return { ...found, data: found.data.map((report) => rowOf(report, call)), empId: caller.id };
};

const save: Handler = (record, call) => {
  const { data, caller } = call;
  // The default makes sure that `incident_date_time` passes through `instant` even when the
  // request leaves it out.
  const form = formOf({ incident_date_time: '', ...record });
  const plant_ref_id = find(ours(data.plants, caller), record['plant_ref_id']).id;
  const { inc_type_name } = find(incidentTypes, form['incident_type']);
  // Called for its check alone: the department must be one of this plant, which the list relies on
  // when it looks up the name.
  find(
    data.departments.filter((row) => row.plant_ref_id === plant_ref_id),
    form['department_ref_id'],
  );

  if (text(record['updateId'])) {
    const report = reportOf(record['updateId'], call);
    // Compared as text, because a form may hold 305 or '305'. The unit head is read from the
    // stored form; one named in this request counts only from the next change on.
    const editors = [report.reported_by_id, report.form['unit_head_id']].map(text);
    if (!editors.includes(text(caller.id))) {
      throw new Refusal('Only its reporter and the unit head may change this report.');
    }
    if (report.status === 7) throw new Refusal('This report has been closed.');
    // Fields missing from the request disappear with the old form. Status, pictures and outcome
    // stay, and the heads are not told again.
    Object.assign(report, { plant_ref_id, form });
    return { data: report.id };
  }

  // Sent again because its first answer got lost.
  const incident_report_id = text(record['incident_report_id']);
  // A repeat gets the id of the first report. Its fields are not compared or stored, and no second
  // notice goes out.
  const known = ours(data.incidentReports, caller).find(
    (report) => report.incident_report_id === incident_report_id,
  );
  if (known) return { data: known.id };

  const report: StoredIncident = {
    id: nextId(data.incidentReports),
    organization_ref_id: caller.organization_ref_id,
    plant_ref_id,
    incident_report_id,
    reported_by_id: caller.id,
    status: 1,
    form,
    images: [],
    outcome: {},
  };
  data.incidentReports.push(report);
  const heads = ['department_head_id', 'unit_head_id', 'shift_incharge_id', 'area_incharge_id'].map((field) =>
    text(form[field]),
  );
  // Going through the employees turns the form's ids into numbers and drops those that belong to
  // nobody here. Somebody who holds two of the posts still gets one notice.
  notify(
    data,
    ours(data.employees, caller).flatMap(({ id }) => (heads.includes(String(id)) ? id : [])),
    caller,
    `An incident was reported: ${inc_type_name}`,
    { ir_id: report.id },
  );
  return { data: report.id };
};

/** Each of these lists has its own names for an entry's identifier and text. */
const entriesOf =
  (kind: IncidentEntry['kind'], nameField = 'name', idField = 'id'): Handler =>
  (query, { data, caller }) => {
    const entries = ours(data.incidentEntries, caller).filter((row) => row.kind === kind);
    const { data: rows, pages } = select(entries, query, {
      'ir_section.org_ref_id': (row) => row.organization_ref_id,
      'ir_section.plant_ref_id': (row) => row.plant_ref_id,
    });
    // For causes, an entry goes out as `injury_type` and `injury_cause_name` in place of `id` and
    // `name`.
    return { data: rows.map(({ id, name }) => ({ [idField]: id, [nameField]: name })), pages };
  };

/**
 * Refuses an empty name, which would otherwise be offered as an entry to all who open the list.
 */
const typed = (record: Fields, field: string): string => {
  const name = text(record[field]);
  if (!name) throw new Refusal('Please enter a name.');
  return name;
};

const saveEntry =
  (kind: IncidentEntry['kind'], field: string): Handler =>
  (record, { data, caller }) => {
    const { organization_ref_id } = caller;
    // Only sections belong to a plant; the other kinds hold null and serve the whole organisation.
    const plant_ref_id =
      kind === 'section' ? find(ours(data.plants, caller), record['plant_ref_id']).id : null;
    const name = typed(record, field);
    // Answers with the id of the entry, whether new or already there: 'ASH HANDLING' gives the id
    // of 'Ash Handling' if the plant is the same.
    return { data: addOnce(data.incidentEntries, { kind, organization_ref_id, plant_ref_id, name }) };
  };

export const incidentReports: Handlers = {
  'incidentReport/list': list,
  'incidentReport/save': save,
  'incidentReport/response/details'(record, call) {
    const details = detailsOf(reportOf(record['ir_ref_id'], call));
    // This answer carries the corrective actions as JSON text, unlike 'incidentReport/details',
    // which gives the list itself.
    const immediate_corrective = JSON.stringify(details['immediate_corrective']);
    return { data: [{ ...details, immediate_corrective }] };
  },
  'incidentReport/details'(record, call) {
    const report = reportOf(record['id'], call);
    const { id, status, images, outcome } = report;
    // Replacing in the JSON text reaches files at any depth and leaves the stored outcome as it
    // is. The quote in the pattern limits it to strings that begin with the path.
    const files = JSON.stringify(outcome).replaceAll('"/uploads/', `"${call.fileUrl('')}`);
    return {
      data: [
        {
          ...detailsOf(report),
          id,
          status,
          images: images.map(call.fileUrl),
          ...(JSON.parse(files) as Fields),
        },
      ],
    };
  },
  'incidentReport/type/list': () => ({ data: incidentTypes }),
  'incidentReport/injury-nature/list': () => ({ data: injuryNatures }),
  'incidentReport/section/list': entriesOf('section', 'section'),
  'incidentReport/structure/list': entriesOf('structure'),
  'incidentReport/extinguished/list': entriesOf('extinguisher'),
  'incidentReport/causedBy/list': entriesOf('cause', 'injury_cause_name', 'injury_type'),
  'incidentReport/others/section/save': saveEntry('section', 'other_section'),
  'incidentReport/others/structure/save': saveEntry('structure', 'other_structure'),
  'incidentReport/others/extinguished/save': saveEntry('extinguisher', 'other_extinguished'),
  'incidentReport/others/causedBy/save': saveEntry('cause', 'other_caused_by'),
  'incidentReport/others-location/save'(record, { data, caller }) {
    // The organisation is taken from the plant found, so the two always agree.
    const { id: plant_ref_id, organization_ref_id } = find(ours(data.plants, caller), record['plant_ref_id']);
    const location_name = typed(record, 'other_location');
    return {
      data: addOnce(data.locations, {
        organization_ref_id,
        plant_ref_id,
        area_ref_id: null,
        location_name,
      }),
    };
  },
};

/**
 * New files are added behind those already there; `void` drops the count that `push` returns.
 */
export const incidentUploads: Uploads = {
  'users/incidentReport/image': (record, files, data) =>
    void find(data.incidentReports, record['ir_ref_id']).images.push(...files),
};
