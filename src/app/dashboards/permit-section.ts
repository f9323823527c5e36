/*
 * Shows the permit counts by stage and two charts, each of which can be shared as a PDF. The three
 * figures go through `kept`, which asks the server and stores the answer for the plant, or falls
 * back on the stored one when offline or after a failure. `Figures` decides when to ask, and the
 * computed `pages` follows the answers. A download takes the page and the picture of its chart
 * card, and reports the outcome in a toast.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { downloadOutline } from 'ionicons/icons';
import { Id } from '../core/identifiers';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi, granted, rowsOf } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { SignedInUser } from '../core/signed-in-user';
import type { PermitCounts } from '../core/wire/rows/eptw';
import { sharePdf } from '../device/pdf';
import { ChartCard } from './chart-card';
import { hasFigures } from './chart-data';
import { Figures } from './figure';
import { ChartPage, byActivity, byCategory, pageOf, stages } from './permit-figures';
import { DashboardScope } from './scope';
import { SiteField } from './site-field';
import { StatTile } from './stat-tile';

addIcons({ downloadOutline });

/** Electronic permits: how many stand at each stage, what moved lately, and of which types they are. */
@Component({
  selector: 'app-permit-section',
  template: `
    <app-site-field />
    <h2 class="section-title">EPTW Stats</h2>
    <div class="tiles">
      @for (stage of stages; track stage.field) {
        <app-stat-tile [icon]="stage.icon" [label]="stage.tile" [value]="counts.value()?.[stage.field]" />
      }
    </div>
    <div class="charts">
      @for (page of pages(); track page.fileName) {
        <app-chart-card #card [chart]="page.chart">
          <ion-button
            fill="clear"
            [attr.aria-label]="'Download ' + page.chart.heading"
            [disabled]="!!downloading()"
            (click)="download(page, card.picture())"
          >
            @if (downloading() === page.fileName) {
              <ion-spinner />
            } @else {
              <ion-icon aria-hidden="true" slot="icon-only" name="download-outline" />
            }
          </ion-button>
        </app-chart-card>
      }
    </div>
  `,
  styleUrl: './section.css',
  imports: [ChartCard, IonButton, IonIcon, IonSpinner, SiteField, StatTile],
})
export class PermitSection {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);
  private readonly scope = inject(DashboardScope);

  readonly open = input(false);

  protected readonly stages = stages;

  /**
   * `kept` adds to these figures while the fields below are initialised, so this one has to come
   * first.
   */
  private readonly figures = new Figures(this.open, 20_000);
  /**
   * The two storage functions are handed over without their object and called bare, so they must
   * not depend on the caller for `this`.
   */
  protected readonly counts = this.kept<Partial<PermitCounts>>(
    async (query) => granted(await this.api.getEPTWDashboardCount(query)),
    this.offline.saveEPTWDashboardCount,
    this.offline.retrieveEPTWCount,
  );
  private readonly activity = this.kept<Parameters<typeof byActivity>[0]>(
    async (query) => granted(await this.api.getEPTWDashboardByActivity(query)),
    this.offline.saveEPTWDashboarByActivity,
    this.offline.retrieveEPTWDashboarByActivity,
  );
  private readonly categories = this.kept<Id[]>(
    async (query) => rowsOf(await this.api.getEPTWDashboardByCategory(query)),
    this.offline.saveEPTWDashboarByCategory,
    this.offline.retrieveEPTWDashboarByCategory,
  );
  /**
   * A figure without an answer gives a page with nothing in it, which `hasFigures` drops; its card
   * appears once there is something to count.
   */
  protected readonly pages = computed(() =>
    [byActivity(this.activity.value() ?? {}), byCategory(this.categories.value() ?? [])].filter(({ chart }) =>
      hasFigures(chart),
    ),
  );

  /**
   * The file name of the page that is being made into a PDF. While it is set, the download buttons
   * of all cards are disabled, and the card it belongs to shows the spinner.
   */
  protected readonly downloading = signal('');

  /** What the server says, kept for later; while it can't be reached, what was kept for the plant. */
  private kept<Answer>(
    ask: (query: object) => Promise<Answer>,
    keep: (plant: Id, figures: unknown) => void,
    retrieve: (plant: Id) => Answer | [],
  ) {
    const kept = (plant: Id) => {
      const figures = retrieve(plant);
      // An empty list is how the storage says that it has nothing for the plant. It becomes
      // `undefined`, which a figure takes as no answer.
      return Array.isArray(figures) && !figures.length ? undefined : (figures as Answer);
    };
    return this.figures.add<Answer>(async ({ plant }) => {
      if (!this.scope.online()) return kept(plant);
      try {
        const answer = await ask({ org_ref_id: this.user.getORGId(), plant_ref_id: plant });
        // Reached only when the request and the check of its answer went through, so a failure
        // does not replace what was kept.
        keep(plant, answer);
        return answer;
      } catch (error) {
        // Kept figures hide the failure from `Figure`. Without them the error goes on to `load`,
        // which catches it and notes the figure as lost.
        const figures = kept(plant);
        // A failure is made good sooner than figures grow old.
        if (!figures) throw error;
        return figures;
      }
    });
  }

  protected async download(page: ChartPage, picture: string): Promise<void> {
    this.downloading.set(page.fileName);
    try {
      const isDone = await sharePdf(pageOf(page, picture), page.fileName);
      // When `sharePdf` reports that it was not done, without throwing, no message appears.
      if (isDone) this.overlays.toastMsg('PDF downloaded successfully');
    } catch {
      this.overlays.toastMsg('Could not download PDF');
    } finally {
      // Runs after success and failure alike; otherwise the buttons would stay disabled.
      this.downloading.set('');
    }
  }
}
