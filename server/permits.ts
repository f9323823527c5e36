/*
 * Answers the requests around work permits: raising one, changing it as its initiator or as a
 * custodian, listing permits with the places and checklists they refer to, and attaching uploaded
 * files. A permit holds its current values and, beside them, the version its initiator raised and
 * the one a custodian edited. What a form sends passes through `formOf`, which picks and renames
 * fields, before it is merged into the permit and its versions. On the way out `rowOf` turns ids
 * into names, gives stored files a whole address and leaves the versions out. Uploads change the
 * permit and one version together.
 */
import { belongsToAnother, takenUp } from '../src/app/core/permit-owner';
import { storedJson } from '../src/app/core/stored';
import type { PermitRow } from '../src/app/core/wire/rows/eptw';
import { permitNumber, typeOf } from '../src/app/eptw/permit';
import { STEPS, type PermitStep } from '../src/app/eptw/steps';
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
  type Upload,
  type Uploads,
} from './call';
import { notify } from './notifications';
import { isCustodian, nameOf } from './people';
import { questionsOf, workTypes } from './seed/permit-questions';
import { select, type Columns } from './where-data';

/** People work on a campus of the plant, at one of its locations, perhaps in a confined space there. */
interface Place {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
}

export interface Campus extends Place {
  campus_name: string;
}

export interface CampusLocation extends Place {
  campus_id: number;
  location_name: string;
  latitude?: string | null;
  longitude?: string | null;
}

export interface ConfinedSpace extends Place {
  location_id: number;
  cse_name: string;
  /** Numbers joined by commas */
  cse_no?: string;
}

/** The row of a permit, but with its files as "/uploads/name", and without what follows from identifiers. */
export interface Permit extends PermitRow {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  initiator_id: number;
  /** What the initiator's form said, and what a custodian made of it */
  raised: PermitRow;
  /**
   * Null until `editByCustodian` first runs; an upload meant for this version is refused before
   * that.
   */
  edited: PermitRow | null;
  /** What its stages said beside that, a row for each question */
  lockOut: Fields[];
  talk: Fields[];
  comments: Fields[];
  rescue_docs?: string | null;
}

/**
 * The key is the column as a query names it, with the table in front; the function reads the value
 * from our row, where the organisation goes by a longer name.
 */
const placeColumns = (table: string): Columns<Place> => ({
  [`${table}.org_ref_id`]: (row) => row.organization_ref_id,
  [`${table}.plant_ref_id`]: (row) => row.plant_ref_id,
});

const steps: PermitStep[] = Object.values(STEPS);

/** What the stages fill is null until then: screens take an empty text for an answer. */
const untouched = Object.fromEntries(
  [
    'status',
    'custodian_update_initiator',
    'custodian_id',
    'issuer_id',
    'gas_tester_id',
    'isolator_id',
    'trainer_id',
    'trainer_doc',
    'checklist_id',
    'toolkitChecklist_ref_id',
    'individual_protection',
    'hira_no',
    'is_rescue_required',
    'is_isolator_required',
    'is_loto_required',
    'cancelled_by_name',
    ...steps.flatMap(({ date, text, signer, position, signature }) =>
      [date, text, signer, position, signature].flatMap((field) => field ?? []),
    ),
  ].map((field) => [field, null]),
) as PermitRow;

/** What a form tells, some of it under a name of its own. */
const formFields = [
  'permit_type',
  'issue_date',
  'field_initiator_name',
  'initiator_general_comment',
  'initiator_general_signer_name',
  'latitude',
  'longitude',
  'jsa_no',
  'emergency_no',
  'location',
  'agency_name',
  'date_time',
  'date_time_2',
  'description',
  'equipment_details',
  'expected_work_period',
  'campus_id',
  'location_id',
  'cse_location_name',
  'cse_id',
  'others_cse_name',
  'cse_no',
  'medical_files',
  'id_proof_files',
  'certificate_files',
  'permit_docs',
];
/**
 * On the left the name a form may send, on the right the field that keeps it. The renaming comes
 * before the look into `formFields`, so the left names need no entry there.
 */
const renamed: Record<string, string> = {
  company: 'agency_name',
  medical_records: 'medical_files',
  id_proof: 'id_proof_files',
  certificate: 'certificate_files',
};

/**
 * A field the form doesn't send stays out of the result, while an empty text becomes null and so
 * clears what was stored. Names outside `formFields` are dropped, so `status` or `initiator_id`
 * can't be set through a form.
 */
