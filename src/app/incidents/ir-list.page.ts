import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { dateText } from '../core/dates';
import { RestApi, rowsOf } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { SignedInUser } from '../core/signed-in-user';
import { clause, listQuery } from '../core/wire/list-query';
import type { IncidentReport } from '../core/wire/rows/incidents';
import { PagedList, anyFieldHolds } from '../ui/lists/paged-list';
import { RecordCard } from '../ui/lists/record-card';
import { SiteList, siteChoice } from '../ui/lists/site-list';
import { mayEdit, statusLook } from './incident';

/** The incident reports of a plant. */
@Component({
  selector: 'app-ir-list',
  template: `
    <app-site-list
      title="Incident List"
      topic="dataUpdateAdminIRInc"
      siteText="Plant"
      addText="Report an incident"
      [site]="site"
      (add)="form({ isEdit: '0' })"
    >
      @if (isInfoShown()) {
        <p above class="info">
          You can only report incidents from here
          <ion-button fill="clear" size="small" (click)="isInfoShown.set(false)">OK</ion-button>
        </p>
      }
      <app-paged-list emptyText="List not available" [fetch]="fetch()" [matches]="matches">
        <ng-template let-report>
          <app-record-card
            [rows]="lines(report)"
            [status]="statusLook(report)"
            [editable]="mayEdit(report, user.userId)"
            (open)="open(report)"
            (edit)="form({ isEdit: '1', incDetails: report })"
          />
        </ng-template>
      </app-paged-list>
    </app-site-list>
  `,
  styles: `
    :host {
      display: contents;
    }

    .info {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin: 0;
      padding-inline-start: var(--app-gap);
      background: var(--app-surface);
    }
  `,
  imports: [IonButton, PagedList, RecordCard, SiteList],
})
export default class IrListPage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  protected readonly user = inject(SignedInUser);

  protected readonly site = siteChoice({ firstAgain: true });
  protected readonly isInfoShown = signal(true);
  protected readonly mayEdit = mayEdit;
  protected readonly statusLook = statusLook;

  protected readonly fetch = computed(() => {
    const plant = this.site.id();
    if (!plant) return undefined;
    const whereData = [
      clause('incident_report', 'org_ref_id', this.user.getORGId()),
      clause('incident_report', 'plant_ref_id', plant),
    ];
    return async (page: number) => {
      const fixed = { sorttype: 'desc', limit: 50, reported_by: '', statusreference: '' };
      const answer = await this.api.getIRList(listQuery({ ...fixed, page, whereData }));
      return { rows: rowsOf(answer), pages: answer.pages };
    };
  });

  protected readonly matches = (report: IncidentReport, text: string) =>
    anyFieldHolds({ ...report, statusText: statusLook(report).text }, text);

  protected lines(report: IncidentReport) {
    return [
      { label: 'Incident Type', value: report.inc_type_name },
      { label: 'Date & Time', value: dateText(report.incident_date_time, 'dd-MM-yyyy hh:mm aa') },
      { label: 'Department', value: report.department_name },
    ];
  }

  protected open(report: IncidentReport): void {
    void this.navigation.open('/view-ir-report', {
      orgID: this.user.getORGId(),
      plantID: this.site.id(),
      incDetails: report,
      type: 'list',
    });
  }

  protected form(params: { isEdit: string; incDetails?: IncidentReport }): void {
    void this.navigation.open('/create-ir-report', { plantID: this.site.id(), ...params });
  }
}
