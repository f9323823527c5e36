import type { Call } from '../call';
import { permits, permitUploads, type Permit } from '../permits';
import { onClock } from '../plant-time';
import type { Data } from '../store';
import { daysFromNow } from './observations';
import { personId, type Who } from './organisations';

interface Sample extends Partial<Permit> {
  permit_type: number;
  by: Who;
}

const organisation = 3;
const plant = 31;
const custodian_id = personId(organisation, 'plantadmin');

const closed = (permit_type: number, by: Who): Sample => ({
  permit_type,
  by,
  custodian_id,
  status: [4, 5, 5, 6, 4][permit_type - 1],
});

/** In the order in which they were raised; the first one is 1. */
const samples: Sample[] = [
  // The user's only one on the second page
  closed(1, 'user'),
  ...Array.from({ length: 59 }, (_, i) => closed((i % 5) + 1, 'assignee')),
  ...[1, 2, 3, 4].map((permit_type) => ({ permit_type, by: 'user' as const })),
  { permit_type: 5, by: 'user', location_id: 'others', cse_location_name: 'Chimney ladder' },
  { permit_type: 1, by: 'assignee' },
  { permit_type: 2, by: 'user', custodian_id, status: 1 },
  { permit_type: 4, by: 'user', custodian_id, status: 2, isolator_id: personId(organisation, 'areahead') },
  { permit_type: 4, by: 'user', custodian_id, status: 3, isolator_id: 0 },
  { permit_type: 3, by: 'user', custodian_id, status: 4 },
  { permit_type: 5, by: 'user', custodian_id, status: 3, closure_initiator_date: daysFromNow(-1) },
  { permit_type: 1, by: 'user', custodian_id, status: 0 },
];

const place = { organization_ref_id: organisation, plant_ref_id: plant };

export const campuses = [
  { ...place, id: 311, campus_name: 'North Block' },
  { ...place, id: 312, campus_name: 'South Yard' },
];

export const campusLocations = [
  { id: 3111, campus_id: 311, location_name: 'Boiler Deck', latitude: '22.3462', longitude: '82.6951' },
  { id: 3112, campus_id: 311, location_name: 'Ash Silo', latitude: '22.3471', longitude: '82.6974' },
  { id: 3121, campus_id: 312, location_name: 'Switch Room', latitude: '22.3438', longitude: '82.6949' },
  { id: 3122, campus_id: 312, location_name: 'Cable Trench', latitude: '22.3431', longitude: '82.6967' },
].map((row) => ({ ...place, ...row }));

export const confinedSpaces = [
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

/** Raises the samples the way the app does. */
export function raisePermits(data: Data): void {
  samples.forEach(({ permit_type, by, ...own }, i) => {
    const caller = data.employees.find(({ id }) => id === personId(organisation, by))!;
    const call: Call = { data, caller, fileUrl: (name) => `/uploads/${name}` };
    const raised = onClock(daysFromNow(i - samples.length));
    const day = raised.slice(0, 10);
    const location = campusLocations[i % campusLocations.length];
    const { description, response } = work[permit_type];
    const eptwId = i + 1;
    permits['eptw/save']!(
      {
        permit_no: `EPTW-SAMPLE${String(eptwId).padStart(4, '0')}`,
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
        date_time: raised,
        description,
        equipment_details: 'Tool box 7',
        expected_work_period: JSON.stringify({
          from_date: day,
          to_date: day,
          from_time: '09:00',
          to_time: '18:00',
        }),
        permit_type,
        location_id: own.location_id ?? location.id,
        cse_location_name: own.cse_location_name ?? '',
        cse_id: 0,
        campus_id: location.campus_id,
        cse_no: '',
        response: permit_type === 1 ? response : { count: i + 15, ...response },
      },
      call,
    );
    const papers = ['report.svg', 'certificate.pdf'];
    if ([3, 5].includes(permit_type)) {
      for (const sl_no of ['1', '2', '3', '9', '10']) {
        permitUploads['users/eptw/upload/bp_docs']!({ eptwId, sl_no }, papers, data);
      }
    } else {
      permitUploads['users/eptw/medical/file']!({ eptwId }, papers, data);
      permitUploads['users/eptw/idProof/file']!({ eptwId }, papers, data);
      permitUploads['users/eptw/certificate/file']!({ eptwId }, papers, data);
    }
    permitUploads['users/initiator/general/signature']!({ eptwId }, ['signature.svg'], data);
    Object.assign(data.permits[i], own);
  });
  data.notices = data.notices.filter(({ eptw_id }) => !eptw_id || eptw_id === 66);
}
