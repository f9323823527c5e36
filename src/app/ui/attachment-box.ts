import { Component, input, model, output } from '@angular/core';
import { takePhoto } from '../device/camera';
import { Attachment } from './attachments';

/** "Upload Picture" and "Take Photo" with what has been added so far. */
@Component({
  selector: 'app-attachment-box',
  templateUrl: './attachment-box.html',
})
export class AttachmentBox {
  /** What has been added; the page keeps it: `[(items)]="pictures"`. */
  readonly items = model<readonly Attachment[]>([]);
  /** How many there may be, the stored ones counted in. */
  readonly limit = input(5);
  /** How many the record has on the server already. */
  readonly stored = input(0);
  readonly removable = input(true);
  /** Without it the box is dimmed and does nothing. */
  readonly enabled = input(true);
  /** "Take Photo" also offers the photo library. */
  readonly library = input(false);
  /** File types that may be chosen. */
  readonly accept = input('image/jpeg, image/png, image/jpg');
  /** Said while there is nothing. */
  readonly emptyText = input('');
  /** One was added, for boxes that upload at once. */
  readonly added = output<Attachment>();

  protected async photo(): Promise<void> {
    const blob = await takePhoto();
    if (blob) this.add({ blob, preview: URL.createObjectURL(blob) });
  }

  protected choose(chooser: HTMLInputElement): void {
    const blob = chooser.files?.[0];
    if (blob) this.add({ blob });
  }

  private add(item: Attachment): void {
    this.items.update((items) => [...items, item]);
    this.added.emit(item);
  }
}
