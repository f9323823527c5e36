import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { FileUploadService } from '../../core/file-upload';
import { sameId } from '../../core/identifiers';
import { Answer, RestApi, granted, refusal, refused, rowsOf } from '../../core/rest-api';
import { reloadSignal } from '../../core/screen/data-changed';
import { Entries } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { beforeSaving } from '../../core/wire/exchange';
import type { Department, Employee } from '../../core/wire/rows/shared';
import { Choice } from '../../ui/fields/choice';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { PickOrAdd } from '../../ui/fields/pick-or-add';
import { TextBox } from '../../ui/fields/text-box';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { Attachment, Attachments } from '../../ui/files/attachments';
import { FormSheet } from '../../ui/form-sheet';
import { ASSIGNMENT, ObservationAssignment, assigneeOf } from './observation-assignment';
import { ObservationView, pictureList } from './observation-view';

const list = 'so_recommendation_image';

/** Stands for the answer where only the first half has succeeded. */
const halfDone: Answer = {
  success: 0,
  message: 'Observation assigned, but the recommendation could not be saved. Please try again.',
  data: null,
};

/** Says who works on an observation; whoever may, gives it to somebody. */
@Component({
  selector: 'app-assignment',
  templateUrl: './assignment.html',
  styles: `
    :host {
      text-align: end;
    }
  `,
  imports: [AttachmentBox, FormPart, FormSheet, IonButton, PickOrAdd, TextBox],
})
export class AssignmentLine {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly changed = reloadSignal('dataUpdateStatus');
  private readonly entries = new Entries();
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(ASSIGNMENT);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);
  private readonly view = inject(ObservationView);
  protected readonly assignment = inject(ObservationAssignment);

  readonly mayAssign = input.required<boolean>();
  /** When it was assigned. */
  readonly date = input<string | null>();

  protected readonly known = computed(() => this.assignment.row() !== undefined);
  /** Whether the user may assign it, as far as that is known. */
  protected readonly offered = computed(
    () => this.mayAssign() && this.view.status() === 'open' && !this.assignment.assignee(),
  );

  // The form's own draft: it says nothing about who is assigned, and outlives a closed form.
  protected readonly form = signal(false);
  private isChosen = false;
  protected readonly department = new Choice<Department>({
    idField: 'department_ref_id',
    textField: 'department_name',
    missing: 'Please select Department',
  });
  protected readonly employee = new Choice<Employee>({
    idField: 'id',
    textField: 'emp_name',
    missing: 'Please select employee name',
  });
  protected readonly recommendation = signal('');
  protected readonly pictures = signal<readonly Attachment[]>([]);
  protected readonly withPictures = !!this.settings.upload;
  protected readonly stored = computed(() => this.view.pictures(list)?.length ?? 0);

  constructor() {
    this.employee.follow(this.department, async (deptRefID) => {
      return rowsOf(await this.api.getNodeEMPListByDept({ ...this.place(), deptRefID }));
    });
  }

  protected open(): void {
    this.form.set(true);
    void this.department.load(async () => rowsOf(await this.api.getNodeDeptListByPlant(this.place())));
  }

  protected save(): void {
    const text = this.missingPart.firstOf([[this.employee, this.employee.check()]]);
    if (text) return this.overlays.toastMsg(text);
    this.isChosen = true;
    this.form.set(false);
  }

  protected closed(): void {
    if (this.isChosen) void this.assign();
    this.isChosen = false;
  }

  private readonly assign = submission({
    busy: 'Assigning observation...',
    send: async () => {
      const { id } = this.view;
      // Another head of the area may have been quicker. Who tries again gives it to the same one.
      const taken = await beforeSaving(this.assignment.now());
      const isOwn = !taken?.assigned3_by || sameId(taken.assigned3_by, this.user.userId);
      const assignee = assigneeOf(taken);
      if (assignee && !(isOwn && sameId(assignee, this.employee.id()))) {
        // Nothing of the form can be saved any more, so nobody is to be asked about it.
        this.entries.saved();
        void this.view.load();
        const message = `${taken?.emp_name ?? 'Somebody'} has this observation already.`;
        return { success: 0, message, data: null };
      }
      const to = { dept: this.department.id()!, inc_ref_id: id };
      const answer = await this.settings.assign(this.api, to, this.employee.id()!);
      if (refused(answer)) return answer;
      this.changed.raise();
      if (!this.recommendation()) return answer;
      return this.settings
        .recommend(this.api, id, this.recommendation())
        .then(granted)
        .catch((error) => ({ ...halfDone, message: refusal(error) ?? halfDone.message }));
    },
    done: async () => {
      const { id: assigned2_to, emp_name } = this.employee.chosen()!;
      this.assignment.amend({ assigned2_to, emp_name });
      this.entries.saved();
      this.overlays.toastMsg('Observation assigned successfully');
      void this.view.load();
      if (this.pictures().length) await this.upload();
    },
    failed: 'Unable to assign observation. Please try again.',
  });

  private async upload(): Promise<void> {
    const { id } = this.view;
    this.overlays.showLoadingForDuration('Uploading images. Please wait...', 0);
    const send = (files: Blob[]) => this.settings.upload!(this.uploads, id, files);
    const joined = { list: pictureList(id, list), stored: this.stored() };
    const arrived = await this.attachments.upload(this.pictures(), send, 8000, joined);
    if (arrived) this.overlays.toastMsg('Images uploaded successfully.');
    void this.view.load();
  }

  private place() {
    const plantRefID = this.user.getPlantId();
    if (!this.settings.byArea) return { plantRefID };
    return { plantRefID, area_ref_id: this.view.details()?.area_ref_id };
  }
}
