import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { formatInstant } from '../../core/dates';
import { API } from '../../core/endpoints';
import { type Id, sameEntry } from '../../core/identifiers';
import { OfflineStorage } from '../../core/offline-storage';
import * as codes from '../../core/permit-codes';
import { type Created, RestApi, TransportError, granted, refusal } from '../../core/rest-api';
import type { Employee, WorkType } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { within } from '../../core/within';
import { type Field, FormFields, fillFrom, missingIn } from '../../ui/form-fields';
import { type Check, MissingPart } from '../../ui/missing-part';
import { Choice } from '../../ui/pick-or-add';
import type { Ticks } from '../../ui/tick-list';
import { localText } from '../../ui/time-field';
import { DOCUMENTS, documentsOf } from '../documents';
import { placeOf } from '../flow';
import { type Permit, permitNumber, storedJson, typeOf } from '../permit';
import { PermitPlace, PermitSpace } from '../place';
import { Preload } from '../preload';
import { PROTECTION, protectionOf, protectionRecord } from '../protection';
import { OpenPermit } from './open-permit';
import type { StageRecord } from './save-stage';
import { type Sheet, type SheetPart, StageSheet } from './stage-sheet';

const needsNetwork =
  'Please check internet connection. We can not update new location and cse details in offline mode.';

/** The custodian says who acts on a permit, where the work is done and what people wear. */
@Component({
  selector: 'app-custodian-sheet',
  template: `
    <app-stage-sheet [sheet]="sheet()" [part]="this">
      <ng-template #over><app-form-fields [fields]="fields" /></ng-template>
    </app-stage-sheet>
  `,
  providers: [PermitPlace, PermitSpace],
  imports: [FormFields, StageSheet],
})
export class CustodianSheet implements SheetPart {
  private readonly api = inject(RestApi);
  private readonly missingPart = inject(MissingPart);
  private readonly offline = inject(OfflineStorage);
  private readonly open = inject(OpenPermit);
  private readonly place = inject(PermitPlace);
  private readonly preload = inject(Preload);
  private readonly space = inject(PermitSpace);
  private readonly user = inject(SignedInUser);

  readonly sheet = input.required<Sheet>();

  private readonly type = () => typeOf(this.open.permit());
  private readonly isConfined = () => this.type().id === 3;

  private readonly custodian = signal(this.open.userName);
  private readonly issuer = person('Issuer');
  private readonly trainer = person('Toolkit Trainer');
  private readonly gasTester = person('Gas Tester');
  private readonly work = new Choice<WorkType>({
    idField: 'id',
    textField: 'checklist_name',
    missing: 'Please select Type of work',
  });
  private readonly date = signal(localText(new Date()));
  private readonly worn = signal<Ticks>({});
  private readonly otherMeasures = signal('');

  private readonly people: Field[] = [
    {
      kind: 'text',
      label: 'Custodian Name',
      name: 'custodian_name',
      value: this.custodian,
      locked: () => !!(this.open.permit().custodian_name || this.open.userName),
    },
    {
      kind: 'text',
      label: 'Permit No',
      value: linkedSignal(() => this.number()),
      when: () => !!this.number(),
      locked: () => true,
    },
    ...[
      { label: 'Issuer', choice: this.issuer, name: 'issuer_id', textName: 'issuerName' },
      { label: 'Toolkit Trainer', choice: this.trainer, name: 'trainer_id', textName: 'trainer_name' },
      {
        label: 'Gas Tester',
        choice: this.gasTester,
        name: 'gas_tester_id',
        textName: 'gas_tester_name',
        when: () => [2, 3].includes(this.type().id),
      },
      { label: 'Type of Work', choice: this.work, name: 'checklist_id', textName: 'checklist_name' },
    ].map((row): Field => ({
      kind: 'pick',
      hint: row.choice === this.work ? row.label : `Select ${row.label}`,
      locked: () => !!this.sheet().isEdit,
      ...row,
    })),
  ];
  private readonly spaces: Field[] = [
    {
      kind: 'pick',
      label: 'CSE Name',
      choice: this.space.name,
      when: () => this.isConfined() && !!this.place.location.chosen() && !this.space.isNameTyped(),
    },
    {
      kind: 'text',
      label: 'CSE Name',
      value: this.space.typedName,
      missing: 'Please select CSE Name',
      when: () => this.isConfined() && this.space.isNameTyped(),
    },
    {
      kind: 'pick',
      label: 'CSE No',
      choice: this.space.number,
      when: () => this.isConfined() && !!this.space.name.chosen() && !this.space.isNumberTyped(),
    },
    {
      kind: 'text',
      label: 'CSE No',
      value: this.space.typedNumber,
      missing: 'Please enter CSE Number',
      wrong: (value) => (Number.parseInt(value, 10) === 0 ? 'Please enter valid CSE Number' : undefined),
      when: () => this.isConfined() && this.space.isNumberTyped(),
    },
  ];
  private readonly campus: Field = { kind: 'pick', label: 'Campus', choice: this.place.campus };
  private readonly locations = (['Campus Area', 'CSE Location'] as const).map((name): Field => ({
    kind: 'pick',
    label: name,
    othersHint: name,
    choice: this.place.location,
    when: () => this.type().place === name,
  }));
  private readonly protection: Field = {
    kind: 'ticks',
    label: 'Individual Protection Required (Please tick)',
    ticks: PROTECTION,
    ticked: this.worn,
  };
  private readonly others: Field = {
    kind: 'lines',
    hint: 'Enter Details',
    value: this.otherMeasures,
    when: () => this.worn()['others'],
  };
  protected readonly fields: Field[] = [
    ...this.people,
    this.campus,
    ...this.locations,
    ...this.spaces,
    {
      kind: 'time',
      label: 'Custodian Action Date',
      hint: 'Select Date',
      pattern: 'MMM d, y HH:mm:ss',
      value: this.date,
      earliest: () => formatInstant(new Date(), 'yyyy-MM-dd'),
    },
    this.protection,
    this.others,
  ];

