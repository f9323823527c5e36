import { Component } from '@angular/core';
import { DescriptionField, described, descriptionChoice } from '../shared/description-field';
import { ObservationDraft } from '../shared/draft';
import { ObservationWizard, choiceChecks } from '../shared/observation-wizard';
import { WIZARD } from '../shared/wizard-settings';
import { generation2 } from './generation-2';

/** Reports an observation, or changes one that is still open. */
@Component({
  selector: 'app-createuauc',
  template: `
    <app-observation-wizard [checks]="missing" [own]="own">
      <app-description-field [choice]="description" />
    </app-observation-wizard>
  `,
  providers: [{ provide: WIZARD, useValue: generation2.wizard }, ObservationDraft],
  imports: [DescriptionField, ObservationWizard],
})
export default class Createuauc2Page {
  protected readonly description = descriptionChoice('Please enter description');

  protected readonly missing = () => choiceChecks(this.description);
  protected readonly own = async () => described(this.description);
}
