import { Component, inject } from '@angular/core';
import { Id, sameId } from '../../core/identifiers';
import { RestApi, granted, rowsOf } from '../../core/rest-api';
import { first } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import { clause, listQuery } from '../../core/wire/list-query';
import type { Location } from '../../core/wire/rows/shared';
import { Choice } from '../../ui/fields/choice';
import { FormPart } from '../../ui/fields/missing-part';
import { PickOrAdd } from '../../ui/fields/pick-or-add';
import { DescriptionField, described, descriptionChoice } from '../shared/description-field';
import { ObservationDraft } from '../shared/draft';
import { ObservationWizard, choiceChecks } from '../shared/observation-wizard';
import { WIZARD } from '../shared/wizard-settings';
import { generation3 } from './generation-3';

/** Reports an observation, or changes one that is still open. */
@Component({
  selector: 'app-createuauc3',
  template: `
    <app-observation-wizard [checks]="missing" [own]="own">
      <app-pick-or-add
        emptyText="Location"
        hint="Enter location"
        [appFormPart]="location"
        [choice]="location"
      />
      <app-description-field [choice]="description" />
    </app-observation-wizard>
  `,
  providers: [{ provide: WIZARD, useValue: generation3.wizard }, ObservationDraft],
  imports: [DescriptionField, FormPart, ObservationWizard, PickOrAdd],
})
export default class Createuauc3Page {
  private readonly api = inject(RestApi);
  private readonly draft = inject(ObservationDraft);
  private readonly user = inject(SignedInUser);

  protected readonly location = new Choice<Location>({
    idField: 'id',
    textField: 'location_name',
    others: '-1',
    missing: 'Please select Location',
    untyped: 'Please enter Location',
    save: (text) => this.saveLocation(text),
  });
  protected readonly description = descriptionChoice('Please enter Description');

  protected readonly missing = () => choiceChecks(this.location, this.description);
  protected readonly own = async () => ({
    location_ref_id: await this.location.resolve(),
    ...described(this.description),
  });

  constructor() {
    const { area, details, edited } = this.draft;
    this.location.follow(area, (areaId) => this.locations(areaId));
    // The list doesn't tell the location; the details do.
    first(details, ({ location_ref_id, location_name }) => {
      const isUntouched = !this.location.chosen() && sameId(area.id(), edited?.area_ref_id);
      if (!location_ref_id || !isUntouched) return;
      this.location.chosen.set({ id: location_ref_id, location_name: location_name ?? '' });
    });
  }

  private async locations(areaId: Id): Promise<Location[]> {
    const whereData = [
      clause('incident_location', 'plant_ref_id', this.draft.site.id()),
      clause('incident_location', 'area_ref_id', areaId),
    ];
    return rowsOf(await this.api.nodeGetLocationByArea(listQuery({ sorttype: 'desc', whereData })));
  }

  private async saveLocation(location_name: string): Promise<Id> {
    const { area, site } = this.draft;
    const { latitude, longitude } = await this.draft.position();
    const answer = await this.api
      .saveUAUC3Location({
        area_ref_id: area.id(),
        latitude,
        location_name,
        longitude,
        org_ref_id: this.user.getORGId(),
        plant_ref_id: site.id(),
      })
      .catch(() => ({ success: 0, message: 'Unable to save location. Please try again.', data: 0 }));
    return granted(answer).data;
  }
}
