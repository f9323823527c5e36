import { Component, inject } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonInput } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { FileUploadService } from '../core/file-upload';
import { SentPictures } from '../core/outbox/sent-pictures';
import { RestApi } from '../core/rest-api';
import { leaveTo } from '../core/screen/leave-to';
import { Overlays } from '../core/screen/overlays';
import { submission } from '../core/screen/submission';
import type { InjuredPerson } from '../core/wire/rows/incidents';
import { FormFields, fieldChecks } from '../ui/fields/form-fields';
import { FormPart, MissingPart } from '../ui/fields/missing-part';
import { RowEditor } from '../ui/fields/row-editor';
import { AttachmentBox } from '../ui/files/attachment-box';
import { Attachments } from '../ui/files/attachments';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PeopleList } from '../ui/lists/people-list';
import { PageHeader } from '../ui/page-header';
import { type Missing, Step, StepFrame } from '../ui/step-frame';
import { ChosenList } from './chosen-list';
import { IncidentDraft } from './draft';
import { ordinal, pictureList, toList } from './incident';
import { InjuredForm } from './person-fields';

addIcons({ chevronDownOutline });

/** Reports an incident, or changes what was reported. */
@Component({
  selector: 'app-create-ir-report',
  templateUrl: './create-ir-report.page.html',
  styleUrl: './create-ir-report.page.css',
  providers: [IncidentDraft, InjuredForm],
  imports: [
    AttachmentBox,
    ChosenList,
    FormFields,
    FormPart,
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    LoadingRows,
    PageHeader,
    PeopleList,
    RowEditor,
    Step,
    StepFrame,
  ],
})
export default class CreateIrReportPage {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  protected readonly draft = inject(IncidentDraft);
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);
  protected readonly person = inject(InjuredForm);
  private readonly sent = inject(SentPictures);
  private readonly uploads = inject(FileUploadService);

  protected readonly noLimit = Infinity;

  protected readonly incident = Object.values(this.draft.fields.incident);
  protected readonly place = Object.values(this.draft.fields.place);
  protected readonly reportedBy = Object.values(this.draft.fields.reportedBy);
  protected readonly reportedTo = Object.values(this.draft.fields.reportedTo);
  protected readonly facts = Object.values(this.draft.fields.facts);

  protected readonly incidentMissing = () => this.missingPart.firstOf(fieldChecks(this.incident));
  protected readonly placeMissing = () => this.missingPart.firstOf(fieldChecks(this.place));
  protected readonly contactsMissing = () =>
    this.missingPart.firstOf(fieldChecks([...this.reportedBy, ...this.reportedTo]));
  protected readonly personsMissing = () =>
    this.missingPart.firstOf([[this.draft.persons, this.draft.wrongCount()]]);
  protected readonly factsMissing = () =>
    this.missingPart.firstOf(fieldChecks(this.facts)) ?? this.measuresMissing();

  protected readonly heading = (place: number) =>
    `Enter Details of ${this.draft.injured() > 1 ? `${ordinal(place)} ` : ''}Injured Person`;
  protected readonly lines = ({ gender, age }: InjuredPerson) => [`Gender: ${gender}`, `Age: ${age}`];

  protected readonly save = submission({
    busy: 'Saving Data...',
    send: () => this.draft.save(),
    done: async ({ data }) => {
      const pictures = this.draft.pictures();
      if (pictures.length) {
        this.overlays.showLoadingForDuration('Uploading images. Please wait...', 0);
        const stored = this.draft.storedPictures.value() ?? 0;
        const send = (files: Blob[]) =>
          this.sent.follow(
            this.uploads.uploadIRImages(data, files),
            pictureList(data),
            stored + files.length,
          );
        await this.attachments.upload(pictures, send, pictures.length > 5 ? 5000 : 3000);
      }
      this.leave(null, true);
    },
    failed: 'Unable to save incident report. Please try again.',
  });

  protected readonly leave = leaveTo(toList);

  private measuresMissing(): Missing | undefined {
    const { measures } = this.draft;
    if (measures.pending()) {
      const button = measures.edited() ? 'Save' : 'Plus';
      const text = `Please click on ${button} button to save Immediate Corrective Measures`;
      this.missingPart.firstOf([[measures, text]]);
      return { text, duration: 5000 };
    }
    const none = 'Please enter at least one Immediate Corrective Measure';
    return this.missingPart.firstOf([[measures, measures.rows().length ? undefined : none]]);
  }
}
