import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular';
import { Id } from '../core/identifiers';
import { RestApi } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import { EmptyState } from '../ui/empty-state';
import { ChartCard } from './chart-card';
import { ChartData, hasFigures } from './chart-data';
import { Figure, Figures } from './figure';
import { DashboardScope } from './scope';
import { SiteField } from './site-field';

/** Either list may be absent from an answer that has others. */
type Drawn = Record<'labels', string[] | null | undefined> & Record<'values', Id[] | null | undefined>;

/** One question to the server, and how its answer is drawn. */
export interface ChartRow extends Pick<ChartData, 'heading' | 'kind' | 'inOnes'> {
  ask: (api: RestApi, place: { organisation: Id; plant: Id }) => Promise<Drawn>;
  /** In place of the usual ones, one for the line or one for each value. */
  colour?: string | string[];
}

/** A section that is all charts, each of which shows when it has something to show. */
@Component({
  selector: 'app-chart-section',
  template: `
    <app-site-field />
    @if (drawn().length) {
      <div class="charts">
        @for (chart of drawn(); track chart.heading) {
          <app-chart-card [chart]="chart" />
        }
      </div>
    } @else if (isComing()) {
      <ion-skeleton-text animated class="placeholder" />
    } @else {
      <app-empty-state [text]="'Dashboard data not found. \\n' + hint()" />
    }
  `,
  styleUrl: './section.css',
  imports: [ChartCard, EmptyState, IonSkeletonText, SiteField],
})
export class ChartSection implements OnInit {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);
  private readonly scope = inject(DashboardScope);

  readonly charts = input.required<ChartRow[]>();
  readonly open = input(false);

  private readonly figures = new Figures(this.open, 60_000);
  private readonly made = signal<Figure<ChartData>[]>([]);
  private readonly answers = computed(() => this.made().map((figure) => figure.value()));

  protected readonly drawn = computed(() =>
    this.answers().filter((chart): chart is ChartData => !!chart && hasFigures(chart)),
  );
  protected readonly isComing = computed(() => this.answers().includes(undefined));
  /** Another plant is of no help where the server can't be reached. */
  protected readonly hint = computed(() =>
    this.answers().some(Boolean) ? 'Please change plant filter.' : '',
  );

  ngOnInit(): void {
    this.made.set(this.charts().map((row) => this.figure(row)));
  }

  private figure({ ask, colour, ...row }: ChartRow) {
    return this.figures.add<ChartData>(async ({ plant }) => {
      if (!this.scope.online()) return undefined;
      const { labels, values } = await ask(this.api, { organisation: this.user.getORGId(), plant });
      return { ...row, labels: labels ?? [], series: [{ values: values ?? [], colour }], shortLegend: true };
    });
  }
}
