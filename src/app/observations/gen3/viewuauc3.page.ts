import { Component, computed, inject } from '@angular/core';
import { dateText } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { SignedInUser } from '../../core/signed-in-user';
import { FileTiles, addresses } from '../../ui/file-tiles';
import { LabelCard } from '../../ui/label-card';
import { StageMap } from '../../ui/stage-map';
import { assignedView } from '../shared/assigned-view';
import { AssignmentLine } from '../shared/assignment';
import { ObservationFrame } from '../shared/observation-frame';
import { stagePoints } from '../shared/observation-view';
import { generation3 } from './generation-3';

@Component({
  selector: 'app-viewuauc3',
  templateUrl: './viewuauc3.page.html',
  imports: [AssignmentLine, FileTiles, LabelCard, ObservationFrame, StageMap],
})
export class Viewuauc3Page {
  private readonly userId = inject(SignedInUser).userId;

  protected readonly view = assignedView(generation3.view);
  private readonly areaHeads = computed(() => this.view.answer()?.areaHead ?? []);

  protected readonly isUserAreaHead = computed(() =>
    this.areaHeads().some(({ id }) => sameId(id, this.userId)),
  );
  protected readonly isUserAssignedAreaHead = computed(
    () => this.isUserAreaHead() && sameId(this.view.details()?.assigned3_by, this.userId),
  );
  protected readonly areaHeadName = computed(
    () =>
      this.areaHeads().find(({ id }) => sameId(id, this.view.assigned()?.assigned3_by))?.empName ?? 'Pending',
  );

  protected readonly addresses = addresses;
  protected readonly dateText = dateText;
  protected readonly stagePoints = stagePoints;
}
