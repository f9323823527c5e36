/*
 * Shows the counts and two charts of classic permits for the signed-in user's plant. It passes
 * `Figures` a fixed scope, so choosing another plant changes nothing here; the real plant is read
 * from the user when each question is sent. The answers feed the tiles directly and the charts
 * through computed values, which stay empty until there is an answer.
 */
import { Component, computed, inject, input } from '@angular/core';
import {
  closeCircleOutline,
  constructOutline,
  documentLockOutline,
  expandOutline,
  lockClosed,
  newspaperOutline,
} from 'ionicons/icons';
import { RestApi, granted } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import { ChartCard } from './chart-card';
import { ChartData } from './chart-data';
import { Figures } from './figure';
import type { Scope } from './scope';
import { StatTile } from './stat-tile';

/**
 * `as const` keeps the field names as literal types, so that the template can index the answer
 * with them.
 */
const counts = [
  { field: 'totalopen', label: 'Open', icon: constructOutline },
  { field: 'process', label: 'In Progress', icon: constructOutline },
  { field: 'suspend', label: 'Suspended', icon: documentLockOutline },
  { field: 'closed', label: 'Closed', icon: closeCircleOutline },
  { field: 'extend', label: 'Extended', icon: expandOutline },
  { field: 'expire', label: 'Expired', icon: lockClosed },
  { field: 'data', label: 'Worker On Site', icon: lockClosed },
] as const;

/**
 * One shared object on purpose: `Figure` compares scopes by identity, so a fresh one at each call
 * would never match its answer. `plant` must not be empty, or `load` would skip the question; the
 * texts themselves are not sent.
 */
const own: Scope = { organisation: 'own', plant: 'own', area: '', days: null };

/** Classic permits of the user's own plant, whichever plant the other sections count. */
@Component({
  selector: 'app-ptw-section',
  template: `
    <h2 class="section-title">Permit Stats</h2>
    <div class="tiles">
      <app-stat-tile label="New Permits" [icon]="newIcon" [value]="fresh.value()" />
      @for (count of counts; track count.field) {
        <app-stat-tile [icon]="count.icon" [label]="count.label" [value]="stats.value()?.[count.field]" />
      }
    </div>
    <div class="charts">
      <app-chart-card [chart]="byCategory()" />
      <app-chart-card [chart]="byActivity()" />
    </div>
  `,
  styleUrl: './section.css',
  imports: [ChartCard, StatTile],
})
export class PtwSection {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);

  readonly open = input(false);

  protected readonly counts = counts;
  protected readonly newIcon = newspaperOutline;

  /**
   * The third argument takes the place of the chosen scope, so these figures don't wait for the
   * plants to be known.
   */
  private readonly figures = new Figures(this.open, 20_000, own);
  protected readonly stats = this.figures.add(async () => granted(await this.api.getPTWStats(this.plant())));
  protected readonly fresh = this.figures.add(
    async () => granted(await this.api.getPTWTOpen(this.plant())).data,
  );
  private readonly categories = this.figures.add(async () =>
    granted(await this.api.getPTWCatDashboard(this.plant())),
  );
  private readonly activity = this.figures.add(async () =>
    granted(await this.api.getPTWDashboard(this.plant())),
  );

  protected readonly byCategory = computed<ChartData>(() => {
    const { name, data } = this.categories.value() ?? {};
    return { heading: 'By Category', kind: 'doughnut', labels: name ?? [], series: [{ values: data ?? [] }] };
  });
  /**
   * Each series has a stack of its own, so a date gets three bars side by side, although the axes
   * are set to stacked.
   */
  protected readonly byActivity = computed<ChartData>(() => {
    const { date, openn, inProgress, close } = this.activity.value() ?? {};
    return {
      heading: 'By Activity',
      kind: 'bar',
      labels: date ?? [],
      series: [
        { name: 'Open', values: openn ?? [], colour: '#addfe1', stack: 'open' },
        { name: 'In Progress', values: inProgress ?? [], colour: '#f6cf76', stack: 'progress' },
        { name: 'Closed', values: close ?? [], colour: '#7ffc03', stack: 'closed' },
      ],
    };
  });

  /**
   * Declared after its users, which is fine because they call it when a figure loads, not while
   * the fields are set up. As a function it picks up the user's current plant at each request.
   */
  private readonly plant = () => ({ plant_Id: this.user.getPlantId() });
}
