import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonHeader, IonModal, IonTitle, IonToolbar } from '@ionic/angular';
import { reloadSignal } from '../../core/data-changed';
import { FileUploadService } from '../../core/file-upload';
import { Overlays } from '../../core/overlays';
import { Answer, RestApi, refused } from '../../core/rest-api';
import { Department, Employee } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { submission } from '../../core/submission';
import { AttachmentBox } from '../../ui/attachment-box';
import { Attachment, Attachments } from '../../ui/attachments';
import { addresses } from '../../ui/file-tiles';
import { Choice, PickOrAdd } from '../../ui/pick-or-add';
import { TextBox } from '../../ui/text-box';
import { AssignedView } from './assigned-view';

const missing = 'Please select employee name';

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
  imports: [
    AttachmentBox,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonModal,
    IonTitle,
    IonToolbar,
    PickOrAdd,
    TextBox,
  ],
})
export class AssignmentLine {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly changed = reloadSignal('dataUpdateStatus');
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);

  readonly view = input.required<AssignedView>();
  readonly mayAssign = input.required<boolean>();
  /** When it was assigned. */
  readonly date = input<string | null>();

  protected readonly isOpen = computed(() => this.view().details()?.status === 'open');
  protected readonly waiting = computed(() => this.isOpen() && this.view().assigned() === undefined);
  protected readonly offered = computed(() => this.mayAssign() && this.isOpen() && !this.view().assignee());

  // The form's own draft: it says nothing about who is assigned, and outlives a closed form.
  protected readonly form = signal(false);
  protected readonly department = new Choice<Department>({
    idField: 'department_ref_id',
    textField: 'department_name',
    missing,
  });
  protected readonly employee = new Choice<Employee>({ idField: 'id', textField: 'emp_name', missing });
  protected readonly recommendation = signal('');
  protected readonly pictures = signal<readonly Attachment[]>([]);
  protected readonly stored = computed(
    () => addresses(this.view().details()?.so_recommendation_image).length,
  );

  constructor() {
    this.employee.follow(this.department.id, async (deptRefID) => {
      return (await this.api.getNodeEMPListByDept({ ...this.place(), deptRefID })).data;
    });
  }

  protected open(): void {
    this.form.set(true);
    void this.department.load(async () => (await this.api.getNodeDeptListByPlant(this.place())).data);
  }

  protected save(): void {
    if (this.employee.check()) return this.overlays.toastMsg(missing);
    this.form.set(false);
    void this.assign();
  }

  private readonly assign = submission({
    busy: 'Assigning observation...',
    send: async () => {
      const { id, assignment } = this.view();
      const to = { dept: this.department.id()!, inc_ref_id: id };
      const answer = await assignment.assign(this.api, to, this.employee.id()!);
      if (refused(answer)) return answer;
      this.changed.raise();
      if (!this.recommendation()) return answer;
      return assignment.recommend(this.api, id, this.recommendation()).catch(() => halfDone);
    },
    done: async () => {
      const { id, assignment, assigned, load } = this.view();
      const { id: assigned2_to, emp_name } = this.employee.chosen()!;
      assigned.set({ assigned2_to, emp_name });
      this.overlays.toastMsg('Observation assigned successfully');
      if (this.pictures().length) {
        this.overlays.showLoadingLong('Uploading images. Please wait...');
        const sent = await this.attachments.upload(this.pictures(), (files) =>
          assignment.upload!(this.uploads, id, files),
        );
        if (sent) this.overlays.toastMsg('Images uploaded successfully.');
      }
      void load();
    },
    failed: 'Unable to assign observation. Please try again.',
  });

  private place() {
    const plantRefID = this.user.getPlantId();
    if (!this.view().assignment.byArea) return { plantRefID };
    return { plantRefID, area_ref_id: this.view().details()?.area_ref_id };
  }
}
