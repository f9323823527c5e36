/*
 * Fills the store with sample accidents by calling the app's own handlers, so that the rows come
 * about as they would through its screens. Each sample is saved by its reporter, then assigned if
 * it names responsible people, then investigated if it has a response. The steps share the record
 * and the id of the accident just saved, so they have to run in this order. At the end the notices
 * are thinned out.
 */
import type { AccidentInvestigation, InjuredPersonEntry } from '../../src/app/core/wire/rows/accidents';
import { accidents } from '../accidents';
import { find, type Call, type Fields } from '../call';
import { onClock, plantDay } from '../plant-time';
import type { Data } from '../store';
import { accidentCauses, accidentTypes } from './accident-lists';
import { daysFromNow } from './observations';
import { personId, type Who } from './organisations';

/**
 * The samples all belong to people of organisation 3.
 */
const person = (who: Who) => personId(3, who);

/**
 * One employee with an id and a department, and one contractor, who has 0 for both and a
 * `contractor_name` instead.
 */
const injured: InjuredPersonEntry[] = [
  {
    person_involved: 'Employee',
    employee_name: 'Asha Mathew',
    gender: 'Female',
    contact: 9000000302,
    dob: '1988-04-12',
    contractor_name: '',
    degination: 'Fitter',
    injury_type: 'Fracture',
    acute_illness: '',
    injury_details: 'Left forearm broken by the fall',
    first_aid: 'Arm splinted, taken to the district hospital',
    body_parts: ['forearm-left', 'hands-left', 'armback-left'],
    injured_part: ['Forearm left', 'Hands left', 'Armback left'],
    employee_id: person('assignee'),
    department_id: 312,
  },
  {
    person_involved: 'Contractors',
    employee_name: 'Ismail Khan',
    gender: 'Male',
    contact: 9812345670,
    dob: '1979-11-30',
    contractor_name: 'Bright Spark Services',
    degination: '',
    injury_type: 'Bruise',
    acute_illness: 'Asthma',
    injury_details: 'Right knee bruised',
    first_aid: 'Cold pack at the first-aid post',
    body_parts: ['knee-right'],
    injured_part: ['Knee right'],
    employee_id: 0,
    department_id: 0,
  },
];

/**
 * `no_injures` has to agree with the number of entries in `inc_resp`, here 2.
 */
const investigation: AccidentInvestigation = {
  corrective: 'Area barricaded and the ladder taken out of use',
  image: '/uploads/report.svg,/uploads/certificate.pdf',
  witness: 'Heard a shout and saw both of them on the floor',
  imc_cause: 'The ladder slipped on the wet floor',
  root_cause: 'No fixed ladder at a place that is climbed every day',
  legal_violents: '',
  long_term: 'Fit a fixed ladder with a cage',
  man_day_lost: 21,
  no_injures: 2,
  inc_resp: injured,
};

/**
 * A sample says only what is special about it; `reportAccidents` fills in the rest, with "user" as
 * the reporter.
 */
interface Sample {
  by?: Who;
  /** What differs from the others */
  details?: Fields;
  /**
   * Without these nobody is assigned, and `investigate_further` is 0 unless the details say
   * otherwise.
   */
  responsible?: Who[];
  /** The last day to investigate, counted from today */
  target?: number;
  /**
   * Sent in the name of "assignee", so that person should be among the responsible.
   */
  response?: AccidentInvestigation;
}

const accounts = [
  'Slipped from the ladder beside the feed pump',
  'Touched an uncovered steam line',
  'Was hit by a spanner that fell from the upper deck',
];

const team: Who[] = ['assignee', 'areahead'];

/** Oldest first. */
const samples: Sample[] = [
  ...Array.from({ length: 20 }, (): Sample => ({ responsible: team, target: -1 })),
  {
    responsible: team,
    target: 7,
    details: {
      description_type: 'others',
      description: 'A gust of wind closed the gate',
      property_damage: '-NA-',
      enviroment_damage: '-NA-',
      other_remarks: 'null',
    },
  },
  { responsible: team, target: -1 },
  { responsible: team, target: 0 },
  { details: { investigate_further: 1 } },
  { responsible: team, target: 7, response: investigation },
  { by: 'orgadmin', details: { plant_ref_id: 32, area_ref_id: 321, investigate_further: 0 } },
];

/** Reports, assigns and investigates the samples the way the app does. */
export function reportAccidents(data: Data): void {
  // Builds the call a handler would get from this person, so saving, assigning and investigating
  // each run under the right name.
  const callOf = (who: Who): Call => ({
    data,
    caller: find(data.employees, person(who)),
    now: '',
    // Leaves names as they are, since no host is known while seeding.
    fileUrl: (name) => name,
  });
  samples.forEach(({ by = 'user', details, responsible, target = 0, response }, i) => {
    // Five days lie between samples. With 26 of them the first happened 130 days ago and the last
    // 5 days ago, which keeps them oldest first.
    const happened = onClock(daysFromNow((i - samples.length) * 5));
    const cause = accidentCauses[i % accidentCauses.length].id;
    // The remainders of `i` vary area, type, criticality and cause from sample to sample. The
    // details come last and override any of it, such as the plant of the last sample.
    const record: Fields = {
      incident_id: `AIR-ABCDACCI${String(i + 1).padStart(2, '0')}`,
      plant_ref_id: 31,
      area_ref_id: 311 + (i % 2),
      incident_type: accidentTypes[i % accidentTypes.length].id,
      criticality: (i % 3) + 1,
      description: cause,
      description_type: cause,
      date_time: happened,
      incident_date_time: happened,
      lattitude: 0,
      longitude: 0,
      cause: accounts[i % accounts.length],
      corrective_action: 'Area barricaded',
      property_damage: 'None',
      enviroment_damage: 'None',
      other_remarks: '',
      fatality: 2,
      investigate_further: responsible ? 1 : 0,
      ...details,
    };
    const reporter = callOf(by);
    accidents['accident/savenew']!(record, reporter);
    // Finds the new accident by position. This holds only if the store had no accidents before and
    // each save appends exactly one.
    const Id = data.accidents[i].id;
    if (responsible) {
      const assignment = {
        Id,
        responsible_personel_id: responsible.map(person),
        target_date: plantDay(daysFromNow(target)),
      };
      accidents['accident/updateResposible']!(assignment, reporter);
    }
    // The whole record is sent again with the response added, now by the assignee and no longer by
    // the reporter.
    if (response) {
      accidents['accident/updateIncident']!(
        { ...record, Id, responsible_response: [response] },
        callOf('assignee'),
      );
    }
  });
  // Of all that news only the latest is worth a notice.
  const latest = Math.max(...data.notices.map(({ accident_id }) => accident_id ?? 0));
  // Notices that concern no accident have null here and are kept. Of the others only those with
  // the highest accident id remain.
  data.notices = data.notices.filter(({ accident_id }) => accident_id === null || accident_id === latest);
}
