import { Component, inject, signal } from '@angular/core';
import { type Check, FormPart } from '../../ui/fields/missing-part';
import { TextBox } from '../../ui/fields/text-box';
import { ObservationDraft } from '../shared/draft';
import { spinners } from '../shared/moment';
import { ObservationWizard } from '../shared/observation-wizard';
import { WIZARD } from '../shared/wizard-settings';
import { generation1 } from './generation-1';

/** Reports an issue. */
@Component({
  selector: 'app-incident-details',
  template: `
    <app-observation-wizard [checks]="missing" [own]="own">
      <app-text-box appFormPart="Description" label="Description" [rows]="3" [(text)]="description" />
      <app-text-box
        appFormPart="Remarks"
        label="Remarks"
        hint="Enter Remarks"
        [rows]="3"
        [(text)]="remarks"
      />
    </app-observation-wizard>
  `,
  providers: [{ provide: WIZARD, useValue: generation1.wizard }, ObservationDraft],
  imports: [FormPart, ObservationWizard, TextBox],
})
export default class IncidentDetailsPage {
  protected readonly description = signal('');
  protected readonly remarks = signal('');
  private readonly draft = inject(ObservationDraft);

  protected readonly missing = (): Check[] => [
    ['Description', this.description().trim() ? undefined : 'Please enter Description'],
    ['Remarks', this.remarks() && !this.remarks().trim() ? 'Please enter Remarks' : undefined],
  ];
  protected readonly own = async () => ({
    incident_description: this.description(),
    remarks: this.remarks().trim(),
    time_type: spinners.half[this.draft.when().half],
  });
}
