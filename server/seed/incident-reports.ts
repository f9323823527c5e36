/*
 * Seeds organisation 3 with incident reports in different states, from just reported to
 * investigated and signed. Constants for team, causes, damage, actions and signatures are combined
 * into the outcomes of the samples. Each sample is turned into a form and passed to the app's own
 * save handler, after which its status and outcome are laid over the stored report. The heads of
 * the second plant and the list entries go into the data first, since the forms refer to them. A
 * sample's position decides its date, its number and many of its varying details, so moving one
 * changes more than the order.
 */
import type { IncidentDetails, Investigation } from '../../src/app/core/wire/rows/incidents';
import { find, nextId, type Call, type Fields } from '../call';
import { incidentReports, type IncidentEntry } from '../incident-reports';
import { onClock } from '../plant-time';
import type { Data } from '../store';
import { incidentEntries, incidentTypes } from './incident-lists';
import { daysFromNow } from './observations';
import { personId, type Who } from './organisations';

const organisation = 3;
/**
 * Numbers in organisation 3 run from 301 for user to 309 for orgadmin.
 */
const person = (who: Who) => personId(organisation, who);

/** The heads of the second plant, who don't sign in. No shift in-charge is among them. */
const secondPlantHeads = [
  { id: 351, emp_name: 'Leela Kurup', department_name: 'Operations', area_employee_role: 1, head_type: 3 },
  {
    id: 352,
    emp_name: 'Girish Apte',
    department_name: 'Administration',
    area_employee_role: 0,
    head_type: 2,
  },
].map((head) => ({
  ...head,
  designation_name: 'Manager',
  emp_id: `E${head.id}`,
  emp_email: `${head.emp_name.replace(' ', '.').toLowerCase()}@cedar.example`,
  emp_mobile: String(9_000_000_000 + head.id),
  emp_type_ref_id: 1,
  organization_ref_id: organisation,
  plant_ref_id: 32,
  department_ref_id: head.head_type === 3 ? 321 : 323,
  area_ref_id: '321',
  emp_profilepic: null,
  eptw_type: null,
}));

/**
 * These must be spelled as in incidentTypes: formOf looks the id up by name and would throw on a
 * name that isn't there.
 */
type Type = 'Near Miss' | 'Accident' | 'Fire' | 'Gas Leakage / Spillage';

/**
 * What the form says about each type. It is spread over the common fields, and a sample's own form
 * comes after it, so one near miss can turn the category from Minor into High Potential.
 */
const accounts: Record<Type, Fields> = {
  'Near Miss': {
    near_miss_category: 'Minor',
    description: 'A spanner fell from the upper platform and missed a fitter',
    equipment_details: 'Spanner of the valve team',
    reason: 'The tool had no lanyard',
  },
  Accident: {
    description: 'A worker slipped from the ladder beside the feed pump',
    equipment_details: 'Ladder 14',
    reason: 'The floor was wet and the ladder stood unsecured',
  },
  Fire: {
    description: 'Coal dust caught fire on the conveyor',
    equipment_details: 'Conveyor 2',
    reason: 'A seized roller ran hot',
    fire_type: 'Minor',
    fire_extinguished_by: 'Fire Hydrant',
  },
  'Gas Leakage / Spillage': {
    description: 'Transformer oil ran out while a tank was filled',
    equipment_details: 'Tank 5',
    reason: 'The level switch had been bridged',
    gas_leakage_arrested_by: 'The shift team, at the main valve',
    spillage_controlled_by: 'Sand and booms',
    area_cordoned: 'The whole tank yard',
  },
};

/**
 * The order counts, because a report takes the first so many: one person means the employee alone,
 * two add the contractor and three add the visitor. A number above three would still list only
 * three.
 */
const injured = [
  {
    person_involved: 'Employee',
    employee: '',
    contractor_name: '',
    others: '',
    employee_name: 'Bala Kumar',
    degination: 'Fitter',
    gender: 'Male',
    age: '34',
    caused_by: ['Fall from height', 'Hot surface'],
    wear_ppe: 'Yes',
    injury_type: ['Fracture', 'Burn'],
    injury_details: ['Broken or cracked bone'],
    treatment_details: 'Arm put in plaster at the district hospital',
    injured_body: ['Arms', 'Nervous system '],
    body_segments: ['Left arm'],
    additional_body_area: ['Left wrist'],
  },
  {
    person_involved: 'Contractor',
    employee: '',
    contractor_name: 'Bright Spark Services',
    others: '',
    employee_name: 'Ismail Khan',
    degination: '',
    gender: 'Male',
    age: '41',
    caused_by: ['Falling object'],
    wear_ppe: 'No',
    injury_type: ['Cut'],
    injury_details: ['Open wound'],
    treatment_details: 'Wound cleaned and dressed at the first-aid post',
    injured_body: ['Face'],
    body_segments: ['Eyes'],
    additional_body_area: ['Left eye'],
  },
  {
    person_involved: 'others',
    employee: '',
    contractor_name: '',
    others: 'Student on a visit',
    employee_name: 'Tara Bedi',
    degination: '',
    gender: 'Female',
    age: '20',
    caused_by: ['Falling object'],
    wear_ppe: 'Yes',
    injury_type: ['Sprain'],
    injury_details: ['Strained joint or muscle'],
    treatment_details: 'Cold pack and a day of rest',
    injured_body: ['Ankles'],
    body_segments: ['Right ankle'],
    additional_body_area: [],
  },
];

