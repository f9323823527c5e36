import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal, viewChild } from '@angular/core';
import { IonCheckbox, IonDatetime, IonInput, IonModal } from '@ionic/angular';
import { formatInstant } from '../../core/dates';
import { routeParam } from '../../core/navigation';
import { SignedInUser } from '../../core/signed-in-user';
import { AttachmentBox } from '../../ui/attachment-box';
import { ResponseForm } from '../../ui/response-form';
import { TextBox } from '../../ui/text-box';
import { readActionPoints, writeActionPoints } from '../action-points';
import { observationResponse } from '../shared/observation-response';
import { Approval, approvalOf } from '../shared/response-draft';
import { ActionPointsForm } from './action-points-form';
import { generation1 } from './generation-1';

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
    .empty {
      color: var(--app-muted);
    }
    ion-modal {
      --width: fit-content;
      --height: fit-content;
      --border-radius: var(--app-radius);
    }
  `,
  imports: [
    ActionPointsForm,
    AttachmentBox,
    IonCheckbox,
    IonDatetime,
    IonInput,
    IonModal,
    NgTemplateOutlet,
    ResponseForm,
    TextBox,
  ],
})
export class SaveIssueResponsePage {
  private readonly user = inject(SignedInUser);

  protected readonly response = observationResponse(generation1.response, () => ({
    action_points: writeActionPoints(this.points()),
    approval: this.approval(),
  }));
  protected readonly points = signal(readActionPoints(this.response.details.action_points));
  protected readonly approval = signal(approvalOf(this.response.details));
  protected readonly pointsForm = viewChild.required(ActionPointsForm);

  protected readonly mayAdd = routeParam('is_s_plant_admin') === 'true';
  protected readonly isHigh = this.response.severity === 'High';
  protected readonly inProgress = this.response.stepName === 'In Progress';
  /** A "High" issue is closed by the admins above the plant's own. */
  protected readonly mayStep =
    this.inProgress || !this.isHigh || this.user.isPlnatSuperAdmin() || this.user.isORGAdmin();
  protected readonly today = formatInstant(Date.now(), 'yyyy-MM-dd');

  /** A point that was typed, but not added yet, counts too. */
  protected readonly missing = () => {
    this.pointsForm().add();
    return this.response.missing();
  };

  protected require(required: boolean): void {
    this.approval.set(required ? { assigned_to: '', due_date: '' } : undefined);
  }

  /** The calendar gives the time too, and nothing when no day was tapped. */
  protected setDueDate(value: unknown): void {
    this.approve({ due_date: String(value ?? '').slice(0, 10) });
  }

  protected approve(change: Partial<Approval>): void {
    this.approval.update((approval) => approval && { ...approval, ...change });
  }
}
