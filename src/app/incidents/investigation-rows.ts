import type { Id } from '../core/identifiers';
import { isOn } from '../core/stored';
import { cleaned } from '../core/texts';
import type { SignatureRow } from '../core/wire/rows/accidents';
import type { CorrectiveAction, IncidentDetails, Investigation } from '../core/wire/rows/incidents';
import type { Labelled } from '../ui/lists/label-card';
import { type Card, type Names, files, personPages } from './report-rows';

/** A label, and the field of the investigation that it names or what is worked out of it. */
type Finding = [label: string, value?: keyof Investigation | ((investigation: Investigation) => unknown)];

const level = (code?: Id | null) => ['Low', 'Medium', 'High'][Number(code) - 1] ?? '-NA-';

const riskRows = (label: string, severity: 'near_miss_severity' | 'accident_severity'): Finding[] => [
  [label, (found) => level(found[severity])],
  ['Probability: ', ({ probability }) => level(probability)],
  // 0 while either is unknown.
  ['Risk Level: ', (found) => Number(found[severity]) * Number(found.probability) || 0],
];

/** The first entry of a type says whether it counts. */
const immediate =
  (type: number) =>
  ({ immediate_causes }: Investigation) => {
    const cause = immediate_causes?.find((one) => Number(one.type) === type);
    return isOn(cause?.is_selected) ? String(cause?.immediate_cause) : '-NA-';
  };

const factors = ({ root_cause_factor }: Investigation) => root_cause_factor?.join(', ');
const rootCauses = ({ root_cause }: Investigation) => root_cause?.join(', ');

const causes: Finding[] = [
  ['Immediate Cause: '],
  ['Substandard Act: ', immediate(1)],
  ['Substandard Condition: ', immediate(2)],
  ['Personal Factor: ', immediate(3)],
  ['Job Factor: ', immediate(4)],
  ['Uderlying Cause: ', 'underlying_cause'],
  ['Root Cause Factor: ', factors],
  ['Root Cause: ', rootCauses],
  ['Root Cause Description: ', 'root_cause_description'],
];

const experience: Finding[] = [
  ['Deployment Date: ', 'deployment_date'],
  ['Total Experience in Veska: ', 'total_experience'],
];

const damage: Finding[] = [
  ['Any Property/Equipment Damage?: ', 'property_damage'],
  ['Share Details With Loss in Lakhs: ', 'property_loss'],
];

const normalcy: Finding[] = [
  ['Head count done after the incident and no gap in numbers: ', 'head_count'],
  ['Site is suitable for normal operation or not: ', 'is_site_suitable'],
];

const structure =
  'Any challenges related to structural stability of building, storage tanks, chimney after the fire';

/** What each form of investigation finds, by `form_type`. */
const forms: Record<number, { name: string; findings: Finding[] }> = {
  1: {
    name: 'Near Miss High Potential Incident',
    findings: [
      ['Details of Equipment/Machine: ', 'equipment_details'],
      ['What the person was: ', 'what_person_was'],
      ['What the person doing: ', 'person_doing'],
      ['The Exact Location: ', 'exact_location'],
      ['Type of Near Miss: ', 'type_of_near_miss'],
      ['Probable Cause Factor: ', factors],
      ['Probable Cause: ', rootCauses],
      ['Root Cause Description: ', 'root_cause_description'],
      ...riskRows('Near Miss Severity: ', 'near_miss_severity'),
      ['Immediate Actions Taken: ', 'immediate_action'],
      ...experience,
    ],
  },
  2: {
    name: 'Accident',
    findings: [
      ['Accident Type: ', 'accident_type'],
      ['Reasons for the Accident: ', 'incident_reason'],
      ...causes,
      ...riskRows('Accident Severity: ', 'accident_severity'),
      ...experience,
    ],
  },
  3: {
    name: 'Fire Incident',
    findings: [
      ['Fire Type: ', 'fire_type'],
      ['Any explosion due to the fire?: ', 'explosion'],
      ...damage,
      ['How Fire extinguished by: ', 'how_fire_extinguished'],
      ['Share the Details: ', 'fire_extinguished_details'],
      ['Any Support taken from nearby industries: ', 'support_taken_industry'],
      ['Any Support taken from Fire Department / Fire tender: ', 'support_taken_fire'],
      ['Any challenges faced?: ', 'challenges_faced'],
      [`${structure}: `, 'challenges'],
      ...normalcy,
      [
        'Is this incident reported as per the State Factories Rules / other rules - under dangerous occurance? If Yes confirm reporting status.: ',
        'incident_reported_as_per',
      ],
      ['Reason: ', 'incident_reason'],
      ...causes,
      ...experience,
    ],
  },
  4: {
    name: 'Spillage/Gas Leakage Incident',
    findings: [
      ...damage,
      ['How was the Spillage / Gas leakage controlled? Share The Details: ', 'leakage_controlled_details'],
      ['Any Support taken from nearby industries: ', 'support_taken_industry'],
      ['Any Support taken from local authority: ', 'support_taken_fire'],
      ['Any challenges faced?: ', 'challenges_faced'],
      [`${structure}?: `, 'challenges'],
      ...normalcy,
      ['HAZOP / Examination of tank & pipe thickness certificate available: ', 'incident_reported_as_per'],
      ['Reason: ', 'incident_reason'],
      ...causes,
      ...experience,
    ],
  },
};

