/*
 * Lets an issue's action points be added, assigned, ticked and removed. `points` is what the user
 * sees, `stored` what the server last had; a new point exists only in the former until some other
 * change is saved, which sends the whole list along. `save` is the common way to the server: it
 * shows the change, sends it, and then takes over the returned record or goes back to the old
 * list. `refresh` brings in what others did without losing points that were only typed.
 */
import { Component, OnInit, inject, input, model, signal } from '@angular/core';
import { IonButton, IonIcon, IonInput } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';
import { sameId } from '../../core/identifiers';
import { Answer, RestApi, refusal } from '../../core/rest-api';
import { lateTaps } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { SignedInUser } from '../../core/signed-in-user';
import { chooseOther, neededNames } from '../../ui/lists/emplist.page';
import { ActionPoint, NOBODY, merged, readActionPoints } from '../action-points';
import { PointAssignees } from './point-assignees';
import { PointChanges } from './point-changes';
import { PointTick } from './point-tick';

// Ionic finds an icon by its name only after it has been registered, so this runs as the module
// loads.
addIcons({ trashOutline });

/** Sets the follow-up tasks of an issue. All but a new point's text reaches the server at once. */
@Component({
  selector: 'app-action-points-form',
  templateUrl: './action-points-form.html',
  styleUrl: './action-points-form.css',
  host: { '[inert]': 'saving()' },
  providers: [PointAssignees],
  imports: [IonButton, IonIcon, IonInput, PointTick],
})
export class ActionPointsForm implements OnInit {
  private readonly api = inject(RestApi);
  private readonly changes = inject(PointChanges);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);
  private readonly assignees = inject(PointAssignees);
  private readonly tapped = lateTaps();

  /**
   * Being a model, it passes each change on to the parent as well, including points that haven't
   * been sent yet.
   */
  readonly points = model.required<readonly ActionPoint[]>();
  /** The issue's identifier */
  readonly issue = input.required<string>();
  readonly mayAdd = input.required<boolean>();

  /**
   * Makes the whole form inert while true, so no second change can be started by a tap during a
   * save.
   */
  readonly saving = signal(false);
  /** As the server had them last: without those that were only typed. */
  private stored: readonly ActionPoint[] = [];
  protected readonly typed = signal('');
  protected readonly isSuperAdmin = this.user.isPlnatSuperAdmin();
  protected readonly mayAssign = this.isSuperAdmin || this.user.isORGAdmin();

  ngOnInit(): void {
    // A required model can't be read yet while the fields are being initialised, hence the hook.
    this.stored = this.points();
  }

  /** Takes over what others have done to the points meanwhile. */
  async refresh(): Promise<void> {
    // A record read while a save is still under way might lack that change, and the merge would
    // then take it for something undone by somebody else.
    await this.changes.settled();
    const now = await this.changes.read(this.issue());
    // The merge needs the old `stored` as its starting point, so that is replaced only afterwards.
    // A point in `points` but not in `stored` counts as new and is kept.
    this.points.update((points) => merged(this.stored, points, now));
    this.stored = now;
  }

  protected nameOf(point: ActionPoint): string {
    return point.assignee === NOBODY ? 'Assign user' : this.assignees.nameOf(point);
  }

  protected isOwn({ assignee }: ActionPoint): boolean {
    return sameId(assignee, this.user.userId);
  }

  /**
   * A text shorter than two characters is ignored and stays in the field. Nothing is sent from
   * here.
   */
  add(): void {
    const text = this.typed();
    if (text.length < 2) return;
    this.points.update((points) => [...points, { text, done: false, assignee: NOBODY, files: [] }]);
    this.typed.set('');
  }

  protected async assign(index: number): Promise<void> {
    // Called at the tap itself, before the wait for the names, so that it can be asked afterwards
    // whether this tap still counts.
    const isWanted = this.tapped();
    const emplist = await neededNames(this.overlays, this.assignees.employees, 'employees');
    if (!emplist || !isWanted()) return;
    const point = this.points()[index];
    const assignee = await chooseOther(this.overlays, {
      title: 'Employee List',
      emplist,
      label: 'emp_name',
      selected_id: point.assignee,
    });
    // Closing the list without a choice leaves the point as it is.
    if (!assignee) return;
    // The record holds texts, so the identifier is turned into one. An assignment is sent as 'add'
    // too; 'remove' is kept for taking a point out.
    await this.edit(this.points().with(index, { ...point, assignee: String(assignee.id) }), 'add');
  }

  /**
   * `toSpliced` copies the list, which leaves the old one intact for `save` to return to.
   */
  protected remove(index: number): Promise<void> {
    return this.edit(this.points().toSpliced(index, 1), 'remove');
  }

  /**
   * Works in both directions: a second tick opens the point again.
   */
  protected tick(index: number): Promise<void> {
    const point = this.points()[index];
    return this.save(this.points().with(index, { ...point, done: !point.done }), (action_points) =>
      this.api.changeActionStatus({ action_points, incId: this.issue() }),
    );
  }

  private edit(points: readonly ActionPoint[], type: 'add' | 'remove'): Promise<void> {
    return this.save(points, (action_points) =>
      this.api.saveNEditAPoints({ action_points, id: this.issue(), type }),
    );
  }

  /** A change shows at once, and goes again when the server doesn't take it. */
  private async save(
    points: readonly ActionPoint[],
    send: (record: string) => Promise<Answer>,
  ): Promise<void> {
    // Includes points that were only typed, so a failed save doesn't lose them.
    const before = this.points();
    this.points.set(points);
    this.saving.set(true);
    // Another point may have come under the finger by then, and a second tap would take that one out as well.
    const moment = new Promise((resolve) => setTimeout(resolve, 500));
    try {
      // The returned record may hold changes by others as well. Afterwards `stored` and `points`
      // are the same list, so nothing counts as only typed any more.
      this.stored = readActionPoints(await this.changes.save(this.issue(), this.stored, points, send));
      this.points.set(this.stored);
    } catch (error) {
      // `stored` stays as it was, since the server hasn't taken anything over; the next change
      // starts from it again.
      this.points.set(before);
      // A reason found in the error is shown in its own words; otherwise, as with a lost
      // connection, the general text appears.
      this.overlays.toastMsgLong(refusal(error) ?? 'Unable to update Action Points. Please try again.');
    } finally {
      // The half second began together with the request: after an answer in 100 ms the form stays
      // inert for another 400, after one in 800 ms no longer.
      await moment;
      this.saving.set(false);
    }
  }
}
