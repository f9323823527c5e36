import { typeOf } from '../../src/app/eptw/permit';
import { STEPS, stepsOf, type StepName } from '../../src/app/eptw/steps';
import { find, type Call } from '../call';
import { permitStages, permitStageUploads } from '../permit-stages';
import { permits, permitUploads } from '../permits';
import { onClock } from '../plant-time';
import type { Data } from '../store';
import { daysFromNow } from './observations';
import { personId, type Who } from './organisations';
import { sampleSteps, type Visit } from './permit-steps';

const handlers = { ...permits, ...permitStages };
const uploads = { ...permitUploads, ...permitStageUploads };

interface Sample {
  permit_type: number;
  by: Who;
  /** The last step that was taken */
  until?: StepName;
  isCancelled?: boolean;
  isolator?: boolean;
  others?: string;
  secondPlant?: boolean;
}

const organisation = 3;

/** In the order in which they were raised; the first one is 1. */
const samples: Sample[] = [
  // Of the permits of `user`, the only one on the list's second page
  { permit_type: 1, by: 'user', until: 'closing' },
  ...Array.from({ length: 59 }, (_, i): Sample => {
    return { permit_type: (i % 5) + 1, by: 'assignee', until: 'closing', isolator: true };
  }),
  ...[1, 2, 3, 4].map((permit_type): Sample => ({ permit_type, by: 'user' })),
  { permit_type: 5, by: 'user', others: 'Chimney ladder' },
  { permit_type: 1, by: 'assignee' },
  { permit_type: 2, by: 'user', until: 'custodian' },
  { permit_type: 4, by: 'user', until: 'issuer', isolator: true },
  { permit_type: 4, by: 'user', until: 'acceptance' },
  { permit_type: 3, by: 'user', until: 'acceptance' },
  { permit_type: 5, by: 'user', until: 'completion' },
  { permit_type: 1, by: 'user', until: 'custodian', isCancelled: true },
  { permit_type: 1, by: 'orgadmin', until: 'closing', secondPlant: true },
  { permit_type: 2, by: 'orgadmin', until: 'issuer', secondPlant: true },
  { permit_type: 5, by: 'orgadmin', secondPlant: true },
];

const place = { organization_ref_id: organisation, plant_ref_id: 31 };
const secondPlace = { ...place, plant_ref_id: 32 };

const campuses = [
  { ...place, id: 311, campus_name: 'North Block' },
  { ...place, id: 312, campus_name: 'South Yard' },
  { ...secondPlace, id: 321, campus_name: 'Jetty' },
];

const campusLocations = [
  { id: 3111, campus_id: 311, location_name: 'Boiler Deck', latitude: '22.3462', longitude: '82.6951' },
  { id: 3112, campus_id: 311, location_name: 'Ash Silo', latitude: '22.3471', longitude: '82.6974' },
  { id: 3121, campus_id: 312, location_name: 'Switch Room', latitude: '22.3438', longitude: '82.6949' },
  { id: 3122, campus_id: 312, location_name: 'Cable Trench', latitude: '22.3431', longitude: '82.6967' },
].map((row) => ({ ...place, ...row }));

const jetty = {
  ...secondPlace,
  id: 3211,
  campus_id: 321,
  location_name: 'Coal Crane',
  latitude: '22.8231',
  longitude: '69.5527',
};

const confinedSpaces = [
  { id: 31111, location_id: 3111, cse_name: 'Steam drum', cse_no: '1,2' },
  { id: 31112, location_id: 3111, cse_name: 'Flue duct', cse_no: '3,4,5' },
  { id: 31211, location_id: 3121, cse_name: 'Cable vault', cse_no: '6' },
].map((row) => ({ ...place, ...row }));

const workers = [
  { workers_name: 'Bala Kumar', workers_phone_number: '9812345670' },
  { workers_name: 'Ismail Khan', workers_phone_number: '9812345671' },
];

