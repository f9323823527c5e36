import { Component, inject } from '@angular/core';
import { TextBox } from '../../ui/fields/text-box';
import { ObservationResponse, RESPONSE } from '../shared/observation-response';
import { ObservationResponseForm } from '../shared/observation-response-form';
import { approvalOf } from '../shared/response-draft';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-save-issue-response-obs2',
  template: `
    <app-observation-response>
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
  providers: [{ provide: RESPONSE, useValue: generation2.response }, ObservationResponse],
  imports: [ObservationResponseForm, TextBox],
})
export default class SaveIssueResponseObs2Page {
  protected readonly response = inject(ObservationResponse);

  constructor() {
    const { details } = this.response;
    // These have no place on this form: they go back as they came.
    const kept = { action_points: details.action_points ?? '', approval: approvalOf(details) };
    this.response.more = () => kept;
  }
}
