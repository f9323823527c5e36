import { Component, inject, input } from '@angular/core';
import { sameId } from '../../core/identifiers';
import { RestApi, rowsOf } from '../../core/rest-api';
import type { Description } from '../../core/wire/rows/shared';
import { Choice } from '../../ui/fields/choice';
import { FormPart } from '../../ui/fields/missing-part';
import { PickOrAdd } from '../../ui/fields/pick-or-add';
import { ObservationDraft } from './draft';

/** The usual descriptions of what happened at that severity, and "Others" for words of one's own. */
export function descriptionChoice(untyped: string): Choice<Description> {
  const api = inject(RestApi);
  const { kind, severity, edited } = inject(ObservationDraft);
  const description = new Choice<Description>({
    idField: 'id',
    textField: 'description',
    others: '-',
    missing: 'Please select Description',
    untyped,
    blanks: true,
  });
  if (edited) {
    const { Incident_desc_type, incident_description, description: text } = edited;
    if (sameId(Incident_desc_type, 1)) description.type(String(incident_description ?? '-'));
    else description.chosen.set({ id: incident_description ?? 0, description: text ?? '' });
  }
  description.follow(
    () => (kind() && severity() ? [kind(), severity()] : undefined),
    async ([inc_condition, severity]) =>
      rowsOf(await api.getDescriptionPerSeverity({ inc_condition, severity })),
  );
  return description;
}

/** The fields of the record that hold the description. */
export function described(description: Choice<Description>): object {
  const id = description.id();
  return description.isOthers()
    ? { incident_description: description.text(), type: 'others' }
    : { incident_description: id, type: id };
}

@Component({
  selector: 'app-description-field',
  template: `
    <h2 class="section-title">Description</h2>
    <app-pick-or-add
      emptyText="Description"
      hint="Enter detail description of issue"
      [lines]="10"
      [appFormPart]="choice()"
      [choice]="choice()"
    />
  `,
  styles: ':host { display: contents }',
  imports: [FormPart, PickOrAdd],
})
export class DescriptionField {
  readonly choice = input.required<Choice<Description>>();
}
