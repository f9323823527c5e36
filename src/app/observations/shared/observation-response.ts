import { inject, signal } from '@angular/core';
import { reloadSignal } from '../../core/data-changed';
import { FileUploadService, PendingUpload } from '../../core/file-upload';
import { Id } from '../../core/identifiers';
import { Navigation, routeParam, routeRecord } from '../../core/navigation';
import { Overlays } from '../../core/overlays';
import { Answer, Inserted, RestApi } from '../../core/rest-api';
import { ObservationDetails } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { submission } from '../../core/submission';
import { Position, currentPosition } from '../../device/position';
import { Attachment, Attachments } from '../../ui/attachments';
import { ResponseDraft, missing } from './response-draft';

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
  /** For how many ms the form waits for its pictures. */
  atMost?: number;
}

/** The response forms of one generation. */
export interface ResponseSettings {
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

export type ObservationResponse = ReturnType<typeof observationResponse>;

/**
 * What the response form of every generation stands on; `more` gives what only some of them send. To be called
 * while the page is created.
 */
export function observationResponse(
  { view, steps, reviewer, unassigned, located, forgets }: ResponseSettings,
  more: (details: Partial<ObservationDetails>) => Partial<ResponseDraft> = () => ({}),
) {
  const api = inject(RestApi);
  const attachments = inject(Attachments);
  const changed = reloadSignal('dataUpdateStatus');
  const navigation = inject(Navigation);
  const overlays = inject(Overlays);
  const uploads = inject(FileUploadService);
  const userType = inject(SignedInUser).getUserType();

  const id = routeParam('inc_id') ?? '';
  const severity = routeParam('severity') ?? '';
  const causeHidden = routeParam('underlyingCauseHidden') === 'true';
  const status = routeParam('status');
  const origin = { id, status, type: routeParam('type'), plant_id: routeParam('plant_id') };
  // An answer that is edited was given in an earlier status.
  const wanted = routeParam('update_status') ?? status ?? '';
  const stepName = wanted in steps ? wanted : 'Close';
  const step = steps[stepName];

  const details: Partial<ObservationDetails> = routeRecord<ObservationDetails>('rsponseDetails') ?? {};
  const texts = {
    imc_action: signal(details.imc_action ?? ''),
    underlying_cause: signal(details.underlying_cause ?? ''),
    root_cause: signal(details.root_cause ?? ''),
    short_desc: signal(details.short_desc ?? ''),
    so_close_comment: signal(''),
  };
  const pictures = signal<readonly Attachment[]>([]);
  let place: Position | undefined;
  if (located) void currentPosition().then((found) => (place = found));

  const draft = (): ResponseDraft => ({
    id,
    severity,
    answer: {
      imc_action: texts.imc_action(),
      root_cause: texts.root_cause(),
      underlying_cause: texts.underlying_cause(),
    },
    causeHidden,
    short_desc: texts.short_desc(),
    so_close_comment: texts.so_close_comment(),
    place,
    ...more(details),
  });
  const leave = () => navigation.open(view, origin, { replace: true });

  const save = submission({
    busy: step.busy ?? 'Updating status. Please wait...',
    send: (): Promise<Answer & Partial<Inserted>> => api[step.operation](step.record(draft())),
    done: async ({ insertid }) => {
      changed.raise();
      overlays.toastMsg(step.saved ?? 'Status updated successfully.');
      const send = (files: Blob[]) => step.upload!(uploads, insertid!, files, userType);
      await attachments.upload(pictures(), send, step.atMost);
      await leave();
    },
    failed: 'Unable to update status. Please try again.',
  });

  return {
    id,
    details,
    stepName,
    step,
    reviewer,
    severity,
    causeHidden,
    texts,
    pictures,
    missing: () => missing(stepName, draft(), unassigned),
    save,
    back: () => {
      // What is on its way leaves the form by itself.
      if (save.running()) return;
      if (forgets) changed.settle();
      void leave();
    },
  };
}