/**
 * Spread into each investigated outcome, and the whole outcome of the report with status 2, where
 * there is a team but no findings yet. The date is worked out once, when the module loads.
 */
const team = {
  team_title: 'Korba incident team',
  teams: [{ name: 'Rohit Yadav' }, { name: 'Zoya Ansari' }, { name: 'Asha Mathew' }],
  team_created_by: person('plantadmin'),
  team_lead: person('safety'),
  team_formed_date: daysFromNow(-1),
};

/**
 * An entry with uploads leaves the reason empty, and one without them gives the reason. Both
 * causes and nearMissFindings hold this same array.
 */
const documents = [
  {
    type: 'Inspection reports',
    isdocumentUpload: 'Yes',
    document: ['/uploads/certificate.pdf', '/uploads/report.svg'],
    reason: '',
  },
  { type: 'Training records', isdocumentUpload: 'No', document: [], reason: 'The records are being renewed' },
];

/**
 * Shared by the fires, the leakage and the accident, but not by near misses. Types 1 to 3 of the
 * immediate causes hold a list, while type 4 holds a plain text.
 */
const causes = {
  incident_reason: 'The daily check had been left out',
  immediate_causes: [
    { type: 1, is_selected: 1, immediate_cause: ['Working without a permit', 'Bypassing a safety device'] },
    { type: 2, is_selected: 1, immediate_cause: ['Poor housekeeping'] },
    { type: 3, is_selected: 0, immediate_cause: [] },
    { type: 4, is_selected: 1, immediate_cause: 'Too few people on the shift' },
  ],
  underlying_cause: 'Nobody owned the inspection plan',
  root_cause_factor: ['Organisation', 'Maintenance'],
  root_cause: ['Missing plan', 'Missing spare parts'],
  root_cause_description: 'The plan ended with the last contract and was not renewed',
  deployment_date: '12 Jan 2021',
  total_experience: '6 years',
  documents,
};

/**
 * Added to the causes for fires and the leakage only; the accident goes without it.
 */
const damage = {
  property_damage: 'Yes',
  property_loss: '4.5',
  support_taken_industry: 'No',
  support_taken_fire: 'Yes, one tender',
  challenges_faced: 'Thick smoke',
  challenges: 'None',
  head_count: 'Yes',
  is_site_suitable: 'Suitable',
  incident_reported_as_per: 'Yes, reported to the inspector of factories',
};

/**
 * Stands alone instead of building on causes. The sample with status 3 takes it over with the
 * severity lowered from 3 to 1.
 */
const nearMissFindings = {
  equipment_details: 'Spanner of the valve team',
  what_person_was: 'Standing below the platform',
  person_doing: 'Fitting a gasket',
  exact_location: 'Boiler deck, beside column 7',
  type_of_near_miss: 'Falling object',
  root_cause_factor: ['Tools'],
  root_cause: ['No lanyard'],
  root_cause_description: 'Lanyards are not on the list of tools',
  near_miss_severity: 3,
  probability: 2,
  immediate_action: 'Toe boards fitted',
  deployment_date: '12 Jan 2021',
  total_experience: '6 years',
  documents,
};

/**
 * Puts the findings under team_lead_resp and the team's fields beside them. The form_type is
 * passed by hand and has to agree with the sample's type: 1 near miss, 2 accident, 3 fire and 4
 * leakage, as the ids in incidentTypes.
 */
const investigated = (form_type: number, team_lead_resp: Investigation) => ({
  ...team,
  investigation_save_by: person('safety'),
  form_type,
  team_lead_resp,
  lead_images: ['/uploads/progress.svg'],
});

const action = {
  responsibility: 'Fit stops to all ladders of the pump house',
  hirerachy: 'Engineering control',
  department_name: 'Maintenance',
  name: 'Asha Mathew',
  targetDate: '30 Jun 2030',
};
const progress = {
  progress_comment: 'Half of the ladders are done',
  progress_images: ['/uploads/progress.svg', '/uploads/certificate.pdf'],
};
/**
 * Each status adds to the one before: 1 is the bare action, 2 has progress and 3 has a closing
 * comment too. Samples pick single actions by index, so a new one belongs at the end.
 */
