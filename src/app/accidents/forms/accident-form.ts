import { Component, computed, inject, input } from '@angular/core';
import { FileUploadService } from '../../core/file-upload';
import { RestApi, identified } from '../../core/rest-api';
import { leaveTo } from '../../core/screen/leave-to';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { type Field, FormFields, fieldChecks } from '../../ui/fields/form-fields';
import { MissingPart } from '../../ui/fields/missing-part';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { Attachments } from '../../ui/files/attachments';
import { FileTiles } from '../../ui/files/file-tiles';
import { Step, StepFrame } from '../../ui/step-frame';
import { toList } from '../accident';
import { InjuredForm, InjuredPeople } from '../injured-people';
import { FormDraft } from './form-draft';

/** A report and its investigation in five steps, saved at the end of the last one. */
@Component({
  selector: 'app-accident-form',
  templateUrl: './accident-form.html',
  providers: [InjuredForm],
  imports: [AttachmentBox, FileTiles, FormFields, InjuredPeople, Step, StepFrame],
})
export class AccidentForm {
  /** What can be added to it. */
  readonly adds = input.required<'photos' | 'files'>();

  protected readonly draft = inject(FormDraft);
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);
  private readonly leaveFor = leaveTo(toList);

  protected readonly last = computed(() =>
    this.adds() === 'photos'
      ? { title: 'Do you have a picture?', empty: 'Image not Uploaded' }
      : { title: 'Add Documents/Images', empty: 'Documents/Images not Uploaded' },
  );

  protected readonly accident: readonly Field[];
  protected readonly causes: readonly Field[];
  protected readonly actions: readonly Field[];
  protected readonly accidentMissing: () => string | undefined;
  protected readonly personsMissing = () =>
    this.draft.injured() ? this.draft.wrongCount() : 'Please enter number of injured people';

  protected readonly save = submission({
    busy: 'Submitting Accident Details..',
    send: async () => {
      const answer = await this.api.saveAIRAccident(await this.draft.record());
      return this.draft.files().length && !this.draft.stored() ? identified(answer) : answer;
    },
    done: async ({ data }) => {
      const files = this.draft.files();
      const id = this.draft.stored()?.id ?? data;
      if (files.length) {
        this.overlays.showLoadingForDuration('Uploading images. Please wait...', 0);
        const send = (readable: Blob[]) => this.uploads.uploadAccidentReportFiles(id, readable);
        await this.attachments.upload(files, send);
      }
      this.leave(true);
    },
    failed: 'Unable to save accident details. Please try again.',
  });

  constructor() {
    const { fields, responsible, target } = this.draft;
    const { organisation, plant, type, criticality, cause, day, time } = fields;
    const date = { ...day, label: 'Date' };
    const description = { hint: 'Description', label: 'Description', othersLabel: 'Description' };
    this.accident = [
      organisation,
      plant,
      type,
      criticality,
      { ...cause, ...description, othersHint: 'Description', othersRows: 8 },
      date,
      { ...time, label: 'Time', pattern: 'hh:mm a' },
    ];
    this.accidentMissing = () => this.missingPart.firstOf(fieldChecks([date, organisation, plant]));
    const { witness, immediateCause, rootCause, legal, action, longTerm, manDays } = fields;
    this.causes = [...responsible, witness, immediateCause, rootCause, legal];
    const taken = { label: 'Immediate Action Taken:', hint: 'Immediate Action Taken' };
    this.actions = [{ ...action, ...taken }, longTerm, manDays, target];
  }

  protected leave(hasSaved: boolean): void {
    this.leaveFor(null, hasSaved);
  }
}
