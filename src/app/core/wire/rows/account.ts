import type { Id } from '../../identifiers';
import type { Ids } from './shared';

export interface SignIn {
  token: string;
  /** The role's identifier */
  type: Id;
  userId: Id;
}

/** A notice speaks of the one record whose identifier it holds. */
export interface Notice extends Ids<
  'permit_id' | 'accident_id' | 'ir_id' | 'incident_id' | 'checklist_id' | 'eptw_id' | 'employee_ref_id'
> {
  id: Id;
  by_name: string;
  title: string;
  created_at?: string | null;
  type?: string | null;
}

export interface AppVersion {
  /** "true" when an older app has to be updated */
  is_force_update: string;
  ios_b_version: Id;
  ios_message: string;
  android_b_version: Id;
  android_message: string;
}
