import { Component } from '@angular/core';
import { AccidentDraft } from '../draft';
import { StoredReport } from '../stored-report';
import { AccidentForm } from './accident-form';
import { FormDraft } from './form-draft';

/** Changes a stored report, with photos. */
@Component({
  selector: 'app-edit-aireport',
  template: `
    <app-stored-report>
      <ng-template><app-accident-form adds="photos" /></ng-template>
    </app-stored-report>
  `,
  providers: [FormDraft, { provide: AccidentDraft, useExisting: FormDraft }],
  imports: [AccidentForm, StoredReport],
})
export default class EditAireportPage {}
