import { Component } from '@angular/core';
import { observationResponse } from '../shared/observation-response';
import { ObservationResponseForm } from '../shared/observation-response-form';
import { generation3 } from './generation-3';

@Component({
  selector: 'app-save-issue-response-obs3',
  template: `<app-observation-response [response]="response" />`,
  imports: [ObservationResponseForm],
})
export class SaveIssueResponseObs3Page {
  protected readonly response = observationResponse(generation3.response);
}
