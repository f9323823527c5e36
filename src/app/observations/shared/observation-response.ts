import { Injectable, InjectionToken, inject, signal } from '@angular/core';
import { FileUploadService, PendingUpload } from '../../core/file-upload';
import { Id } from '../../core/identifiers';
import { Answer, Inserted, RestApi, TransportError, refused, rowsOf } from '../../core/rest-api';
import { reloadSignal } from '../../core/screen/data-changed';
import { Found } from '../../core/screen/found';
import { Navigation, routeParam, routeRecord } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { meanwhile } from '../../core/wire/exchange';
import type { ObservationDetails } from '../../core/wire/rows/observations';
import { Position, currentPosition } from '../../device/position';
import { MissingPart } from '../../ui/fields/missing-part';
import { Attachment, Attachments } from '../../ui/files/attachments';
import { addresses } from '../../ui/files/file-tiles';
import { detailsQuery, outdated } from '../observation';
import { PictureField, ViewSettings, pictureList } from './observation-view';
import { ResponseDraft, responseChecks } from './response-draft';

/** One step along the life of an observation. */
export interface ResponseStep {
  button: string;
  operation:
    | 'saveINCStatus'
    | 'saveObservationForReview'
    | 'closeIssue'
    | 'saveUAUC3ProgressStatus'
    | 'saveUAUC3ForReview'
    | 'closeUAUC3';
  record: (draft: ResponseDraft) => object;
  busy?: string;
  saved?: string;
  upload?: (uploads: FileUploadService, id: Id, files: Blob[], userType: string) => PendingUpload;
  /** Where its pictures will stand. */
  pictures?: PictureField;
  /** For how many ms the form waits for its pictures. */
  atMost?: number;
}

/** The response forms of one generation. */
export interface ResponseSettings {
  read: ViewSettings['read'];
  /** The detail view, from which the form comes and to which it returns */
  view: string;
  /** By the words of the status menu; any other word closes. */
  steps: Record<string, ResponseStep>;
  /** For whom the review is written */
  reviewer?: string;
  /** Said when an action point has no assignee */
  unassigned?: string;
  /** Each step tells where it was taken. */
  located?: boolean;
  /** Going back also forgets the change of an earlier step. */
  forgets?: boolean;
}

/** Provided by the page, together with its `ObservationResponse`. */
export const RESPONSE = new InjectionToken<ResponseSettings>('RESPONSE');

/** An answer to an observation as far as it has been entered. Lives as long as its page. */
@Injectable()
export class ObservationResponse {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly changed = reloadSignal('dataUpdateStatus');
  private readonly missingPart = inject(MissingPart);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(RESPONSE);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);

  readonly id = routeParam('inc_id') ?? '';
  readonly severity = routeParam('severity') ?? '';
  readonly causeHidden = routeParam('underlyingCauseHidden') === 'true';
  private readonly status = routeParam('status');
  private readonly origin = {
    id: this.id,
    status: this.status,
    type: routeParam('type'),
    plant_id: routeParam('plant_id'),
  };
  // An answer that is edited was given in an earlier status.
  private readonly wanted = routeParam('update_status') ?? this.status ?? '';
  readonly stepName = this.wanted in this.settings.steps ? this.wanted : 'Close';
  readonly step = this.settings.steps[this.stepName];
  readonly reviewer = this.settings.reviewer;

  readonly details: Partial<ObservationDetails> = routeRecord<ObservationDetails>('rsponseDetails') ?? {};
  readonly texts = {
    imc_action: signal(this.details.imc_action ?? ''),
    underlying_cause: signal(this.details.underlying_cause ?? ''),
    root_cause: signal(this.details.root_cause ?? ''),
    short_desc: signal(this.details.short_desc ?? ''),
    so_close_comment: signal(''),
  };
  readonly pictures = signal<readonly Attachment[]>([]);
  private place?: Position;
  private readonly found = new Found(this.details.status);
  /** What only some generations send; their pages set it. */
  more: () => Partial<ResponseDraft> = () => ({});
  /** Brings up to date what others may have changed, right before the answer goes out. */
  prepare?: () => Promise<void>;

  constructor() {
    if (this.settings.located) void currentPosition().then((found) => (this.place = found));
  }

  /** What has to be entered yet. `known` counts in place of what is entered. */
  readonly missing = (known: Partial<ResponseDraft> = {}) =>
    this.missingPart.firstOf(
      responseChecks(this.stepName, { ...this.draft(), ...known }, this.settings.unassigned),
    );

  readonly save = submission({
    busy: this.step.busy ?? 'Updating status. Please wait...',
    send: async (): Promise<Answer & Partial<Inserted>> => {
      await this.prepare?.();
      const message = this.missing();
      if (message) return { success: 0, message, data: null };
      if (await this.hasMovedOn()) return { success: 0, message: outdated, data: null };
      const record = this.step.record(this.draft());
      const answer = await this.found.save<Answer & Partial<Inserted>>(() =>
        this.api[this.step.operation](record),
      );
      // Without it the pictures have nowhere to go.
      if (!answer.insertid && !refused(answer) && this.pictures().length)
        throw new TransportError(200, answer);
      return answer;
    },
    done: async ({ insertid }) => {
      this.changed.raise();
      this.overlays.toastMsg(this.step.saved ?? 'Status updated successfully.');
      if (this.pictures().length) await this.upload(insertid!);
      await this.leave();
    },
    failed: 'Unable to update status. Please try again.',
  });

  back(): void {
    // What is on its way leaves the form by itself.
    if (this.save.running()) return;
    if (this.settings.forgets) this.changed.settle();
    void this.leave();
  }

  /** Several people may take a step: the words of whoever is second would replace those of the first. */
  private async hasMovedOn(): Promise<boolean> {
    const status = this.found.what;
    if (!status) return false;
    const asked = this.api[this.settings.read](detailsQuery(this.id, this.user));
    const now = await meanwhile(asked.then((answer) => rowsOf<ObservationDetails>(answer)[0]));
    return !!now && now.status !== status;
  }

  private upload(insertid: Id): Promise<boolean> {
    const { upload, pictures, atMost } = this.step;
    const send = (files: Blob[]) => upload!(this.uploads, insertid, files, this.user.getUserType());
    const joined = {
      list: pictureList(this.id, pictures!),
      stored: addresses(this.details[pictures!]).length,
    };
    return this.attachments.upload(this.pictures(), send, atMost, joined);
  }

  private leave(): Promise<boolean> {
    return this.navigation.open(this.settings.view, this.origin, { replace: true });
  }

  private draft(): ResponseDraft {
    const { imc_action, root_cause, underlying_cause, short_desc, so_close_comment } = this.texts;
    return {
      id: this.id,
      severity: this.severity,
      answer: {
        imc_action: imc_action(),
        root_cause: root_cause(),
        underlying_cause: underlying_cause(),
      },
      causeHidden: this.causeHidden,
      short_desc: short_desc(),
      so_close_comment: so_close_comment(),
      place: this.place,
      ...this.more(),
    };
  }
}
