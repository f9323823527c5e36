import { computed, effect, inject, signal } from '@angular/core';
import { FileUploadService, PendingUpload } from '../../core/file-upload';
import { Id, sameId } from '../../core/identifiers';
import { Answer, RestApi } from '../../core/rest-api';
import { Assignment, ObservationDetails } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { Labelled } from '../../ui/label-card';
import { STATUSES } from '../observation';
import { ViewSettings, observationView } from './observation-view';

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

export interface AssignedViewSettings extends ViewSettings {
  assignment: AssignmentSettings;
}

export type AssignedView = ReturnType<typeof assignedView>;

/** A detail view that also knows who works on the observation. To be called while the page is created. */
export function assignedView(settings: AssignedViewSettings) {
  const api = inject(RestApi);
  const user = inject(SignedInUser);
  const view = observationView(settings);
  /** Null for nobody; undefined until that is known. */
  const assigned = signal<Assignment | null | undefined>(undefined);
  const description = signal<Labelled>({ label: 'Description : ', value: '' });

  const readAssigned = async () => {
    const { data } = await api[settings.assignment.read]({ inc_ref_id: view.id });
    assigned.set(data[0] ?? null);
  };
  const readDescription = async ({ what_happned, severity, description: own }: ObservationDetails) => {
    const { data } = await api.getDescriptionPerSeverity({ inc_condition: what_happned, severity });
    const listed = data.findLast(({ id }) => sameId(id, own));
    const text = listed ? { value: listed.description, html: true } : { value: `Others\n${own}` };
    description.set({ label: 'Description : ', ...text });
  };
  effect(() => {
    const details = view.details();
    if (!details) return;
    readAssigned().catch(() => undefined);
    readDescription(details).catch(() => undefined);
  });

  const assignee = computed(() => {
    const id = assigned()?.assigned3_to ?? assigned()?.assigned2_to;
    // What an old form sent when nobody had been picked.
    return id === 'Select Employee' ? null : id;
  });

  return {
    ...view,
    assignment: settings.assignment,
    assigned,
    assignee,
    description,
    /** The employee answers and submits; who oversees him closes. */
    next: (oversees: boolean) => {
      const status = STATUSES.find(({ code }) => code === view.details()?.status);
      const may = status?.code === 'review' ? oversees : sameId(assignee(), user.userId);
      return may ? status?.next : undefined;
    },
  };
}
