import { dateText } from '../core/dates';
import { cleaned } from '../core/texts';
import type { AccidentInvestigation, AccidentReport, InjuredPersonEntry } from '../core/wire/rows/accidents';
import { addresses } from '../ui/files/file-tiles';
import type { Labelled } from '../ui/lists/label-card';

const line = (label: string, value: unknown): Labelled => ({ label: `${label} : `, value: cleaned(value) });
const day = (text: string | null | undefined) => dateText(cleaned(text), 'dd-MM-yyyy');

export const reportRows = (report: AccidentReport, injured: number | undefined): Labelled[] => [
  line('Organization Name', report.org_name),
  line('Plant Name', report.plant_name),
  line('Reported Date Time', report.acc_date),
  line('Incident Type', report.name),
  line('Criticality', report.critical),
  line('No. of Injured people', injured),
  line(
    'Incident Cause',
    Number(report.description_type) === 1 ? report.accident_description : report.description,
  ),
  line('Area/Location', report.area_name),
  line('Incident Description', report.cause),
  line('Immediate Corrective Action Taken', report.corrective_action),
  line('Incident Date Time', report.incident_date),
  line('Property Damage', report.property_damage),
  line('Environmental Damage', report.env_damage),
  line('Fatality', Number(report.fatality) === 1 ? 'Yes' : 'No'),
];

export const planRows = (report: AccidentReport): Labelled[] => [
  line('Responsible Personnel', report.responsible_name),
  line('Target Date', day(report.target_date)),
];

/** Nobody injured may also come as a text. */
export const injuredOf = ({ inc_resp }: AccidentInvestigation): InjuredPersonEntry[] =>
  Array.isArray(inc_resp) ? inc_resp : [];

export function personRows(person: InjuredPersonEntry): Labelled[] {
  const isEmployee = person.person_involved?.toLowerCase() === 'employee';
  return [
    line('Person Involved', person.person_involved),
    line('Employee Name', person.employee_name),
    line('Gender', person.gender),
    line('Contact Number', person.contact),
    line('Date of Birth', day(person.dob)),
    isEmployee ? line('Designation', person.degination) : line('Company Name', person.contractor_name),
    line('Injury Type', person.injury_type),
    line('Acute illness', person.acute_illness),
    line('Injury Details', person.injury_details),
    line('Details of First Aid provided', person.first_aid),
    line('Injured Part', person.injured_part?.map((part) => `${part},`).join(' ') ?? '-'),
  ];
}

/** The corrective action is the report's, whoever investigates. */
export const findingRows = (found: AccidentInvestigation, report: AccidentReport): Labelled[] => [
  line('Witness Statement', found.witness),
  line('Immediate Cause', found.imc_cause),
  line('Root Cause', found.root_cause),
  line('Legal Violations (If any)', found.legal_violents),
  line('Immediate Corrective Action Taken', report.corrective_action),
  line('Long term recommendation', found.long_term),
  line('No. of Man Days lost', found.man_day_lost),
];

export const fileRows = ({ image }: AccidentInvestigation): Labelled[] => [
  { label: '', files: addresses(image), empty: 'Images not uploaded' },
];
