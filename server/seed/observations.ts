/*
 * Makes the sample observations for each of the three organisations, whose forms are of
 * generations 1, 2 and 3. One common table of samples serves all of them, and a few extra rows
 * show what only one generation has. The status of a row is turned into a stage, and the stage
 * decides which groups of fields are laid over an untouched observation. Dates are fractions of
 * the observation's age, which keeps the steps in order. Other seeds borrow the date helper at the
 * end.
 */
import { untouched, type Observation, type Progress } from '../observations';
import { descriptions } from './descriptions';
import { personId, type Who } from './organisations';

/**
 * Fields of Progress given in a row reach the observation as they are and win over the computed
 * ones.
 */
interface Sample extends Partial<Progress> {
  status: string;
  severity: string;
  /**
   * All later dates derive from this. Reported 10 days ago means assigned 9, handled 7, reviewed 4
   * and closed 2 days ago.
   */
  daysAgo: number;
  by: Who;
  /** Who works on it, in generations 2.0 and 3 */
  to?: Who;
  /** In place of an offered description */
  text?: string;
  /** Nobody works there yet: it stays open */
  secondPlant?: boolean;
}

const cycle = ['open', 'in progress', 'close', 'review', 'close'];

/** In the order in which they were reported. */
const samples: Sample[] = [
  // The only one that `user` reported lies far down in the list.
  { status: 'open', severity: 'High', daysAgo: 80, by: 'user' },
  ...Array.from({ length: 64 }, (_, i): Sample => {
    // Runs from 79 down to 16 days ago, between the row of 80 days before it and that of 14 after
    // it. More than 65 rows would break the order of reporting.
    return { status: cycle[i % cycle.length], severity: 'High', daysAgo: 79 - i, by: 'areahead2' };
  }),
  { status: 'in process', severity: 'Medium', daysAgo: 14, by: 'plantadmin' },
  { status: 'closed', severity: 'Low', daysAgo: 13, by: 'plantadmin' },
  { status: 'close', severity: 'Medium', daysAgo: 12, by: 'safety' },
  { status: 'close', severity: 'Low', daysAgo: 11, by: 'superadmin' },
  { status: 'review', severity: 'Medium', daysAgo: 9, by: 'areahead2' },
  { status: 'review', severity: 'Low', daysAgo: 8, by: 'plantadmin' },
  { status: 'open', severity: 'High', daysAgo: 7, by: 'orgadmin', secondPlant: true },
  { status: 'in progress', severity: 'Medium', daysAgo: 6, by: 'safety' },
  { status: 'in progress', severity: 'Low', daysAgo: 5, by: 'superadmin' },
  { status: 'open', severity: 'Medium', daysAgo: 4, by: 'areahead2', to: 'assignee' },
  {
    status: 'open',
    severity: 'Low',
    daysAgo: 3,
    by: 'plantadmin',
    text: 'Steam valve hisses when the line is <5 bar',
  },
  { status: 'open', severity: 'Medium', daysAgo: 1, by: 'orgadmin', secondPlant: true },
];

/** What only one generation has. */
const special: Record<number, Sample[]> = {
  1: [
    {
      status: 'in progress',
      severity: 'High',
      daysAgo: 2,
      by: 'areahead',
      action_points: [
        'true,false,false',
        'Close the walkway,Fit a new handrail,Paint the edge',
        [personId(1, 'plantadmin'), personId(1, 'areahead2'), personId(1, 'superadmin')],
        '[{"id":0,"image":"/uploads/progress.svg"}]',
      ].join('~'),
      assigned_to: 'Suresh Iyer',
      due_date: daysFromNow(10).slice(0, 10),
    },
  ],
  2: [
    { status: 'open', severity: 'Low', daysAgo: 2, by: 'safety', to: 'assignee', field_customization: 1 },
    {
      status: 'review',
      severity: 'High',
      daysAgo: 2,
      by: 'areahead',
      action_points: `true,false~Test the alarm,Replace the hose~${personId(2, 'assignee')},${personId(2, 'assignee')}`,
    },
  ],
  3: [],
};

/** Where the first plant of each organisation stands. */
const positions = ['23.670,86.151', '21.712,72.583', '22.345,82.696'];

