import {
  Component,
  Directive,
  ElementRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  model,
  output,
} from '@angular/core';
import { ActionSheetController, IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { cameraOutline, closeOutline, cloudUploadOutline } from 'ionicons/icons';
import { firesInput } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { choosePhoto, takePhoto } from '../../device/camera';
import type { Attachment } from './attachments';
import { StandIn } from './file-tiles';

addIcons({ cameraOutline, closeOutline, cloudUploadOutline });

/** Shows a picture that has no address yet. */
@Directive({ selector: 'img[appBlob]' })
export class BlobImage {
  readonly appBlob = input.required<Blob>();

  constructor() {
    const image: HTMLImageElement = inject(ElementRef).nativeElement;
    effect((onCleanup) => {
      const address = URL.createObjectURL(this.appBlob());
      image.src = address;
      onCleanup(() => URL.revokeObjectURL(address));
    });
  }
}

/** A button that chooses a file and one that takes a photo, with what has been added so far. */
@Component({
  selector: 'app-attachment-box',
  templateUrl: './attachment-box.html',
  styleUrls: ['./tiles.css', './attachment-box.css'],
  host: { '[inert]': '!enabled()' },
  imports: [BlobImage, IonButton, IonIcon, StandIn],
})
export class AttachmentBox {
  /** What has been added; the page keeps it: `[(items)]="pictures"`. */
  readonly items = model<readonly Attachment[]>([]);
  /** There is only one: another one takes its place. */
  readonly single = input(false, { transform: booleanAttribute });
  /** How many there may be, the stored ones counted in. */
  readonly limit = input(5);
  /** How many the record has on the server already. */
  readonly stored = input(0);
  readonly removable = input(true);
  /** Without it the box is dimmed and does nothing. */
  readonly enabled = input(true);
  /** Offers only one of the two ways. */
  readonly only = input<'photos' | 'files'>();
  /** Said when there is no room for another one. */
  readonly fullText = input<string>();
  /** How many bytes all of them may have together, less one. */
  readonly bytes = input(Infinity);
  /** Asked at each tap; a page that answers false tells the user why. */
  readonly mayAdd = input<() => boolean>(() => true);
  /** "Take Photo" also offers the photo library. */
  readonly library = input(false, { transform: booleanAttribute });
  /** What the button says that chooses a file. */
  readonly chooseText = input('Upload Picture');
  /** File types that may be chosen. */
  readonly accept = input('image/jpeg, image/png, image/jpg');
  /** Said while there is nothing. */
  readonly emptyText = input('');
  /** Stands over what has been added. */
  readonly itemsLabel = input('');
  /** One was added, for boxes that upload at once. */
  readonly added = output<Attachment>();

  protected readonly photos = computed(() => this.items().filter((item) => !(item instanceof File)));
  protected readonly files = computed(() => this.items().filter((item) => item instanceof File));

  private readonly fireInput = firesInput();
  private readonly overlays = inject(Overlays);
  private readonly sheets = inject(ActionSheetController);

  protected async photo(): Promise<void> {
    if (!this.mayAdd()() || this.full()) return;
    const take = this.library() ? await this.source() : takePhoto;
    try {
      this.add(await take?.());
    } catch {
      this.overlays.toastMsgLong('The picture could not be read. Please try again.');
    }
  }

  protected choose(chooser: HTMLInputElement): void {
    const file = chooser.files?.[0];
    // So that the same file can be chosen again after its removal.
    chooser.value = '';
    if (file && !this.full()) this.add(file);
  }

  protected remove(item: Attachment): void {
    this.items.update((items) => items.filter((other) => other !== item));
    this.fireInput();
  }

  private add(item: Attachment | undefined): void {
    if (!item) return;
    const items = this.single() ? [item] : [...this.items(), item];
    const bytes = items.reduce((sum, { size }) => sum + size, 0);
    if (bytes >= this.bytes()) {
      return this.overlays.toastMsg('Sorry. Adding this image exceeds the maximum upload limit.');
    }
    this.items.set(items);
    this.fireInput();
    this.added.emit(item);
  }

  private full(): boolean {
    if (this.single()) return false;
    const full = this.items().length + this.stored() >= this.limit();
    if (full) this.overlays.toastMsg(this.fullText() ?? `You can upload only ${this.limit()} images.`);
    return full;
  }

  private async source(): Promise<typeof takePhoto | undefined> {
    const sheet = await this.sheets.create({
      header: 'Select Image source',
      buttons: [
        { text: 'Load from Library', data: choosePhoto },
        { text: 'Use Camera', data: takePhoto },
        { text: 'Cancel', role: 'cancel' },
      ],
    });
    await sheet.present();
    return (await sheet.onDidDismiss<typeof takePhoto>()).data;
  }
}