function formOf(record: Fields): PermitRow {
  const form: Fields = {};
  for (const [name, value] of Object.entries(record)) {
    const field = renamed[name] ?? name;
    if (formFields.includes(field)) form[field] = value === '' ? null : value;
  }
  // Screens got these files with a host from `withHost` and may send them back that way, so the
  // host is taken off before storing.
  for (const field of fileFields) {
    if (form[field]) form[field] = withoutHost(form[field]);
  }
  // The pattern takes a backslash together with the character after it. A typed backslash is two
  // in JSON and is used up as a pair, so `C:\new` keeps its n, while a true line break becomes a
  // raw one. Other escapes, such as those of quotes, stay. A plain `JSON.parse` refuses raw line
  // breaks inside a text, so readers must allow for them.
  if (record['response']) {
    // Line breaks stay in the text as they were typed, as the real server leaves them.
    form['permit_response'] = JSON.stringify(record['response']).replace(/\\(.)/g, (escape, letter) =>
      letter === 'n' ? '\n' : escape,
    );
  }
  return form;
}

/**
 * These hold one path, several joined by commas, or JSON text with paths in it. `rowOf` adds the
 * host to the fields named here, so a new file field that is left out would reach screens as a
 * bare path.
 */
const fileFields: string[] = [
  'medical_files',
  'id_proof_files',
  'certificate_files',
  'permit_docs',
  'initiator_general_sign',
  'rescue_docs',
  'rescue_prepared_signature',
  'rescue_review_signature',
  ...steps.flatMap(({ signature }) => signature ?? []),
];

/** Stored files are "/uploads/name". They go out, and come back, under a whole address. */
export const withHost = (files: unknown, { fileUrl }: Call): string | null =>
  text(files).replaceAll('/uploads/', fileUrl('')) || null;
/**
 * The host ends at a slash, comma or quote, so in a joined list or in JSON text each address is
 * cut on its own. An address whose path doesn't start with `/uploads/` stays whole.
 */
