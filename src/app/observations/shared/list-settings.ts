import { InjectionToken } from '@angular/core';
import { formatInstant } from '../../core/dates';
import { Id } from '../../core/identifiers';
import { ChangeTopic } from '../../core/screen/data-changed';
import { SignedInUser } from '../../core/signed-in-user';
import { Clause, ListQuery, clause, listQuery } from '../../core/wire/list-query';
import type { Observation } from '../../core/wire/rows/observations';

/** Where the lists of one generation stand, and what they reload on: its other screens lead back to them. */
export type ObservationLists = Record<
  'users' | 'admins' | 'bySeverity',
  { route: string; topic: ChangeTopic }
>;

/** What the cards of a list show and offer. */
export interface CardSettings {
  areaCaption: 'Location' | 'Area';
  /** Cards show the reporter's words too. */
  described?: boolean;
  /** Holds the assigned employee, in the generations that assign observations. Only those can be edited. */
  assignee?: 'assigned2_to' | 'assigned3_to';
  /** The safety officer may edit what others reported. */
  officerEdits?: boolean;
  /** Since when each status holds. One without a field reads "0 days", one with null stands alone. */
  since: Partial<
    Record<string, 'created_at' | 'updated_at' | 'org_a_date_time' | 'plant_a_date_time' | null>
  >;
}

interface ListSettings extends CardSettings {
  title: string;
  request: 'getIssueListByFilter' | 'getUAUC2ListByFilter' | 'getUAUC3ListByFilter';
  /** Tells the list to reload. */
  topic: ChangeTopic;
  view: string;
  wizard: string;
}

/** A list that stands in a tab bar. */
export interface TabListSettings extends ListSettings {
  /** Tells the view where it was opened from. */
  type: 'list' | 'listmod' | 'listmod_user';
  /** Administrators choose a site: for good, or until they come back. Users have the bell and their own. */
  sites?: 'kept' | 'first again';
  /** Who works with the tabs "Assign" and "Review/Closed" in place of one list. */
  split?: (user: SignedInUser) => boolean;
  query: (plant: Id, statuses: Clause[], user: SignedInUser) => Partial<ListQuery> & { plant?: Id };
  /** Which rows the one list keeps. */
  keep?: (row: Observation, userId: string) => boolean;
  noHitText: string;
  dateText: (row: Observation, tab: string) => string;
}

/** The settings of the page around a `TabList`. */
export const TAB_LIST = new InjectionToken<TabListSettings>('tab list');

interface SeverityFilter {
  severity: string | null;
  plant: string | null;
  area?: string | null;
}

/** The list that the dashboard's severities open. */
export interface SeverityListSettings extends ListSettings {
  heading: string;
  /** Where users go back to. */
  home: string;
  /** Read while the page is created. */
  filter: () => SeverityFilter;
  dateText: (row: Observation) => string;
}

export const SEVERITY_LIST = new InjectionToken<SeverityListSettings>('severity list');

/** These lists filter by clauses alone, but the server wants to see the other fields too. */
export const observationQuery = (rest: object) =>
  listQuery({
    sorttype: 'desc',
    category: '',
    status: '',
    severity: '',
    plant: '',
    area: '',
    emp: '',
    date: '',
    ...rest,
  });

export const inPlant = (plant: unknown) => clause('incident_details', 'plant_ref_id', plant);

/** In the device's zone; nothing where there is no date, as one bad row must not take the list down. */
export const localTime =
  (pattern: string) =>
  ({ date_time }: Observation) => {
    try {
      return date_time ? formatInstant(date_time, pattern) : '';
    } catch {
      return '';
    }
  };
