import type { Id } from '../../identifiers';
import type { Ids, Named, Texts } from './shared';

/** One checklist that one employee is to answer once in every period. */
export interface ChecklistAssignment
  extends Texts<'cat_name' | 'emp_name' | 'identifier'>, Ids<'assigned_by' | 'is_filled' | 'share'> {
  id: Id;
  checklist_id: Id;
  name: string;
  emp_id: Id;
  /** The days of its period */
  frequency: Id;
  /** From the list beside it */
  percent: Id;
}

export interface Checklist extends Named {
  /** "SD" for the self-declaration */
  identifier?: string | null;
}

/** A question of a checklist; `question_type` says how it is answered. */
export interface ChecklistQuestion extends Texts<
  | 'option_a'
  | 'option_b'
  | 'option_c'
  | 'option_d'
  | 'option_e'
  | 'option_f'
  | 'description'
  // A JSON text of `DynamicColumn`s
  | 'dynamicTables'
> {
  id: Id;
  question: string;
  question_type: Id;
  accept_file?: Id | boolean | null;
}

export interface DynamicColumn {
  table_heading: string;
  input_type: string;
  checklist_drop_ref_id?: Id | null;
}

/** The entries of dropdown columns. */
export interface DynamicDropdown {
  checklist_drop_ref_id: Id;
  /** A JSON text of records, each with one entry under the same name */
  drop_values: string;
}

/** One row of a table: a text or a number under the position of each column, and the addresses of its files. */
export interface DynamicResponse {
  [position: number]: Id | null | undefined;
  file?: string[];
}

export interface ChecklistAnswer extends Texts<
  | 'selected_options'
  | 'input_answer'
  | 'comments'
  // Addresses joined by commas
  | 'images'
  // A JSON text of `DynamicResponse`s
  | 'dynamic_resp'
> {
  question_ref_id: Id;
  is_final_submit?: Id | boolean | null;
}

/** Somebody who has answered a checklist, or has yet to. */
export interface ChecklistPerson extends Texts<'emp_name' | 'emp_mobile' | 'updated_at'> {
  /** Absent where there is no answer */
  id?: Id | null;
  submitted_by?: Id | null;
}
