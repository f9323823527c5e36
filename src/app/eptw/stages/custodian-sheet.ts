import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { todayText } from '../../core/dates';
import type { Id } from '../../core/identifiers';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import type { Sending } from '../../core/outbox/save';
import * as codes from '../../core/permit-codes';
import { SignedInUser } from '../../core/signed-in-user';
import { isOn, storedJson } from '../../core/stored';
import { API } from '../../core/wire/endpoints';
import type { WorkType } from '../../core/wire/rows/eptw';
import { Choice } from '../../ui/fields/choice';
import { type Field, FormFields, fieldChecks, fillFrom } from '../../ui/fields/form-fields';
import { MissingPart } from '../../ui/fields/missing-part';
import type { Ticks } from '../../ui/fields/tick-list';
import { localText } from '../../ui/fields/time-field';
import { type Permit, permitNumber, typeOf } from '../permit';
import { PermitPlace, PermitSpace } from '../place';
import { Preload } from '../preload';
import { PROTECTION, protectionOf, protectionRecord } from '../protection';
import { statusAfter } from '../steps';
import { OpenPermit } from './open-permit';
import { type Sheet, type SheetPart, StageSheet } from './stage-sheet';
import { WorkPlace } from './work-place';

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
  private readonly missingPart = inject(MissingPart);
  private readonly offline = inject(OfflineStorage);
  private readonly open = inject(OpenPermit);
  private readonly place = new WorkPlace();
  private readonly preload = inject(Preload);
  private readonly user = inject(SignedInUser);

  readonly sheet = input.required<Sheet>();

  private readonly custodian = signal(this.open.userName);
  private readonly issuer = this.open.person('Issuer', codes.EPTW_TYPE_ISSUER);
  private readonly trainer = this.open.person(
    'Toolkit Trainer',
    codes.EPTW_TYPE_ISSUER,
    codes.EPTW_TYPE_GAS_TESTER,
    codes.EPTW_TYPE_TOOLKIT_TRAINER,
  );
  private readonly gasTester = this.open.person(
    'Gas Tester',
    codes.EPTW_TYPE_ISSUER,
    codes.EPTW_TYPE_GAS_TESTER,
  );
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
      // It is too long for one line.
      kind: 'lines',
      rows: 1,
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
        when: () => typeOf(this.open.permit()).isGasTested,
      },
      { label: 'Type of Work', choice: this.work, name: 'checklist_id', textName: 'checklist_name' },
    ].map((row): Field => ({
      kind: 'pick',
      hint: row.choice === this.work ? row.label : `Select ${row.label}`,
      locked: () => !!this.sheet().isEdit,
      ...row,
    })),
  ];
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
    ...this.place.fields,
    {
      kind: 'time',
      label: 'Custodian Action Date',
      hint: 'Select Date',
      pattern: 'MMM d, y HH:mm:ss',
      value: this.date,
      earliest: todayText,
    },
    this.protection,
    this.others,
  ];

  /** What the sheet was filled from. */
  private source = '';

  constructor() {
    void this.work.load(() => this.typesOfWork());
  }

  /** Shows what the permit says, unless that is what the sheet began with: then what was entered stays. */
  async prepare(): Promise<void> {
    // Its initiator may have moved the work.
    await this.open.catchUp();
    const permit = this.open.permit();
    const source = JSON.stringify(sources.map((name) => permit[name]));
    if (source === this.source) return;
    this.source = source;
    const known = Object.entries(permit).filter(([, value]) => !!value);
    fillFrom(Object.fromEntries(known), this.people);
    const stored = localText(permit.assignedDate_2);
    if (stored) this.date.set(stored);
    const protection = protectionOf(permit);
    if (protection) {
      this.worn.set(protection.worn);
      this.otherMeasures.set(protection.others);
    }
    this.place.fill(permit);
  }

  missing(): string | undefined {
    const worn = this.worn();
    const isWorn = Object.values(worn).includes(true);
    const isOtherSaid = !worn['others'] || !!this.otherMeasures();
    return this.missingPart.firstOf([
      ...fieldChecks(this.people),
      ...this.place.checks(),
      [this.protection, isWorn ? undefined : 'Please select Individual protection required'],
      [this.others, isOtherSaid ? undefined : 'Please provide Other safety measure details'],
    ]);
  }

  async before(): Promise<Sending[]> {
    return [{ url: API.API_UPDATE_CSE_LOCATION, params: await this.place.record() }];
  }

  record(): object {
    const permit = this.open.permit();
    return {
      checklist_ref_id: this.work.id(),
      custodian_name: this.custodian(),
      date_time: this.time(),
      issuer_id: this.issuer.id(),
      issuer_name: this.issuer.chosen()?.emp_name,
      isolator_id: permit.isolator_id ?? undefined,
      gastester_id: this.gasTester.id(),
      gastester_name: this.gasTester.chosen()?.emp_name ?? '',
      trainer_id: this.trainer.id(),
      trainer_name: this.trainer.chosen()?.emp_name,
      toolkitChecklist_ref_id: 0,
      org_ref_id: this.user.getORGId(),
      plant_ref_id: this.user.getPlantId(),
      // After an edit nobody has to act again.
      status: permit.status ?? statusAfter(permit, 'custodian'),
      value: codes.EPTW_TYPE_ISSUER,
      protection_required: protectionRecord(this.worn(), this.otherMeasures()),
    };
  }

  changes(): Permit {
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
      assignedDate: this.time(),
      assignedDate_2: this.time(),
      individual_protection: JSON.stringify(protectionRecord(this.worn(), this.otherMeasures())),
      ...this.place.changes(),
    };
  }

  private async typesOfWork(): Promise<WorkType[]> {
    const kept = () =>
      (this.offline.retrieveEPTWTypeOfWork<WorkType[]>() ?? []).filter((type) => !isOn(type.is_toolkit));
    const newer = this.preload.keep('typesOfWork');
    if (!kept().length) await newer;
    return kept();
  }

  private number(): string {
    const permit = this.open.permit();
    const campus_name = this.place.campusName();
    return permitNumber(
      { ...permit, campus_name },
      storedJson<{ count?: Id }>(permit.permit_response)?.count,
    );
  }

  private readonly time = () => this.date().replace('T', ' ');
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