const actions = [
  { ...action, status: 1 },
  { ...action, ...progress, status: 2, responsibility: 'Repair the drain beside the feed pump' },
  {
    ...action,
    ...progress,
    status: 3,
    responsibility: 'Instruct all fitters',
    close_comment: 'Everybody has signed the list',
    close_images: [],
  },
];
/**
 * For the reports with status 5, 6 and 7, whose actions are all done.
 */
const closedActions = [actions[2]];

const signed = { signature: '/uploads/signature.svg', name: 'Zoya Ansari', head: 'Safety Officer' };
/**
 * Used by the reports with status 6 and 7. The one with status 5 builds its own second entry,
 * which holds the unit head's employee number instead.
 */
const signatures = [signed, { ...signed, name: 'Nikhil Jain', head: 'Unit Head' }];

interface Sample {
  type: Type;
  /**
   * Left out, it counts as 1, a report that nobody has taken up yet.
   */
  status?: number;
  /**
   * Moves the report to plant 32, with 351 and 352 as its heads and orgadmin as its reporter.
   */
  secondPlant?: boolean;
  /** How many of the sample people were injured */
  persons?: number;
  pictures?: boolean;
  /**
   * Fields that win over both the common ones and those of the type.
   */
  form?: Fields;
  /**
   * What came after the report: the team, its findings, the actions and the signatures. It is laid
   * over the report after saving and isn't part of the form.
   */
  outcome?: IncidentDetails;
}

/** Oldest first. */
const samples: Sample[] = [
  ...Array.from({ length: 55 }, (_, i): Sample => {
    // The types take turns, so 0 is a near miss, 1 an accident, 2 a fire, 3 a leakage and 4 a near
    // miss again. The test for remainder 1 below gives an injured person to the accidents alone,
    // which holds only while there are four types with Accident second.
    const { inc_type_name } = incidentTypes[i % incidentTypes.length];
    return { type: inc_type_name as Type, persons: i % 4 === 1 ? 1 : 0 };
  }),
  {
    type: 'Fire',
    status: 7,
    outcome: {
      ...investigated(3, { ...causes, ...damage, fire_type: 'Minor', explosion: 'No' }),
      corrective_actions: closedActions,
      signatures,
    },
  },
  {
    type: 'Fire',
    status: 6,
    outcome: {
      ...investigated(3, { ...causes, ...damage, fire_type: 'Major', explosion: 'No' }),
      corrective_actions: closedActions,
      signatures,
    },
  },
  {
    type: 'Gas Leakage / Spillage',
    status: 5,
    outcome: {
      ...investigated(4, {
        ...causes,
        ...damage,
        leakage_controlled_details: 'Valve closed, oil pumped off',
      }),
      corrective_actions: closedActions,
      signatures: [signed, { signature: '', name: '', emp_id: person('plantadmin'), head: 'Unit Head' }],
    },
  },
  {
    type: 'Fire',
    status: 4,
    outcome: {
      ...investigated(3, {
        ...causes,
        ...damage,
        fire_type: 'Minor',
        explosion: 'No',
        how_fire_extinguished: 'Fire Hydrant',
        fire_extinguished_details: 'Two lines from the north hydrant',
      }),
      corrective_actions: [actions[1]],
    },
  },
  {
    type: 'Accident',
    status: 4,
    persons: 3,
    outcome: {
      ...investigated(2, { ...causes, accident_type: 'Lost time', accident_severity: 2, probability: 3 }),
      updatedInjured: injured.map((one, i) => ({
        ...one,
        vks: String(i + 2),
        ...(i === 0 && {
          duty_reported_to_id: person('areahead'),
          duty_reported_shift: 1,
          duty_date_time: '06:10',
          image: ['/uploads/report.svg'],
          attachedFiles: ['/uploads/certificate.pdf'],
        }),
      })),
      corrective_actions: actions,
    },
  },
  {
    type: 'Near Miss',
    status: 4,
    form: { near_miss_category: 'High Potential' },
    outcome: { ...investigated(1, nearMissFindings), corrective_actions: [actions[0]] },
  },
  { type: 'Near Miss', status: 3, outcome: investigated(1, { ...nearMissFindings, near_miss_severity: 1 }) },
  { type: 'Accident', status: 2, persons: 1, outcome: team },
  { type: 'Near Miss', secondPlant: true },
  { type: 'Accident', persons: 2, pictures: true },
];

/**
 * Starts over at the end of the list: with three entries, index 4 picks the second. An empty list
 * gives undefined.
 */
const pickFrom = <Entry>(entries: Entry[], i: number) => entries[i % entries.length];

/**
 * Builds what the save handler expects from the report screen. The data must already hold the
 * sections of the sample's plant, or the lookup of the section's id throws.
 */