export const withoutHost = (files: unknown): string =>
  text(files).replace(/https?:\/\/[^/,"]+(?=\/uploads\/)/g, '');

/**
 * Looks only among the permits that `ours` leaves the caller, not in the whole store.
 */
export const permitOf = (id: unknown, { data, caller }: Call): Permit => find(ours(data.permits, caller), id);

/** A permit as screens read it, or one of its versions. */
function rowOf(permit: Permit, call: Call, version?: PermitRow): PermitRow {
  const { data } = call;
  // The version lies on top: its fields win, and those it lacks come from the permit as it stands
  // now.
  const row = { ...permit, ...version } as Fields & PermitRow;
  // Stored ids are numbers, but an id from a form may be text, so both sides are compared as text.
  const campus = data.campuses.find(({ id }) => String(id) === text(row.campus_id));
  const location = data.campusLocations.find(({ id }) => String(id) === text(row.location_id));
  const space = data.confinedSpaces.find(({ id }) => String(id) === text(row.cse_id));
  // What is derived comes after the row and overrides it. Organisation and plant follow the permit
  // itself, whatever the version holds. The last spread sets the inner fields to undefined, which
  // JSON leaves out.
  return {
    ...row,
    ...Object.fromEntries(fileFields.map((field) => [field, withHost(row[field], call)])),
    ...Object.fromEntries(
      steps.flatMap(({ who, whoId }) => (whoId ? [[who, nameOf(data, row[whoId])]] : [])),
    ),
    org_ref_id: permit.organization_ref_id,
    org_name: find(data.organisations, permit.organization_ref_id).org_name,
    plantName: find(data.plants, permit.plant_ref_id).name,
    campus_name: campus?.campus_name ?? null,
    location_name: location?.location_name ?? null,
    cse_name: space?.cse_name ?? null,
    checklist_name: workTypes.find(({ id }) => id === row.checklist_id)?.checklist_name ?? null,
    ...{ raised: undefined, edited: undefined, lockOut: undefined, talk: undefined, comments: undefined },
  } as PermitRow;
}

/**
 * Sends one page of permits in up to three shapes: as they stand, as they were raised and, for a
 * single permit, as a custodian edited it.
 */
const list: Handler = (query, call) => {
  const { data, caller } = call;
  const wanted = text(query['searchText']).toLowerCase();
  const rows = ours(data.permits, caller).filter((permit) => {
    if (!wanted) return true;
    // The finished row is searched because it has the names of people where the permit has only
    // their ids.
    const row = rowOf(permit, call);
    const { count } = storedJson<{ count?: number }>(row.permit_response) ?? {};
    return [
      row.permit_no,
      permitNumber(row, count),
      row.agency_name,
      row.description,
      row.field_initiator_name,
      ...steps.map(({ who }) => row[who]),
    ].some((value) => text(value).toLowerCase().includes(wanted));
  });
  // `filter` made a new array, so reversing it in place leaves `data.permits` in order. New
  // permits are pushed at the end and thus come first here.
  const found = select(rows.reverse(), query, {
    ...placeColumns('eptw_permit'),
    'eptw_permit.id': (row) => row.id,
  });
  // On an empty page `only` is undefined and `newData` stays empty, as it does with two or more
  // permits.
  const [only, ...others] = found.data;
  return {
    data: found.data.map((permit) => rowOf(permit, call)),
    oldData: found.data.map((permit) => rowOf(permit, call, permit.raised)),
    newData: only?.edited && !others.length ? [rowOf(only, call, only.edited)] : [],
    pages: found.pages,
    empId: caller.id,
  };
};

/**
 * Raises a permit, or changes an existing one if `updateId` is given. Either way the answer is the
 * permit's id.
 */
const save: Handler = (record, call) => {
  const { data, caller } = call;
  const form = formOf(record);
  form.date_time_2 ??= form.date_time;
  if (text(record['updateId'])) return edit(permitOf(record['updateId'], call), form, caller.id);

  // Sent again because its first answer got lost.
  const permit_no = text(record['permit_no']);
  // The sender chooses the number, so a number already among the caller's permits counts as the
  // same form. Its id is answered, without a second permit or a second notice.
  const known = ours(data.permits, caller).find((permit) => permit.permit_no === permit_no);
  if (known) return { data: known.id };

  // The order matters: nulls first, the form over them, then the fields a form must not decide.
  // The plant is that of the chosen campus. `raised` keeps the form object while the permit gets a
  // copy of its fields, so a later change to the permit alone leaves `raised` as it was.
  const permit: Permit = {
    ...untouched,
    ...form,
    id: nextId(data.permits),
    permit_no,
    organization_ref_id: caller.organization_ref_id,
    plant_ref_id: find(ours(data.campuses, caller), record['campus_id']).plant_ref_id,
    initiator_id: caller.id,
    raised: form,
    edited: null,
    lockOut: [],
    talk: [],
    comments: [],
  };
  data.permits.push(permit);
  const custodians = data.employees.filter(
    (person) => isCustodian(person) && person.plant_ref_id === permit.plant_ref_id,
  );
  notify(
    data,
    custodians.map(({ id }) => id),
    caller,
    `${typeOf(permit).name} was raised`,
    { eptw_id: permit.id },
  );
  return { data: permit.id };
};

/**
 * Both checks come before the first change, so a refused form leaves no trace. The permit and
 * `raised` take the same fields, since this is still the initiator's own version.
 */
function edit(permit: Permit, form: PermitRow, by: number): object {
  if (permit.initiator_id !== by) throw new Refusal('Only its initiator may change this permit.');
  if (permit.status !== null) throw new Refusal('This permit has moved on meanwhile. Please load it again.');
  Object.assign(permit, form);
  Object.assign(permit.raised, form);
  return { data: permit.id };
}

/** Custodians take nothing from one another. */
export function mustBeCustodianOf(permit: Permit, { caller }: Call): void {
  if (!isCustodian(caller)) throw new Refusal('Only a custodian may change this permit.');
  if (belongsToAnother(permit, caller.id)) throw new Refusal(takenUp);
}

/**
 * Both custodian handlers fetch their permit here, so a refusal comes before anything is changed.
 */
function permitForCustodian(record: Fields, call: Call): Permit {
  const permit = permitOf(record['updateId'], call);
  mustBeCustodianOf(permit, call);
  return permit;
}

/**
 * Changes the permit alone; unlike `editByCustodian` it records nothing in a version.
 */
const updateByCustodian: Handler = (record, call) => {
  const permit = Object.assign(permitForCustodian(record, call), formOf(record));
  return { data: permit.id };
};

const editByCustodian: Handler = (record, call) => {
  const permit = permitForCustodian(record, call);
  const form = formOf(record);
  Object.assign(permit, form);
  // The first edit builds on a copy of what was raised, later ones on the edit before. `raised`
  // isn't touched, so the list can show both side by side.
  permit.edited = { ...(permit.edited ?? permit.raised), ...form };
  if (permit.status === null) permit.custodian_update_initiator = call.caller.id;
  return { data: permit.id };
};

/**
 * The lists pass `ours` before `select`, so a query works on the caller's rows only. The column
 * keys have to match the names that queries use.
 */
export const permits: Handlers = {
  'eptw/list': list,
  'eptw/save': save,
  'eptw/custodian/update': updateByCustodian,
  'eptw/custodian/edit': editByCustodian,
  'eptw/eptw_type': (_record, { caller }) => ({ data: [{ eptw_type: caller.eptw_type }] }),
  'eptw/campus/list': (query, { data, caller }) => ({
    ...select(ours(data.campuses, caller), query, placeColumns('eptw_campus')),
    eptw_total: ours(data.permits, caller).length,
  }),
  'eptw/location/list': (query, { data, caller }) =>
    select(ours(data.campusLocations, caller), query, {
      ...placeColumns('eptw_location'),
      'eptw_location.campus_id': (row) => row.campus_id,
    }),
  'eptw/cse/list': (query, { data, caller }) =>
    select(ours(data.confinedSpaces, caller), query, {
      ...placeColumns('eptw_cse'),
      'eptw_cse.location_id': (row) => row.location_id,
      'eptw_cse.id': (row) => row.id,
    }),
  'eptw/checklist/list': (query, { caller }) =>
    select(ours(workTypes, caller), query, {
      'eptw_checklist.organization_ref_id': (row) => row.organization_ref_id,
      'eptw_checklist.is_toolkit': (row) => row.is_toolkit,
    }),
  'eptw/question/listbyid': (record, { fileUrl }) => ({
    data: questionsOf(Number(record['checklistId']), Number(record['question_for']), fileUrl),
  }),
};

/** Changes the permit and the version of whoever sends the file. */
const store =
  (change: (version: PermitRow, files: string[], record: Fields) => void): Upload =>
  (record, names, data) => {
    const permit = find(data.permits, record['eptwId']);
    // Anything but the text "true" means the initiator's version.
    const version = text(record['is_custodian_update']) === 'true' ? permit.edited : permit.raised;
    if (!version) throw new Refusal('No custodian has edited this permit.', 400);
    const files = names.map((name) => `/uploads/${name}`);
    // The change runs on each by itself, because the permit and the version may hold different
    // files by now, and copying one list to the other would lose some.
    for (const one of [permit, version]) change(one, files, record);
  };

const addTo = (field: 'medical_files' | 'id_proof_files' | 'certificate_files') =>
  store((version, files) => {
    // A null list flattens to nothing, so no comma leads: null and one new file give
    // "/uploads/a.pdf", and a second file then gives "/uploads/a.pdf,/uploads/b.pdf".
    version[field] = [version[field] ?? [], files].flat().join(',');
  });

/** Papers of these types of permit stand in numbered sections. */
const addNumbered = store((version, files, record) => {
  const sections = storedJson<{ sl_no: string; doc: string[] }[]>(version.permit_docs) ?? [];
  const sl_no = text(record['sl_no']);
  // Stored numbers may be numbers or text, hence `String`. Two uploads with `sl_no` "2" and one
  // file each end up as one section with two papers.
  const section = sections.find((one) => String(one.sl_no) === sl_no);
  if (section) section.doc.push(...files);
  else sections.push({ sl_no, doc: files });
  version.permit_docs = JSON.stringify(sections);
});

/**
 * All paths with `addNumbered` write to the one field `permit_docs`, so papers sent to two of them
 * under the same `sl_no` share a section. The signature is replaced by a new one, not added to.
 */
export const permitUploads: Uploads = {
  'users/eptw/medical/file': addTo('medical_files'),
  'users/eptw/idProof/file': addTo('id_proof_files'),
  'users/eptw/certificate/file': addTo('certificate_files'),
  'users/eptw/upload/compensation_docs': addNumbered,
  'users/eptw/upload/bp_docs': addNumbered,
  'users/eptw/upload/govtId_docs': addNumbered,
  'users/eptw/upload/assignment_docs': addNumbered,
  'users/eptw/upload/power_tools_docs': addNumbered,
  'users/eptw/upload/insulated_docs': addNumbered,
  'users/eptw/upload/rotating_docs': addNumbered,
  'users/eptw/upload/ppe_docs': addNumbered,
  'users/eptw/upload/competency_docs': addNumbered,
  'users/eptw/upload/safety_harness_docs': addNumbered,
  'users/initiator/general/signature': store((version, [file]) => {
    // An upload without a file keeps the former signature.
    if (file) version.initiator_general_sign = file;
  }),
};
