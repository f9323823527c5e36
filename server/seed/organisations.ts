/**
 * The three sample organisations, one for each generation of the observation forms. Everybody signs in as
 * `<who>@<domain>` with the password "orvane".
 */
export const organisations = [
  {
    id: 1,
    org_name: 'Aster Steel',
    domain: 'aster.example',
    features: { issue_selected: 1 },
    plants: [
      { name: 'Bokaro Works', areas: ['Blast Furnace', 'Rolling Mill'] },
      { name: 'Vizag Works', areas: ['Coke Ovens', 'Jetty'] },
    ],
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
    features: { observation2_selected: 1 },
    plants: [
      { name: 'Dahej Plant', areas: ['Chlorine Unit', 'Tank Farm'] },
      { name: 'Cuddalore Plant', areas: ['Reactor Hall', 'Packing'] },
    ],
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
    features: { observation3_selected: 1 },
    plants: [
      { name: 'Korba Station', areas: ['Boiler House', 'Switchyard'] },
      { name: 'Mundra Station', areas: ['Coal Yard', 'Turbine Hall'] },
    ],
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

export type Who = keyof (typeof organisations)[number]['people'];

/** What each of them is: the role, the department, and the areas of the first plant, by their place there. */
export const posts: Record<Who, { role: number; department: string; areas: number[]; head?: boolean }> = {
  user: { role: 1, department: 'Operations', areas: [0] },
  assignee: { role: 1, department: 'Maintenance', areas: [0, 1] },
  areahead: { role: 1, department: 'Operations', areas: [0, 1], head: true },
  areahead2: { role: 2, department: 'Operations', areas: [0], head: true },
  plantadmin: { role: 2, department: 'Administration', areas: [0, 1] },
  superadmin: { role: 4, department: 'Administration', areas: [0, 1] },
  superadmin2: { role: 4, department: 'Administration', areas: [0, 1] },
  safety: { role: 5, department: 'Safety', areas: [0, 1] },
  orgadmin: { role: 3, department: 'Administration', areas: [0, 1] },
};
