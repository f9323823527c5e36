import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { FileUploadService } from '../core/file-upload';
import { MEDICAL_TAG } from '../core/permit-codes';
import type { Answer } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { submission } from '../core/screen/submission';
import { PageHeader } from '../ui/page-header';

/** Uploads one document and shows where it went. */
@Component({
  selector: 'app-upload-doc',
  template: `
    <app-page-header title="Upload Doc" (back)="navigation.back()" />
    <ion-content>
      <div class="stack">
        <input
          #chooser
          type="file"
          class="field-box"
          aria-label="Document"
          accept="application/pdf, application/xls, application/vnd.openxmlformats-officedocument.spreadsheetml.sheet, application/vnd.ms-excel"
          (change)="file.set(chooser.files?.[0])"
        />
        <ion-button [disabled]="upload.running()" (click)="file() && upload()">Upload</ion-button>
        @if (shortLink(); as link) {
          <h2 class="section-title">Visit Here</h2>
          <a target="_blank" [href]="link">{{ link }}</a>
        }
        @if (upload.running()) {
          <h2 class="section-title" role="status">Loading ...</h2>
        }
        <ion-button fill="outline" size="small">Save</ion-button>
        <h2 class="section-title">Date Time</h2>
        <label class="field-label" for="upload-doc-date">MM DD YY</label>
        <input id="upload-doc-date" type="date" class="field-box" placeholder="Select Date" />
      </div>
    </ion-content>
  `,
  styles: `
    a {
      overflow-wrap: anywhere;
    }
  `,
  imports: [IonButton, IonContent, PageHeader],
})
export default class UploadDocPage {
  private readonly uploads = inject(FileUploadService);
  protected readonly navigation = inject(Navigation);

  protected readonly file = signal<File | undefined>(undefined);
  protected readonly shortLink = signal('');

  protected readonly upload = submission({
    send: () =>
      this.uploads.uploadPTWImage([this.file()!], '91', MEDICAL_TAG).start() as Promise<
        Answer & { link?: string }
      >,
    done: ({ link }) => this.shortLink.set(link ?? ''),
    failed: 'Unable to upload the document. Please try again.',
  });
}
