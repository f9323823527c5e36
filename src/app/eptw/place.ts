import { Injectable, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { type Id, sameEntry } from '../core/identifiers';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi, rowsOf } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import { clause } from '../core/wire/list-query';
import type { Campus, CampusLocation, ConfinedSpace } from '../core/wire/rows/eptw';
import { currentPosition } from '../device/position';
import { Choice } from '../ui/fields/choice';
import { type Permit, typeOf } from './permit';
import { Preload } from './preload';
import { ofPlant } from './queries';

/** A location together with what a permit keeps of it. One that is chosen anew has no confined space yet. */
type Place = CampusLocation & Pick<Permit, 'cse_id' | 'cse_no'>;

/** Where the work is done: a campus of the plant, and a location on it. Provided by the page that asks for it. */
@Injectable()
export class PermitPlace {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly user = inject(SignedInUser);

  readonly campus = new Choice<Campus>({
    idField: 'id',
    textField: 'campus_name',
    missing: 'Please select Campus',
  });
  /** What it is called depends on the type of the permit. */
  readonly location = new Choice<Place>({
    idField: 'id',
    textField: 'location_name',
    others: 'others',
    missing: 'Please select ',
    untyped: 'Please enter ',
  });
  /** The running number of the next permit; 0 while the server hasn't told how many there are. */
  readonly count = signal(0);

  constructor() {
    void this.campus.load(() => this.campuses());
    this.location.follow(this.campus, (campus) => this.locations(campus));
    void inject(Preload).keep('locations', 'confinedSpaces');
    // A typed place lies where the device is; one that a permit brought keeps what it had.
    effect(() => {
      if (this.location.isOthers() && this.location.chosen()?.latitude === undefined) void this.locate();
    });
  }

  /** Takes over where a stored permit is. */
  fill(permit: Permit): void {
    const { campus_id, campus_name, location_id, location_name, latitude, longitude, cse_id, cse_no } =
      permit;
    if (!campus_id || !location_id) return;
    this.campus.chosen.set({ id: campus_id, campus_name: campus_name ?? '' });
    this.location.chosen.set({
      id: location_id,
      location_name: location_name ?? '',
      latitude: latitude ?? '',
      longitude: longitude ?? '',
      cse_id,
      cse_no,
    });
    this.location.text.set(permit.cse_location_name ?? '');
  }

  /** What is still missing; `name` is what permits of this type call the location. */
  check(name: string): string | undefined {
    const missing = this.location.check();
    return this.campus.check() ?? (missing && missing + name);
  }

  /** The fields of the permit's record. */
  record() {
    const { latitude, longitude, cse_id, cse_no } = this.location.chosen() ?? {};
    return {
      latitude: String(latitude ?? ''),
      longitude: String(longitude ?? ''),
      campus_id: this.campus.id(),
      location_id: this.location.id(),
      cse_location_name: this.location.isOthers() ? this.location.text().trim() : '',
      cse_id: cse_id ?? 0,
      cse_no: cse_no ?? '',
    };
  }

  private async campuses(): Promise<Campus[]> {
    try {
      const answer = await this.api.getEPTWCampusList(ofPlant('eptw_campus', this.user));
      const campuses = rowsOf(answer);
      this.count.set(Number(answer.eptw_total ?? NaN) + 15 || 0);
      this.offline.saveEPTWCampusList(campuses);
      return campuses;
    } catch (error) {
      const kept = this.offline.retrieveCampusList<Campus[]>();
      if (kept) return kept;
      throw error;
    }
  }

  private async locations(campus: Id): Promise<Place[]> {
    // What was typed belongs to the campus that was chosen before.
    if (!this.location.chosen()) this.location.text.set('');
    try {
      const onCampus = clause('eptw_location', 'campus_id', campus);
      const query = ofPlant('eptw_location', this.user, onCampus);
      return rowsOf(await this.api.getEPTWCSELocationList(query));
    } catch {
      return this.offline.retrieveCSELocationList<Place & { campus_id: Id }>(campus);
    }
  }

