import { Component } from '@angular/core';
import { TextBox } from '../../ui/text-box';
import { observationResponse } from '../shared/observation-response';
import { ObservationResponseForm } from '../shared/observation-response-form';
import { approvalOf } from '../shared/response-draft';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-save-issue-response-obs2',
  template: `
    <app-observation-response [response]="response">
      @if (response.stepName === 'Close') {
        <app-text-box
          label="Closing Comment by Safety Officer (Optional)"
          hint="Enter comment"
          [rows]="6"
          [(text)]="response.texts.so_close_comment"
        />
      }
    </app-observation-response>
  `,
  imports: [ObservationResponseForm, TextBox],
})
export class SaveIssueResponseObs2Page {
  /** Action points and approval have no place on this form: they go back as they came. */
  protected readonly response = observationResponse(generation2.response, (details) => ({
    action_points: details.action_points ?? '',
    approval: approvalOf(details),
  }));
}
