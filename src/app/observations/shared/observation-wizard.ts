import { Component, inject, input } from '@angular/core';
import { FileUploadService } from '../../core/file-upload';
import { leaveTo } from '../../core/leave-to';
import { routeParam } from '../../core/navigation';
import { Overlays } from '../../core/overlays';
import { RestApi } from '../../core/rest-api';
import { submission } from '../../core/submission';
import { locationIsOn } from '../../device/position';
import { AttachmentBox } from '../../ui/attachment-box';
import { Attachments } from '../../ui/attachments';
import { OneOf } from '../../ui/one-of';
import { PickOrAdd } from '../../ui/pick-or-add';
import { Step, StepFrame } from '../../ui/step-frame';
import { Draft } from './draft';
import { MomentField } from './moment-field';
import { observationRecord } from './observation-record';
import { pictureList } from './observation-view';
import { WIZARD } from './wizard-settings';

const busy = 'Submitting Observation..';

/** The whole page of a wizard. Between its tags stands what the generation asks for on the last step. */
@Component({
  selector: 'app-observation-wizard',
  templateUrl: './observation-wizard.html',
  imports: [AttachmentBox, MomentField, OneOf, PickOrAdd, Step, StepFrame],
})
export class ObservationWizard {
  /** What is missing among the generation's own entries. */
  readonly check = input.required<() => string | undefined>();
  /** The fields of the record that hold them. */
  readonly own = input.required<() => Promise<object>>();

  protected readonly draft = inject(Draft);
  protected readonly settings = inject(WIZARD);
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);

  protected readonly kindMissing = () => (this.draft.kind() ? undefined : 'Please select one option');
  protected readonly severityMissing = () => (this.draft.severity() ? undefined : 'Please select severity');
  protected readonly categoryMissing = () => this.draft.category.check();
  protected readonly lastMissing = () => this.draft.site.check() ?? this.draft.area.check() ?? this.check()();

  protected readonly save = submission({
    busy,
    failed: 'Unable to save observation. Please try again.',
    send: async () => {
      const own = await this.own()();
      const record = observationRecord(this.settings, { ...(await this.draft.report()), ...own });
      // Meanwhile the draft may have said that it saves a name.
      this.overlays.showLoadingForDuration(busy, 0);
      return this.api[this.settings.save](record);
    },
    done: async ({ data }) => {
      const pictures = this.draft.pictures();
      if (pictures.length) {
        this.overlays.showLoadingForDuration('Uploading images. Please wait...', 0);
        const send = (files: Blob[]) => this.uploads.uploadIncidentImages(data, files);
        const joined = { list: pictureList(data, 'report'), stored: this.draft.storedPictures.value() ?? 0 };
        await this.attachments.upload(pictures, send, 3000, joined);
      }
      this.leave(true);
    },
  });

  private readonly origin = routeParam('from_severity');
  private readonly leaveFor = this.wayBack();

  protected leave(changed: boolean): void {
    this.leaveFor(this.origin, changed);
  }

  protected async submit(): Promise<void> {
    const { latitude, longitude } = this.draft.position;
    if (this.settings.located && !latitude && !longitude && !(await locationIsOn())) {
      this.overlays.toastMsgDuration('Location could not be captured. Please enable GPS.', 2000);
    } else await this.save();
  }

  private wayBack() {
    const { users, admins, bySeverity } = this.settings.lists;
    const params = { type: routeParam('sev_type') ?? '', plant_id: String(this.draft.site.id()) };
    return leaveTo([{ user: true, ...users }, { origin: '1', ...bySeverity, params }, admins]);
  }
}