  /** What the sheet was filled from. */
  private source = '';
  /** New places, by what was typed: a save that fails later on doesn't create them again. */
  private readonly created = new Map<string, Promise<Id>>();

  constructor() {
    const { staff } = this.open;
    void this.issuer.load(() => staff(codes.EPTW_TYPE_ISSUER));
    void this.trainer.load(() =>
      staff(codes.EPTW_TYPE_ISSUER, codes.EPTW_TYPE_GAS_TESTER, codes.EPTW_TYPE_TOOLKIT_TRAINER),
    );
    void this.gasTester.load(() => staff(codes.EPTW_TYPE_ISSUER, codes.EPTW_TYPE_GAS_TESTER));
    void this.work.load(() => this.typesOfWork());
  }

  /** Shows what the permit says, unless that is what the sheet began with: then what was entered stays. */
  prepare(): void {
    const permit = this.open.permit();
    const source = JSON.stringify(sources.map((name) => permit[name]));
    if (source === this.source) return;
    this.source = source;
    const known = Object.entries(permit).filter(([, value]) => !!value);
    fillFrom(Object.fromEntries(known), this.people);
    this.date.update((date) => localText(permit.assignedDate_2) || date);
    const protection = protectionOf(permit);
    if (protection) {
      this.worn.set(protection.worn);
      this.otherMeasures.set(protection.others);
    }
    this.place.fill(permit);
    this.space.fill(permit);
  }

  missing(): string | undefined {
    const worn = this.worn();
    const isWorn = Object.values(worn).includes(true);
    const isOtherSaid = !worn['others'] || !!this.otherMeasures();
    const complain = (fields: readonly Field[]) => fields.map((field): Check => [field, missingIn([field])]);
    return this.missingPart.firstOf([
      ...complain(this.people),
      ...complain([this.campus]),
      [this.locations.find(({ when }) => when?.()), this.place.check(this.type().place)],
      ...complain(this.spaces),
      [this.protection, isWorn ? undefined : 'Please select Individual protection required'],
      [this.others, isOtherSaid ? undefined : 'Please provide Other safety measure details'],
    ]);
  }

  async before(): Promise<StageRecord[]> {
    return [{ url: API.API_UPDATE_CSE_LOCATION, params: await this.placed() }];
  }

  record(): object {
    const permit = this.open.permit();
    return {
      checklist_ref_id: this.work.id(),
      custodian_name: this.custodian(),
      date_time: this.date().replace('T', ' '),
      issuer_id: this.issuer.id(),
      issuer_name: this.issuer.chosen()?.emp_name,
      isolator_id: permit.isolator_id ?? undefined,
      gastester_id: this.gasTester.id(),
      gastester_name: this.gasTester.chosen()?.emp_name ?? '',
      trainer_id: this.trainer.id(),
      trainer_name: this.trainer.chosen()?.emp_name,
      toolkitChecklist_ref_id: 0,
      ...this.plant(),
      // After an edit nobody has to act again.
      status: permit.status ?? placeOf(permit, 'custodian'),
      value: codes.EPTW_TYPE_ISSUER,
      protection_required: protectionRecord(this.worn(), this.otherMeasures()),
    };
  }

