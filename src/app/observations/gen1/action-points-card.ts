import { Component, effect, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { FileUploadService } from '../../core/file-upload';
import { sameId } from '../../core/identifiers';
import { Overlays } from '../../core/overlays';
import { Answer, RestApi, refused } from '../../core/rest-api';
import { ObservationDetails } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { AttachmentBox } from '../../ui/attachment-box';
import { Attachment } from '../../ui/attachments';
import { FileTiles } from '../../ui/file-tiles';
import { LabelCard } from '../../ui/label-card';
import { ActionPoint, readActionPoints, writeActionPoints } from '../action-points';
import { pointAssignees } from './point-assignees';
import { PointTick } from './point-tick';

/** The follow-up tasks of an issue. Whoever has one ticks it and shows what was done. */
@Component({
  selector: 'app-action-points',
  templateUrl: './action-points-card.html',
  styleUrl: './action-points-card.css',
  imports: [AttachmentBox, FileTiles, IonButton, LabelCard, PointTick],
})
export class ActionPointsCard {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);

  readonly details = input.required<ObservationDetails>();
  /** The record as the server has it now. */
  readonly saved = output<string>();

  protected readonly points = linkedSignal(() => readActionPoints(this.details().action_points));
  protected readonly assignees = pointAssignees();
  /** Each change sends the whole record, so that two at once would undo each other. */
  protected readonly saving = signal(false);
  /** Files on their way and those that didn't arrive, by their point's position. */
  protected readonly unsent = signal<Partial<Record<number, readonly Attachment[]>>>({});
  protected readonly none = [];

  constructor() {
    effect(() => {
      this.details();
      if (!untracked(this.assignees.employees).length) this.assignees.load();
    });
  }

  /** The point is the user's own, and there is still something to do. */
  protected isValidUser({ assignee }: ActionPoint): boolean {
    return this.details().status !== 'close' && sameId(assignee, this.user.userId);
  }

  protected async changeStatus(index: number): Promise<void> {
    const incId = this.details().id;
    this.saving.set(true);
    const saved = await this.save(index, { done: true }, (action_points) =>
      this.api.changeActionStatus({ action_points, incId }),
    );
    this.saving.set(false);
    if (!saved) this.overlays.toastMsgLong('Unable to update Action Points. Please try again.');
  }

  protected keep(index: number, files: readonly Attachment[]): void {
    this.unsent.update((unsent) => ({ ...unsent, [index]: files }));
  }

  protected async upload(index: number): Promise<void> {
    const files = this.unsent()[index] ?? [];
    this.saving.set(true);
    const kind = files.at(-1) instanceof File ? 'document' : 'image';
    this.overlays.showLoadingForDuration(`Uploading ${kind}. Please wait...`, 0);
    const saved = await this.attach(index, files).catch(() => false);
    this.overlays.dismissLoading();
    this.saving.set(false);
    if (!saved) {
      this.overlays.toastMsgLong('Issue while uplaoding images.');
      return;
    }
    this.keep(index, []);
    this.overlays.toastMsg('Action Points updated successfully.');
  }

  private async attach(index: number, files: readonly Attachment[]): Promise<boolean> {
    const added = await Promise.all(files.map((file) => this.send(file)));
    const id = this.details().id;
    return this.save(index, { files: [...this.points()[index].files, ...added.flat()] }, (action_points) =>
      this.api.saveNEditAPoints({ action_points, id, type: 'add' }),
    );
  }

  /** Gives the address, or a list of one, under which the server keeps the file. */
  private async send(file: Attachment): Promise<string | string[]> {
    const answer = (await this.uploads.uploadActionPointImage(file).start()) as { Image?: string | string[] };
    if (!answer.Image?.length) throw new Error('The server kept no file.');
    return answer.Image;
  }

  /** A change shows at once, and goes again when the server doesn't take it. */
  private async save(
    index: number,
    change: Partial<ActionPoint>,
    send: (record: string) => Promise<Answer>,
  ): Promise<boolean> {
    this.points.update((points) => points.with(index, { ...points[index], ...change }));
    const record = writeActionPoints(this.points());
    const answer = await send(record).catch(() => undefined);
    const saved = !!answer && !refused(answer);
    if (saved) this.saved.emit(record);
    else this.points.set(readActionPoints(this.details().action_points));
    return saved;
  }
}
