import { dateText } from '../../core/dates';
import { isOn } from '../../core/stored';
import type { Labelled } from '../../ui/lists/label-card';
import { documentsOf, sectionsOf } from '../documents';
import { PERMIT_TYPES, type Permit, type PermitKind, typeOf } from '../permit';
import type { Version, Versions } from './versions';

/** What a version of a permit says. Which lines it has is for the permit's own type to tell, not for the version's. */
export function detailsRows(permit: Permit, version: Version, { number, initiators }: Versions): Labelled[] {
  const { record, period } = version;
  const { kind, hasRescuePlan, place } = typeOf(permit);
  return [
    { label: 'Permit Type : ', value: typeOf(record).name },
    { label: 'Permit No: ', value: number, when: number },
    {
      label: 'Issue Date : ',
      value: dateText(record.date_issue || record.issue_date, 'dd-MM-yyyy hh:mm aa'),
    },
    { label: 'JSA No : ', value: record.jsa_no },
    { label: 'Emergency Contact No. / Vendor Contact No. : ', value: record.emergency_no },
    { label: 'Initiated By : ', value: record.field_initiator_name },
    { label: 'Agency/Company Name: ', value: record.agency_name, apart: true },
    { label: 'Date-Time : ', value: record.date_time },
    { label: 'Location : ', value: record.location },
    { label: 'Campus : ', value: record.campus_name },
    { label: `${place} : `, value: locationText(record) },
    { label: 'Equipment Details : ', value: record.equipment_details, apart: true },
    { label: 'Description : ', value: record.description },
    ...(hasRescuePlan ? workerRows(version) : []),
    { label: 'Expected period of work', bold: true, apart: true },
    { label: 'From : ', value: period ? [period.from_date, period.from_time].join(' ') : noTime },
    { label: 'To : ', value: period ? [period.to_date, period.to_time].join(' ') : noTime },
    ...documentRows(permit, record, version === initiators),
    ...kindRows(kind, version),
  ];
}

const noTime = 'DD/MM/YYYY - HH:MM';

/** The listed location, or the one that was typed. */
export const locationText = ({ location_id, location_name, cse_location_name }: Permit) =>
  location_id === 'others' ? cse_location_name : location_name;

const workerRows = ({ workers }: Version): Labelled[] => [
  { label: 'Workers Details', bold: true, apart: true },
  ...(workers ?? []).flatMap(({ workers_name, workers_phone_number }, i) => [
    { label: `${i + 1}. Name: `, value: workers_name },
    { label: 'Number: ', value: workers_phone_number },
  ]),
  { label: 'Worker details not added yet.', when: workers?.length === 0 },
];

/** Where the initiator has left general papers too, they show whatever the type asks for. */
function documentRows(permit: Permit, record: Permit, isInitiators: boolean): Labelled[] {
  const general = sectionsOf(PERMIT_TYPES[0]);
  const isGeneral = isInitiators && general.some((section) => documentsOf(record, section).length);
  const sections = new Set([...(isGeneral ? general : []), ...sectionsOf(typeOf(permit))]);
  return [...sections].map((section, i) => ({
    label: `${section.storedLabel} :`,
    files: documentsOf(record, section),
    empty: 'Images Not Uploaded',
    apart: !i,
  }));
}

/** What is asked about one type of permit only. */
function kindRows(kind: PermitKind, { response, staff }: Version): Labelled[] {
  const heading = (label: string) => ({ label, bold: true, apart: true });
  const text = (label: string, field: string) => ({ label, value: response?.[field] });
  const tick = (label: string, field: string, yes: unknown = 'Yes') => ({
    label,
    value: response && (isOn(response[field]) ? yes : 'No'),
  });
  const others = (label: string, field: string) => tick(label, field, response?.[`${field}_desc`] ?? '');
  switch (kind) {
    case 'hot work':
      return [
        heading('Source of Ignition'),
        tick('Arc Welding: ', 'arc_welding'),
        tick('Gas Cutting: ', 'gas_cutting'),
        tick('Gas Welding: ', 'gas_welding'),
        tick('Brazing: ', 'brazing'),
        tick('Work Equipment - Maxyflame kit: ', 'flame_kit'),
        others('Others: ', 'others_source'),
        heading('Work Equipment'),
        tick('Welding Rectifier: ', 'welding_rectifire'),
        tick('Da Cylinder : ', 'da_cylinder'),
        tick('Cutting/Grinding Tools: ', 'cutting_tols'),
        others('Others: ', 'others_equipment'),
      ];
    case 'electrical':
      return [text('Description of the Work : ', 'description'), text('Work Equipment : ', 'work_eqp')];
    case 'at height':
      return [
        heading('Access platform used'),
        tick('Scaffolding : ', 'scaffolding'),
        tick('Craddle : ', 'craddle'),
        tick('Aerial Work Platform : ', 'aerial_work'),
        tick('Mechanical Elevated Platform : ', 'mechanical_elevated'),
        others('Others : ', 'others'),
        text('Brief Description : ', 'description'),
        heading('Blood Pressure of team checked'),
        ...(staff ?? []).map(({ emp_name, emp_bp }) => ({
          label: `${emp_name} - `,
          value: `${emp_bp} mmHg`,
        })),
        { label: 'Staff BP details not added yet.', when: staff?.length === 0 },
      ];
  }
  return [];
}
