import { dateText } from '../core/dates';
import { cleaned, joined } from '../core/texts';
import type { IncidentDetails, IncidentReport, InvestigatedPerson } from '../core/wire/rows/incidents';
import type { Labelled } from '../ui/lists/label-card';
import { isFire, isNearMiss, isSpillage, ordinal } from './incident';

/** Gives the name that belongs to an identifier; an empty one until its list has come. */
export type Names = Record<'employee' | 'shift' | 'section' | 'area' | 'location', (id: unknown) => string>;

interface Page {
  title?: string;
  rows: readonly Labelled[];
}

/** One of the cards that make up a report. */
export interface Card {
  title: string;
  when?: unknown;
  rows?: readonly Labelled[];
  /** Side by side, below the rows */
  pages?: readonly Page[];
  /** Below the pages; those with a title can be folded */
  parts?: readonly Page[];
}

const timeText = (instant?: string | null) => dateText(instant, 'yyyy-MM-dd hh:mm aa');

const numbered = (texts: readonly string[]): Labelled[] =>
  texts.map((value, i) => ({ label: `${i + 1}. `, value }));

export const summaryRows = (report: IncidentReport, names: Names): Labelled[] => [
  { label: 'Organization Name: ', value: report.org_name },
  ...siteRows(report, names),
  { label: 'Incident Type: ', value: report.inc_type_name },
  {
    label: 'Near Miss Category: ',
    value: report.near_miss_category,
    when: isNearMiss(report.inc_type_name),
  },
];

const siteRows = (report: IncidentReport, names: Names): Labelled[] => [
  { label: 'Site: ', value: report.plant_name },
  { label: 'Shift: ', value: names.shift(report.shift_ref_id) },
  { label: 'Incident Date Time: ', value: report.date_time },
];

export const descriptionRows = (report: IncidentReport, names: Names): Labelled[] => [
  ...placeRows(report, names),
  witness(report),
  {
    label: 'No. of Injured Person: ',
    value: report.injured_person,
    when: !isNearMiss(report.inc_type_name),
  },
  ...reporterRows(report, names),
  ...damageRows(report),
];

/** What heads the investigation. */
export const frameRows = (report: IncidentReport, names: Names): Labelled[] => [
  ...siteRows(report, names),
  ...placeRows(report, names),
  ...reporterRows(report, names),
  witness(report),
  ...damageRows(report),
];

const placeRows = (report: IncidentReport, names: Names): Labelled[] => [
  { label: 'Department Head: ', value: names.employee(report.department_head_id) },
  { label: 'Unit Head: ', value: names.employee(report.unit_head_id) },
  { label: 'Area Incharge: ', value: names.employee(report.area_incharge_id), empty: '-NA-' },
  { label: 'Shift Incharge: ', value: names.employee(report.shift_incharge_id), empty: '-NA-' },
  { label: 'Department: ', value: report.department_name },
  { label: 'Area: ', value: names.area(report.area_ref_id) },
  { label: 'Section: ', value: names.section(report.section_ref_id) },
  { label: 'Location: ', value: names.location(report.location_ref_id) },
];

const reporterRows = (report: IncidentReport, names: Names): Labelled[] => [
  { label: 'Reported By: ', value: report.reported_by_name },
  { label: 'Reported By Shift: ', value: names.shift(report.reported_by_shift) },
  { label: 'Reported By Date Time: ', value: timeText(report.reported_by_date_time) },
  { label: 'Reported To: ', value: report.reported_to_name },
  { label: 'Reported To Shift: ', value: names.shift(report.reported_to_shift) },
  { label: 'Reported To Date Time: ', value: timeText(report.reported_to_date_time) },
];

const witness = ({ eye_witness }: IncidentReport): Labelled => ({
  label: 'Eye Witness: ',
  value: eye_witness || '-NA-',
});

const damageRows = (report: IncidentReport): Labelled[] => [
  { label: 'Any Property Damage: ', value: report.property_damage },
  { label: 'Incident Description: ', value: report.description },
];

