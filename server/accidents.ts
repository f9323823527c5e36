/*
 * Keeps accident reports, from the first report through the choice of investigators to their
 * responses. Requests come in under several spellings; they are translated into one stored form,
 * and rowOf translates that into the row which lists and dashboard show. There are two ways in:
 * the steps savenew, updateResposible and updateIncident, each with its own rule on who may do
 * what, and save, which takes report and investigation together. Handlers change the objects in
 * call.data directly. The newest response stands last in its report, and several functions rely on
 * that.
 */
import type {
  AccidentInvestigation,
  AccidentReport,
  AccidentResponse,
} from '../src/app/core/wire/rows/accidents';
import {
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
import { instant, onClock, twelveHours } from './plant-time';
import { accidentCauses, accidentTypes, criticalities } from './seed/accident-lists';
import { select } from './where-data';

/**
 * What one person found out. Sending again replaces the investigation but keeps the earlier
 * images.
 */
interface StoredResponse {
  employee_ref_id: number;
  /**
   * Kept under the names of an investigator's response; the forms' names are translated to these
   * before storing.
   */
  investigation: Fields;
  /** The names of its stored files */
  images: string[];
}

export interface StoredAccident {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  /** The one that the app made */
  accident_id: string;
  /**
   * The employee who sent it first. In the separate steps only this person may change the details
   * or choose investigators.
   */
  created_by: number;
  /**
   * savenew takes it from the request, save from the server's clock.
   */
  reported_at: string;
  lattitude: unknown;
  longitude: unknown;
  /** What was reported, under the names of the list */
  details: Fields;
  /** Employees */
  responsible: number[];
  /**
   * Null until a date is given; an empty text also becomes null.
   */
  target_date: string | null;
  /** One for each person who answered, the newest last */
  responses: StoredResponse[];
}

/**
 * From the name in a request to the name under which we store it.
 */
type Names = Readonly<Record<string, string>>;

/** Details that a request calls otherwise than we do */
const detailNames: Names = { enviroment_damage: 'env_damage' };
/**
 * In the forms date_time tells when the accident happened; in savenew it tells when it was
 * reported.
 */
const formDetailNames: Names = {
  date_time: 'incident_date_time',
  immediate_action_taken: 'corrective_action',
};
/** What the forms tell of the investigation, and how an investigator's response calls it */
const formInvestigationNames: Names = {
  imc_cause: 'imc_cause',
  root_cause: 'root_cause',
  witness_statement: 'witness',
  legal_violations: 'legal_violents',
  long_term_recommendation: 'long_term',
  man_lost: 'man_day_lost',
  injures: 'no_injures',
  incident: 'inc_resp',
};

/** What a request says beside the details. All the rest belongs to them, new fields included. */
const otherFields = [
  'Id',
  'updateId',
  'incident_id',
  'org_ref_id',
  'plant_ref_id',
  'date_time',
  'lattitude',
  'longitude',
  'responsible_dept_id',
  'responsible_personel_id',
  'responsible_response',
  'target_date',
  ...Object.keys(formInvestigationNames),
];

/**
 * Renames first and filters afterwards, and the order matters: a form's date_time survives as
 * incident_date_time, whereas the date_time of savenew keeps its name and is dropped as one of the
 * other fields.
 */
const detailsOf = (record: Fields, names: Names): Fields =>
  Object.fromEntries(
    Object.entries(record)
      .map(([name, value]): [string, unknown] => [names[name] ?? name, value])
      .filter(([name]) => !otherFields.includes(name)),
  );

/** What a request says of these fields, under our names; what it leaves out isn't there. */
const told = (record: Fields, names: Names): Fields =>
  Object.fromEntries(
    Object.entries(names).flatMap(([name, own]) => (name in record ? [[own, record[name]]] : [])),
  );

/**
 * Searches only the reports of the caller's organisation.
 */
const reportOf = (id: unknown, { data, caller }: Call): StoredAccident =>
  find(ours(data.accidents, caller), id);

/** The report that is changed, or that is sent again because its first answer got lost. */
function knownReport(record: Fields, call: Call): StoredAccident | undefined {
  // A given updateId decides alone; there is no falling back to incident_id.
  if (text(record['updateId'])) return reportOf(record['updateId'], call);
  // The app makes this identifier before it sends, so a repeated request can be recognised
  // although the app never learned our id.
  return ours(call.data.accidents, call.caller).find(
    ({ accident_id }) => accident_id === text(record['incident_id']),
  );
}

/** The type's name; null where a form has left the type open. */
const typeOf = ({ details }: StoredAccident) =>
  accidentTypes.find((row) => String(row.id) === text(details['incident_type']))?.name ?? null;

/**
 * The plant and the details are only placeholders here. Both callers run change() afterwards,
 * which fills them in.
 */
function addReport(record: Fields, { data, caller, now }: Call): StoredAccident {
  const report: StoredAccident = {
    id: nextId(data.accidents),
    organization_ref_id: caller.organization_ref_id,
    plant_ref_id: 0,
    accident_id: text(record['incident_id']),
    created_by: caller.id,
    reported_at: now,
    lattitude: record['lattitude'],
    longitude: record['longitude'],
    details: {},
    responsible: [],
    target_date: null,
    responses: [],
  };
  data.accidents.push(report);
  return report;
}

/**
 * Merges into the details: a field that the request leaves out keeps its value, apart from the
 * time of the accident, which is set each time.
 */
function change(report: StoredAccident, record: Fields, names: Names, { data, caller }: Call): void {
  const details = detailsOf(record, names);
  details['incident_date_time'] = instant(details['incident_date_time']);
  // The plant is looked up before the details are merged, and must belong to the caller's
  // organisation.
  report.plant_ref_id = find(ours(data.plants, caller), record['plant_ref_id']).id;
  Object.assign(report.details, details);
}

function assign(report: StoredAccident, people: unknown[], target: unknown, { data, caller }: Call): void {
  // Takes the identifiers from the employees found, so '302' becomes 302. The comparisons with
  // includes() need numbers.
  const responsible = people.map((id) => find(ours(data.employees, caller), id).id);
  // Must run before the new list is stored, since it compares with the old one: going from 302 to
  // 302 and 303 tells only 303. Without a known type the message ends before the colon.
  notify(
    data,
    responsible.filter((id) => !report.responsible.includes(id)),
    caller,
    ['An accident is yours to investigate', typeOf(report)].filter(Boolean).join(': '),
    { accident_id: report.id },
  );
  // The new list replaces the old one, so whoever isn't named again is no longer responsible.
  Object.assign(report, { responsible, target_date: text(target) || null });
}

/** The newest response, or the first one, which is this person's. */
function newestResponse({ responses }: StoredAccident, employee_ref_id: number): StoredResponse {
  // The person counts only when nobody has answered yet. Otherwise the last response is given,
  // even if it is another's, and callers change that very object.
  if (!responses.length) responses.push({ employee_ref_id, investigation: {}, images: [] });
  return responses[responses.length - 1];
}

/**
 * Builds the row from three sources: the newest response, the report's details and what the server
 * knows itself. The later ones win, so a detail overrides a finding of the same name, and neither
 * can replace an identifier or the organisation.
 */
export function rowOf(report: StoredAccident, { data, fileUrl }: Call): AccidentReport {
  const { id, organization_ref_id, plant_ref_id, accident_id, created_by, details, target_date } = report;
  // These three are taken out because the row shows them translated, not as they were sent.
  const { criticality, description, description_type, ...facts } = details;
  const happened = text(details['incident_date_time']);
  // With 'others' the description is the reporter's own text and the row's description is null.
  // Otherwise it is the number of a known cause, and the row shows that cause's text.
  const free = description_type === 'others';
  const people = report.responsible.map((person) => find(data.employees, person));
  // Only the newest response gives the figures: after responses with 40 and then 2 lost man-days
  // the row says 2.
  const investigation: AccidentInvestigation = report.responses.at(-1)?.investigation ?? {};
  // Taken out because the row has other names for them; the remaining findings go through under
  // their own.
  const { witness, imc_cause, legal_violents, long_term, man_day_lost, no_injures, inc_resp, ...findings } =
    investigation;
  // Files, unlike findings, are gathered from all responses.
  const files = report.responses.flatMap(({ images }) => images);
  // [302, 303] becomes '302,303', and an empty list becomes null.
  const list = (members: unknown[]) => members.join(',') || null;
  return {
    ...findings,
    ...facts,
    // What follows no request can set.
    id,
    accident_id,
    created_by,
    organization_ref_id,
    org_name: find(data.organisations, organization_ref_id).org_name,
    plant_ref_id,
    plant_name: find(data.plants, plant_ref_id).name,
    area_name: data.areas.find((area) => String(area.id) === text(details['area_ref_id']))?.name ?? null,
    name: typeOf(report),
    critical: criticalities.find((row) => String(row.id) === text(criticality))?.critical ?? null,
    description_type: free ? 1 : 0,
    accident_description: text(description),
    description: free
      ? null
      : (accidentCauses.find((row) => String(row.id) === text(description))?.description ?? null),
    immediate_action_taken: text(details['corrective_action']),
    acc_date: twelveHours(report.reported_at),
    incident_date: twelveHours(happened),
    // Without a zone: the app sends back the clock that it read, wherever the phone is.
    incident_date_time: onClock(happened).replace(' ', 'T'),
    target_date,
    responsible_name: list(people.map((person) => person.emp_name)),
    responsible_dept_id: list(people.map((person) => person.department_ref_id)),
    responsible_personnel: list(report.responsible),
    witness_statement: witness,
    immediate_cause: imc_cause,
    legal_violations: legal_violents,
    long_term_recommendation: long_term,
    no_of_man_day_lost: man_day_lost,
    no_of_injured: no_injures,
    accident_response: JSON.stringify(inc_resp ?? []),
    accident_image: list(files.map(fileUrl)),
  };
}

const list: Handler = (query, call) => {
  const { data, caller } = call;
  // Reports are added at the end, so reversing puts the newest first. The keys below are the
  // column names that a query's clauses may use.
  const found = select(ours(data.accidents, caller).reverse(), query, {
    'accident_incident.organization_ref_id': (row) => row.organization_ref_id,
    'accident_incident.plant_ref_id': (row) => row.plant_ref_id,
    'accident_incident.id': (row) => row.id,
  });
  return { ...found, data: found.data.map((report) => rowOf(report, call)), empId: caller.id };
};

/** The stored names in a list of addresses. */
const storedNames = (addresses: unknown): string[] =>
  text(addresses)
    .split(',')
    .flatMap((address) => address.split('/').at(-1) || []);

export const accidents: Handlers = {
  'accident/list': list,
  'accident/savenew'(record, call) {
    const known = knownReport(record, call);
    const report = known ?? addReport(record, call);
    // Only for a new report: one that is sent again keeps its first time.
    if (!known) report.reported_at = instant(record['date_time']);
    // Those who investigate send an old copy of what the reporter may have changed since.
    if (report.created_by === call.caller.id) change(report, record, detailNames, call);
    // The identifier goes back even if nothing was changed, so that a repeated request ends like
    // the first.
    return { data: report.id };
  },
  'accident/updateResposible'(record, call) {
    const report = reportOf(record['Id'], call);
    const people = record['responsible_personel_id'];
    if (report.created_by !== call.caller.id) {
      throw new Refusal('Only its reporter may say who investigates this accident.');
    }
    // At least one person is needed here, whereas save may leave a report with nobody.
    if (!Array.isArray(people) || !people.length) throw new Refusal('Please select Responsible Personnel');
    assign(report, people, record['target_date'], call);
    return {};
  },
  'accident/updateIncident'(record, call) {
    const { id } = call.caller;
    const report = reportOf(record['Id'], call);
    if (!report.responsible.includes(id)) {
      throw new Refusal('Only the responsible personnel may investigate this accident.');
    }
    // An investigator who also reported the accident may correct its details on the way.
    if (report.created_by === id) change(report, record, detailNames, call);

    // Only the first record counts. Its image holds addresses, which are stored apart as file
    // names.
    const [{ image, ...investigation }] = records(record['responsible_response']);
    // Called for its check alone: the injured persons must be records, because rows and dashboard
    // read them as such.
    records(investigation['inc_resp']);
    const earlier = report.responses.find((response) => response.employee_ref_id === id);
    // Sent again, it names files that have arrived.
    const images = [...new Set([...(earlier?.images ?? []), ...storedNames(image)])];
    // Taking the earlier response out and adding the new one at the end keeps one for each person
    // and makes this the newest.
    report.responses = report.responses.filter((response) => response !== earlier);
    report.responses.push({ employee_ref_id: id, investigation, images });
    return {};
  },
  'accident/response/list'(record, call) {
    // Without a person the responses of everybody are given.
    const person = text(record['responsible_personnel_id']);
    const responses = reportOf(record['airId'], call).responses.filter(
      ({ employee_ref_id }) => !person || String(employee_ref_id) === person,
    );
    return {
      data: responses.map(({ employee_ref_id, investigation, images }): AccidentResponse => ({
        emp_name: find(call.data.employees, employee_ref_id).emp_name,
        accident_response: [{ ...investigation, image: images.map(call.fileUrl).join(',') }],
      })),
    };
  },
  /** For the forms that hold report and investigation in one, and that everybody may save. */
  'accident/save'(record, call) {
    // No check of the reporter here, unlike in savenew.
    const report = knownReport(record, call) ?? addReport(record, call);
    change(report, record, formDetailNames, call);
    // A form that doesn't mention the responsible persons leaves them and the target date alone.
    if ('responsible_personel_id' in record) {
      // '302,303' gives two entries. An empty text splits into one empty entry, which the filter
      // drops, so nobody is assigned.
      const people = text(record['responsible_personel_id']).split(',').filter(Number);
      assign(report, people, record['target_date'], call);
    }
    const { investigation } = newestResponse(report, call.caller.id);
    // As above, only the check is wanted.
    records(record['incident']);
    // Only what the form mentions is overwritten: a correction with man_lost alone leaves the
    // witness's statement as it was.
    Object.assign(investigation, told(record, formInvestigationNames));
    return { data: report.id };
  },
  'accident/inc_type/list': () => ({ data: accidentTypes }),
  'incident/type/list': () => ({ data: criticalities }),
  'accident/desc/list': () => ({ data: accidentCauses }),
};

export const accidentUploads: Uploads = {
  'users/accident-image'(record, files, data) {
    // Without a report's identifier they wait for the response that names them.
    if (!text(record['id'])) return;
    const report = find(data.accidents, record['id']);
    // Where nobody has answered yet, this starts a response in the reporter's name to hold the
    // files.
    newestResponse(report, report.created_by).images.push(...files);
  },
};