const work: Record<number, { description: string; response: object }> = {
  1: { description: 'Repaint the handrails', response: {} },
  2: {
    description: 'Weld the cracked bracket',
    response: {
      hot_permit_no: '',
      arc_welding: true,
      flame_kit: false,
      brazing: false,
      gas_cutting: true,
      gas_welding: false,
      others_source: false,
      others_source_desc: '',
      welding_rectifire: true,
      da_cylinder: false,
      cutting_tols: true,
      others_equipment: true,
      others_equipment_desc: 'Magnetic drill',
    },
  },
  3: { description: 'Clean the inside by hand', response: { csPermit_no: '', workers } },
  4: {
    description: 'Replace the breaker of feeder 4',
    response: { description: 'Rack the breaker out,\nfit the new one', work_eqp: 'Insulated tools' },
  },
  5: {
    description: 'Change the lamps under the roof',
    response: {
      scaffolding: true,
      craddle: false,
      aerial_work: true,
      mechanical_elevated: false,
      others: false,
      others_desc: '',
      description: 'Lamps 12 to 20, one after the other',
      empBp: [{ emp_name: 'Bala Kumar', emp_bp: '118/76' }],
      workers,
    },
  },
};

function raise(
  { permit_type, others, secondPlant }: Sample,
  { now, caller, ask, upload }: Visit,
  i: number,
): void {
  const date_time = onClock(now);
  const day = date_time.slice(0, 10);
  const place = campusLocations[permit_type === 3 ? 0 : i % campusLocations.length];
  const location = secondPlant ? jetty : place;
  const { description, response } = work[permit_type];
  ask('eptw/save', {
    permit_no: `EPTW-SAMPLE${String(i + 1).padStart(4, '0')}`,
    issue_date: day,
    field_initiator_name: caller.emp_name,
    initiator_general_comment: 'All papers are attached',
    initiator_general_signer_name: caller.emp_name,
    initiator_id: caller.id,
    latitude: location.latitude,
    longitude: location.longitude,
    jsa_no: `J-${100 + i}`,
    emergency_no: '9898989898',
    location: 'Beside the north stairs',
    company: i % 2 ? 'Sharp Edge Works' : 'Bright Spark Services',
    date_time,
    description,
    equipment_details: 'Tool box 7',
    expected_work_period: JSON.stringify({
      from_date: day,
      to_date: day,
      from_time: '09:00',
      to_time: '18:00',
    }),
    permit_type,
    location_id: others ? 'others' : location.id,
    cse_location_name: others ?? '',
    cse_id: 0,
    campus_id: location.campus_id,
    cse_no: '',
    response: permit_type === 1 ? response : { count: i + 15, ...response },
  });
  const papers = ['report.svg', 'certificate.pdf'];
  if (typeOf({ permit_type }).papers === 'numbered') {
    for (const sl_no of ['1', '2', '3', '9', '10']) upload('users/eptw/upload/bp_docs', { sl_no }, papers);
  } else {
    upload('users/eptw/medical/file', {}, papers);
    upload('users/eptw/idProof/file', {}, papers);
    upload('users/eptw/certificate/file', {}, papers);
  }
  upload('users/initiator/general/signature');
}

/** Raises the samples the way the app does, and takes them as far as they have come. */
export function raisePermits(data: Data): void {
  Object.assign(
    data,
    structuredClone({ campuses, campusLocations: [...campusLocations, jetty], confinedSpaces }),
  );
  samples.forEach((sample, i) => {
    const { by, until, isolator = false, isCancelled } = sample;
    const eptwId = i + 1;
    // One every 8 hours, and a step every 3, so that the last days have seen every stage.
    let hours = (i - samples.length) * 8;
    const visit = (who: Who): Visit => {
      const caller = find(data.employees, personId(organisation, who));
      const now = daysFromNow(hours / 24);
      hours += 3;
      const call: Call = { data, caller, now, fileUrl: (name) => `/uploads/${name}` };
      const known = { eptwId, eptw_id: eptwId, signer_name: caller.emp_name };
      return {
        caller,
        now,
        isolator,
        permit: data.permits[i],
        ask: (path, record) => void handlers[path]!({ ...known, ...record }, call),
        upload: (path, texts, files = ['signature.svg']) =>
          uploads[path]!({ ...known, ...texts }, files, data),
      };
    };
    raise(sample, visit(by), i);
    for (const name of until ? (Object.keys(sampleSteps) as StepName[]) : []) {
      const { by: who = by, take } = sampleSteps[name]!;
      if (stepsOf(data.permits[i]).includes(STEPS[name])) take(visit(who));
      if (name === until) break;
    }
    if (isCancelled)
      visit('superadmin').ask('eptw/cancel', { cancel_description: 'The unit stops tomorrow' });
  });
  // Of all that news only the latest is worth a notice.
  data.notices = data.notices.filter(({ eptw_id }) => eptw_id === 66 || eptw_id === 68);
}
