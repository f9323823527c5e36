import { inject } from '@angular/core';
import { UAUC2_FILTER } from '../../core/constants';
import { storedTime } from '../../core/dates';
import { LocalStore } from '../../core/local-store';
import { toNotices } from '../../core/screen/leave-to';
import { Generation } from '../generation';
import { ObservationLists, inPlant, localTime } from '../shared/list-settings';

const lists: ObservationLists = {
  users: { route: '/users/tabs/homemod', topic: 'dataUpdateAdminUAUC2' },
  admins: { route: '/admin/tabs/uauc2', topic: 'dataUpdateAdminUAUC2' },
  bySeverity: { route: '/observation2-list-by-filter', topic: 'dataUpdateAdminUAUC2Filter' },
};

const list = {
  title: 'Observation List',
  request: 'getUAUC2ListByFilter',
  topic: lists.users.topic,
  view: '/viewuauc',
  wizard: '/createuauc',
  areaCaption: 'Location',
  assignee: 'assigned2_to',
  officerEdits: true,
  since: { open: 'created_at', 'in progress': 'org_a_date_time', review: 'plant_a_date_time' },
} as const;

export const generation2: Generation = {
  userList: {
    ...list,
    type: 'listmod_user',
    query: (plant) => ({ whereData: [inPlant(plant)] }),
    described: true,
    noHitText: 'Issue not available.',
    dateText: localTime('dd/MM/yy hh:mm aa'),
  },
  adminList: {
    ...list,
    type: 'listmod',
    sites: 'first again',
    split: (user) => user.isPlantSafetyOfficer(),
    query: (plant, statuses) => ({ sortby: '', sorttype: '', whereData: [inPlant(plant), ...statuses] }),
    described: true,
    noHitText: 'No results found',
    dateText: localTime('dd-MM-yy | HH:mm'),
  },
  severityList: {
    ...list,
    title: 'UA/UC 2 List',
    topic: lists.bySeverity.topic,
    heading: 'UA/UC 2 list by Severity',
    home: lists.users.route,
    filter: () => {
      const store = inject(LocalStore);
      return { severity: store.get(UAUC2_FILTER.severity), plant: store.get(UAUC2_FILTER.plant) };
    },
    dateText: ({ date_time }) => storedTime(date_time),
  },
  wizard: {
    save: 'saveIncidentByNode',
    read: 'nodeGetIncDetailsObs2',
    request: list.request,
    assigned: 'getObservationAssigned2ID',
    fixed: () => ({
      observation_type: 2,
      immediate_action_taken: 1,
      leave_the_workplace: 1,
      incident_sub_category_ref_id: '',
      incident_ss_category_ref_id: '',
    }),
    editsInUniversalTime: true,
    typed: {},
    located: true,
    generalLists: true,
    picturesRemovable: true,
    lists,
  },
  view: {
    read: 'nodeGetIncDetailsObs2',
    ways: [
      toNotices,
      { user: true, ...lists.users },
      { origin: 'listmod', ...lists.admins },
      lists.bySeverity,
    ],
    response: '/save-issue-response-obs2',
  },
  assignment: {
    read: 'getObservationAssigned2ID',
    assign: (api, to, empId) => api.assignObservationBySO({ ...to, empId }),
    recommend: (api, incidentId, recommend) =>
      api.saveObsRecommendationBySO({ incidentId, IncObj: { recommend } }),
    upload: (uploads, incidentId, files) => uploads.uploadSORecomendationImages(incidentId, files),
  },
  response: {
    read: 'nodeGetIncDetailsObs2',
    view: list.view,
    reviewer: 'Safety Officer',
    unassigned: 'Assgin User to Action point',
    located: true,
    steps: {
      'In Progress': {
        button: 'Save',
        operation: 'saveINCStatus',
        record: ({ action_points, approval, id, answer, place }) => ({
          action_points: action_points || '~~',
          assigned_to: approval?.assigned_to ?? '',
          due_date: approval?.due_date ?? '',
          id,
          ...answer,
          progress_lang: place?.longitude,
          progress_lat: place?.latitude,
        }),
        upload: (uploads, id, files) => uploads.uploadImagesPL_api(id, files),
        pictures: 'images_by_plant_a',
        atMost: 8000,
      },
      Review: {
        button: 'Submit',
        operation: 'saveObservationForReview',
        record: ({ id, short_desc, place }) => ({
          IncObj: {
            imc_action: '',
            short_desc,
            review_lat: place?.latitude,
            review_long: place?.longitude,
          },
          incidentId: id,
        }),
        saved: 'Observation submitted for review',
      },
      Close: {
        button: 'Close',
        operation: 'closeIssue',
        record: ({ id, answer, place, so_close_comment }) => ({
          id,
          action_points: '',
          assigned_to: '',
          due_date: '',
          ...answer,
          imc_action: answer.imc_action.trim(),
          root_cause: answer.root_cause.trim(),
          observation_type: 2,
          close_lat: place?.latitude,
          close_lang: place?.longitude,
          so_close_comment: so_close_comment.trim(),
        }),
        upload: (uploads, id, files, userType) => uploads.uploadImagesCL_api(id, files, userType),
        pictures: 'images_by_org_a',
        atMost: 3000,
      },
    },
  },
};
