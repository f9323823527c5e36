/*
 * Shows inspection categories as tiles with rings, then the counts and scores of one checklist.
 * Data runs down a chain of signals: the loaded categories and the tapped position give the
 * category, that gives its checklists, and these with the user's pick give the checklist that the
 * counts and scores are asked for. A new load of categories therefore passes through the whole
 * chain, which is why position and pick each have a rule for what survives it. The chart by area
 * hangs on the category alone.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonCard } from '@ionic/angular';
import { checkmarkCircleOutline, closeCircleOutline, newspaperOutline } from 'ionicons/icons';
import { Id, sameId } from '../core/identifiers';
import { RestApi, granted, rowsOf } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import type { Named } from '../core/wire/rows/shared';
import { PickField } from '../ui/fields/pick-field';
import { ProgressRing } from '../ui/progress-ring';
import { ChartCard } from './chart-card';
import { ChartData } from './chart-data';
import { CategoryFigures, meanOf, scoreChart } from './checklist-figures';
import { type Figure, Figures } from './figure';
import { Scope } from './scope';
import { SiteField } from './site-field';
import { StatTile } from './stat-tile';

/** Inspections: how far each category has come, and one of its checklists in detail. */
@Component({
  selector: 'app-checklist-section',
  template: `
    <app-site-field />
    <h2 class="section-title">Category</h2>
    <div class="tiles">
      @for (row of categories.value(); track row.id) {
        <ion-card button [class.chosen]="row === category()" (click)="show($index)">
          <app-progress-ring [percent]="row.percent" />
          {{ row.cat_name }}
        </ion-card>
      }
    </div>
    @if (areas.value(); as chart) {
      <app-chart-card [chart]="chart" />
    }
    <h2 class="section-title">Inspection</h2>
    <app-pick-field
      idField="id"
      textField="name"
      [emptyText]="checklist() ? 'Inspection' : 'Inspection: Select'"
      [items]="checklists() ?? []"
      [value]="checklist()"
      (picked)="picked.set($event.id)"
    />
    <div class="counts">
      @for (tile of tiles; track tile.label) {
        <app-stat-tile
          upright
          [icon]="tile.icon"
          [colour]="tile.colour"
          [label]="tile.label"
          [value]="counts()?.[$index]"
        />
      }
    </div>
    @if (scores.value()?.chart; as chart) {
      <app-chart-card [chart]="chart" />
    }
  `,
  styleUrl: './section.css',
  styles: `
    ion-card::part(native) {
      display: grid;
      gap: 8px;
      place-items: center;
      padding: 16px 8px;
      text-align: center;
    }

    .chosen {
      border-color: var(--ion-color-primary);
    }

    .counts {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: 8px;
    }
  `,
  imports: [ChartCard, IonCard, PickField, ProgressRing, SiteField, StatTile],
})
export class ChecklistSection {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);

  readonly open = input(false);

  /**
   * The order matters: the template reads each tile's count by its index, so it must match the
   * list that `details` returns.
   */
  protected readonly tiles = [
    { label: 'Assigned', icon: newspaperOutline, colour: '#44c8f5' },
    { label: 'Completed', icon: checkmarkCircleOutline, colour: '#1dcf26' },
    { label: 'Not Completed', icon: closeCircleOutline, colour: '#f31202' },
  ];

  private readonly figures = new Figures(this.open, 20_000);
  /**
   * Loads in two steps: the list of categories, then the checklists of each one side by side. The
   * inner catch keeps one failed category from rejecting the whole `Promise.all`; a failure of the
   * first request still rejects everything.
   */
  protected readonly categories: Figure<CategoryFigures[]> = this.figures.add<CategoryFigures[]>(
    async (scope) => {
      const rows = rowsOf(await this.api.getChkCatList(this.query(scope)));
      return Promise.all(
        rows.map(async ({ id, cat_name }) => {
          try {
            const { data, data_percent } = granted(await this.api.getChkListByCatP(this.query(scope, id)));
            return { id, cat_name, checklists: data ?? [], percent: meanOf(data_percent) };
          } catch {
            // It keeps what was known, at first an empty ring.
            const known = this.categories.value()?.find((row) => sameId(row.id, id));
            // The fresh id and name come after the spread, so they win over the known ones. On a
            // first load `known` is undefined and spreads to nothing, which leaves checklists and
            // percent unset.
            return { ...known, id, cat_name };
          }
        }),
      );
    },
  );
  /** Of the tile tapped last. It stays when the figures come anew, and in another plant. */
  protected readonly position = signal(0);
  /**
   * Falls back to the first category when the new list is too short for the position: with
   * position 4 and three categories, the first is chosen. Undefined while loading or when there
   * are none.
   */
  protected readonly category = computed(() => {
    const categories = this.categories.value();
    return categories?.[this.position()] ?? categories?.[0];
  });
  /** Unknown until the categories have come. */
  protected readonly checklists = computed(
    () => this.categories.value() && (this.category() ? this.category()?.checklists : []),
  );
  /** Chosen from the list; forgotten once it is no longer listed. */
  protected readonly picked = linkedSignal<Named[] | null | undefined, Id | undefined>({
    source: this.checklists,
    // The comparison with false tells two cases apart. Rows that are still unknown give undefined,
    // so the pick is kept; a known list without the pick, even an empty one, gives false and drops
    // it.
    computation: (rows, before) =>
      rows?.some(({ id }) => sameId(id, before?.value)) === false ? undefined : before?.value,
  });
  /**
   * Without a pick the first checklist counts as chosen. An unknown or empty list gives undefined.
   */
  protected readonly checklist = computed(() => {
    const checklists = this.checklists();
    return checklists ? (this.picked() ?? checklists[0]?.id) : undefined;
  });

  /**
   * Assigned, completed and not completed, in the order of `tiles`.
   */
  private readonly details = this.figures.addAbout<Id[], Id>(this.checklist, async (scope, id) => {
    const answer = granted(await this.api.getChkListDetail(this.query(scope, id)));
    return [answer.data, answer.user_completed, answer.user_not_completed];
  });
  /** Where there is nothing to count, the counts are known all the same. */
  protected readonly counts = computed(() =>
    this.checklists()?.length === 0 ? [0, 0, 0] : this.details.value(),
  );
  /**
   * The chart is wrapped in an object because `scoreChart` gives undefined without periods; an
   * answer without bars thus still differs from no answer.
   */
  protected readonly scores = this.figures.addAbout(this.checklist, async (scope, id) => {
    const { date, data } = granted(await this.api.getCheckListData(this.query(scope, id)));
    return { chart: scoreChart(date ?? [], data ?? []) };
  });

  /** Only this category is counted by area. */
  private readonly byArea = computed(() => {
    // The name is compared without surrounding spaces but with its exact capitals; any other
    // category gives undefined.
    const { id, cat_name } = this.category() ?? {};
    return cat_name?.trim() === 'Fire Safety' ? id : undefined;
  });
  protected readonly areas = this.figures.addAbout<ChartData, Id>(this.byArea, async (scope, id) => {
    const { data, data_percent } = granted(await this.api.getAreaChartData(this.query(scope, id)));
    // Without areas there is no chart, and the template leaves the card out.
    if (!data?.length) return undefined;
    return {
      heading: 'By Area',
      kind: 'doughnut',
      labels: data,
      series: [{ values: data_percent ?? [] }],
    };
  });

  /** A tap on a tile begins with its first checklist again. */
  protected show(position: number): void {
    this.position.set(position);
    // Needed because a second tap on the same tile leaves the list as it was, so the pick would
    // not be recomputed by itself.
    this.picked.set(undefined);
  }

  /**
   * The same `id` field carries a category in some requests and a checklist in others; it is
   * undefined when the categories themselves are asked for.
   */
  private query({ plant }: Scope, id?: Id) {
    return { id, orgId: this.user.getORGId(), plant_ref_id: plant };
  }
}
