import { Component } from '@angular/core';
import { AccidentDraft } from '../draft';
import { StoredReport } from '../stored-report';
import { AccidentWizard } from './accident-wizard';

/** Opens a stored report: for its reporter to change it, for those who investigate to tell what they found. */
@Component({
  selector: 'app-edit-aireport-pir-new',
  template: '<app-stored-report><ng-template><app-accident-wizard /></ng-template></app-stored-report>',
  providers: [AccidentDraft],
  imports: [AccidentWizard, StoredReport],
})
export default class EditAireportPirNewPage {}