  changes(): Permit {
    const { campus_id, location_id, cse_location_name } = this.place.record();
    const { cse_id, cse_name, cse_no } = this.space.record();
    return {
      custodian_id: this.open.permit().custodian_id ?? this.open.userId,
      custodian_name: this.custodian(),
      issuer_id: this.issuer.id(),
      issuerName: this.issuer.chosen()?.emp_name,
      gas_tester_id: this.gasTester.id(),
      gas_tester_name: this.gasTester.chosen()?.emp_name,
      trainer_id: this.trainer.id(),
      trainer_name: this.trainer.chosen()?.emp_name,
      checklist_id: this.work.id(),
      checklist_name: this.work.chosen()?.checklist_name,
      toolkitChecklist_ref_id: 0,
      assignedDate: this.date(),
      assignedDate_2: this.date(),
      individual_protection: JSON.stringify(protectionRecord(this.worn(), this.otherMeasures())),
      campus_id,
      campus_name: this.place.campus.chosen()?.campus_name,
      location_id,
      cse_location_name,
      ...(this.isConfined() && { cse_id, cse_name, cse_no }),
    };
  }

  /** Where the permit is. What is in no list yet is created first. */
  private async placed(): Promise<object> {
    const { id, permit } = this.open;
    const { campus_id, cse_location_name, latitude, longitude } = this.place.record();
    const { cse_id, cse_name, cse_no } = this.space.record();
    const papers = DOCUMENTS.filter(({ sl_no }) => !sl_no);
    const common = {
      campus_id,
      cse_no: this.isConfined() ? cse_no : '',
      permitId: id,
      updateId: id,
      company: permit().agency_name,
      ...this.plant(),
      permit_docs: permit().permit_docs,
      ...Object.fromEntries(
        papers.map((section) => [section.keptField, documentsOf(permit(), section).join(',')]),
      ),
    };
    const typed = {
      others_cse_name: this.isConfined() ? cse_name : '',
      cse_location_name,
      latitude,
      longitude,
    };

    // One that was typed may be in the list after all.
    const listed = await this.place.location.resolve();
    const isPlaceNew = sameEntry(listed, 'others');
    const location_id = isPlaceNew
      ? await this.create(
          this.api.saveCustodianLocation,
          { ...common, ...typed, location_id: 'others', cse_id: '' },
          [campus_id, cse_location_name],
        )
      : listed;
    const place = { loc_id: location_id, location_id, cseUpdate: 1 };
    if (this.isConfined() && (this.space.isNameTyped() || this.space.isNumberTyped())) {
      const space = { ...common, ...typed, ...place, cse_name, cse_id: '' };
      const names = [location_id, cse_name, cse_no];
      return { ...space, cse_id: await this.create(this.api.saveCustodianCSE, space, names) };
    }
    if (isPlaceNew) return { ...common, ...typed, ...place, cse_id: '' };
    return { ...common, location_id, cse_id, cse_location_name: '' };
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
    const id = await within(15_000, creation).catch((error: unknown) => {
      if (refusal(error)) throw error;
    });
    if (!id) throw new TransportError(0, { message: needsNetwork });
    return id;
  }

  private async typesOfWork(): Promise<WorkType[]> {
    const kept = () =>
      (this.offline.retrieveEPTWTypeOfWork<WorkType[]>() ?? []).filter((type) => !Number(type.is_toolkit));
    const newer = this.preload.keep('typesOfWork');
    if (!kept().length) await newer;
    return kept();
  }

  private number(): string {
    const permit = this.open.permit();
    const campus_name = this.place.campus.chosen()?.campus_name;
    return permitNumber(
      { ...permit, campus_name },
      storedJson<{ count?: Id }>(permit.permit_response)?.count,
    );
  }

  private readonly plant = () => ({
    org_ref_id: this.user.getORGId(),
    plant_ref_id: this.user.getPlantId(),
  });
}

/** Fields of a permit that the sheet shows. */
const sources = [
  'custodian_name',
  'issuer_id',
  'trainer_id',
  'gas_tester_id',
  'checklist_id',
  'assignedDate_2',
  'individual_protection',
  'campus_id',
  'location_id',
  'cse_location_name',
  'cse_id',
  'cse_no',
  'others_cse_name',
] as const;

const person = (part: string) =>
  new Choice<Employee>({ idField: 'id', textField: 'emp_name', missing: `Please select ${part}` });
