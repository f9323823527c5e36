import { Component, computed, inject, signal, viewChild, viewChildren } from '@angular/core';
import {
  IonContent,
  IonFab,
  IonFabButton,
  IonIcon,
  IonLabel,
  IonSegment,
  IonSegmentButton,
} from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add } from 'ionicons/icons';
import { reloadSignal } from '../../core/data-changed';
import { Clause, clause } from '../../core/list-query';
import { Navigation, onVisit } from '../../core/navigation';
import { RestApi } from '../../core/rest-api';
import { Named, Observation } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { sites } from '../../core/sites';
import { NotificationBell } from '../../ui/notification-bell';
import { PageHeader } from '../../ui/page-header';
import { PagedList } from '../../ui/paged-list';
import { PickField } from '../../ui/pick-field';
import { PullToRefresh } from '../../ui/pull-to-refresh';
import { TAB_LIST, observationQuery } from './list-settings';
import { ObservationCard } from './observation-card';

addIcons({ add });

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
  styles: `
    app-pick-field {
      display: block;
      padding: 12px var(--app-gap) 4px;
    }

    /* Room under the last cards for the button that floats over them. */
    ion-content {
      --padding-bottom: 80px;
    }
  `,
  host: { class: 'ion-page' },
  imports: [
    IonContent,
    IonFab,
    IonFabButton,
    IonIcon,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    NotificationBell,
    ObservationCard,
    PageHeader,
    PagedList,
    PickField,
    PullToRefresh,
  ],
})
export class TabList {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly user = inject(SignedInUser);
  private readonly findSites = sites();
  protected readonly settings = inject(TAB_LIST);

  private readonly bell = viewChild(NotificationBell);
  private readonly content = viewChild.required(IonContent);
  private readonly lists = viewChildren<PagedList<Observation>>(PagedList);

  protected readonly sites = signal<Named[]>([]);
  protected readonly plant = signal(this.settings.sites ? undefined : this.user.getPlantId());
  protected readonly chosen = signal('Assign');
  protected readonly tabs = computed(() => {
    const plant = this.plant();
    const { request, query, split } = this.settings;
    return (split?.(this.user) ? halves : whole).map(({ name, statuses }) => {
      const fetch = async (page: number) => {
        const record = { page, limit: 50, ...query(plant!, statuses, this.user) };
        const { data, pages } = await this.api[request](observationQuery(record));
        // Page 0 is the whole list.
        return { rows: data, pages: record.page ? pages : 1 };
      };
      return { name, fetch: plant ? fetch : undefined };
    });
  });

  constructor() {
    reloadSignal(this.settings.topic).onChange(() => {
      this.bell()?.refresh();
      void this.reload();
    });
    onVisit(() => {
      if (this.settings.sites === 'first again') {
        this.plant.set(this.sites()[0]?.id);
        void this.content().scrollToTop();
      }
      void this.findSite();
      for (const list of this.lists()) list.revisit();
    });
  }

  protected readonly reload = () =>
    Promise.all([this.findSite(), ...this.lists().map((list) => list.reload())]);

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

  /** Without a site there is no list, so it is asked for until it has come. */
  private async findSite(): Promise<void> {
    if (this.plant()) return;
    const found = await this.findSites().catch(() => []);
    this.sites.set(found);
    this.plant.update((plant) => plant ?? found[0]?.id);
  }
}
