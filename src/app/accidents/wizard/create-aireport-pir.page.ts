import { Component, inject } from '@angular/core';
import { routeParam } from '../../core/screen/navigation';
import { AccidentDraft } from '../draft';
import { AccidentWizard } from './accident-wizard';

/** Reports an accident, and goes on to its investigation if the reporter wants to. */
@Component({
  selector: 'app-create-aireport-pir',
  template: '<app-accident-wizard />',
  providers: [AccidentDraft],
  imports: [AccidentWizard],
})
export default class CreateAireportPirPage {
  constructor() {
    const draft = inject(AccidentDraft);
    draft.begin(routeParam('plantID'));
    void draft.locate();
  }
}
