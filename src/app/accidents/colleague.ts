import { inject } from '@angular/core';
import type { Id } from '../core/identifiers';
import { RestApi, rowsOf } from '../core/rest-api';
import type { Department, Employee } from '../core/rows/shared';
import { Choice } from '../ui/pick-or-add';

/**
 * A department of the plant, and one of its people: another plant or department makes the user choose again. To be
 * called while a page is created.
 */
export function colleague(
  plant: () => Id | undefined,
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
  employee.follow(department, async (deptRefID) =>
    rowsOf(await api.getNodeEMPListByDept({ plantRefID: plant(), deptRefID })),
  );
  return { department, employee };
}
