/*
 * Shows the observation figures of the chosen scope and leads on to the matching lists. The counts
 * come first: their answer sets the shared generation, and that decides whether the charts by user
 * or by employee are asked for at all. `shown` joins whatever has arrived into one view for the
 * template, while `Figures` repeats the questions as long as the section is open and in sight.
 * Choosing days changes the scope, which in turn makes the figures load anew.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import {
  IonCard,
  IonCardContent,
  IonCardHeader,
  IonCardTitle,
  IonIcon,
  IonSkeletonText,
} from '@ionic/angular';
import { addIcons } from 'ionicons';
import { calendarOutline, chevronForward, shieldCheckmarkOutline } from 'ionicons/icons';
import { UAUC2_FILTER, UAUC3_FILTER } from '../core/constants';
import { todayText } from '../core/dates';
import { LocalStore } from '../core/local-store';
import { RestApi, granted, listed, rowsOf } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { SignedInUser } from '../core/signed-in-user';
import { EmptyState } from '../ui/empty-state';
import { PickField } from '../ui/fields/pick-field';
import { DayRange, RangeCalendar } from '../ui/fields/range-calendar';
import { LoadingRows } from '../ui/lists/loading-rows';
import { ChartCard } from './chart-card';
import { hasFigures } from './chart-data';
import { Figures } from './figure';
import {
  Severity,
  byArea,
  byAssignedEmployee,
  byAssignedUser,
  byCategory,
  byKind,
  byStatus,
  countsQuery,
  employeesQuery,
  inPlace,
  readCounts,
  severityBars,
} from './observation-figures';
import { DashboardScope } from './scope';
import { SiteField } from './site-field';
import { StatTile } from './stat-tile';

addIcons({ calendarOutline, chevronForward, shieldCheckmarkOutline });

/** Unsafe acts and conditions: how many, how severe, how far along. */
@Component({
  selector: 'app-observation-section',
  templateUrl: './observation-section.html',
  styleUrls: ['./section.css', './observation-section.css'],
  imports: [
    ChartCard,
    DatePipe,
    EmptyState,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardTitle,
    IonIcon,
    IonSkeletonText,
    LoadingRows,
    PickField,
    SiteField,
    StatTile,
  ],
})
export class ObservationSection {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);
  protected readonly scope = inject(DashboardScope);

  readonly open = input(false);

  /**
   * Has to stand before the fields that call `add`, since initialisers run in order. The figures
   * are asked again every 20 seconds.
   */
  private readonly figures = new Figures(this.open, 20_000);
  private readonly counts = this.figures.add(async (scope) => {
    const [row] = rowsOf(await this.api.nodeGetUAUCDashboard(countsQuery(scope)));
    if (!row) return undefined;
    const counts = readCounts(row);
    // A side effect on the shared scope: a new generation changes the subjects of `users` and
    // `employees`, which then load by themselves. An answer without one leaves the last known
    // generation in place.
    if (counts.observation_type) this.scope.generation.set(counts.observation_type);
    return counts;
  });
  protected readonly daysSinceLast = this.figures.add(async ({ organisation, plant }) => {
    const [row] = rowsOf(await this.api.getLastIncDays({ orgId: organisation, plantid: plant }));
    // A missing row or a text that is no number counts as 0, and so does a negative number.
    return Math.max(Number(row?.days) || 0, 0);
  });
  private readonly groups = this.figures.add(async (scope) => {
    // Only the place goes into this query; the chosen days don't narrow it.
    const query = { orgId: scope.organisation, whereData: inPlace(scope) };
    const answer = listed(await this.api.getStatsByArea(query));
    return [byArea(answer), byCategory(answer)];
  });
  /**
   * `|| undefined` matters: `addAbout` waits on `undefined`, whereas `false` would count as a
   * subject and send the question.
   */
  private readonly users = this.figures.addAbout(
    () => (this.scope.generation() === 2 && this.user.isPlantSafetyOfficer()) || undefined,
    async () => [byAssignedUser(granted(await this.api.getUAUC2StatsByAssignedUsers()))],
  );
  private readonly employees = this.figures.addAbout(
    () => (this.scope.generation() === 3 && this.scope.isAreaHead()) || undefined,
    async (scope) => {
      const query = employeesQuery(scope);
      // No sound query means no request; the figure then has no answer and adds no chart.
      if (!query) return undefined;
      return [byAssignedEmployee(listed(await this.api.getUAUC3StatsByAssignedEmployees(query)))];
    },
  );

  /** Undefined while the counts are on their way, null when there is nothing to show. */
  protected readonly shown = computed(() => {
    const counts = this.counts.value();
    if (counts === undefined) return undefined;
    // Null counts and a sum of 0 both end here, so the charts below can rely on at least one
    // observation.
    if (!counts || counts.ua + counts.uc === 0) return null;
    // Figures that are still on their way, or can't be had, add nothing, so the counts appear
    // without waiting for them.
    const others = [this.groups, this.users, this.employees].flatMap((figure) => figure.value() ?? []);
    return {
      kinds: byKind(counts),
      severities: severityBars(counts),
      charts: [byStatus(counts, this.scope.generation()), ...others.filter(hasFigures)],
    };
  });

  /** Other filters are of no help where the server can't be reached. */
  protected readonly hint = computed(() =>
    this.counts.value() ? 'Please change date and plant filter.' : '',
  );

  protected async chooseDays(): Promise<void> {
    const latest = todayText();
    const inputs = { title: 'Date', earliest: '2021-01-01', latest, range: this.scope.days() };
    const days = await this.overlays.modal<DayRange>(RangeCalendar, inputs);
    // A calendar closed without a choice leaves the days as they were.
    if (days) this.scope.chooseDays(days);
  }

  /** The lists of the later generations read their filter from the store. */
  protected OpenIssueList(severity: Severity): void {
    const plant = String(this.scope.plant());
    const generation = this.scope.generation();
    if (generation === 3) {
      // The filter has to be in the store before the navigation, because the list reads it from
      // there.
      this.store.set(UAUC3_FILTER.area, String(this.scope.area()));
      this.store.set(UAUC3_FILTER.plant, plant);
      this.store.set(UAUC3_FILTER.severity, severity);
      void this.navigation.open('/observation3-list-by-filter');
    } else if (generation === 2) {
      this.store.set(UAUC2_FILTER.plant, plant);
      this.store.set(UAUC2_FILTER.severity, severity);
      void this.navigation.open('/observation2-list-by-filter');
    } else {
      // Here the filter travels with the navigation itself, and the store stays untouched.
      void this.navigation.open('/issue-list-by-filter', { type: severity, plant_id: plant });
    }
  }
}
