import { Component } from '@angular/core';
import {
  ObservationResponse,
  RESPONSE,
  ResponseSettings,
  ResponseStep,
} from '../shared/observation-response';
import { ObservationResponseForm } from '../shared/observation-response-form';
import { generation3 } from './generation-3';

const { steps } = generation3.response;

const progress: ResponseStep = {
  ...steps['In Progress'],
  button: 'Save',
  record: (draft) => ({ ...steps['In Progress'].record(draft), is_update: 1 }),
  saved: 'Observation updated successfully.',
  atMost: 5000,
};

/** Changes an answer that was given before; the observation stays in its status. */
export const editing: ResponseSettings = {
  ...generation3.response,
  forgets: true,
  steps: {
    'In Progress': progress,
    Review: { ...steps['Review'], button: 'Save', busy: 'Updating details. Please wait...' },
    // Opened for neither, the form has nothing to save.
    Close: { ...progress, button: '' },
  },
};

@Component({
  selector: 'app-edit-issue-response-obs3',
  template: '<app-observation-response editing />',
  providers: [{ provide: RESPONSE, useValue: editing }, ObservationResponse],
  imports: [ObservationResponseForm],
})
export default class EditIssueResponseObs3Page {}
