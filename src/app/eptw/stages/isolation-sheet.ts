import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { respSavedLocallyText } from '../../core/constants';
import type { Sending } from '../../core/outbox/save';
import { EPTW_QUE_FOR_ISOLATOR } from '../../core/permit-codes';
import { granted, refused } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { RowEditor } from '../../ui/fields/row-editor';
import { TextBox } from '../../ui/fields/text-box';
import { LabelCard } from '../../ui/lists/label-card';
import { YES_NO_NA, isYes, isolatorsLockOut } from '../lock-out';
import { ControlDevices } from './control-devices';
import { LockOut, LockOutSection } from './lock-out-section';
import { OpenPermit } from './open-permit';
import { type Sheet, type SheetPart, StageSheet } from './stage-sheet';

const otherLockOut = 'The issuer has changed whether LOTO is applicable. Please look at it again.';

type Step = ReturnType<typeof isolatorsLockOut>['sequence'][number];

/** "Isolator Action": with lock-out, what the isolator does about it step by step, and what is locked now. */
@Component({
  selector: 'app-isolation-sheet',
  templateUrl: './isolation-sheet.html',
  styleUrl: './isolation-sheet.css',
  imports: [FormPart, IonButton, LabelCard, LockOutSection, OneOf, RowEditor, StageSheet, TextBox],
})
export class IsolationSheet implements SheetPart {
  private readonly missingPart = inject(MissingPart);
  private readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);

  readonly sheet = input.required<Sheet>();

  protected readonly lockOut = new LockOut();
  protected readonly sequence = isolatorsLockOut().sequence;
  protected readonly devices = new ControlDevices();
  protected readonly answers = YES_NO_NA;
  /** The remarks that have been sent, by their steps, and the step whose remark is on its way */
  private readonly remarks = new Map<Step, string>();
  protected readonly sending = signal<Step | undefined>(undefined);

  async prepare(): Promise<void> {
    await this.open.catchUp();
    await this.lockOut.load();
  }

  missing(): string | undefined {
    if (!isYes(this.lockOut.applies())) return undefined;
    const open = this.isSequenceDue() ? this.sequence.find(({ answer }) => !answer()) : undefined;
    return this.missingPart.firstOf([
      [open, open && 'Please complete the LOTO sequence.'],
      [this.devices, open ? undefined : this.missingDevice()],
    ]);
  }

  async before(answers: Sending[]): Promise<Sending[]> {
    if (this.lockOut.isOutdated()) {
      this.lockOut.isKnown.set(false);
      await this.lockOut.load();
      granted({ success: 0, message: otherLockOut, data: null });
    }
    for (const step of this.sequence) if (this.isUnsent(step)) void this.sendRemark(step);
    return [...answers, await this.lockOut.protection(this.devices.rows())];
  }

  /** Whether the issuer asks for isolation. As long as that isn't known no step may be left out. */
  protected isSequenceDue(): boolean {
    return !this.lockOut.isKnown() || isYes(this.lockOut.isolationRequired().answer());
  }

  protected take({ id, answer }: Step, selected_options: string): void {
    const record = {
      question_ref_id: id,
      selected_options,
      type: 'loto',
      question_for: EPTW_QUE_FOR_ISOLATOR,
    };
    this.lockOut.choose(answer, selected_options, record);
  }

  protected async saveRemark(step: Step): Promise<void> {
    if (!step.remark().trim()) return this.overlays.toastMsg('Enter Remarks');
    this.sending.set(step);
    const answer = await this.sendRemark(step);
    this.sending.set(undefined);
    if (!answer) this.overlays.toastMsgLong(respSavedLocallyText);
    else if (!refused(answer)) this.overlays.toastMsg('Remarks saved');
  }

  /** A device that was typed, but not added yet, counts too. */
  private missingDevice(): string | undefined {
    const wrong = this.devices.pending() ? this.devices.add() : undefined;
    return wrong ?? (this.devices.rows().length ? undefined : 'Please add Control device details.');
  }

  private isUnsent(step: Step): boolean {
    const remark = step.remark();
    return !!remark.trim() && remark !== this.remarks.get(step);
  }

  private async sendRemark(step: Step) {
    const remarks = step.remark();
    const answer = await this.lockOut.answer({
      question_ref_id: step.id,
      remarks,
      type: 'loto',
      question_for: EPTW_QUE_FOR_ISOLATOR,
    });
    if (!refused(answer)) this.remarks.set(step, remarks);
    return answer;
  }
}
