import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { isOn } from '../../core/stored';
import { FormPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { TextBox } from '../../ui/fields/text-box';
import { TickList } from '../../ui/fields/tick-list';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { StandIn } from '../../ui/files/file-tiles';
import { LabelCard } from '../../ui/lists/label-card';
import { DOCUMENT_TYPES } from '../documents';
import { OptionPictures } from '../option-pictures';
import type { Asked, Questions } from './questions';

/** The questions of a stage, each on a card of its own. */
@Component({
  selector: 'app-question-list',
  templateUrl: './question-list.html',
  styleUrl: './question-list.css',
  imports: [AttachmentBox, FormPart, IonButton, LabelCard, OneOf, StandIn, TextBox, TickList],
})
export class QuestionList {
  readonly questions = input.required<Questions>();

  protected readonly pictures = inject(OptionPictures);

  protected readonly accept = DOCUMENT_TYPES;
  protected readonly isOn = isOn;
  protected readonly noLimit = Infinity;

  /** "Yes", "No" and the like stand side by side. */
  protected readonly isShort = ({ options }: Asked) => options.every(({ length }) => length < 13);
  protected readonly ticksOf = ({ options }: Asked) => options.map((label) => ({ key: label, label }));
  protected readonly mayAttach = (asked: Asked) => () => this.questions().mayAttach(asked);
}
