/*
 * Describes generation 1 of the observations as plain data with a few small functions: the
 * requests, routes, texts and record fields of its lists, wizard, detail view and response steps.
 * Nothing is requested here; operations are given by name, and the functions wait for a caller to
 * hand them rows, files or answers. `lists` and `list` hold what several parts share, and
 * `generation1` spreads them and adds or overrides the rest.
 */
import { storedTime } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { toNotices } from '../../core/screen/leave-to';
import { routeParam } from '../../core/screen/navigation';
import { settings } from '../../core/settings';
import { Generation } from '../generation';
import { ObservationLists, inPlant, localTime } from '../shared/list-settings';

const topic = 'dataUpdateAdminInc';

export const lists: ObservationLists = {
  users: { route: '/users/tabs/home', topic },
  admins: { route: '/admin/tabs/overview', topic },
  bySeverity: { route: '/issue-list-by-filter', topic },
};

/**
 * `as const` keeps the exact texts as types, where a plain object would widen the name of the
 * request to `string`. `since` names, for each status, the field with the time it began.
 */
const list = {
  title: 'UA/UC List',
  request: 'getIssueListByFilter',
  topic,
  view: '/inc-response',
  wizard: '/incident-details',
  areaCaption: 'Location',
  since: { open: 'created_at', 'in progress': 'plant_a_date_time' },
} as const;

/**
 * Keys written after a spread win over it. A spread doesn't merge nested objects, so `since` is
 * spread once more where it is extended: the admin list ends up with 'open' and 'in progress' from
 * above plus a `review` of null.
 */
export const generation1: Generation = {
  userList: {
    ...list,
    type: 'list',
    query: () => ({ page: 0, limit: 10 }),
    // The query names no user, so the user's own rows are picked out of the answer here.
    keep: (row, userId) => sameId(row.employee_ref_id, userId),
    since: { ...list.since, 'in process': 'updated_at', review: 'updated_at' },
    noHitText: 'Issue not available.',
    dateText: localTime('dd/MM/yy hh:mm aa'),
  },
  adminList: {
    ...list,
    type: 'list',
    sites: 'kept',
    // Here the plant is part of the query itself, in contrast to the list above.
    query: (plant) => ({ page: 0, limit: 10, whereData: [inPlant(plant)] }),
    since: { ...list.since, review: null },
    noHitText: '',
    dateText: localTime('dd/MM/yy hh:mm aa'),
  },
  severityList: {
    ...list,
    heading: 'UA/UC list by Severity',
    home: lists.users.route,
    // Read on each call, because the module is loaded before the route with these parameters is
    // open.
    filter: () => ({ severity: routeParam('type'), plant: routeParam('plant_id') }),
    dateText: ({ date_time }) => storedTime(date_time),
  },
  wizard: {
    save: 'saveIncidentByNode',
    // A new issue starts as 'open', one of the statuses that `since` and the view's `lines` are
    // keyed by.
    fixed: (user_id) => ({
      user_id,
      status: 'open',
      immediate_action_taken: 1,
      leave_the_workplace: 1,
      incident_sub_category_ref_id: null,
      incident_ss_category_ref_id: null,
      body_parts: '',
    }),
    typed: { category: true, area: true, saving: 'Saving data..' },
    generalLists: true,
    deviceBackLeaves: true,
    lists,
  },
  view: {
    read: 'nodeGetIncDetailsObs2',
    lines: {
      open: ['Issue is', 'updated_at'],
      'in progress': ['Issue is', 'plant_a_date_time'],
      review: ['Issue is', 'updated_at'],
      close: ['Issue'],
    },
    ways: [{ user: true, ...lists.users }, { origin: 'list', ...lists.admins }, toNotices],
    response: '/save-issue-response',
    pictureBase: settings.IMG_URL_NEW,
  },
  response: {
    read: 'nodeGetIncDetailsObs2',
    view: list.view,
    unassigned: 'Assign User to Action point',
    forgets: true,
    steps: {
      'In Progress': {
        button: 'Update',
        operation: 'saveINCStatus',
        // The order decides who wins: `answer` may replace the fields before it, while the two
        // place fields after it stay empty whatever it holds. Without an approval, assignee and
        // due date are sent as empty texts.
        record: ({ action_points, approval, id, answer }) => ({
          action_points,
          assigned_to: approval?.assigned_to ?? '',
          due_date: approval?.due_date ?? '',
          id,
          ...answer,
          progress_lang: '',
          progress_lat: '',
        }),
        upload: (uploads, id, files) => uploads.uploadImagesPL_api(id, files),
        pictures: 'images_by_plant_a',
        atMost: 2000,
      },
      Close: {
        button: 'Close',
        operation: 'closeIssue',
        // The other way round from the step above: here `answer` may fill in the place fields, but
        // `action_points` comes after it and can't be replaced.
        record: ({ id, answer, action_points }) => ({
          id,
          close_lat: '',
          close_lang: '',
          ...answer,
          action_points,
        }),
        // Closing also passes on the type of the user, which the upload for 'In Progress' doesn't
        // take.
        upload: (uploads, id, files, userType) => uploads.uploadImagesCL_api(id, files, userType),
        pictures: 'images_by_org_a',
        atMost: 4000,
      },
    },
  },
};
