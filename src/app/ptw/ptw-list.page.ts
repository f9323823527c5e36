import { DatePipe } from '@angular/common';
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonButton, IonContent, IonFab, IonFabButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, calendarOutline, closeOutline } from 'ionicons/icons';
import { dateText } from '../core/dates';
import { sameEntry, sameId } from '../core/identifiers';
import { RestApi, rowsOf } from '../core/rest-api';
import { Navigation, onReturn, routeParam } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { SignedInUser } from '../core/signed-in-user';
import { clause, listQuery } from '../core/wire/list-query';
import type { ClassicPermitRow } from '../core/wire/rows/ptw';
import { DayRange, RangeCalendar, yearAheadOr } from '../ui/fields/range-calendar';
import { PagedList } from '../ui/lists/paged-list';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { RecordCard } from '../ui/lists/record-card';
import { PageHeader } from '../ui/page-header';
import { contractName, listedStatus } from './permit';

addIcons({ add, calendarOutline, closeOutline });

/** The classic permits of one category. */
@Component({
  selector: 'app-ptw-list',
  template: `
    <app-page-header [title]="category.cat_name" (back)="navigation.leaveFor('/admin/tabs/ptw')">
      <ion-button aria-label="Choose days" (click)="chooseDays()">
        <ion-icon aria-hidden="true" slot="icon-only" name="calendar-outline" />
      </ion-button>
    </app-page-header>
    <ion-content>
      <app-pull-to-refresh [refresh]="reload" />
      @if (days(); as days) {
        <div class="days">
          <button type="button" (click)="chooseDays()">
            {{ days.first | date: 'MMM d, y' }} - {{ days.last | date: 'MMM d, y' }}
          </button>
          <button type="button" aria-label="All days" (click)="this.days.set(undefined)">
            <ion-icon aria-hidden="true" name="close-outline" />
          </button>
        </div>
      }
      <app-paged-list emptyText="PTW List Not Available" [searchable]="false" [fetch]="fetch()" [step]="10">
        <ng-template let-permit>
          <div class="permit">
            <app-record-card [rows]="lines(permit)" [status]="status(permit)" (open)="openDetails(permit)" />
            @if (mayExtend(permit)) {
              <ion-button fill="outline" (click)="extendPTW(permit)">Extend PTW</ion-button>
            }
          </div>
        </ng-template>
      </app-paged-list>
      <ion-fab slot="fixed" vertical="bottom" horizontal="end">
        <ion-fab-button aria-label="Raise a permit" (click)="addPTW()"
          ><ion-icon aria-hidden="true" name="add"
        /></ion-fab-button>
      </ion-fab>
    </ion-content>
  `,
  styles: `
    /* Room under the last cards for the button that floats over them. */
    ion-content {
      --padding-bottom: 80px;
    }

    .days {
      display: flex;
      background: var(--app-surface);
    }

    .days button {
      min-width: 48px;
      min-height: 48px;
      font-weight: 600;
    }

    .days button:first-child {
      flex: 1;
      padding-inline-start: 48px;
    }

    .days ion-icon {
      font-size: 24px;
      vertical-align: middle;
    }

    .permit {
      display: grid;
      grid-template-rows: 1fr auto;
      gap: 8px;
    }

    .permit ion-button {
      margin: 0;
    }
  `,
  imports: [
    DatePipe,
    IonButton,
    IonContent,
    IonFab,
    IonFabButton,
    IonIcon,
    PageHeader,
    PagedList,
    PullToRefresh,
    RecordCard,
  ],
})
export default class PtwListPage {
  private readonly api = inject(RestApi);
  protected readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  protected readonly category = {
    cat_id: routeParam('cat_id') ?? '',
    cat_name: routeParam('cat_name') ?? '',
  };
  protected readonly days = signal<DayRange | undefined>(undefined);
  private readonly list = viewChild.required<PagedList<ClassicPermitRow>>(PagedList);

  protected readonly fetch = computed(() => {
    const days = this.days();
    const query = {
      ...listQuery({ limit: 0, sorttype: 'desc' }),
      dateRange: days ? [days.first, days.last] : [],
      org_ref_id: this.user.getORGId(),
      plant_Id: this.user.getPlantId(),
      status: '',
      whereData: [clause('work_permit', 'permit_cat_ref_id', this.category.cat_id)],
    };
    return async () => ({ rows: rowsOf(await this.api.getPTWList(query)), pages: 1 });
  });

  constructor() {
    onReturn(() => this.list().revisit());
  }

  protected readonly reload = () => this.list().reload();

  protected lines(permit: ClassicPermitRow) {
    return [
      { label: 'Permit Name : ', value: permit.cat_name },
      { label: 'Start Date : ', value: dateText(permit.start_date, 'MMM d, y') },
      { label: 'End Date : ', value: dateText(permit.last_date, 'MMM d, y') },
      { label: 'Contract Type : ', value: contractName(permit.permit_contract_type) },
    ];
  }

  protected status(permit: ClassicPermitRow) {
    const status = listedStatus(permit);
    return status && { text: status.text, colour: `var(--app-${status.tone})` };
  }

  protected mayExtend({ permit_status, created_by }: ClassicPermitRow): boolean {
    return [2, 5].some((code) => sameEntry(code, permit_status)) && sameId(created_by, this.user.userId);
  }

  protected async chooseDays(): Promise<void> {
    const inputs = {
      title: 'Date',
      earliest: '2021-01-01',
      latest: yearAheadOr('2030-12-31'),
      range: this.days(),
    };
    const days = await this.overlays.modal<DayRange>(RangeCalendar, inputs);
    if (days) this.days.set(days);
  }

  protected openDetails({ id }: ClassicPermitRow): void {
    void this.navigation.open('/ptw-details', { ptw_id: id, ...this.category, byUrl: 'list' });
  }

  protected addPTW(): void {
    void this.navigation.open('/add-ptw', { ...this.category, r_by: 'pwt_list', update_id: '' });
  }

  protected extendPTW({ id }: ClassicPermitRow): void {
    void this.navigation.open('/extend-ptw', { ...this.category, r_by: 'pwt_list', update_id: id });
  }
}
