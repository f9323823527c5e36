import { Component, computed, inject, signal } from '@angular/core';
import { ConnectionService } from '../core/connection';
import type { Id } from '../core/identifiers';
import { RestApi, rowsOf } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { SignedInUser } from '../core/signed-in-user';
import { cleaned } from '../core/texts';
import { clause, listQuery } from '../core/wire/list-query';
import type { AccidentReport } from '../core/wire/rows/accidents';
import { PagedList } from '../ui/lists/paged-list';
import { RecordCard } from '../ui/lists/record-card';
import { SiteList, siteChoice } from '../ui/lists/site-list';
import { mayEdit } from './accident';

/** The accident reports of a plant. */
@Component({
  selector: 'app-aireporting-list',
  template: `
    <app-site-list
      title="Incident List"
      topic="dataUpdateAdminAcc"
      siteText="Plant"
      addText="Report an accident"
      [site]="site"
      (add)="navigation.open('/create-aireport-pir', { plantID: site.id() ?? 0 })"
    >
      <app-paged-list emptyText="List not available" [fetch]="fetch()" [step]="10">
        <ng-template let-report>
          <app-record-card
            editText="Edit"
            [rows]="lines(report)"
            [editable]="mayEdit(report, empId())"
            (open)="open('/view-aireport', report)"
            (edit)="open('/edit-aireport-pir-new', report)"
          />
        </ng-template>
      </app-paged-list>
    </app-site-list>
  `,
  styles: ':host { display: contents }',
  imports: [PagedList, RecordCard, SiteList],
})
export default class AireportingListPage {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  protected readonly navigation = inject(Navigation);
  private readonly user = inject(SignedInUser);

  protected readonly site = siteChoice({ firstAgain: true });
  /** The signed-in user, as the list knows them. */
  protected readonly empId = signal<Id>(0);
  protected readonly mayEdit = mayEdit;

  protected readonly fetch = computed(() => {
    const plant = this.site.id();
    if (!plant) return undefined;
    const whereData = [
      clause('accident_incident', 'organization_ref_id', this.user.getORGId()),
      clause('accident_incident', 'plant_ref_id', plant),
    ];
    return async () => {
      const answer = await this.api.getAIReportList(listQuery({ sorttype: 'desc', limit: 10, whereData }));
      const rows = rowsOf(answer);
      this.empId.set(answer.empId);
      return { rows, pages: 1 };
    };
  });

  protected lines(report: AccidentReport) {
    return [
      { label: 'Incident Type', value: report.name },
      { label: 'Date & Time', value: report.acc_date },
      { label: 'Criticality', value: report.critical },
      { label: 'Area/Location', value: cleaned(report.area_name) },
    ];
  }

  /** Both pages need the server. */
  protected open(path: string, { id }: AccidentReport): void {
    if (this.connection.isConnectionAvailable()) void this.navigation.open(path, { id });
  }
}
