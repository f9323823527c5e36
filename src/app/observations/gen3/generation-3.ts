import { Generation } from '../generation';

export const generation3: Generation = {
  list: { title: 'Observation List' },
  wizard: {
    save: 'saveObservationUAUC3',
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
    generalListsFirst: false,
    picturesRemovable: true,
    deviceBackLeaves: false,
    userList: '/users/tabs/uauc3',
    adminList: '/admin/tabs/uauc3',
    listBySeverity: '/observation3-list-by-filter',
    topic: 'dataUpdateAdminUAUC3',
  },
};
