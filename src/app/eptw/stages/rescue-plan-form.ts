import { Component, inject, model, signal } from '@angular/core';
import { FileUploadService, type KeepableUpload } from '../../core/file-upload';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { takenUp } from '../../core/permit-owner';
import { Entries } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { storedJson } from '../../core/stored';
import { type TextField, FormFields, fieldChecks } from '../../ui/fields/form-fields';
import { type Check, FormPart, MissingPart } from '../../ui/fields/missing-part';
import { Signature, SignaturePad, addressOf } from '../../ui/fields/signature-pad';
import { AttachmentBox } from '../../ui/files/attachment-box';
import type { Attachment } from '../../ui/files/attachments';
import { FormSheet } from '../../ui/form-sheet';
import { LabelCard } from '../../ui/lists/label-card';
import { DOCUMENT_TYPES } from '../documents';
import type { Permit } from '../permit';
import { RESCUE_DUTIES, RescuePlanText } from '../rescue-plan-text';
import { notSaved } from './delivery';
import { OpenPermit } from './open-permit';

/** The rescue plan of a permit: whom to call, its documents, and who has prepared and reviewed it. */
@Component({
  selector: 'app-rescue-plan-form',
  templateUrl: './rescue-plan-form.html',
  styles: `
    p {
      margin: 0 0 12px;
    }

    .required {
      color: var(--app-danger);
    }
  `,
  imports: [AttachmentBox, FormFields, FormPart, FormSheet, LabelCard, RescuePlanText, SignaturePad],
})
export class RescuePlanForm {
  readonly entries = new Entries();
  private readonly missingPart = inject(MissingPart);
  private readonly offline = inject(OfflineStorage);
  protected readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);
  private readonly uploader = inject(FileUploadService);

  readonly isOpen = model.required<boolean>();
  /** The permit has a plan. */
  readonly isSaved = model.required<boolean>();

  protected readonly duties = dutiesOf(storedJson<string[]>(this.open.permit().rescue_contact_no) ?? []);
  protected readonly documents = signal<readonly Attachment[]>([]);
  private readonly preparer = signatory(
    'Prepared By',
    'Designation',
    this.open.permit().prepared_by_name,
    this.open.permit().prepared_designations,
  );
  private readonly reviewer = signatory(
    'Reviewed By',
    'Designations',
    this.open.permit().review_by_name,
    this.open.permit().review_designations,
  );
  protected readonly signatories = [this.preparer, this.reviewer];

  protected readonly accept = DOCUMENT_TYPES;
  protected readonly noLimit = Infinity;

  /** What the permit holds once this is saved */
  private changes: Permit = {};

  protected readonly save = submission({
    busy: 'Processing response',
    failed: notSaved,
    send: async () => {
      // Files carry no sign-in, so the server can't tell whose plan they are to replace.
      await this.open.catchUp();
      if (!this.open.takes('issuer')) return { success: 0, message: takenUp, data: null };
      const { preparer, reviewer } = this;
      const prepared = preparer.signature.picture();
      const reviewed = reviewer.signature.picture();
      this.changes = {
        rescue_contact_no: JSON.stringify(this.numbers()),
        prepared_by_name: preparer.name(),
        prepared_designations: preparer.post(),
        rescue_prepared_signature: await addressOf(prepared),
        review_by_name: reviewer.name(),
        review_designations: reviewer.post(),
        rescue_review_signature: await addressOf(reviewed),
      };
      return this.offline.sendOrKeep({
        uploads: this.uploads(prepared, reviewed),
        about: this.open.subject('Rescue Plan'),
        amends: this.changes,
      });
    },
    done: () => this.finish(),
  });

  protected submit(): void {
    const complaint = this.missingPart.firstOf([
      [this.documents, this.documents().length ? undefined : 'Please upload rescue plan'],
      ...this.signatories.flatMap(({ fields, signature, unsigned }): Check[] => [
        ...fieldChecks(fields),
        [signature, signature.isEmpty() ? unsigned : undefined],
      ]),
    ]);
    if (complaint) this.overlays.toastMsg(complaint);
    else void this.save();
  }

  /** The documents first: without them there is no plan. */
  private uploads(prepared: Blob, reviewed: Blob): KeepableUpload[] {
    const { preparer, reviewer, uploader } = this;
    const { id } = this.open;
    return [
      uploader.uploadEPTW_RESCUE_PLAN_DOCS(this.documents(), id, this.numbers()),
      uploader.uploadEPTW_RESCUE_PREP_SIGN(prepared, id, preparer.name(), preparer.post()),
      uploader.uploadEPTW_RESCUE_REVIEW_SIGN(reviewed, id, reviewer.name(), reviewer.post()),
    ];
  }

  private async finish(): Promise<void> {
    this.open.amend(this.changes);
    this.isSaved.set(true);
    this.entries.saved();
    await this.overlays.dismissLoading();
    this.isOpen.set(false);
  }

  private readonly numbers = () => this.duties.map(({ fields }) => fields[0].value());
}

/** The duties in a rescue, each with the number of who has it. */
const dutiesOf = (numbers: readonly string[]) =>
  RESCUE_DUTIES.map((duty, i) => {
    const number: TextField = {
      kind: 'digits',
      label: 'Contact No.',
      limit: 10,
      value: signal(String(numbers[i] ?? '')),
    };
    return { ...duty, fields: [number] };
  });

/** Somebody who signs the plan. */
function signatory(by: string, designation: string, storedName?: string | null, storedPost?: string | null) {
  const name = signal(storedName ?? '');
  const post = signal(storedPost ?? '');
  const missing = `Please upload ${by}`;
  const fields: TextField[] = [
    { kind: 'text', label: `${by} Name`, missing: `${missing} Name`, value: name },
    {
      kind: designation === 'Designation' ? 'text' : 'lines',
      label: designation,
      missing: `${missing} ${designation}`,
      value: post,
    },
  ];
  return { name, post, fields, signature: new Signature(), unsigned: `${missing} Signature` };
}
