import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton, IonIcon, IonInput } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDown, chevronUp } from 'ionicons/icons';
import { dateText } from '../../core/dates';
import { FileUploadService, type KeepableUpload } from '../../core/file-upload';
import type { Sending } from '../../core/outbox/save';
import { Overlays } from '../../core/screen/overlays';
import { API } from '../../core/wire/endpoints';
import { type Field, FormFields, fieldChecks } from '../../ui/fields/form-fields';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { Signature, SignaturePad, addressOf } from '../../ui/fields/signature-pad';
import { TextBox } from '../../ui/fields/text-box';
import { BlobImage } from '../../ui/files/attachment-box';
import { fresh } from '../../ui/fresh';
import { LabelCard } from '../../ui/lists/label-card';
import { YES_NO_NA } from '../lock-out';
import type { Permit } from '../permit';
import { type Attendee, MAJOR_HAZARDS, itemRecords, talkOf, talkRecord } from '../talk';
import { DECLARATION } from '../talk-sections';
import { OpenPermit } from './open-permit';
import { type Sheet, type SheetPart, StageSheet } from './stage-sheet';

addIcons({ chevronDown, chevronUp });

const declaration = DECLARATION.english + DECLARATION.hindi;

/** "TBT Talks": what the trainer goes through with the crew, and who was there. */
@Component({
  selector: 'app-talk-sheet',
  templateUrl: './talk-sheet.html',
  styleUrl: './talk-sheet.css',
  imports: [
    BlobImage,
    FormFields,
    FormPart,
    IonButton,
    IonIcon,
    IonInput,
    LabelCard,
    OneOf,
    SignaturePad,
    StageSheet,
    TextBox,
  ],
})
export class TalkSheet implements SheetPart {
  private readonly missingPart = inject(MissingPart);
  private readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);
  private readonly uploader = inject(FileUploadService);

  readonly sheet = input.required<Sheet>();

  protected readonly talk = talkOf();
  protected readonly answers = YES_NO_NA;
  protected readonly attendees = signal<readonly Attendee[]>([]);
  /** The one who is signing */
  protected readonly name = signal('');
  protected readonly comment = signal(declaration);
  protected readonly signature = new Signature();
  private readonly isJustAdded = fresh(this.attendees);

  private readonly initiator = this.known('Initiator Name', ({ initiator_name }) => initiator_name, true);
  private readonly hazards: Field = {
    kind: 'ticks',
    label: 'Major Hazards Involved in activity',
    ticks: MAJOR_HAZARDS,
    ticked: this.talk.hazards,
  };
  protected readonly fields: readonly Field[] = [
    this.known('Permit No', ({ permit_no }) => permit_no),
    this.initiator,
    this.known('Issue Date', ({ issue_date }) => dateText(issue_date, 'yyyy-MM-dd'), true),
    this.known('Location', ({ location }) => location),
    this.known('Issuer Name', ({ issuerName }) => issuerName),
    {
      kind: 'lines',
      label: 'Job Description',
      value: this.talk.job,
      missing: 'Please enter Job Description',
    },
    this.hazards,
    {
      kind: 'lines',
      label: 'Control Measures as identified in',
      value: this.talk.measures,
      missing: 'Please enter Control Measures',
    },
  ];

  /** From the permit; where it says nothing the trainer may, if `isOpen`. */
  private known(label: string, read: (permit: Permit) => string | null | undefined, isOpen = false) {
    const text = computed(() => read(this.open.permit()) ?? '');
    const locked = () => !isOpen || !!text();
    return { kind: 'text', label, value: linkedSignal(text), locked } as const;
  }

  protected add(): void {
    const signer_name = this.name().trim();
    // The second tap of one finger adds nothing, and misses nothing.
    if (this.isJustAdded() && !signer_name && this.signature.isEmpty()) return;
    const comment = this.comment().trim();
    if (!signer_name || !comment || this.signature.isEmpty()) {
      this.overlays.toastMsg('All fields are mandatory');
      return;
    }
    const signature = this.signature.picture();
    this.attendees.update((known) => [...known, { signer_name, comment, signature }]);
    this.name.set('');
    this.comment.set(declaration);
    this.signature.clear();
  }

  missing(): string | undefined {
    const isDangerous = Object.values(this.talk.hazards()).includes(true);
    const open = this.talk.subjects
      .filter(({ answer }) => answer() === 'Yes')
      .flatMap(({ items }) => items)
      .find(({ answer }) => !answer());
    const isUnadded = !!this.name().trim() || !this.signature.isEmpty();
    return this.missingPart.firstOf([
      ...fieldChecks(this.fields),
      [this.hazards, isDangerous ? undefined : 'Please enter at least one major hazard'],
      [open, open && 'You have left a few answers empty. Please complete the questionnaire'],
      [this.name, isUnadded ? 'You might have unsaved signature data. Please add them.' : undefined],
      [this.name, this.attendees().length ? undefined : 'Please enter at least one signature'],
    ]);
  }

  before(): Sending[] {
    const records = itemRecords(this.talk, this.open.id, this.open.permit().trainer_id ?? '');
    return records.map((params) => ({ url: API.API_TBT_RESP_SAVE, params }));
  }

  record(): object {
    const { permit_no, trainer_id, issuerName, location } = this.open.permit();
    return {
      eptw_id: this.open.id,
      trainer_id,
      value: '1',
      permit_no,
      issuer: issuerName,
      initiator: this.initiator.value(),
      location,
      ...talkRecord(this.talk, this.attendees()),
    };
  }

  uploads(): KeepableUpload[] {
    const signatures = this.attendees().map(({ signature }) => signature);
    return [this.uploader.uploadEPTW_S_Image_TBTRAINER(signatures, this.open.id, 1)];
  }

  async changes(): Promise<Permit> {
    const { signer_name, toolkit_checklist_comment } = talkRecord(this.talk, this.attendees());
    const signatures = await Promise.all(this.attendees().map(({ signature }) => addressOf(signature)));
    return {
      toolkit_checklist_comment,
      toolkit_signer_name: signer_name,
      toolkit_checklist_sign: signatures.join(','),
    };
  }
}