export const investigationTitle = (formType?: Id | null) =>
  `${forms[Number(formType)]?.name ?? ''} Investigation Report`;

const findingRows = (investigation: Investigation, formType?: Id | null): Labelled[] =>
  (forms[Number(formType)]?.findings ?? []).map(([label, value], i) => ({
    label,
    apart: !i,
    value: typeof value === 'function' ? value(investigation) : value && investigation[value],
  }));

type Document = NonNullable<Investigation['documents']>[number];

function documentRows({ isdocumentUpload, document, reason }: Document): Labelled[] {
  const none = isdocumentUpload === 'No';
  return [
    { label: 'Documents: ', value: '-NA-', when: none },
    { ...files('', document), when: document?.length },
    { label: 'Reason: ', value: reason, when: none },
  ];
}

/** The investigation below the `frame` that every report has; that stands alone until there is one. */
export function investigation(
  { team_lead_resp: found, form_type, updatedInjured, lead_images }: IncidentDetails,
  frame: readonly Labelled[],
  names: Names,
): Omit<Card, 'title'> {
  if (!found) return { rows: frame };
  const persons = updatedInjured ?? [];
  const documents = (found.documents ?? []).map((document) => ({
    title: `Documents For ${document.type}`,
    rows: documentRows(document),
  }));
  return {
    rows: [
      ...frame,
      ...findingRows(found, form_type),
      { label: 'Details of Injured Person', bold: true, when: persons.length },
    ],
    pages: personPages(persons, names),
    parts: [...(Number(form_type) === 2 ? [] : [{ rows: [files('Images: ', lead_images)] }]), ...documents],
  };
}

/** What is neither in progress nor closed counts as open. */
const actionLooks: Record<number, { value: string; colour: string }> = {
  2: { value: 'In-Progress', colour: '#ffa000' },
  3: { value: 'Close', colour: '#c0ca33' },
};

export const actionRows = (action: CorrectiveAction, open: () => unknown): Labelled[] => [
  { label: 'Description: ', value: cleaned(action.responsibility) },
  { label: 'Hierarchy: ', value: cleaned(action.hirerachy) },
  { label: 'Department: ', value: cleaned(action.department_name) },
  { label: 'Responsible Person: ', value: cleaned(action.name) },
  { label: 'Target Date: ', value: cleaned(action.targetDate) },
  { label: 'Status: ', ...(actionLooks[Number(action.status)] ?? { value: 'Open', colour: '#dc828f' }) },
  { label: 'Action: ', action: open, locked: Number(action.status) === 1 },
];

export const signatureRows = (signatures: readonly SignatureRow[], names: Names): Labelled[] =>
  signatures.flatMap(({ signature, name, emp_id, head }, i) => [
    {
      label: `${i + 1}. Signature of ${signature ? name : names.employee(emp_id)} (${head}) `,
      bold: true,
    },
    signature
      ? { label: '', picture: signature }
      : { label: '', value: 'Awaiting Authorization', colour: 'red' },
  ]);
