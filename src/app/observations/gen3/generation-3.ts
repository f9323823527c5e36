import { inject } from '@angular/core';
import { UAUC3_FILTER } from '../../core/constants';
import { storedTime } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { LocalStore } from '../../core/local-store';
import { toNotices } from '../../core/screen/leave-to';
import { clause } from '../../core/wire/list-query';
import { Generation } from '../generation';
import { ObservationLists, inPlant, localTime } from '../shared/list-settings';

const lists: ObservationLists = {
  users: { route: '/users/tabs/uauc3', topic: 'dataUpdateAdminUAUC3' },
  admins: { route: '/admin/tabs/uauc3', topic: 'dataUpdateAdminUAUC3' },
  bySeverity: { route: '/observation3-list-by-filter', topic: 'dataUpdateAdminUAUC3Filter' },
};

const list = {
  title: 'Observation List',
  request: 'getUAUC3ListByFilter',
  topic: lists.users.topic,
  view: '/viewuauc3',
  wizard: '/createuauc3',
  areaCaption: 'Area',
  assignee: 'assigned3_to',
  since: { open: 'created_at', 'in progress': 'org_a_date_time', review: 'plant_a_date_time' },
} as const;

const shortTime = localTime('dd-MM-yy | HH:mm');
const longTime = localTime('dd-MM-yyyy | HH:mm');

export const generation3: Generation = {
  userList: {
    ...list,
    type: 'listmod_user',
    split: (user) => user.isLoginUserAreaHead(),
    query: (plant, statuses) => ({ whereData: [inPlant(plant), ...statuses] }),
    keep: (row, userId) => [row.employee_ref_id, row.assigned3_to].some((id) => sameId(id, userId)),
    noHitText: 'Issue not available.',
    dateText: (row, tab) => (tab === 'Review/Closed' ? storedTime(row.date_time) : longTime(row)),
  },
  adminList: {
    ...list,
    type: 'listmod',
    sites: 'kept',
    split: (user) => user.isLoginUserAreaHead(),
    query: (plant, statuses, user) => {
      const whereData = [inPlant(plant), ...statuses];
      if (statuses.length || !user.isORGAdmin()) return { whereData };
      const inOrganisation = clause('incident_details', 'organization_ref_id', user.getORGId());
      return { plant, whereData: [inOrganisation, ...whereData] };
    },
    noHitText: 'No results found',
    dateText: shortTime,
  },
  severityList: {
    ...list,
    topic: lists.bySeverity.topic,
    heading: 'UA/UC list by Severity',
    home: lists.users.route,
    filter: () => {
      const store = inject(LocalStore);
      return {
        severity: store.get(UAUC3_FILTER.severity),
        plant: store.get(UAUC3_FILTER.plant),
        area: store.get(UAUC3_FILTER.area),
      };
    },
    dateText: shortTime,
  },
  wizard: {
    save: 'saveObservationUAUC3',
    read: 'nodeGetIncDetailsObs3',
    request: list.request,
    assigned: 'getUAUC3Assigned2ID',
    fixed: (user_id) => ({
      user_id,
      status: 'open',
      observation_type: 3,
      immediate_action_taken: 0,
      leave_the_workplace: 0,
      incident_sub_category_ref_id: '',
      incident_ss_category_ref_id: '',
    }),
    typed: { category: true, saving: 'Saving Category..' },
    located: true,
    picturesRemovable: true,
    lists,
  },
  view: {
    read: 'nodeGetIncDetailsObs3',
    ways: [
      toNotices,
      { user: true, ...lists.users },
      { origin: 'listmod', ...lists.admins },
      lists.bySeverity,
    ],
    response: '/save-issue-response-obs3',
  },
  assignment: {
    read: 'getUAUC3Assigned2ID',
    assign: (api, to, assign_id) => api.assignObservationUAUC3({ ...to, assign_id }),
    recommend: (api, incidentId, recommend) =>
      api.saveObs3RecommendationByAreaHead({ incidentId, recommend }),
    byArea: true,
  },
  response: {
    read: 'nodeGetIncDetailsObs3',
    view: list.view,
    reviewer: 'Area Head',
    located: true,
    steps: {
      'In Progress': {
        button: 'Update',
        operation: 'saveUAUC3ProgressStatus',
        record: ({ id, answer, place }) => ({
          id,
          ...answer,
          progress_lang: place?.longitude,
          progress_lat: place?.latitude,
          is_update: 0,
          images_by_org_a: '',
        }),
        upload: (uploads, id, files) => uploads.uploadImagesUAUC3Progress_api(id, files),
        pictures: 'images_by_org_a',
        atMost: 7000,
      },
      Review: {
        button: 'Submit',
        operation: 'saveUAUC3ForReview',
        record: ({ id, short_desc, place }) => ({
          short_desc,
          review_lat: place?.latitude,
          review_long: place?.longitude,
          incidentId: id,
          is_update: 0,
        }),
        saved: 'Observation submitted for review',
      },
      Close: {
        button: 'Close',
        operation: 'closeUAUC3',
        record: ({ id, answer, place }) => ({
          id,
          action_points: '',
          assigned_to: '',
          due_date: '',
          ...answer,
          observation_type: 3,
          close_lat: place?.latitude,
          close_lang: place?.longitude,
        }),
        upload: (uploads, id, files, userType) => uploads.uploadImagesCloseUAUC3_api(id, files, userType),
        pictures: 'images_by_plant_a',
        atMost: 3000,
      },
    },
  },
};
