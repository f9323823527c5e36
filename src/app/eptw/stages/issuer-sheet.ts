import { Component, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmark } from 'ionicons/icons';
import { ConnectionService } from '../../core/connection';
import type { Sending } from '../../core/outbox/save';
import { EPTW_TYPE_ISOLATOR, EPTW_TYPE_ISSUER } from '../../core/permit-codes';
import { refused } from '../../core/rest-api';
import { isOn } from '../../core/stored';
import { API } from '../../core/wire/endpoints';
import { type TextField, FormFields, fieldChecks, notZero } from '../../ui/fields/form-fields';
import { type Check, FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { PickOrAdd } from '../../ui/fields/pick-or-add';
import { LabelCard, type Labelled } from '../../ui/lists/label-card';
import { isYes } from '../lock-out';
import { type Permit, typeOf } from '../permit';
import { AtOnce } from './delivery';
import { LockOut, LockOutSection } from './lock-out-section';
import { OpenPermit } from './open-permit';
import { RescuePlanForm } from './rescue-plan-form';
import { type Sheet, type SheetPart, StageSheet } from './stage-sheet';

addIcons({ checkmark });

/** The issuer says what a permit needs before the work is safe: a rescue plan, an isolator, lock-out. */
@Component({
  selector: 'app-issuer-sheet',
  templateUrl: './issuer-sheet.html',
  imports: [
    FormFields,
    FormPart,
    IonButton,
    IonIcon,
    LabelCard,
    LockOutSection,
    OneOf,
    PickOrAdd,
    RescuePlanForm,
    StageSheet,
  ],
})
export class IssuerSheet implements SheetPart {
  private readonly connection = inject(ConnectionService);
  private readonly missingPart = inject(MissingPart);
  private readonly open = inject(OpenPermit);

  readonly sheet = input.required<Sheet>();

  protected readonly answers = ['Yes', 'No'];
  protected readonly lockOut = new LockOut();
  private readonly atOnce = new AtOnce();

  /** "Rescue Plan required?" */
  protected readonly needsPlan = signal(isOn(this.open.permit().is_rescue_required) ? 'Yes' : 'No');
  protected readonly isPlanOpen = signal(false);
  /** Not for good while it waits on the device: the server may still turn it down. */
  protected readonly isPlanSaved = linkedSignal(this.open.hasPlan);
  private readonly plan = viewChild(RescuePlanForm);
  protected readonly hira: TextField = {
    kind: 'text',
    label: 'HIRA No.',
    refuses: /[^ \w-]/g,
    value: signal(this.open.permit().hira_no ?? ''),
    missing: 'Please enter HIRA No',
    wrong: notZero('Please enter valid HIRA No'),
  };
  protected readonly isolator = this.open.person('Isolator', EPTW_TYPE_ISOLATOR, EPTW_TYPE_ISSUER);

  protected readonly isPlanAsked = () => typeOf(this.open.permit()).hasRescuePlan;
  protected readonly isElectrical = () => typeOf(this.open.permit()).isElectrical;
  /** What an edit leaves as it is. */
  protected readonly isolatorRows = (): Labelled[] => {
    const { isolator_name } = this.open.permit();
    const isRequired = isYes(this.lockOut.isolation());
    return [
      { label: 'Isolator Required : ', value: this.lockOut.isolation() },
      { label: 'Isolator Name : ', value: isolator_name, when: isRequired },
    ];
  };
  protected readonly signedRows = (): Labelled[] => {
    const { issuer_signature, issuer_signer_name } = this.open.permit();
    return [
      { label: 'Signer Name: ', value: issuer_signer_name },
      { label: 'Issuer Signature: ', picture: issuer_signature ?? null },
    ];
  };

  async prepare(isAnew: boolean): Promise<boolean> {
    const isStored = this.sheet().isEdit && this.isElectrical();
    if (!isStored || (this.lockOut.isKnown() && !isAnew)) return true;
    return (await this.lockOut.load()) || !this.connection.isConnectionAvailable();
  }

  /** A plan that was begun and then not needed is none that gets lost. */
  saved(): void {
    this.plan()?.entries.saved();
  }

  missing(): string | undefined {
    const { applies, isolation } = this.lockOut;
    const isPlanMissing = this.isPlanAsked() && this.needsPlan() === 'Yes' && !this.isPlanSaved();
    const checks: Check[] = [
      [this.needsPlan, isPlanMissing ? 'Please upload rescue plan.' : undefined],
      ...fieldChecks([this.hira]),
    ];
    if (this.namesIsolator()) {
      checks.push(
        [isolation, isolation() ? undefined : 'Please specify isolation details'],
        [applies, applies() ? undefined : 'Please specify LOTO details'],
        [this.isolator, isYes(isolation()) ? this.isolator.check() : undefined],
      );
    }
    return this.missingPart.firstOf(checks) ?? (this.isElectrical() ? this.lockOut.missing() : undefined);
  }

  async before(answers: Sending[]): Promise<Sending[]> {
    await this.atOnce.settled();
    const protection = await this.lockOut.protection();
    return [...(this.namesIsolator() ? [this.isolation()] : []), ...answers, protection];
  }

  record(): object {
    return { hira_no: this.hira.value().trim() };
  }

  changes(): Permit {
    const { applies, isolation } = this.lockOut;
    return {
      hira_no: this.hira.value().trim(),
      ...(this.isElectrical() && { is_loto_required: Number(isYes(applies())) }),
      ...(this.namesIsolator() && {
        is_isolator_required: Number(isYes(isolation())),
        isolator_id: this.isolator.id() ?? 0,
        isolator_name: this.isolator.chosen()?.emp_name ?? null,
      }),
    };
  }

  protected requirePlan(answer: string): void {
    const isRequired = Number(isYes(answer));
    const params = { eptwId: this.open.id, is_rescue_required: String(isRequired) };
    const changes = { is_rescue_required: isRequired };
    const url = API.API_SAVE_ISSUER_RESCUE_PLAN_INFO;
    const sending = this.atOnce.choose(this.needsPlan, answer, url, () => params, changes);
    if (!sending) return;
    this.isPlanOpen.set(isYes(answer));
    void sending.then((reply) => {
      if (refused(reply)) this.isPlanOpen.set(false);
      else this.open.amend(changes);
    });
  }

  protected requireIsolator(answer: string): void {
    if (!isYes(answer)) this.isolator.chosen.set(undefined);
    this.lockOut.requireIsolator(answer);
  }

  /** Only at first: an edit leaves the isolator as named. */
  private readonly namesIsolator = () => this.isElectrical() && !this.sheet().isEdit;

  private isolation(): Sending {
    const params = {
      isolator: isYes(this.lockOut.isolation()) ? '3' : '4',
      eptwId: this.open.id,
      isolator_id: this.isolator.id() ?? '',
      isolator_name: this.isolator.chosen()?.emp_name ?? '',
    };
    return { url: API.API_EPTW_ISOLATION_REQD, params };
  }
}
