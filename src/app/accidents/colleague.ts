import { inject } from '@angular/core';
import { RestApi, rowsOf } from '../core/rest-api';
import type { Department, Employee, Named } from '../core/wire/rows/shared';
import { Choice } from '../ui/fields/choice';

/**
 * A department of the plant, and one of its people: another plant or department makes the user choose again. To be
 * called while a page is created.
 */
export function colleague(
  plant: Choice<Named>,
  missing: { department: string; employee: string },
): { department: Choice<Department>; employee: Choice<Employee> } {
  const api = inject(RestApi);
  const department = new Choice<Department>({
    idField: 'department_ref_id',
    textField: 'department_name',
    missing: missing.department,
  });
  const employee = new Choice<Employee>({
    idField: 'id',
    textField: 'emp_name',
    missing: missing.employee,
  });
  department.follow(plant, async (plantRefID) => rowsOf(await api.getNodeDeptListByPlant({ plantRefID })));
  const lead = {
    id: department.id,
    first: () => department.first(),
    // Where it may be left open, its own check says nothing.
    check: () => department.check() || 'Please select Department',
  };
  employee.follow(lead, async (deptRefID) =>
    rowsOf(await api.getNodeEMPListByDept({ plantRefID: plant.id(), deptRefID })),
  );
  return { department, employee };
}
