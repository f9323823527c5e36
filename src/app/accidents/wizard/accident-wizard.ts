import { Component, inject, signal, viewChild } from '@angular/core';
import { FileUploadService } from '../../core/file-upload';
import { sameId } from '../../core/identifiers';
import { RestApi, identified } from '../../core/rest-api';
import { leaveTo } from '../../core/screen/leave-to';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { deviceBack } from '../../device/back-button';
import { type Field, FormFields, fieldChecks } from '../../ui/fields/form-fields';
import { MissingPart } from '../../ui/fields/missing-part';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { Attachments } from '../../ui/files/attachments';
import { FileTiles } from '../../ui/files/file-tiles';
import { FormSheet } from '../../ui/form-sheet';
import { Step, StepFrame } from '../../ui/step-frame';
import { toList } from '../accident';
import { AccidentDraft } from '../draft';
import { InjuredForm, InjuredPeople } from '../injured-people';
import { AssignPersonnel } from './assign-personnel';

const busy = 'Submitting Accident Details..';
const failed = 'Unable to save accident details. Please try again.';

/** Six steps from what happened to what was found out. Whoever doesn't investigate leaves after the second one. */
@Component({
  selector: 'app-accident-wizard',
  templateUrl: './accident-wizard.html',
  providers: [InjuredForm],
  imports: [AssignPersonnel, AttachmentBox, FileTiles, FormFields, FormSheet, InjuredPeople, Step, StepFrame],
})
export class AccidentWizard {
  protected readonly draft = inject(AccidentDraft);
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);
  protected readonly frame = viewChild.required(StepFrame);

  /** The sheets that lead from the details to the investigation. */
  protected readonly assigning = signal(false);
  protected readonly counting = signal(false);

  protected readonly place: readonly Field[];
  protected readonly facts: readonly Field[];
  protected readonly findings: readonly Field[];
  protected readonly actions: readonly Field[];
  protected readonly placeMissing: () => string | undefined;
  protected readonly factsMissing = () => this.missingPart.firstOf(fieldChecks(this.facts));
  protected readonly personsMissing = () => this.draft.wrongCount();

  private investigate = false;
  /** Persons and findings may have been entered, which are saved at the end. */
  private hasCounted = false;
  private hasSaved = false;
  protected readonly saveDetails = submission({
    busy,
    send: async () => {
      const answer = await this.api.saveAIRAccidentNew(await this.draft.detailsRecord(this.investigate));
      return this.investigate && !this.draft.stored() ? identified(answer) : answer;
    },
    done: async ({ data }) => {
      const { draft, investigate } = this;
      this.hasSaved = true;
      this.noteSave();
      draft.stored.update((stored) => stored ?? { id: data, investigate_further: investigate });
      await this.overlays.dismissLoading();
      if (!draft.isReporter()) this.counting.set(true);
      else if (investigate) this.assigning.set(true);
      else this.leave();
    },
    failed,
  });

  protected readonly save = submission({
    busy,
    send: async () => {
      await this.sendFiles();
      return this.api.updateAIRRAccidentPIR(await this.draft.investigationRecord());
    },
    done: () => this.leave(),
    failed,
  });

  private readonly leaveFor = leaveTo(toList);

  constructor() {
    // Whoever is in the middle of a report doesn't lose it by a slip.
    deviceBack(100_000, () => undefined);
    const { fields } = this.draft;
    const { organisation, plant, day, type, criticality, area, fatality } = fields;
    this.place = [organisation, plant, day, type, criticality, area, fatality];
    const placeChecks = [day, type, criticality, organisation, plant, area, fatality];
    this.placeMissing = () => this.missingPart.firstOf(fieldChecks(placeChecks));
    const { cause, whatHappened, action, propertyDamage, environmentalDamage, remarks } = fields;
    this.facts = [cause, whatHappened, action, propertyDamage, environmentalDamage, remarks];
    const { witness, immediateCause, rootCause, legal, longTerm, manDays } = fields;
    // Those who investigate may have more to say than the reporter.
    this.findings = [witness, immediateCause, rootCause, { ...action, locked: undefined }, legal];
    this.actions = [longTerm, manDays];
  }

  protected async submitDetails(): Promise<void> {
    const stored = this.draft.stored();
    this.investigate = stored ? stored.investigate_further : await this.ask();
    await this.saveDetails();
  }

  protected assigned(): void {
    this.noteSave();
    if (this.draft.investigators().some(({ id }) => sameId(id, this.user.userId))) {
      this.counting.set(true);
    } else {
      this.overlays.toastMsg('Saved details.');
      this.leave();
    }
  }

  protected count(): void {
    const missing = this.missingPart.firstOf(fieldChecks([this.draft.fields.injured]));
    if (missing) {
      this.overlays.toastMsg(missing);
      return;
    }
    if (!this.hasCounted) this.draft.investigate();
    this.hasCounted = true;
    this.counting.set(false);
    this.frame().moveOn();
  }

  /** A sheet between details and investigation. Who stays may go on with "Save PIR". */
  protected async cancel(): Promise<void> {
    if (await this.frame().entries.mayLeave()) this.leave();
  }

  private noteSave(): void {
    if (!this.hasCounted) this.frame().entries.saved();
  }

  /** The list shows what has been saved meanwhile. */
  protected leave(): void {
    this.leaveFor(null, this.hasSaved);
  }

  private ask(): Promise<boolean> {
    const message = 'Do You want to investigate further?';
    const question = { header: 'Accident Details', message, yes: 'Yes', no: 'No', yesFirst: true };
    // A "No" closes the investigation for good.
    return this.overlays.ask({ ...question, firm: true });
  }

  private async sendFiles(): Promise<void> {
    const files = this.draft.files();
    if (!files.length) return;
    this.overlays.showLoadingForDuration('Uploading Images', 0);
    const send = (readable: Blob[]) => this.uploads.uploadAccidentFilesAndImages(readable);
    this.draft.keep(files, await this.attachments.store(files, send));
    this.overlays.showLoadingForDuration(busy, 0);
  }
}
