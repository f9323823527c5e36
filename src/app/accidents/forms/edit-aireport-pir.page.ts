import { Component } from '@angular/core';
import { AccidentDraft } from '../draft';
import { StoredReport } from '../stored-report';
import { AccidentForm } from './accident-form';
import { FormDraft } from './form-draft';

/** Changes a stored report and its investigation, with documents. */
@Component({
  selector: 'app-edit-aireport-pir',
  template: `
    <app-stored-report>
      <ng-template><app-accident-form adds="files" /></ng-template>
    </app-stored-report>
  `,
  providers: [FormDraft, { provide: AccidentDraft, useExisting: FormDraft }],
  imports: [AccidentForm, StoredReport],
})
export default class EditAireportPirPage {}
