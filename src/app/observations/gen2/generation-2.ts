import { Generation } from '../generation';

export const generation2: Generation = {
  list: { title: 'Observation List' },
  wizard: {
    save: 'saveIncidentByNode',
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
    generalListsFirst: true,
    picturesRemovable: true,
    deviceBackLeaves: false,
    userList: '/users/tabs/homemod',
    adminList: '/admin/tabs/uauc2',
    listBySeverity: '/observation2-list-by-filter',
    topic: 'dataUpdateAdminUAUC2',
  },
};
