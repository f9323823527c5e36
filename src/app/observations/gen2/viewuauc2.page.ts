import { Component, computed, effect, inject, signal } from '@angular/core';
import { dateText } from '../../core/dates';
import { Id, sameId } from '../../core/identifiers';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import { clause, listQuery } from '../../core/wire/list-query';
import { locationIsOn } from '../../device/position';
import { LabelCard } from '../../ui/lists/label-card';
import { StageMap } from '../../ui/stage-map';
import { AssignmentLine } from '../shared/assignment';
import { descriptionLine } from '../shared/description-line';
import { ASSIGNMENT, ObservationAssignment } from '../shared/observation-assignment';
import { ObservationFrame } from '../shared/observation-frame';
import { ObservationPictures } from '../shared/observation-pictures';
import { ObservationView, VIEW, stagePoints } from '../shared/observation-view';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-viewuauc',
  templateUrl: './viewuauc2.page.html',
  providers: [
    { provide: VIEW, useValue: generation2.view },
    ObservationView,
    { provide: ASSIGNMENT, useValue: generation2.assignment },
    ObservationAssignment,
  ],
  imports: [AssignmentLine, LabelCard, ObservationFrame, ObservationPictures, StageMap],
})
export default class Viewuauc2Page {
  private readonly api = inject(RestApi);

  protected readonly isUserSafetyOfficer = inject(SignedInUser).isPlantSafetyOfficer();
  protected readonly view = inject(ObservationView);
  protected readonly assignment = inject(ObservationAssignment);
  protected readonly description = descriptionLine();
  protected readonly isLocationOn = signal<boolean | undefined>(undefined);
  protected readonly underlyingCauseHidden = computed(() =>
    sameId(this.view.details()?.field_customization, 1),
  );

  /** Old records hold none: those are of the reporter's present department. */
  private readonly reporter = computed(() => {
    const details = this.view.details();
    return details?.department_name ? undefined : details?.employee_ref_id;
  });
  private readonly reporters = new Reading(() => {
    const reporter = this.reporter();
    return reporter ? this.departmentOf(reporter) : undefined;
  });
  protected readonly department = computed(
    () => this.view.details()?.department_name || (this.reporters.value() ?? ''),
  );

  protected readonly dateText = dateText;
  protected readonly stagePoints = stagePoints;

  constructor() {
    effect(() => {
      // It may have been switched on since the last answer.
      if (this.view.details()) void locationIsOn().then((on) => this.isLocationOn.set(on));
    });
  }

  private async departmentOf(employee: Id): Promise<string> {
    const whereData = [clause('employee', 'id', employee, '')];
    const rows = rowsOf(await this.api.getNodeEMPList(listQuery({ sorttype: 'desc', whereData })));
    return rows[0]?.department_name ?? '';
  }
}