function formOf({ type, secondPlant, persons = 0, form }: Sample, i: number, data: Data): Fields {
  const plant = secondPlant ? 32 : 31;
  // Reports lie two days apart and end two days ago: with 65 samples the first happened 130 days
  // back. Since the offset counts from the end, a sample added last moves all the others two days
  // further into the past.
  const happened = onClock(daysFromNow((i - samples.length) * 2));
  const sections = data.incidentEntries.filter((row) => row.kind === 'section' && row.plant_ref_id === plant);
  // In the first plant every third report goes to department 314 under the safety head, and the
  // others to 311 under areahead. The second plant always uses 321, the department of head 351.
  const inSafety = !secondPlant && i % 3 === 0;
  // Area and location are built from the plant's number: 31 gives 311 and 3111. In the first
  // plant, reports at an even index name a shift in-charge and those at an odd index an area
  // in-charge; the second plant has only the latter. Near misses have the number 0 as
  // injured_person, while the other types have the count as text.
  return {
    incident_report_id: `AIR-ABCDSAMPLE${String(i + 1).padStart(4, '0')}`,
    short_name: 'ABCD',
    lattitude: 22.35,
    longitude: 82.68,
    incident_date_time: happened,
    reported_by_date_time: happened,
    reported_to_date_time: happened,
    plant_ref_id: plant,
    shift_ref_id: (i % 3) + 1,
    incident_type: incidentTypes.find((row) => row.inc_type_name === type)!.id,
    eye_witness: i % 2 ? 'Omar Sait' : '',
    section_ref_id: pickFrom(sections, i).id,
    area_ref_id: plant * 10 + 1,
    location_ref_id: plant * 100 + 11,
    department_ref_id: plant * 10 + (inSafety ? 4 : 1),
    department_head_id: secondPlant ? 351 : person(inSafety ? 'safety' : 'areahead'),
    unit_head_id: secondPlant ? 352 : person('plantadmin'),
    shift_incharge_id: secondPlant || i % 2 ? null : person('superadmin2'),
    area_incharge_id: secondPlant ? 351 : i % 2 ? person('areahead') : null,
    injured_person: type === 'Near Miss' ? 0 : String(persons),
    property_damage: 'None',
    reported_by_name: secondPlant ? 'Mohan Krishnan' : 'Kiran Thomas',
    reported_by_shift: (i % 3) + 1,
    reported_to_name: 'Omar Sait',
    reported_to_shift: (i % 3) + 1,
    building_details: pickFrom(incidentEntries.structure, i),
    external_agency: 'None',
    permit_issue: i % 2 ? 'Yes' : 'No',
    permit_no: i % 2 ? `P-${i + 1}` : '',
    immediate_corrective: [
      { immediate_corrective: 'Area barricaded and power isolated' },
      { immediate_corrective: 'Shift in charge informed by radio' },
    ],
    injured_response: injured.slice(0, persons),
    ...accounts[type],
    ...form,
  };
}

/** Reports the samples the way the app does; what followed is stored as it is, since no screen records it. */
export function reportIncidents(data: Data): void {
  data.employees.push(...secondPlantHeads);
  for (const [kind, names] of Object.entries(incidentEntries) as [IncidentEntry['kind'], string[]][]) {
    // Sections belong to a plant and are entered once for each, whereas the other kinds are
    // entered once with no plant. That makes 6 sections and 10 other rows.
    for (const plant_ref_id of kind === 'section' ? [31, 32] : [null]) {
      for (const name of names) {
        // Asked anew for every row, because the list has grown by one since the last.
        const id = nextId(data.incidentEntries);
        data.incidentEntries.push({ id, kind, organization_ref_id: organisation, plant_ref_id, name });
      }
    }
  }
  // The index links a sample to its stored report, so the list of reports must be empty at the
  // start and each save must append exactly one. The notices kept at the end likewise count on ids
  // from 1, which makes the latest report 65.
  samples.forEach((sample, i) => {
    // The same person as reported_by_name in the form, so the two choices have to change together.
    const caller = find(data.employees, person(sample.secondPlant ? 'orgadmin' : 'user'));
    const call: Call = { data, caller, now: '', fileUrl: (name) => name };
    // Goes through the handler so that the stored report gets the shape the app itself would give
    // it. Without a handler under this name, the call throws.
    incidentReports['incidentReport/save']!(formOf(sample, i, data), call);
    const { status = 1, pictures, outcome = {} } = sample;
    // Replaces the status that saving gave. The outcome is stored by reference, and several
    // reports share objects such as the closed action, so none of them should be changed in place.
    Object.assign(data.incidentReports[i], { status, outcome });
    if (pictures) data.incidentReports[i].images.push('report.svg', 'progress.svg');
  });
  // Of all that news only the latest is worth a notice.
  data.notices = data.notices.filter(({ ir_id }) => ir_id === null || ir_id === samples.length);
}
