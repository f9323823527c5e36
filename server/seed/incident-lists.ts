/** What incident reports choose from. */
export const incidentTypes = ['Near Miss', 'Accident', 'Fire', 'Gas Leakage / Spillage'].map(
  (inc_type_name, i) => ({ id: i + 1, inc_type_name }),
);

export const injuryNatures = [
  { injury_type_name: 'Fracture', injury_details: 'Broken or cracked bone' },
  { injury_type_name: 'Burn', injury_details: 'Skin burnt by heat, steam or a chemical' },
  { injury_type_name: 'Cut', injury_details: 'Open wound' },
  { injury_type_name: 'Sprain', injury_details: 'Strained joint or muscle' },
  { injury_type_name: 'Electric shock', injury_details: 'Current through the body' },
];

/** The lists to which people add what they miss, as they are at first. */
export const incidentEntries = {
  section: ['Steam Section', 'Fuel Section', 'Electrical Section'],
  structure: ['Control Room', 'Pipe Rack', 'Cable Gallery'],
  extinguisher: ['Fire Hydrant', 'Fire Extinguisher', 'Sprinkler'],
  cause: ['Fall from height', 'Moving machinery', 'Hot surface', 'Falling object'],
};