/** With `names` also what an investigation adds. */
export const personPages = (persons: readonly InvestigatedPerson[], names?: Names): Page[] =>
  persons.map((person, i) => ({
    title: `Details of ${persons.length > 1 ? `${ordinal(i + 1)} ` : ''}Injured Person`,
    rows: personRows(person, names),
  }));

function personRows(person: InvestigatedPerson, names?: Names): Labelled[] {
  const kind = person.person_involved?.toLowerCase();
  const duty = names && person.duty_reported_to_id;
  return [
    { label: 'Person Involved: ', value: cleaned(person.person_involved) },
    { label: 'Injured Person Name: ', value: cleaned(person.employee_name) },
    { label: 'Designation: ', value: cleaned(person.degination), when: kind === 'employee' },
    { label: 'Contractor: ', value: cleaned(person.contractor_name), when: kind === 'contractor' },
    { label: 'Others: ', value: cleaned(person.others), when: kind === 'others' },
    { label: 'Age: ', value: cleaned(person.age) },
    { label: 'Gender: ', value: cleaned(person.gender) },
    { label: 'Duty Reported: ', value: names?.employee(duty), when: duty },
    { label: 'Duty Date Time: ', value: cleaned(person.duty_date_time), when: duty },
    { label: 'Duty Shift: ', value: names?.shift(person.duty_reported_shift), when: duty },
    { label: 'Injury Caused By: ', value: joined(person.caused_by) },
    { label: 'Details of No. of years associated with VKS: ', value: cleaned(person.vks), when: names },
    { label: 'Did the person wear suitable PPE during the Incident: ', value: cleaned(person.wear_ppe) },
    { label: 'Body Parts Injured: ', value: joined(person.injured_body) },
    { label: 'Body Segments: ', value: joined(person.body_segments) },
    { label: 'Additional Body Areas: ', value: joined(person.additional_body_area) },
    { label: 'Nature and extent of injury/incident: ', value: joined(person.injury_type) },
    { label: 'Nature and extent of injury/incident Description: ', value: joined(person.injury_details) },
    { label: 'Treatment Received in Details: ', value: cleaned(person.treatment_details) },
    { ...files('Photograph of the Incident Location: ', person.image), when: names },
    { ...files('Eye Witness Statement: ', person.attachedFiles), when: names },
  ];
}

export const files = (label: string, addresses?: readonly string[] | null): Labelled => ({
  label,
  files: addresses ?? [],
  empty: 'Images not uploaded',
});

export function factRows(details: IncidentDetails, type?: string | null): Labelled[] {
  const fire = isFire(type);
  const spillage = isSpillage(type);
  return [
    { label: 'Details of Equipment: ', value: details.equipment_details },
    { label: 'Details of Building/Structure: ', value: details.building_details },
    { label: 'Fire Extinguished By: ', value: details.fire_extinguished_by, when: fire },
    { label: 'Fire Type: ', value: details.fire_type, when: fire },
    { label: 'Spillage Controlled By: ', value: details.spillage_controlled_by, when: spillage },
    { label: 'Gas Leakage Arrested By: ', value: details.gas_leakage_arrested_by, when: spillage },
    { label: 'Area Cordoned: ', value: details.area_cordoned, when: spillage },
    { label: 'External Agency: ', value: details.external_agency },
    { label: 'Work Permit Issued: ', value: details.permit_issue },
    { label: 'Work Permit Number: ', value: details.permit_no, when: details.permit_issue === 'Yes' },
    { label: 'Reason for the Incident: ', value: details.reason },
    { label: 'Immediate Corrective Measures taken to normalise the situation: ' },
    ...numbered((details.immediate_corrective ?? []).map((measure) => measure.immediate_corrective)),
  ];
}

export function teamRows(details: IncidentDetails, names: Names): Labelled[] {
  const members = details.teams ?? [];
  return [
    { label: 'Team Created By: ', value: names.employee(details.team_created_by) },
    { label: 'Team Lead By: ', value: names.employee(details.team_lead) },
    { label: 'Investigated By: ', value: names.employee(details.investigation_save_by) },
    { label: 'Date Time: ', value: timeText(details.team_formed_date) },
    { label: 'Assigned Teams: ', when: members.length },
    ...numbered(members.map(({ name }) => name)),
  ];
}
