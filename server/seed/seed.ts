import { hashPassword } from '../passwords';
import type { Employee } from '../people';
import type { Data } from '../store';
import { organisations, posts, type Who } from './organisations';

/** The data that a fresh start begins with. Identifiers tell where a row belongs: plant 21 is Birch's first. */
export function seed(): Data {
  const plants = organisations.flatMap(({ id, plants }) =>
    plants.map(({ name }, i) => ({ id: id * 10 + i + 1, organization_ref_id: id, name })),
  );
  const areas = organisations.flatMap(({ id, plants }) =>
    plants.flatMap((plant, i) =>
      plant.areas.map((name, k) => ({
        id: (id * 10 + i + 1) * 10 + k + 1,
        plant_ref_id: id * 10 + i + 1,
        name,
      })),
    ),
  );
  const departments = plants.flatMap(({ id }) =>
    [...new Set(Object.values(posts).map((post) => post.department))].map((department_name, i) => ({
      id: 1000 + id * 10 + i + 1,
      plant_ref_id: id,
      department_name,
    })),
  );
  const employees = organisations.flatMap((organisation): Employee[] =>
    (Object.keys(posts) as Who[]).map((who, i) => {
      const { role, department, areas, head } = posts[who];
      const plant = organisation.id * 10 + 1;
      const id = organisation.id * 100 + i + 1;
      return {
        id,
        emp_id: `E${id}`,
        emp_name: organisation.people[who],
        emp_email: `${who}@${organisation.domain}`,
        emp_mobile: String(9_000_000_000 + id),
        emp_type_ref_id: role,
        organization_ref_id: organisation.id,
        plant_ref_id: plant,
        department_ref_id: departments.find(
          (row) => row.plant_ref_id === plant && row.department_name === department,
        )!.id,
        department_name: department,
        area_employee_role: head ? 1 : 0,
        area_ref_id: areas.map((area) => plant * 10 + area + 1).join(','),
        emp_profilepic: null,
      };
    }),
  );
  const password = hashPassword('orvane');
  return {
    organisations: organisations.map(({ id, org_name, features }) => ({ id, org_name, features })),
    plants,
    areas,
    departments,
    employees,
    passwords: Object.fromEntries(employees.map(({ id }) => [id, password])),
    sessions: {},
    notices: [],
  };
}