  private async locate(): Promise<void> {
    const position = await currentPosition();
    if (!position || !this.location.isOthers()) return;
    const latitude = String(position.latitude);
    const longitude = String(position.longitude);
    this.location.chosen.update((place) => place && { ...place, latitude, longitude });
  }
}

/**
 * The confined space at that place, and which of its entries is used, for permits that allow work in one. Provided
 * beside `PermitPlace` by who asks for them. Where there is nothing to choose from, they are typed.
 */
@Injectable()
export class PermitSpace {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly place = inject(PermitPlace);
  private readonly user = inject(SignedInUser);

  readonly name = new Choice<ConfinedSpace>({
    idField: 'id',
    textField: 'cse_name',
    missing: 'Please select CSE Name',
  });
  readonly number = new Choice<{ name: string }>({
    idField: 'name',
    textField: 'name',
    missing: 'Please select CSE Number',
  });
  readonly isNameTyped = computed(() => this.name.rows()?.length === 0);
  readonly isNumberTyped = computed(() => this.number.rows()?.length === 0);

  private readonly permit = signal<Permit>({});
  /** What the permit says belongs to its own location. */
  private readonly stored = computed((): Permit => {
    const permit = this.permit();
    return sameEntry(permit.location_id, this.place.location.id()) ? permit : {};
  });
  readonly typedName = linkedSignal(() => this.stored().others_cse_name ?? '');
  readonly typedNumber = linkedSignal(() => numberOf(this.stored()));

  private readonly listed = computed(() => this.name.rows()?.find(({ id }) => sameEntry(id, this.name.id())));
  /** Nothing until a space is chosen. */
  private readonly numbers = computed(() => {
    if (this.isNameTyped()) return [];
    return this.listed() && (this.listed()!.cse_no ?? '').split(',').filter((number) => number.trim());
  });

  constructor() {
    const location = () =>
      typeOf(this.permit()).place === 'CSE Location' ? this.place.location.id() : undefined;
    const lead = { id: location, check: () => this.place.check('CSE Location') };
    this.name.follow(lead, (id) => this.spaces(id));
    effect(() => {
      const { cse_id, cse_name } = this.stored();
      const space = { id: cse_id ?? 0, cse_name: cse_name ?? '', location_id: 0, cse_no: null };
      untracked(() => this.name.chosen.set(Number(cse_id) ? space : undefined));
    });
    effect(() => {
      const rows = this.numbers()?.map((name) => ({ name }));
      const name = numberOf(this.stored());
      const same = rows ? rows.find((row) => row.name === name) : name ? { name } : undefined;
      untracked(() => {
        this.number.rows.set(rows);
        this.number.chosen.set(same);
      });
    });
  }

  /** Takes over what a stored permit says. */
  fill(permit: Permit): void {
    this.permit.set(permit);
    void this.name.reload();
  }

  /** The fields of the permit's record. */
  record() {
    const chosen = this.listed() ?? this.name.chosen();
    return {
      cse_id: this.isNameTyped() ? 0 : (this.name.id() ?? 0),
      cse_name: this.isNameTyped() ? this.typedName().trim() : (chosen?.cse_name ?? ''),
      cse_no: this.isNumberTyped() ? this.typedNumber().trim() : String(this.number.id() ?? ''),
    };
  }

  private async spaces(location: Id): Promise<ConfinedSpace[]> {
    if (this.place.location.isOthers()) return [];
    const inLocation = clause('eptw_cse', 'location_id', location);
    const spaces = await this.api
      .getEPTWCSEList(ofPlant('eptw_cse', this.user, inLocation))
      .then(rowsOf)
      .catch((error: unknown) => {
        const kept = this.offline.retrieveCSENameList<ConfinedSpace>(location);
        // The device may never have had the list: only the server can say that there are none.
        if (!kept.length) throw error;
        return kept;
      });
    return spaces.filter(({ cse_name }) => cse_name?.trim());
  }
}

/** 0 says that there is none. */
const numberOf = ({ cse_no }: Permit) => String(cse_no ?? '').replace(/^0$/, '');
