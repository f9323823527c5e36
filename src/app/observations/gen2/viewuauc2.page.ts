import { Component, computed, effect, inject, signal } from '@angular/core';
import { dateText } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { clause, listQuery } from '../../core/list-query';
import { RestApi } from '../../core/rest-api';
import { ObservationDetails } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { locationIsOn } from '../../device/position';
import { FileTiles, addresses } from '../../ui/file-tiles';
import { LabelCard } from '../../ui/label-card';
import { StageMap } from '../../ui/stage-map';
import { assignedView } from '../shared/assigned-view';
import { AssignmentLine } from '../shared/assignment';
import { ObservationFrame } from '../shared/observation-frame';
import { stagePoints } from '../shared/observation-view';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-viewuauc',
  templateUrl: './viewuauc2.page.html',
  imports: [AssignmentLine, FileTiles, LabelCard, ObservationFrame, StageMap],
})
export class Viewuauc2Page {
  private readonly api = inject(RestApi);

  protected readonly isUserSafetyOfficer = inject(SignedInUser).isPlantSafetyOfficer();
  protected readonly view = assignedView(generation2.view);
  protected readonly repByDeptName = signal('');
  protected readonly isLocationOn = signal<boolean | undefined>(undefined);
  protected readonly underlyingCauseHidden = computed(() =>
    sameId(this.view.details()?.field_customization, 1),
  );

  protected readonly addresses = addresses;
  protected readonly dateText = dateText;
  protected readonly stagePoints = stagePoints;

  constructor() {
    void locationIsOn().then((on) => this.isLocationOn.set(on));
    effect(() => {
      const details = this.view.details();
      if (details) this.loadDepartment(details).catch(() => undefined);
    });
  }

  private async loadDepartment({ department_name, employee_ref_id }: ObservationDetails): Promise<void> {
    const whereData = [clause('employee', 'id', employee_ref_id, '')];
    const name =
      department_name ||
      (await this.api.getNodeEMPList(listQuery({ sorttype: 'desc', whereData }))).data[0]?.department_name;
    this.repByDeptName.set(name ?? '');
  }
}
