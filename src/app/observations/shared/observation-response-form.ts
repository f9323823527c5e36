import { LowerCasePipe } from '@angular/common';
import { Component, booleanAttribute, inject, input } from '@angular/core';
import { AttachmentBox } from '../../ui/attachment-box';
import { Shows } from '../../ui/missing-part';
import { ResponseForm } from '../../ui/response-form';
import { TextBox } from '../../ui/text-box';
import { ObservationResponse } from './observation-response';

/** The form on which an employee answers an observation, submits it for review, or its overseer closes it. */
@Component({
  selector: 'app-observation-response',
  templateUrl: './observation-response-form.html',
  imports: [AttachmentBox, LowerCasePipe, ResponseForm, Shows, TextBox],
})
export class ObservationResponseForm {
  protected readonly form = inject(ObservationResponse);

  /** An answer that was given before takes any number of further pictures. */
  readonly editing = input(false, { transform: booleanAttribute });

  protected readonly unlimited = Infinity;
}
