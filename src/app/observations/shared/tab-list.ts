import { Component, computed, inject, signal, viewChildren } from '@angular/core';
import { IonLabel, IonSegment, IonSegmentButton } from '@ionic/angular';
import { TAG_FIRST_LIST } from '../../core/constants';
import { LocalStore } from '../../core/local-store';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Navigation } from '../../core/screen/navigation';
import { SignedInUser } from '../../core/signed-in-user';
import { Clause, clause } from '../../core/wire/list-query';
import type { Observation } from '../../core/wire/rows/observations';
import { PagedList } from '../../ui/lists/paged-list';
import { SiteList, siteChoice } from '../../ui/lists/site-list';
import { NotificationBell } from '../../ui/notification-bell';
import { TAB_LIST, observationQuery } from './list-settings';
import { ObservationCard } from './observation-card';

const either = (first: string, second: string) => [
  clause('incident_details', 'status', first, 'AND', '('),
  clause('incident_details', 'status', second, 'OR', ')'),
];

const whole: { name: string; statuses: Clause[] }[] = [{ name: '', statuses: [] }];
const halves = [
  { name: 'Assign', statuses: either('open', 'in progress') },
  { name: 'Review/Closed', statuses: either('review', 'close') },
];

/** The observations of a tab bar: what the page around it provides as `TAB_LIST` makes it one generation's. */
@Component({
  selector: 'app-tab-list',
  templateUrl: './tab-list.html',
  styles: ':host { display: contents }',
  imports: [IonLabel, IonSegment, IonSegmentButton, NotificationBell, ObservationCard, PagedList, SiteList],
})
export class TabList {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);
  protected readonly settings = inject(TAB_LIST);

  private readonly lists = viewChildren<PagedList<Observation>>(PagedList);

  protected readonly site = this.settings.sites
    ? siteChoice({ firstAgain: this.settings.sites === 'first again' })
    : undefined;
  private readonly plant = computed(() => (this.site ? this.site.id() : this.user.getPlantId()));
  protected readonly chosen = signal('Assign');
  protected readonly tabs = computed(() => {
    const plant = this.plant();
    const { request, query, split } = this.settings;
    return (split?.(this.user) ? halves : whole).map(({ name, statuses }) => {
      const fetch = async (page: number) => {
        this.store.set(TAG_FIRST_LIST, '0');
        const record = { page, limit: 50, ...query(plant!, statuses, this.user) };
        const answer = await this.api[request](observationQuery(record));
        // Page 0 is the whole list.
        return { rows: rowsOf(answer), pages: record.page ? answer.pages : 1 };
      };
      return { name, fetch: plant ? fetch : undefined };
    });
  });

  protected readonly keep = (row: Observation) =>
    this.tabs().length > 1 || !this.settings.keep || this.settings.keep(row, this.user.userId);

  protected choose(tab: unknown): void {
    this.chosen.set(String(tab));
    for (const list of this.lists()) list.searchText.set('');
  }

  protected add(): void {
    void this.navigation.open(this.settings.wizard, { plantID: this.plant() });
  }

  protected edit(row: Observation): void {
    void this.navigation.open(this.settings.wizard, { plantID: this.plant(), isEdit: '1', incDetails: row });
  }

  protected open({ id, status }: Observation): void {
    void this.navigation.open(this.settings.view, { id, status, type: this.settings.type });
  }
}
