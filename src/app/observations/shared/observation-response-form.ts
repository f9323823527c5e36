import { LowerCasePipe } from '@angular/common';
import { Component, booleanAttribute, inject, input } from '@angular/core';
import { FormPart } from '../../ui/fields/missing-part';
import { TextBox } from '../../ui/fields/text-box';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { ResponseForm } from '../../ui/response-form';
import { ObservationResponse } from './observation-response';

/** The form on which an employee answers an observation, submits it for review, or its overseer closes it. */
@Component({
  selector: 'app-observation-response',
  templateUrl: './observation-response-form.html',
  imports: [AttachmentBox, FormPart, LowerCasePipe, ResponseForm, TextBox],
})
export class ObservationResponseForm {
  protected readonly form = inject(ObservationResponse);

  /** An answer that was given before takes any number of further pictures. */
  readonly editing = input(false, { transform: booleanAttribute });

  protected readonly unlimited = Infinity;
}
