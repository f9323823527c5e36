/**
 * What each of them is: the role, the department, the areas of the first plant, by their number there, and the part
 * in electronic permits.
 */
export const posts = {
  user: { role: 1, department: 'Operations', designation: 'Operator', areas: [1], head: 0, eptw_type: 0 },
  assignee: {
    role: 1,
    department: 'Maintenance',
    designation: 'Fitter',
    areas: [1, 2],
    head: 0,
    eptw_type: 0,
  },
  areahead: {
    role: 1,
    department: 'Operations',
    designation: 'Shift Engineer',
    areas: [1, 2],
    head: 1,
    eptw_type: 4,
  },
  areahead2: {
    role: 2,
    department: 'Operations',
    designation: 'Shift Engineer',
    areas: [1],
    head: 1,
    eptw_type: 3,
  },
  plantadmin: {
    role: 2,
    department: 'Administration',
    designation: 'Plant Manager',
    areas: [1, 2],
    head: 0,
    eptw_type: 1,
  },
  superadmin: {
    role: 4,
    department: 'Administration',
    designation: 'Plant Manager',
    areas: [1, 2],
    head: 0,
    eptw_type: 2,
  },
  superadmin2: {
    role: 4,
    department: 'Administration',
    designation: 'Plant Manager',
    areas: [1, 2],
    head: 0,
    eptw_type: 1,
  },
  safety: {
    role: 5,
    department: 'Safety',
    designation: 'Safety Officer',
    areas: [1, 2],
    head: 0,
    eptw_type: 6,
  },
  orgadmin: {
    role: 3,
    department: 'Administration',
    designation: 'Director',
    areas: [1, 2],
    head: 0,
    eptw_type: null,
  },
};

/**
 * Comes from the keys of posts, whose order also gives the personal numbers. A new post belongs at
 * the end: put in before safety, it would turn 108 into 109 and shift orgadmin as well.
 */
export type Who = keyof typeof posts;

/** What they head in incident reports: a shift, the unit or a department. */
export const headTypes: Partial<Record<Who, number>> = {
  superadmin2: 1,
  plantadmin: 2,
  areahead: 3,
  safety: 4,
};

/**
 * Together they cover the day without a gap. Night ends at an earlier clock time than it starts
 * because it passes midnight, so comparing the two texts doesn't tell whether a time falls within
 * it. The sample incident reports refer to the ids 1 to 3.
 */
export const shifts = [
  { id: 1, name: 'Morning', from: '06:00', to: '14:00' },
  { id: 2, name: 'Afternoon', from: '14:00', to: '22:00' },
  { id: 3, name: 'Night', from: '22:00', to: '06:00' },
];

/**
 * The order of the plants and of their areas matters, as other seeds refer to them by number: 32
 * is the second plant of organisation 3, and 321 is the first area there.
 */
interface SampleOrganisation {
  /**
   * Also the generation of its observations and the leading digit of the numbers of its people and
   * plants.
   */
  id: number;
  org_name: string;
  /**
   * The heads of the second plant in the incident reports have this domain written into their
   * addresses, so a change for organisation 3 has to be made there too.
   */
  domain: string;
  /**
   * Lists only what is switched on, with 1; a feature that the organisation doesn't have is left
   * out instead of being set to 0.
   */
  features: Record<string, number>;
  /** The areas of each plant */
  plants: Record<string, string[]>;
  /**
   * The type demands a name for every post, so a new post won't compile until all three
   * organisations fill it. The order here is free, because personId counts in posts.
   */
  people: Record<Who, string>;
}

/**
 * The three sample organisations, one for each generation of the observation forms. Everybody signs in as
 * `<who>@<domain>` with the password "orvane".
 */
export const organisations: SampleOrganisation[] = [
  {
    id: 1,
    org_name: 'Aster Steel',
    domain: 'aster.example',
    features: { issue_selected: 1, work_permit_selected: 1 },
    plants: {
      'Bokaro Works': ['Blast Furnace', 'Rolling Mill'],
      'Vizag Works': ['Coke Ovens', 'Jetty'],
    },
    people: {
      user: 'Ravi Menon',
      assignee: 'Sunita Rao',
      areahead: 'Arjun Patil',
      areahead2: 'Meera Nair',
      plantadmin: 'Vikram Joshi',
      superadmin: 'Kavita Singh',
      superadmin2: 'Rahul Bose',
      safety: 'Anita Kulkarni',
      orgadmin: 'Suresh Iyer',
    },
  },
  {
    id: 2,
    org_name: 'Birch Chemicals',
    domain: 'birch.example',
    features: { observation2_selected: 1, checklist_selected: 1, sd_selected: 1 },
    plants: {
      'Dahej Plant': ['Chlorine Unit', 'Tank Farm'],
      'Cuddalore Plant': ['Reactor Hall', 'Packing'],
    },
    people: {
      user: 'Deepak Shah',
      assignee: 'Lakshmi Pillai',
      areahead: 'Imran Sheikh',
      areahead2: 'Priya Das',
      plantadmin: 'Manoj Gupta',
      superadmin: 'Neha Verma',
      superadmin2: 'Sanjay Reddy',
      safety: 'Farah Ali',
      orgadmin: 'Geeta Hegde',
    },
  },
  {
    id: 3,
    org_name: 'Cedar Power',
    domain: 'cedar.example',
    features: { observation3_selected: 1, eptw_permit_selected: 1, ir_selected: 1, accident_selected: 1 },
    plants: {
      'Korba Station': ['Boiler House', 'Switchyard'],
      'Mundra Station': ['Coal Yard', 'Turbine Hall'],
    },
    people: {
      user: 'Kiran Thomas',
      assignee: 'Asha Mathew',
      areahead: 'Rohit Yadav',
      areahead2: 'Divya Sharma',
      plantadmin: 'Nikhil Jain',
      superadmin: 'Pooja Mehta',
      superadmin2: 'Harish Naidu',
      safety: 'Zoya Ansari',
      orgadmin: 'Mohan Krishnan',
    },
  },
];

/** One number is the same person everywhere: 105 is the fifth of the first organisation. */
export const personId = (organisation: number, who: Who): number =>
  organisation * 100 + Object.keys(posts).indexOf(who) + 1;
