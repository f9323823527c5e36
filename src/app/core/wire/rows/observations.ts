import type { Id } from '../../identifiers';
import type { Ids, Texts } from './shared';

/** What the list and the details of an observation both tell. */
interface ObservationReport extends Texts<'description' | 'org_a_date_time' | 'plant_a_date_time'> {
  id: Id;
  status: string;
  severity: string;
  /** "Unsafe Act" or "Unsafe Condition" */
  what_happned: string;
  date_time: string;
  updated_at: string;
  employee_ref_id: Id;
  /** The assigned employee in a list, the reporter in the details */
  emp_name: string | null;
}

export interface Observation
  extends
    ObservationReport,
    Texts<'area_name' | 'category_name'>,
    Ids<'area_ref_id' | 'incident_category_ref_id' | 'assigned2_to' | 'assigned3_to'> {
  incident_id: string;
  created_at: string;
  /** 1 when `incident_description` is the reporter's own text, else it is the identifier of a listed one */
  Incident_desc_type: Id;
  incident_description: Id | null;
}

export interface ObservationDetails
  extends
    ObservationReport,
    Texts<
      | 'inc_cat_name'
      | 'areaname'
      | 'location_name'
      | 'org_name'
      | 'department_name'
      | 'emp_email'
      | 'emp_mobile'
      | 'remarks'
      | 'imc_action'
      | 'underlying_cause'
      | 'root_cause'
      | 'short_desc'
      | 'closed_at'
      | 'so_recommendation'
      | 'so_close_comment'
      | 'areaHead_recommendation'
      | 'assigned3_date_time'
      | 'action_points'
      | 'assigned_to'
      | 'due_date'
      // Picture addresses joined by commas
      | 'images_by_plant_a'
      | 'images_by_org_a'
      | 'so_recommendation_image'
      // Latitude, comma, longitude
      | 'open_lat_long'
      | 'in_progress_lat_long'
      | 'review_lat_long'
      | 'close_lat_long'
    >,
    Ids<
      | 'area_ref_id'
      | 'location_ref_id'
      | 'assigned3_by'
      | 'by_plant_admin'
      | 'by_org_admin'
      | 'field_customization'
    > {
  /** The plant */
  name: string;
}

export interface Assignment
  extends Texts<'emp_name' | 'assigned_date'>, Ids<'assigned2_to' | 'assigned3_to' | 'assigned3_by'> {}

export interface AreaHead {
  id: Id;
  empName: string;
}

export type ObservationCounts = Record<
  'ua' | 'uc' | 'high' | 'medium' | 'low' | 'open' | 'inprocess' | 'review' | 'close' | 'observation_type',
  number | string
>;
