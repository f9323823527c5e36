import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonHeader, IonModal, IonTitle, IonToolbar } from '@ionic/angular';
import { reloadSignal } from '../../core/data-changed';
import { FileUploadService } from '../../core/file-upload';
import { Id } from '../../core/identifiers';
import { latest } from '../../core/latest';
import { Overlays } from '../../core/overlays';
import { RestApi, Rows, accepted } from '../../core/rest-api';
import { Department, Employee } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { submission } from '../../core/submission';
import { AttachmentBox } from '../../ui/attachment-box';
import { Attachment, Attachments } from '../../ui/attachments';
import { addresses } from '../../ui/file-tiles';
import { PickField } from '../../ui/pick-field';
import { TextBox } from '../../ui/text-box';
import { AssignedView } from './assigned-view';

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
    PickField,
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
  protected readonly departments = signal<readonly Department[]>([]);
  protected readonly employees = signal<readonly Employee[]>([]);
  protected readonly department = signal<Id>('');
  protected readonly employee = signal<Employee | undefined>(undefined);
  protected readonly recommendation = signal('');
  protected readonly pictures = signal<readonly Attachment[]>([]);
  protected readonly stored = computed(
    () => addresses(this.view().details()?.so_recommendation_image).length,
  );

  private readonly takeEmployees = latest<Rows<Employee>>(({ data }) => this.employees.set(data));

  protected open(): void {
    this.form.set(true);
    this.api.getNodeDeptListByPlant(this.place()).then(
      ({ data }) => this.departments.set(data),
      () => undefined,
    );
  }

  protected chooseDepartment({ department_ref_id }: Department): void {
    this.department.set(department_ref_id);
    this.employee.set(undefined);
    this.employees.set([]);
    const request = this.api.getNodeEMPListByDept({ ...this.place(), deptRefID: department_ref_id });
    this.takeEmployees(request).catch(() => undefined);
  }

  protected save(): void {
    if (!this.employee()) return this.overlays.toastMsg('Please select employee name');
    this.form.set(false);
    void this.assign();
  }

  private readonly assign = submission({
    busy: 'Assigning observation...',
    send: async () => {
      const { id, assignment } = this.view();
      const to = { dept: this.department(), inc_ref_id: id };
      const answer = await assignment.assign(this.api, to, this.employee()!.id);
      if (!accepted(answer)) return answer;
      this.changed.raise();
      return this.recommendation() ? assignment.recommend(this.api, id, this.recommendation()) : answer;
    },
    done: async () => {
      const { id, assignment, assigned, load } = this.view();
      const { id: assigned2_to, emp_name } = this.employee()!;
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
