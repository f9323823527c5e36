import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { FileUploadService } from '../../core/file-upload';
import type { Id } from '../../core/identifiers';
import type { Answer } from '../../core/rest-api';
import { Entries } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { OneOf } from '../../ui/fields/one-of';
import { Signature, SignaturePad } from '../../ui/fields/signature-pad';
import { AttachmentBox } from '../../ui/files/attachment-box';
import type { Attachment } from '../../ui/files/attachments';
import { LabelCard } from '../../ui/lists/label-card';

const fromDevice = 'Upload from device';
const onPad = 'Use signature Pad';

/** Where verifiers add their signature: a picture of it, or what they draw. Once it is stored only the heading stays. */
@Component({
  selector: 'app-signature-card',
  template: `
    <app-label-card heading="Upload Signature(Optional)">
      @if (!stored() && !sent()) {
        <div class="stack">
          <app-one-of
            compact
            question="Upload Signature"
            [answers]="sources"
            [locked]="save.running()"
            [value]="source()"
            (valueChange)="choose($event)"
          />
          @if (source() === onPad) {
            <app-signature-pad heading="Signature" [signature]="signature" [locked]="save.running()">
              <ion-button fill="outline" [disabled]="save.running()" (click)="submit()">Save</ion-button>
            </app-signature-pad>
          } @else {
            <app-attachment-box
              only="files"
              chooseText="Choose Picture"
              single
              [enabled]="!save.running()"
              [(items)]="files"
            />
            <div class="row">
              <ion-button
                fill="outline"
                color="danger"
                [disabled]="!files().length || save.running()"
                (click)="clear()"
                >Clear</ion-button
              >
              <ion-button fill="outline" [disabled]="save.running()" (click)="submit()">Save</ion-button>
            </div>
          }
        </div>
      }
    </app-label-card>
  `,
  styles: `
    .stack {
      padding: 0;
    }
  `,
  imports: [AttachmentBox, IonButton, LabelCard, OneOf, SignaturePad],
})
export class SignatureCard {
  private readonly uploads = inject(FileUploadService);
  private readonly overlays = inject(Overlays);

  readonly permitId = input.required<Id>();
  /** Whose signature it is, as uploads name them. */
  readonly signer = input.required<string>();
  /** Whether the permit has it already. */
  readonly stored = input.required<boolean>();
  readonly saved = output();
  /** The upload has failed: the permit may have changed meanwhile, or hold the signature all the same. */
  readonly missed = output();

  protected readonly onPad = onPad;
  protected readonly sources = [fromDevice, onPad];
  protected readonly source = signal(fromDevice);
  protected readonly signature = new Signature();
  protected readonly files = signal<readonly Attachment[]>([]);
  private readonly missing = computed(() => {
    if (this.source() === onPad) return this.signature.isEmpty() && 'Signature pad is empty.';
    return !this.files().length && 'You have not uploaded signature.';
  });

  private readonly entries = new Entries();
  /** The permit tells of it a moment later. */
  protected readonly sent = signal(false);

  protected readonly save = submission({
    busy: 'Uploading Signature..',
    send: async () => {
      const picture = this.source() === onPad ? this.signature.picture() : this.files()[0];
      return (await this.uploads
        .uploadPTW_S_Image(picture, this.permitId(), this.signer())
        .start()) as Answer;
    },
    done: () => {
      this.sent.set(true);
      this.entries.saved();
      this.saved.emit();
      this.overlays.toastMsg('Signature uploaded successfully');
    },
    failed: 'Unable to upload the signature. Please try again.',
  });

  constructor() {
    // Also where only the answer to its upload got lost.
    effect(() => {
      if (this.stored()) this.entries.saved();
    });
  }

  /** Only one of the two is held at a time. */
  protected choose(source: string): void {
    this.source.set(source);
    this.clear();
  }

  protected clear(): void {
    this.signature.clear();
    this.files.set([]);
  }

  protected async submit(): Promise<void> {
    const missing = this.missing();
    if (missing) this.overlays.toastMsg(missing);
    else if (!(await this.save())) this.missed.emit();
  }
}
