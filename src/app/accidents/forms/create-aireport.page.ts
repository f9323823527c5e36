import { Component, effect, inject } from '@angular/core';
import { AccidentDraft } from '../draft';
import { AccidentForm } from './accident-form';
import { FormDraft } from './form-draft';

/** Reports an accident in a single form. */
@Component({
  selector: 'app-create-aireport',
  template: '<app-accident-form adds="photos" />',
  providers: [FormDraft, { provide: AccidentDraft, useExisting: FormDraft }],
  imports: [AccidentForm],
})
export default class CreateAireportPage {
  constructor() {
    const draft = inject(FormDraft);
    const plant = draft.fields.plant.choice;
    draft.begin(null);
    effect(() => {
      if (!plant.chosen()) plant.chosen.set(plant.rows()?.[0]);
    });
  }
}
