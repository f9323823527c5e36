import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { FormPart } from '../../ui/fields/missing-part';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { FileTiles } from '../../ui/files/file-tiles';
import { DOCUMENT_TYPES, isRequired } from '../documents';
import { PermitDraft } from './draft';

addIcons({ chevronDownOutline });

/** The documents of a permit, folded up until somebody wants them. */
@Component({
  selector: 'app-document-area',
  templateUrl: './document-area.html',
  styleUrl: './document-area.css',
  imports: [AttachmentBox, FileTiles, FormPart, IonIcon],
})
export class DocumentArea {
  protected readonly draft = inject(PermitDraft);

  /** The documents only open. */
  readonly locked = input(false);
  protected readonly isRequired = isRequired;
  protected readonly accept = DOCUMENT_TYPES;
  protected readonly noLimit = Infinity;
}
