import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal, viewChild } from '@angular/core';
import { IonCheckbox, IonInput } from '@ionic/angular';
import { dateText, todayText } from '../../core/dates';
import { routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { SignedInUser } from '../../core/signed-in-user';
import { within } from '../../core/within';
import { FormPart } from '../../ui/fields/missing-part';
import { DayRange, RangeCalendar, yearAheadOr } from '../../ui/fields/range-calendar';
import { TextBox } from '../../ui/fields/text-box';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { ResponseForm } from '../../ui/response-form';
import { readActionPoints, writeActionPoints } from '../action-points';
import { ObservationResponse, RESPONSE } from '../shared/observation-response';
import { Approval, approvalOf } from '../shared/response-draft';
import { ActionPointsForm } from './action-points-form';
import { generation1 } from './generation-1';
import { PointChanges } from './point-changes';

@Component({
  selector: 'app-save-issue-response',
  templateUrl: './save-issue-response.page.html',
  styles: `
    .approval {
      display: grid;
      gap: 12px;
    }
    .approval[inert] {
      opacity: 0.45;
    }
  `,
  providers: [{ provide: RESPONSE, useValue: generation1.response }, ObservationResponse],
  imports: [
    ActionPointsForm,
    AttachmentBox,
    FormPart,
    IonCheckbox,
    IonInput,
    NgTemplateOutlet,
    ResponseForm,
    TextBox,
  ],
})
export default class SaveIssueResponsePage {
  private readonly changes = inject(PointChanges);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  protected readonly response = inject(ObservationResponse);
  protected readonly points = signal(readActionPoints(this.response.details.action_points));
  protected readonly approval = signal(approvalOf(this.response.details));
  protected readonly pointsForm = viewChild.required(ActionPointsForm);

  protected readonly dateText = dateText;
  protected readonly mayAdd = routeParam('is_s_plant_admin') === 'true';
  protected readonly isHigh = this.response.severity === 'High';
  protected readonly inProgress = this.response.stepName === 'In Progress';
  /** A "High" issue is closed by the admins above the plant's own. */
  protected readonly mayStep =
    this.inProgress || !this.isHigh || this.user.isPlnatSuperAdmin() || this.user.isORGAdmin();

  constructor() {
    this.response.more = () => ({
      action_points: writeActionPoints(this.points()),
      approval: this.approval(),
    });
    this.response.prepare = () => this.pointsForm().refresh();
  }

  /** The points are looked at when the answer goes out: others may have ticked theirs meanwhile. */
  protected readonly missing = () => {
    // One that was typed, but not added yet, counts too.
    this.pointsForm().add();
    return this.response.missing({ action_points: '' });
  };

  /** What is done to the points is saved before anybody sees them elsewhere. */
  protected async back(): Promise<void> {
    if (this.pointsForm().saving()) {
      this.overlays.showLoadingForDuration('Updating Action Points. Please wait...', 0);
      // What takes longer goes on without the form.
      await within(8000, this.changes.settled());
      this.overlays.dismissLoading();
    }
    this.response.back();
  }

  protected require(required: boolean): void {
    this.approval.set(required ? { assigned_to: '', due_date: '' } : undefined);
  }

  protected async chooseDueDate({ target }: Event): Promise<void> {
    const inputs = { title: 'Date', oneDay: true, earliest: todayText(), latest: yearAheadOr('2031-01-31') };
    const day = await this.overlays.modal<DayRange>(RangeCalendar, inputs);
    if (!day) return;
    this.approve({ due_date: day.first });
    target?.dispatchEvent(new Event('input', { bubbles: true }));
  }

  protected approve(change: Partial<Approval>): void {
    this.approval.update((approval) => approval && { ...approval, ...change });
  }
}
