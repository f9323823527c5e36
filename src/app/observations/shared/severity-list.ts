import { Component, inject, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { RestApi, rowsOf } from '../../core/rest-api';
import { reloadSignal } from '../../core/screen/data-changed';
import { leaveTo } from '../../core/screen/leave-to';
import { Navigation } from '../../core/screen/navigation';
import { SignedInUser } from '../../core/signed-in-user';
import { clause } from '../../core/wire/list-query';
import type { Observation } from '../../core/wire/rows/observations';
import { PagedList } from '../../ui/lists/paged-list';
import { PageHeader } from '../../ui/page-header';
import { SEVERITY_LIST, inPlant, observationQuery } from './list-settings';
import { ObservationCard } from './observation-card';

/** One plant's observations of one severity, as the dashboard opens them. `SEVERITY_LIST` tells the generation. */
@Component({
  selector: 'app-severity-list',
  template: `
    <app-page-header [title]="settings.title" (back)="leave()" />
    <ion-content>
      <h2 class="section-title">{{ settings.heading }} {{ filter.severity }}</h2>
      <app-paged-list endText="End Of List" [searchable]="false" [fetch]="fetch">
        <ng-template let-row>
          <app-observation-card
            [row]="row"
            [settings]="settings"
            [dateText]="settings.dateText(row)"
            (open)="open(row)"
            (edit)="edit(row)"
          />
        </ng-template>
      </app-paged-list>
    </ion-content>
  `,
  styles: `
    h2 {
      padding: 12px var(--app-gap) 0;
    }
  `,
  host: { class: 'ion-page' },
  imports: [IonContent, ObservationCard, PageHeader, PagedList],
})
export class SeverityList {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly user = inject(SignedInUser);
  private readonly list = viewChild<PagedList<Observation>>(PagedList);
  protected readonly settings = inject(SEVERITY_LIST);
  protected readonly filter = this.settings.filter();
  /** Only who looks after the whole organisation can look into another plant. */
  private readonly plant = this.user.isORGAdmin() ? this.filter.plant : this.user.getPlantId();

  protected readonly leave = leaveTo([
    { user: true, route: this.settings.home },
    { route: '/admin/tabs/action' },
  ]);

  constructor() {
    reloadSignal(this.settings.topic).onChange(() => this.list()?.reload());
  }

  protected readonly fetch = async (page: number) => {
    const { severity, area } = this.filter;
    const whereData = [inPlant(this.plant)];
    if (area && area.toLowerCase() !== 'all') whereData.push(clause('incident_details', 'area_ref_id', area));
    whereData.push(clause('incident_details', 'severity', severity));
    const query = observationQuery({ page, limit: 0, whereData });
    return { rows: rowsOf(await this.api[this.settings.request](query)) };
  };

  protected open({ id, status }: Observation): void {
    const { severity: type, plant: plant_id, area: area_id } = this.filter;
    void this.navigation.open(this.settings.view, { id, status, type, plant_id, area_id });
  }

  protected edit(row: Observation): void {
    void this.navigation.open(this.settings.wizard, {
      plantID: this.plant,
      isEdit: '1',
      incDetails: row,
      from_severity: '1',
      sev_type: this.filter.severity,
    });
  }
}
