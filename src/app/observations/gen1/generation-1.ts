import { Generation } from '../generation';

export const generation1: Generation = {
  list: { title: 'UA/UC List' },
  wizard: {
    save: 'saveIncidentByNode',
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
    located: false,
    generalListsFirst: true,
    picturesRemovable: false,
    deviceBackLeaves: true,
    userList: '/users/tabs/home',
    adminList: '/admin/tabs/overview',
    topic: 'dataUpdateAdminInc',
  },
};
