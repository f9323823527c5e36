import { InjectionToken } from '@angular/core';
import { ObservationLists, TabListSettings } from './list-settings';
import type { AssignmentSettings } from './observation-assignment';

/** The wizard of one generation, in which an observation is reported. */
export interface WizardSettings {
  save: 'saveIncidentByNode' | 'saveObservationUAUC3';
  /** Tells what the list doesn't of an observation that is changed; absent where none can be. */
  read?: 'nodeGetIncDetailsObs2' | 'nodeGetIncDetailsObs3';
  /** Gives the list's row of an observation that is changed, as it is by now. */
  request?: TabListSettings['request'];
  /** Tells who works on it by now. */
  assigned?: AssignmentSettings['read'];
  /** What every new record holds, whatever was entered. */
  fixed: (user_id: string) => object;
  /** A changed record says when it was in universal time, a new one by the clock on the wall. */
  editsInUniversalTime?: boolean;
  /** What the user can type in place of a listed one, and what is said while that is saved. */
  typed: { category?: boolean; area?: boolean; saving?: string };
  /** Whether the place where the user stands belongs to the record. */
  located?: boolean;
  /** The server is asked for everybody's categories and areas beside those of the plant. */
  generalLists?: boolean;
  picturesRemovable?: boolean;
  deviceBackLeaves?: boolean;
  lists: ObservationLists;
}

/** Provided by the page, together with its `ObservationDraft`. */
export const WIZARD = new InjectionToken<WizardSettings>('WIZARD');
