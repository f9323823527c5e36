import type { Id } from '../../identifiers';

/*
 * The rows of the server's answers, by the fields that screens read: here what several features share, beside this
 * a file for each feature. What is unset is null or absent.
 */

export type Texts<Name extends string> = Partial<Record<Name, string | null>>;
export type Ids<Name extends string> = Partial<Record<Name, Id | null>>;

/** A row whose fields no screen has named yet. */
export type Row = Record<string, unknown>;

/** A plant or an area. */
export interface Named {
  id: Id;
  name: string;
}

export interface Organisation {
  id: Id;
  org_name: string;
}

export interface Department {
  department_ref_id: Id;
  department_name: string;
}

export interface Employee
  extends
    Texts<'designation_name'>,
    Ids<
      | 'department_ref_id'
      | 'emp_mobile'
      | 'head_type'
      | 'area_employee_role'
      | 'emp_type_ref_id'
      | 'eptw_type'
    > {
  id: Id;
  emp_name: string;
  department_name?: string | null;
  plantname?: string | null;
  /** Identifiers joined by commas */
  area_ref_id?: Id | null;
}

export interface Location {
  id: Id;
  location_name: string;
}

export interface Shift extends Named {
  /** Hours and minutes joined by a colon */
  from: string;
  to: string;
}

/** A plant where the signed-in user works. */
export interface Membership extends Ids<'area_employee_role' | 'area_ref_id'> {
  plant_ref_id: Id;
}

export interface Category {
  id: Id;
  inc_cat_name: string;
}

export interface Description {
  id: Id;
  description: string;
}
