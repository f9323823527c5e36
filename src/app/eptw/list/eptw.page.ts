import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { RestApi } from '../../core/rest-api';
import { PermitRow } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { PageHeader } from '../../ui/page-header';
import { PagedList } from '../../ui/paged-list';
import { clause, listQuery } from '../../core/list-query';
import { statusText, typeOf } from '../permit';

/** The electronic permits of the user's plant. */
@Component({
  selector: 'app-eptw',
  template: `
    <app-page-header top title="Permits" />
    <ion-content>
      <app-paged-list emptyText="List not available" [fetch]="fetch">
        <ng-template let-row>{{ typeOf(row).name }}: {{ statusText(row) }}</ng-template>
      </app-paged-list>
    </ion-content>
  `,
  imports: [IonContent, PageHeader, PagedList],
})
export class EptwPage {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);

  protected readonly typeOf = typeOf;
  protected readonly statusText = statusText;

  protected readonly fetch = async (page: number) => {
    const whereData = [
      clause('eptw_permit', 'org_ref_id', this.user.getORGId()),
      clause('eptw_permit', 'plant_ref_id', this.user.getPlantId()),
    ];
    const query = listQuery({ sorttype: 'desc', page, limit: 50, whereData });
    const { data, pages } = await this.api.getEPTWListDetails(query);
    return { rows: data as (PermitRow & { id: number })[], pages };
  };
}
