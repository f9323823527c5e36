import { Component, type Signal, inject, input } from '@angular/core';
import { alike } from '../../core/alike';
import { FileUploadService } from '../../core/file-upload';
import { RestApi, TransportError, refused } from '../../core/rest-api';
import { reloadSignal } from '../../core/screen/data-changed';
import { leaveTo } from '../../core/screen/leave-to';
import { routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { locationIsOn } from '../../device/position';
import { Choice } from '../../ui/fields/choice';
import { type Check, FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { PickOrAdd } from '../../ui/fields/pick-or-add';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { Attachments } from '../../ui/files/attachments';
import { Step, StepFrame } from '../../ui/step-frame';
import { ObservationDraft } from './draft';
import { MomentField } from './moment-field';
import { observationRecord } from './observation-record';
import { pictureList } from './observation-view';
import { WIZARD } from './wizard-settings';

const busy = 'Submitting Observation..';

/** Whether each has been made. */
export const choiceChecks = (...choices: Pick<Choice<object>, 'check'>[]): Check[] =>
  choices.map((choice) => [choice, choice.check()]);

/** The whole page of a wizard. Between its tags stands what the generation asks for on the last step. */
@Component({
  selector: 'app-observation-wizard',
  templateUrl: './observation-wizard.html',
  imports: [AttachmentBox, FormPart, MomentField, OneOf, PickOrAdd, Step, StepFrame],
})
export class ObservationWizard {
  /** What is missing among the generation's own entries. */
  readonly checks = input.required<() => readonly Check[]>();
  /** The fields of the record that hold them. */
  readonly own = input.required<() => Promise<object>>();

  protected readonly draft = inject(ObservationDraft);
  protected readonly settings = inject(WIZARD);
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(FileUploadService);

  protected readonly kindMissing = () => this.unchosen(this.draft.kind, 'Please select one option');
  protected readonly severityMissing = () => this.unchosen(this.draft.severity, 'Please select severity');
  protected readonly categoryMissing = () => this.missingPart.firstOf(choiceChecks(this.draft.category));
  protected readonly lastMissing = () =>
    this.missingPart.firstOf([...choiceChecks(this.draft.site, this.draft.area), ...this.checks()()]);

  /** The record that got no answer: the server may have it. */
  private unanswered?: object;
  /** Their rows fill the form, so they have to know what others have changed before it is opened again. */
  private readonly lists = [this.settings.lists.users, this.settings.lists.bySeverity].map(({ topic }) =>
    reloadSignal(topic),
  );

  protected readonly save = submission({
    busy,
    failed: 'Unable to save observation. Please try again.',
    send: async () => {
      const own = await this.own()();
      const record = observationRecord(this.settings, { ...(await this.draft.report()), ...own });
      // Meanwhile the draft may have said that it saves a name.
      this.overlays.showLoadingForDuration(busy, 0);
      // Who repeats their own save is not turned away by what others have done since.
      const message = alike(record, this.unanswered) ? undefined : await this.draft.hindrance();
      if (message) {
        for (const list of this.lists) list.raise();
        return { success: 0, message, data: 0 };
      }
      this.unanswered = record;
      const answer = await this.draft.found.save(() => this.api[this.settings.save](record));
      this.unanswered = undefined;
      const id = this.draft.edited?.id ?? answer.data;
      // Without it the pictures have nowhere to go.
      if (!id && !refused(answer) && this.draft.pictures().length) throw new TransportError(200, answer);
      return { ...answer, data: id };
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
    if (this.draft.lacksPlace() && !(await locationIsOn())) {
      this.overlays.toastMsg('Location could not be captured. Please enable GPS.');
    } else await this.save();
  }

  private unchosen(part: Signal<string>, complaint: string): string | undefined {
    return this.missingPart.firstOf([[part, part() ? undefined : complaint]]);
  }

  private wayBack() {
    const { users, admins, bySeverity } = this.settings.lists;
    const params = { type: routeParam('sev_type') ?? '', plant_id: String(this.draft.site.id()) };
    return leaveTo([{ user: true, ...users }, { origin: '1', ...bySeverity, params }, admins]);
  }
}
