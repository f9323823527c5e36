import { inject } from '@angular/core';
import { type Id, sameEntry } from '../../core/identifiers';
import { type Created, RestApi, TransportError, granted, refusal } from '../../core/rest-api';
import { SignedInUser } from '../../core/signed-in-user';
import { patience } from '../../core/wire/exchange';
import { within } from '../../core/within';
import { type Field, fieldChecks, notZero } from '../../ui/fields/form-fields';
import type { Check } from '../../ui/fields/missing-part';
import { DOCUMENTS, documentsOf } from '../documents';
import { type Permit, typeOf } from '../permit';
import { PermitPlace, PermitSpace } from '../place';
import { OpenPermit } from './open-permit';

const needsNetwork =
  'Please check internet connection. We can not update new location and cse details in offline mode.';

/** Where the work of the open permit is done, as its custodian says. To be created with the custodian's sheet. */
export class WorkPlace {
  private readonly api = inject(RestApi);
  private readonly open = inject(OpenPermit);
  private readonly place = inject(PermitPlace);
  private readonly space = inject(PermitSpace);
  private readonly user = inject(SignedInUser);

  private readonly type = () => typeOf(this.open.permit());
  readonly campusName = () => this.place.campus.chosen()?.campus_name;

  private readonly campus: Field = { kind: 'pick', label: 'Campus', choice: this.place.campus };
  private readonly locations = (['Campus Area', 'CSE Location'] as const).map((name): Field => ({
    kind: 'pick',
    label: name,
    othersHint: name,
    choice: this.place.location,
    when: () => this.type().place === name,
  }));
  private readonly spaces: Field[] = [
    {
      kind: 'pick',
      label: 'CSE Name',
      choice: this.space.name,
      when: () =>
        this.type().place === 'CSE Location' && !!this.place.location.chosen() && !this.space.isNameTyped(),
    },
    {
      kind: 'text',
      label: 'CSE Name',
      value: this.space.typedName,
      missing: 'Please select CSE Name',
      when: this.space.isNameTyped,
    },
    {
      kind: 'pick',
      label: 'CSE No',
      choice: this.space.number,
      when: () => !!this.space.name.chosen() && !this.space.isNumberTyped(),
      // Without the space's own list the permit's number stands.
      locked: () => !this.space.number.rows(),
    },
    {
      kind: 'text',
      label: 'CSE No',
      value: this.space.typedNumber,
      missing: 'Please enter CSE Number',
      wrong: notZero('Please enter valid CSE Number'),
      when: this.space.isNumberTyped,
    },
  ];
  readonly fields = [this.campus, ...this.locations, ...this.spaces];

  /** New places, by what was typed: a save that fails later on doesn't create them again. */
  private readonly created = new Map<string, Promise<Id>>();

  fill(permit: Permit): void {
    this.place.fill(permit);
    this.space.fill(permit);
  }

  checks(): Check[] {
    return [
      ...fieldChecks([this.campus]),
      [this.locations.find(({ when }) => when?.()), this.place.check(this.type().place)],
      ...fieldChecks(this.spaces),
    ];
  }

  changes(): Permit {
    const { campus_id, location_id, cse_location_name } = this.place.record();
    const campus_name = this.campusName();
    return { campus_id, campus_name, location_id, cse_location_name, ...this.space.record() };
  }

  /** What the server is told of it. What is in no list yet is created first. */
  async record(): Promise<object> {
    const { id, permit } = this.open;
    const { campus_id, cse_location_name, latitude, longitude } = this.place.record();
    const { cse_id, cse_name, cse_no } = this.space.record();
    const papers = DOCUMENTS.filter(({ sl_no }) => !sl_no);
    const common = {
      campus_id,
      cse_no,
      permitId: id,
      updateId: id,
      company: permit().agency_name,
      org_ref_id: this.user.getORGId(),
      plant_ref_id: this.user.getPlantId(),
      permit_docs: permit().permit_docs,
      ...Object.fromEntries(
        papers.map((section) => [section.keptField, documentsOf(permit(), section).join(',')]),
      ),
    };
    // One that was typed may be in the list after all.
    const listed = await this.place.location.resolve();
    const isPlaceNew = sameEntry(listed, 'others');
    const isSpaceNew = this.space.isNameTyped() || this.space.isNumberTyped();
    if (!isPlaceNew && !isSpaceNew) return { ...common, location_id: listed, cse_id, cse_location_name: '' };

    const typed = {
      ...common,
      cse_id: '',
      others_cse_name: cse_name,
      cse_location_name,
      latitude,
      longitude,
    };
    const location_id = isPlaceNew
      ? await this.create(this.api.saveCustodianLocation, { ...typed, location_id: 'others' }, [
          campus_id,
          cse_location_name,
        ])
      : listed;
    const record = { ...typed, loc_id: location_id, location_id, cseUpdate: 1 };
    if (!isSpaceNew) return record;
    const names = [location_id, cse_name, cse_no];
    return {
      ...record,
      cse_id: await this.create(this.api.saveCustodianCSE, { ...record, cse_name }, names),
    };
  }

  /** Gives the identifier of what it creates. */
  private async create(
    ask: (record: object) => Promise<Created>,
    record: object,
    typed: unknown[],
  ): Promise<Id> {
    const key = JSON.stringify(typed);
    const creation =
      this.created.get(key) ??
      ask(record).then(({ status, data, message }) => {
        return granted({ success: Number(status) === 200, data, message }).data;
      });
    this.created.set(key, creation);
    creation.catch(() => this.created.delete(key));
    const id = await within(patience.needed, creation).catch((error: unknown) => {
      if (refusal(error)) throw error;
    });
    if (!id) throw new TransportError(0, { message: needsNetwork });
    return id;
  }
}
