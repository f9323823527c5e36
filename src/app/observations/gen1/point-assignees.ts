import { inject, signal } from '@angular/core';
import { sameId } from '../../core/identifiers';
import { clause, listQuery } from '../../core/list-query';
import { RestApi } from '../../core/rest-api';
import { Employee } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { ActionPoint } from '../action-points';

/**
 * Who may get an action point: the admins and super admins of the plant. To be called while a component is
 * created.
 */
export function pointAssignees() {
  const api = inject(RestApi);
  const user = inject(SignedInUser);
  const employees = signal<readonly Employee[]>([]);

  return {
    employees: employees.asReadonly(),
    /** What fails leaves nobody to choose from: whoever needs them asks again. */
    load: () => {
      const whereData = [
        clause('employee', 'plant_ref_id', user.getPlantId()),
        clause('employee', 'emp_type_ref_id', '4', 'AND', '('),
        clause('employee', 'emp_type_ref_id', '2', 'OR', ')'),
      ];
      api.getNodeEMPList(listQuery({ sorttype: 'desc', whereData })).then(
        ({ data }) => employees.set(data),
        () => undefined,
      );
    },
    nameOf: ({ assignee }: ActionPoint) => employees().find(({ id }) => sameId(id, assignee))?.emp_name ?? '',
  };
}
