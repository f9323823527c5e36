import { Component, inject, input } from '@angular/core';
import { DaysField } from '../../ui/fields/days-field';
import { FormFields } from '../../ui/fields/form-fields';
import { FormPart } from '../../ui/fields/missing-part';
import { PickField } from '../../ui/fields/pick-field';
import { RowEditor } from '../../ui/fields/row-editor';
import { SignaturePad } from '../../ui/fields/signature-pad';
import { StandIn } from '../../ui/files/file-tiles';
import { PERMIT_TYPES } from '../permit';
import { DocumentArea } from './document-area';
import { PermitDraft } from './draft';

/** All that is asked about a permit. */
@Component({
  selector: 'app-permit-form',
  templateUrl: './permit-form.html',
  styleUrl: './permit-form.css',
  imports: [DaysField, DocumentArea, FormFields, FormPart, PickField, RowEditor, SignaturePad, StandIn],
})
export class PermitForm {
  protected readonly draft = inject(PermitDraft);

  /** It can only be read. Its documents still open. */
  readonly locked = input(false);

  protected readonly types = PERMIT_TYPES;
  protected readonly general = Object.values(this.draft.fields);
  protected readonly times = Object.values(this.draft.times);
  protected readonly signer = [this.draft.signed.signer];
  protected readonly comment = [this.draft.signed.comment];
}
