import { Component, inject, input } from '@angular/core';
import { DaysField } from '../../ui/days-field';
import { StandIn } from '../../ui/file-tiles';
import { FormFields } from '../../ui/form-fields';
import { Shows } from '../../ui/missing-part';
import { PickField } from '../../ui/pick-field';
import { RowEditor } from '../../ui/row-editor';
import { SignaturePad } from '../../ui/signature-pad';
import { PERMIT_TYPES } from '../permit';
import { DocumentArea } from './document-area';
import { Draft } from './draft';

/** All that is asked about a permit. */
@Component({
  selector: 'app-permit-form',
  templateUrl: './permit-form.html',
  styleUrl: './permit-form.css',
  imports: [DaysField, DocumentArea, FormFields, PickField, RowEditor, Shows, SignaturePad, StandIn],
})
export class PermitForm {
  protected readonly draft = inject(Draft);

  /** It can only be read. Its documents still open. */
  readonly locked = input(false);

  protected readonly types = PERMIT_TYPES;
  protected readonly general = Object.values(this.draft.fields);
  protected readonly times = Object.values(this.draft.times);
  protected readonly signer = [this.draft.signed.signer];
  protected readonly comment = [this.draft.signed.comment];
}
