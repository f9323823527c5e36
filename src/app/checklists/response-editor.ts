import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonButton, IonInput } from '@ionic/angular';
import { FileUploadService } from '../core/file-upload';
import { RestApi, rowsOf } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { Reading } from '../core/screen/reading';
import { submission } from '../core/screen/submission';
import { listQuery } from '../core/wire/list-query';
import { FormPart, MissingPart } from '../ui/fields/missing-part';
import { PickField } from '../ui/fields/pick-field';
import { Refuses } from '../ui/fields/refuses';
import { AttachmentBox } from '../ui/files/attachment-box';
import { type Attachment, Attachments } from '../ui/files/attachments';
import { FileTiles } from '../ui/files/file-tiles';
import { ResponseForm } from '../ui/response-form';
import { entriesOf, measured, numberWanted } from './questions';
import type { ResponseDraft } from './response-draft';

/** One response to a table question: a field for each column, and its files. */
@Component({
  selector: 'app-response-editor',
  templateUrl: './response-editor.html',
  imports: [AttachmentBox, FileTiles, FormPart, IonButton, IonInput, PickField, Refuses, ResponseForm],
})
export class ResponseEditor {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly missingPart = inject(MissingPart);
  protected readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);

  readonly draft = input.required<ResponseDraft>();
  readonly acceptsFiles = input(false);
  /** Locks the button. */
  readonly saving = input(false);
  readonly closed = output();
  readonly save = output();

  protected readonly heading = computed(() => {
    const { isNew, isReadonly } = this.draft();
    return `${isReadonly ? 'View' : isNew ? 'Add' : 'Edit'} Response`;
  });
  protected readonly check = () =>
    this.unsent().length
      ? 'Some files could not be sent.'
      : this.missingPart.firstOf(this.draft().missing((position) => !this.isEmptyList(position)));

  /** Asked for each time: without them no dropdown column could be filled. */
  protected readonly dropdowns = new Reading(async () =>
    rowsOf(await this.api.getDynamicDropdowns(listQuery({ sorttype: 'desc', limit: 10 }))),
  );
  protected readonly entries = computed(() =>
    this.draft().columns.map((column, i) => {
      const stored = this.draft().cells[i]();
      const entries = entriesOf(column, this.dropdowns.value() ?? []);
      return [...new Set([...(stored ? [stored] : []), ...entries])].map((name) => ({ name }));
    }),
  );

  /** Files that are on their way, or didn't arrive */
  protected readonly unsent = signal<readonly Attachment[]>([]);
  protected readonly noLimit = Infinity;
  protected readonly measured = measured;
  protected readonly numberWanted = numberWanted;

  protected readonly upload = submission({
    busy: 'Uploading...',
    send: async () => {
      const files = this.unsent();
      const stored = await Promise.all(
        files.map((file) =>
          this.attachments.store([file], ([file]) => this.uploads.uploadDynamicQueDocument(file)),
        ),
      );
      this.unsent.set([]);
      this.draft().files.update((known) => [...known, ...stored.flat()]);
    },
    failed: 'The file could not be sent. Please try again.',
  });

  /** The server leaves out the lists of some columns: nobody can choose there. */
  private isEmptyList(position: number): boolean {
    const isList = this.draft().columns[position].input_type === 'dropdown';
    return isList && !!this.dropdowns.value() && !this.entries()[position].length;
  }

  protected remove(place: number): void {
    this.draft().files.update((files) => files.filter((_, i) => i !== place));
  }
}
