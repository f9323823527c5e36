import { Injectable, effect, inject, signal } from '@angular/core';
import type { Id } from '../core/identifiers';
import { clause } from '../core/list-query';
import { OfflineStorage } from '../core/offline-storage';
import { RestApi, rowsOf } from '../core/rest-api';
import type { Campus, CampusLocation } from '../core/rows';
import { SignedInUser } from '../core/signed-in-user';
import { currentPosition } from '../device/position';
import { Choice } from '../ui/pick-or-add';
import type { Permit } from './permit';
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
    this.location.follow(this.campus.id, (campus) => this.locations(campus));
    void inject(Preload).keep('locations', 'confinedSpaces');
    // A typed place lies where the device is; one that a permit brought keeps what it had.
    effect(() => {
      if (this.location.isOthers() && this.location.chosen()?.latitude === undefined) void this.locate();
    });
  }

  /** Takes over where a stored permit is. */
  fill(permit: Permit): void {
    const { campus_id, campus_name, location_id, latitude, longitude, cse_id, cse_no } = permit;
    if (!campus_id || !location_id) return;
    this.campus.chosen.set({ id: campus_id, campus_name: campus_name ?? '' });
    this.location.chosen.set({
      id: location_id,
      location_name: '', // The list tells it.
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
    // What was typed belongs to the campus before.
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
