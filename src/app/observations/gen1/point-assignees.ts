import { Injectable, inject } from '@angular/core';
import { sameId } from '../../core/identifiers';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import { clause, listQuery } from '../../core/wire/list-query';
import { ActionPoint } from '../action-points';

/** Who may get an action point: the admins and super admins of the plant. Lives as long as what shows the points. */
@Injectable()
export class PointAssignees {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);

  readonly employees = new Reading(async () => {
    const whereData = [
      clause('employee', 'plant_ref_id', this.user.getPlantId()),
      clause('employee', 'emp_type_ref_id', '4', 'AND', '('),
      clause('employee', 'emp_type_ref_id', '2', 'OR', ')'),
    ];
    return rowsOf(await this.api.getNodeEMPList(listQuery({ sorttype: 'desc', whereData })));
  });

  nameOf({ assignee }: ActionPoint): string {
    const employees = this.employees.value();
    return employees ? (employees.find(({ id }) => sameId(id, assignee))?.emp_name ?? '') : 'Loading...';
  }
}
