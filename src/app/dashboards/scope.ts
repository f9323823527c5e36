import { Injectable, computed, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { alike } from '../core/alike';
import { ConnectionService } from '../core/connection';
import { TAG_OBSERVATION_TYPE } from '../core/constants';
import { formatInstant } from '../core/dates';
import { Id, sameId } from '../core/identifiers';
import { LocalStore } from '../core/local-store';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi, rowsOf } from '../core/rest-api';
import { inSight } from '../core/screen/navigation';
import { onRetry } from '../core/screen/reading';
import { SignedInUser } from '../core/signed-in-user';
import { organisation, sites } from '../core/sites';
import type { Named, Organisation } from '../core/wire/rows/shared';
import { DayRange } from '../ui/fields/range-calendar';

/** Its identifier stands for all areas in the lists by severity too. */
export const ALL_AREAS: Named = { id: 'All', name: 'All Areas' };

/** What the figures are narrowed to. */
export interface Scope {
  organisation: Id;
  plant: Id;
  area: Id;
  /** All days when there is none. */
  days: DayRange | null;
}

/** The choices that the sections of the dashboard share. They last as long as its page. */
@Injectable()
export class DashboardScope {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly user = inject(SignedInUser);
  private readonly sites = sites();

  readonly inSight = inSight();
  readonly online = toSignal(inject(ConnectionService).connectionState, { requireSync: true });

  /** How many questions wait for their answers. */
  readonly loading = signal(0);
  /** What asked those whose answers got lost: it does so again soon. */
  readonly lost = new Set<{ load(): Promise<void> }>();
  private readonly places = { load: () => this.findPlants() };

  private readonly organisation = signal<Id>('');
  private readonly found = signal<Named[] | undefined>(undefined, { equal: alike });
  /** Whether the server has named them; else they are what was kept of an earlier answer. */
  private isConfirmed = false;
  readonly plants = computed(() => this.found() ?? []);
  /** Stays chosen when the server adds another one to the list. */
  readonly plant = linkedSignal<Named[], Id>({
    source: this.plants,
    computation: (plants, before) =>
      (plants.find(({ id }) => sameId(id, before?.value)) ?? plants[0])?.id ?? '',
  });

  /** The generation of observations that the organisation works with; the third is counted by area too. */
  readonly generation = signal(Number(inject(LocalStore).get(TAG_OBSERVATION_TYPE)));
  // Another plant has other areas.
  readonly areas = linkedSignal({ source: this.plant, computation: () => [ALL_AREAS] });
  readonly area = linkedSignal({ source: this.plant, computation: () => ALL_AREAS.id });
  /** Whether the user is the head of an area of the plant. */
  readonly isAreaHead = linkedSignal({ source: this.plant, computation: () => false });

  private readonly today = signal(new Date().toDateString());
  private readonly chosenDays = signal<DayRange | null | undefined>(undefined);
  /** Until the user chooses, the year that ends today, even when the app stays open for days. */
  readonly days = computed(() => {
    const chosen = this.chosenDays();
    return chosen === undefined ? yearUpTo(new Date(this.today())) : chosen;
  });

  /** A new object after each change, so that it tells whose figures are whose; none until the plants are known. */
  readonly chosen = computed<Scope | undefined>(
    () =>
      this.found() && {
        organisation: this.organisation(),
        plant: this.plant(),
        area: this.area(),
        days: this.days(),
      },
  );

  constructor() {
    void this.findPlants();
    onRetry(() => this.online() && this.lost.forEach((question) => void question.load()));
  }

  chooseDays(days: DayRange | null): void {
    this.chosenDays.set(days);
  }

  /** Before each loading: by now it may be another day, and the server may tell what it did not tell before. */
  refresh(): void {
    this.today.set(new Date().toDateString());
    if (!this.isConfirmed) void this.findPlants();
    else if (this.generation() === 3 && this.areas().length === 1) this.findAreas().catch(() => undefined);
  }

  private async findPlants(): Promise<void> {
    const [organisations, plants] = await Promise.all([
      organisation(this.api, this.user.getORGId()).catch(() => null),
      this.sites().catch(() => null),
    ]);
    if (organisations) this.offline.saveOrgListForDashboard(organisations);
    if (plants) this.offline.savePlantListForDashboard(plants);
    this.isConfirmed = Boolean(organisations?.length && plants?.length);
    if (organisations && plants) this.lost.delete(this.places);
    else this.lost.add(this.places);
    const [own] = organisations ?? this.offline.retrieveOrgList<Organisation[]>() ?? [];
    this.organisation.set(own?.id ?? this.user.getORGId());
    this.found.set(plants ?? this.offline.retrievePlantList<Named[]>() ?? []);
  }

  private async findAreas(): Promise<void> {
    const plantId = this.plant();
    const [areas, memberships] = await Promise.all([
      this.api
        .nodeGetAreabyPlantUAUC3({ plantId })
        .then((answer) => rowsOf({ ...answer, data: answer.areaIds })),
      this.api.nodeGetIncPlantDetailsUAUC3().then(rowsOf),
    ]);
    if (plantId !== this.plant()) return;
    this.areas.set([ALL_AREAS, ...areas]);
    const membership = memberships.find(({ plant_ref_id }) => sameId(plant_ref_id, plantId));
    this.isAreaHead.set(sameId(membership?.area_employee_role, 1));
  }
}

function yearUpTo(last: Date): DayRange {
  const first = new Date(last);
  first.setDate(first.getDate() - 360);
  return { first: formatInstant(first, 'yyyy-MM-dd'), last: formatInstant(last, 'yyyy-MM-dd') };
}