/** The samples as an organisation of this generation holds them; its number is the generation's. */
export function sampleObservations(generation: number): Observation[] {
  const person = (who: Who) => personId(generation, who);
  // The special rows come last, so the common 77 have the same place in each generation. A
  // generation without an entry in special throws here.
  return [...samples, ...special[generation]].map((sample, i) => {
    // The default for to hides whether the row named somebody, which is why sample.to is asked
    // again below: an open observation has an assignee only if its row names one.
    const { status: reached, severity, daysAgo, by, to = 'assignee', text, secondPlant, ...own } = sample;
    // Issues are closed without a review.
    const status = generation === 1 && reached === 'review' ? 'in progress' : reached;
    const admin = severity === 'High' ? 'superadmin' : 'plantadmin';
    // Who assigns and closes: superadmin or plantadmin in generation 1, depending on severity,
    // safety in 2 and areahead in 3.
    const overseer = person(([admin, 'safety', 'areahead'] as const)[generation - 1]);
    const plant = generation * 10 + (secondPlant ? 2 : 1);
    // Every fourth observation lies in the second area: in plant 31, index 3 gives 312 and the
    // others before it 311.
    const area = plant * 10 + (i % 4 === 3 ? 2 : 1);
    const what_happned = i % 2 ? 'Unsafe Act' : 'Unsafe Condition';
    const offered = descriptions.filter(
      (row) => row.what_happned === what_happned && row.severity === severity,
    );
    // Each pair of kind and severity offers three texts, used in turn. A severity that
    // descriptions doesn't know would leave nothing to pick from, and reading the id would throw.
    const description = offered[i % offered.length];
    // Generation 1 always stores a text. The others store one only if the row brings it, and
    // otherwise the id: the first row reads "Missing handrail on a platform" in generation 1 and
    // "10" in 2 and 3.
    const free = text ?? (generation === 1 ? description.description : undefined);
    const reported = daysFromNow(-daysAgo);
    // 0 is open, 1 in work, 2 in review and 3 closed. Both "in progress" and "in process" reach 1
    // through the fallback, as would any unknown status.
    const stage = { open: 0, review: 2, close: 3, closed: 3 }[status] ?? 1;
    const place = positions[generation - 1];
    // Later spreads win, so untouched comes first and the row's own fields last. The computed keys
    // follow the generation: the first step is dated in plant_a_date_time in generation 1 but in
    // org_a_date_time in the others, which use plant_a_date_time for the review.
    return {
      ...untouched(),
      id: generation * 1000 + i + 1,
      incident_id: `INC-SAMPLE${generation}${String(i + 1).padStart(3, '0')}`,
      observation_type: generation,
      organization_ref_id: generation,
      plant_ref_id: plant,
      area_ref_id: area,
      location_ref_id: generation === 3 ? area * 10 + 1 : null,
      incident_category_ref_id: generation * 10 + (i % 5) + 1,
      what_happned,
      severity,
      status,
      Incident_desc_type: free ? 1 : 0,
      incident_description: free ?? String(description.id),
      remarks: generation === 1 ? 'Told the shift in charge' : '',
      employee_ref_id: person(by),
      date_time: reported,
      created_at: reported,
      updated_at: reported,
      open_lat_long: place,
      images: i % 3 ? [] : ['report.svg'],
      ...(generation > 1 &&
        (stage || sample.to) && {
          assignee: person(to),
          assigned3_by: overseer,
          assigned_date: daysFromNow(-daysAgo * 0.9),
        }),
      ...(stage > 0 && {
        imc_action: 'Cordoned the place off',
        underlying_cause: 'The last inspection was left out',
        root_cause: severity === 'High' ? 'Nobody owned the inspection plan' : '',
        in_progress_lat_long: place,
        [generation === 1 ? 'plant_a_date_time' : 'org_a_date_time']: daysFromNow(-daysAgo * 0.7),
        [generation === 3 ? 'images_by_org_a' : 'images_by_plant_a']: ['progress.svg'],
      }),
      ...(stage > 0 &&
        generation === 1 && {
          by_plant_admin: overseer,
          by_org_admin: severity === 'High' ? overseer : null,
        }),
      ...(stage > 1 &&
        generation > 1 && {
          short_desc: 'Repaired and checked',
          review_lat_long: place,
          plant_a_date_time: daysFromNow(-daysAgo * 0.4),
        }),
      ...(stage > 2 && {
        closed_at: daysFromNow(-daysAgo * 0.2),
        close_lat_long: place,
        by_org_admin: overseer,
        so_close_comment: generation === 2 ? 'Well done' : '',
        [generation === 3 ? 'images_by_plant_a' : 'images_by_org_a']: ['closure.svg'],
      }),
      ...own,
    };
  });
}

/**
 * Takes fractions, and negative numbers for the past; the result is an ISO time in UTC. It has to
 * remain a function declaration, since special calls it while the module loads, before this line
 * is reached.
 */
export function daysFromNow(days: number): string {
  return new Date(Date.now() + days * 86_400_000).toISOString();
}
