/*
 * Shows the action points of an issue and lets their assignees tick them and add files. The points
 * come from the record in `details`; a change is put into them at once and sent through
 * `PointChanges`, and the record that results goes out through `saved`. The card doesn't read that
 * record into its points itself: they follow when the parent passes it back in. Chosen files wait
 * in `unsent` until their upload has gone through, so a failure leaves them there for another try.
 */
import { Component, inject, input, linkedSignal, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { FileUploadService } from '../../core/file-upload';
import { sameId } from '../../core/identifiers';
import { Answer, RestApi } from '../../core/rest-api';
import { Entries } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { SignedInUser } from '../../core/signed-in-user';
import type { ObservationDetails } from '../../core/wire/rows/observations';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { Attachment, Attachments } from '../../ui/files/attachments';
import { FileTiles } from '../../ui/files/file-tiles';
import { LabelCard } from '../../ui/lists/label-card';
import { ActionPoint, readActionPoints } from '../action-points';
import { PointAssignees } from './point-assignees';
import { PointChanges } from './point-changes';
import { PointTick } from './point-tick';

/** The follow-up tasks of an issue. Whoever has one ticks it and shows what was done. */
@Component({
  selector: 'app-action-points',
  templateUrl: './action-points-card.html',
  styleUrl: './action-points-card.css',
  providers: [PointAssignees],
  imports: [AttachmentBox, FileTiles, IonButton, LabelCard, PointTick],
})
export class ActionPointsCard {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly changes = inject(PointChanges);
  private readonly entries = new Entries();
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);

  readonly details = input.required<ObservationDetails>();
  /** The record as the server has it now. */
  readonly saved = output<string>();

  /**
   * Can be written to, but is computed anew when `details` changes, so a change shown in advance
   * lasts until the next record comes in.
   */
  protected readonly points = linkedSignal(() => readActionPoints(this.details().action_points));
  protected readonly assignees = inject(PointAssignees);
  protected readonly saving = signal(false);
  /** Files on their way and those that didn't arrive, by their point's text. */
  protected readonly unsent = signal<Partial<Record<string, readonly Attachment[]>>>({});
  protected readonly none = [];

  /** The point is the user's own, and there is still something to do. */
  protected isValidUser({ assignee }: ActionPoint): boolean {
    return this.details().status !== 'close' && sameId(assignee, this.user.userId);
  }

  /**
   * The tick goes one way here: `done` is set to true whatever it was. `point` has to be an object
   * out of `points()`, as `save` finds it by identity.
   */
  protected async changeStatus(point: ActionPoint): Promise<void> {
    const incId = this.details().id;
    this.saving.set(true);
    // `save` answers false instead of throwing, so `saving` is reset after a failure too.
    const saved = await this.save(this.points(), point, { done: true }, (action_points) =>
      this.api.changeActionStatus({ action_points, incId }),
    );
    this.saving.set(false);
    if (!saved) this.overlays.toastMsgLong('Unable to update Action Points. Please try again.');
  }

  /**
   * Replaces the point's earlier list; an empty one clears it.
   */
  protected keep({ text }: ActionPoint, files: readonly Attachment[]): void {
    this.unsent.update((unsent) => ({ ...unsent, [text]: files }));
  }

  protected async upload(point: ActionPoint): Promise<void> {
    const files = this.unsent()[point.text] ?? [];
    this.saving.set(true);
    // The last file decides the wording: a photo followed by a `File` is announced as a document.
    const kind = files.at(-1) instanceof File ? 'document' : 'image';
    this.overlays.showLoadingForDuration(`Uploading ${kind}. Please wait...`, 0);
    // `save` reports its failures as false, but storing a file may reject. The catch turns that
    // into false as well, so the loading message is taken down in either case.
    const saved = await this.attach(point, files).catch(() => false);
    this.overlays.dismissLoading();
    this.saving.set(false);
    if (!saved) {
      this.overlays.toastMsgLong('Issue while uplaoding images.');
      return;
    }
    this.keep(point, []);
    // Files of other points may still be waiting. The list of this point has to be emptied first,
    // or it would count among them.
    if (!Object.values(this.unsent()).some((files) => files?.length)) this.entries.saved();
    this.overlays.toastMsg('Action Points updated successfully.');
  }

  /**
   * The files go first and the record with their addresses after them. If one upload rejects,
   * nothing is written to the record.
   */
  private async attach(point: ActionPoint, files: readonly Attachment[]): Promise<boolean> {
    // Taken before the uploads: should `details` change meanwhile, `points()` would hold new
    // objects, and `point` would no longer be found among them.
    const before = this.points();
    const send = ([file]: Blob[]) => this.uploads.uploadActionPointImage(file);
    // Each file is stored by a call of its own, all at the same time. `Promise.all` keeps the
    // order of choosing, so lists ['/b.pdf'] and ['/c.png'] end up behind the point's present
    // files in that order.
    const added = await Promise.all(files.map((file) => this.attachments.store([file], send)));
    const id = this.details().id;
    return this.save(before, point, { files: [...point.files, ...added.flat()] }, (action_points) =>
      this.api.saveNEditAPoints({ action_points, id, type: 'add' }),
    );
  }

  /** A change shows at once, and goes again when the server doesn't take it. */
  private async save(
    before: readonly ActionPoint[],
    point: ActionPoint,
    change: Partial<ActionPoint>,
    send: (record: string) => Promise<Answer>,
  ): Promise<boolean> {
    // Builds a new list and a new point, leaving `before` untouched, because the change is told
    // from the difference between the two.
    const after = before.map((other) => (other === point ? { ...point, ...change } : other));
    this.points.set(after);
    try {
      this.saved.emit(await this.changes.save(this.details().id, before, after, send));
      return true;
    } catch {
      // Goes back to the record in the input, not to `before`, as a newer one may have come in
      // during the request.
      this.points.set(readActionPoints(this.details().action_points));
      return false;
    }
  }
}
