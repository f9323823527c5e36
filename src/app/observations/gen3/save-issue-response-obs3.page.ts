import { Component } from '@angular/core';
import { ObservationResponse, RESPONSE } from '../shared/observation-response';
import { ObservationResponseForm } from '../shared/observation-response-form';
import { generation3 } from './generation-3';

@Component({
  selector: 'app-save-issue-response-obs3',
  template: '<app-observation-response />',
  providers: [{ provide: RESPONSE, useValue: generation3.response }, ObservationResponse],
  imports: [ObservationResponseForm],
})
export default class SaveIssueResponseObs3Page {}
