import { Injectable, InjectionToken, computed, inject } from '@angular/core';
import { FileUploadService, PendingUpload } from '../../core/file-upload';
import { Id, sameId } from '../../core/identifiers';
import { Answer, RestApi, rowsSoFar } from '../../core/rest-api';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import type { Assignment } from '../../core/wire/rows/observations';
import { STATUSES } from '../observation';
import { ObservationView } from './observation-view';

/** How observations are given to employees, in the generations that do so. */
export interface AssignmentSettings {
  read: 'getObservationAssigned2ID' | 'getUAUC3Assigned2ID';
  assign: (api: RestApi, to: { dept: Id; inc_ref_id: Id }, employee: Id) => Promise<Answer>;
  recommend: (api: RestApi, incidentId: Id, recommend: string) => Promise<Answer>;
  /** Only the area's own departments and employees are offered. */
  byArea?: boolean;
  /** The recommendation may have pictures. */
  upload?: (uploads: FileUploadService, incidentId: Id, files: Blob[]) => PendingUpload;
}

/** Provided by the page, together with its `ObservationAssignment`. */
export const ASSIGNMENT = new InjectionToken<AssignmentSettings>('ASSIGNMENT');

/** Whom the server names, if anybody. */
export function assigneeOf(row?: Assignment | null): Id | null | undefined {
  // The other generation's field may be empty, and old forms sent "Select Employee" for nobody.
  return [row?.assigned3_to, row?.assigned2_to].find(Number);
}

/** Who works on the observation of an `ObservationView`. Lives as long as its page. */
@Injectable()
export class ObservationAssignment {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);
  private readonly view = inject(ObservationView);
  private readonly settings = inject(ASSIGNMENT);

  private readonly reading = new Reading(() => (this.view.details() ? this.now() : undefined));
  /** Null for nobody; undefined until that is known. */
  readonly row = this.reading.value;
  readonly assignee = computed(() => assigneeOf(this.row()));

  readonly name = computed(() =>
    this.row() === undefined ? 'Loading...' : this.row()?.emp_name || 'Pending',
  );

  /** As the server has it at this moment. */
  async now(): Promise<Assignment | null> {
    return rowsSoFar(await this.api[this.settings.read]({ inc_ref_id: this.view.id }))[0] ?? null;
  }

  /** What was just saved holds at once. */
  amend(row: Assignment): void {
    this.reading.amend(() => row);
  }

  /** The employee answers and submits; who oversees them closes. */
  next(oversees: boolean): string | undefined {
    const status = STATUSES.find(({ code }) => code === this.view.status());
    const may = status?.code === 'review' ? oversees : sameId(this.assignee(), this.user.userId);
    return may ? status?.next : undefined;
  }
}
