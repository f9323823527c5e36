import { notify } from '../notifications';
import { hashPassword } from '../passwords';
import type { Data } from '../store';
import { reportAccidents } from './accidents';
import { assignChecklists } from './checklists';
import { raiseClassicPermits } from './classic-permits';
import { sampleObservations } from './observations';
import { headTypes, organisations, personId, posts, type Who } from './organisations';
import { reportIncidents } from './incident-reports';
import { raisePermits } from './permits';

const departments = [...new Set(Object.values(posts).map((post) => post.department))];

const categories = ['Housekeeping', 'Protective equipment', 'Working at height', 'Electrical', 'Machines'];

/** Rows inside another: those of 21 are 211, 212 and so on, so that a number tells where it belongs. */
const inside = (parent: number, names: string[]) =>
  names.map((name, i) => ({ id: parent * 10 + i + 1, name }));

/** The data that a fresh start begins with. */
export function seed(): Data {
  const data: Data = {
    organisations: [],
    plants: [],
    areas: [],
    locations: [],
    departments: [],
    categories: [],
    employees: [],
    passwords: {},
    sessions: {},
    observations: [],
    notices: [],
    campuses: [],
    campusLocations: [],
    confinedSpaces: [],
    permits: [],
    permitAnswers: [],
    classicPermits: [],
    incidentReports: [],
    incidentEntries: [],
    accidents: [],
    checklistAssignments: [],
    checklistReplies: [],
  };
  const password = hashPassword('orvane');

  for (const organisation of organisations) {
    const { id: organization_ref_id, org_name, features, domain } = organisation;
    data.organisations.push({ id: organization_ref_id, org_name, features });
    for (const { id, name } of inside(organization_ref_id, categories)) {
      data.categories.push({ id, organization_ref_id, inc_cat_name: name });
    }
    for (const { id: plant_ref_id, name: plant } of inside(
      organization_ref_id,
      Object.keys(organisation.plants),
    )) {
      data.plants.push({ id: plant_ref_id, organization_ref_id, name: plant });
      for (const { id: area_ref_id, name } of inside(plant_ref_id, organisation.plants[plant])) {
        data.areas.push({ id: area_ref_id, organization_ref_id, plant_ref_id, name });
        // Incident reports choose among those of all areas.
        const sides = area_ref_id % 2 ? ['North side', 'South side'] : ['East side', 'West side'];
        for (const { id, name: location_name } of inside(area_ref_id, sides)) {
          data.locations.push({ id, organization_ref_id, plant_ref_id, area_ref_id, location_name });
        }
      }
      for (const { id, name: department_name } of inside(plant_ref_id, departments)) {
        data.departments.push({ id, plant_ref_id, department_name });
      }
    }
    for (const [who, post] of Object.entries(posts) as [Who, (typeof posts)[Who]][]) {
      const id = personId(organization_ref_id, who);
      const plant_ref_id = organization_ref_id * 10 + 1;
      data.employees.push({
        id,
        emp_id: `E${id}`,
        emp_name: organisation.people[who],
        emp_email: `${who}@${domain}`,
        emp_mobile: String(9_000_000_000 + id),
        emp_type_ref_id: post.role,
        organization_ref_id,
        plant_ref_id,
        department_ref_id: plant_ref_id * 10 + departments.indexOf(post.department) + 1,
        department_name: post.department,
        designation_name: post.designation,
        area_employee_role: post.head,
        area_ref_id: post.areas.map((area) => plant_ref_id * 10 + area).join(','),
        emp_profilepic: null,
        eptw_type: post.eptw_type,
        head_type: headTypes[who] ?? null,
      });
      data.passwords[id] = password;
    }

    const observations = sampleObservations(organization_ref_id);
    data.observations.push(...observations);
    const newest = observations[observations.length - 1];
    const colleagues = data.employees.filter(
      (employee) => employee.organization_ref_id === organization_ref_id,
    );
    notify(
      data,
      colleagues.map((employee) => employee.id),
      colleagues.find((employee) => employee.id === newest.employee_ref_id)!,
      `${newest.what_happned} (${newest.severity}) was reported`,
      { incident_id: newest.id },
    );
  }
  raisePermits(data);
  raiseClassicPermits(data);
  reportIncidents(data);
  reportAccidents(data);
  assignChecklists(data);
  return data;
}
