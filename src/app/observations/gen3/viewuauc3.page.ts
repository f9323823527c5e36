import { Component, computed, inject } from '@angular/core';
import { dateText } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { SignedInUser } from '../../core/signed-in-user';
import { LabelCard } from '../../ui/lists/label-card';
import { StageMap } from '../../ui/stage-map';
import { AssignmentLine } from '../shared/assignment';
import { descriptionLine } from '../shared/description-line';
import { ASSIGNMENT, ObservationAssignment } from '../shared/observation-assignment';
import { ObservationFrame } from '../shared/observation-frame';
import { ObservationPictures } from '../shared/observation-pictures';
import { ObservationView, VIEW, stagePoints } from '../shared/observation-view';
import { generation3 } from './generation-3';

@Component({
  selector: 'app-viewuauc3',
  templateUrl: './viewuauc3.page.html',
  providers: [
    { provide: VIEW, useValue: generation3.view },
    ObservationView,
    { provide: ASSIGNMENT, useValue: generation3.assignment },
    ObservationAssignment,
  ],
  imports: [AssignmentLine, LabelCard, ObservationFrame, ObservationPictures, StageMap],
})
export default class Viewuauc3Page {
  private readonly userId = inject(SignedInUser).userId;

  protected readonly view = inject(ObservationView);
  protected readonly assignment = inject(ObservationAssignment);
  protected readonly description = descriptionLine();
  private readonly areaHeads = computed(() => this.view.answer()?.areaHead ?? []);

  protected readonly isUserAreaHead = computed(() =>
    this.areaHeads().some(({ id }) => sameId(id, this.userId)),
  );
  protected readonly isUserAssignedAreaHead = computed(
    () => this.isUserAreaHead() && sameId(this.view.details()?.assigned3_by, this.userId),
  );
  protected readonly areaHeadName = computed(() => {
    const assigned = this.assignment.row();
    if (assigned === undefined) return 'Loading...';
    return this.areaHeads().find(({ id }) => sameId(id, assigned?.assigned3_by))?.empName ?? 'Pending';
  });

  protected readonly dateText = dateText;
  protected readonly stagePoints = stagePoints;
}
