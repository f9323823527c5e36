import { Routes } from '@angular/router';

/**
 * The app's screens. Each page is a chunk of its own, loaded when it is first opened.
 * A new screen is one line: here among `routes`, or among the tabs of the bar that shows it.
 */

const adminTabs: Routes = [
  { path: 'action', loadComponent: () => import('../dashboards/dashboard.page') },
  { path: 'overview', loadComponent: () => import('../observations/gen1/overview.page') },
  { path: 'issue', loadComponent: () => import('../observations/gen1/issue.page') },
  { path: 'uauc2', loadComponent: () => import('../observations/gen2/uauc2-list.page') },
  { path: 'uauc3', loadComponent: () => import('../observations/gen3/uauc3-list.page') },
  { path: 'ptw', loadComponent: () => import('../ptw/ptw.page') },
  { path: 'eptw', loadComponent: () => import('../eptw/list/eptw.page') },
  { path: 'eptw-cat', loadComponent: () => import('../eptw/list/eptw-categories.page') },
  { path: 'air', loadComponent: () => import('../accidents/aireporting-list.page') },
  { path: 'ir', loadComponent: () => import('../incidents/ir-list.page') },
  {
    path: 'self-dreports',
    loadComponent: () => import('../checklists/self-declaration/self-declaration-reports.page'),
  },
  { path: 'inspections', loadComponent: () => import('../checklists/inspections.page') },
  { path: 'profile', loadComponent: () => import('./profile.page') },
];

const userTabs: Routes = [
  { path: 'home', loadComponent: () => import('../observations/gen1/home.page') },
  { path: 'homemod', loadComponent: () => import('../observations/gen2/homemod.page') },
  { path: 'uauc3', loadComponent: () => import('../observations/gen3/uauc3-user-list.page') },
  { path: 'eptw', loadComponent: () => import('../eptw/list/eptw.page') },
  { path: 'eptw-cat', loadComponent: () => import('../eptw/list/eptw-categories.page') },
  { path: 'air', loadComponent: () => import('../accidents/aireporting-list.page') },
  { path: 'ir', loadComponent: () => import('../incidents/ir-list.page') },
  {
    path: 'self-d-home',
    loadComponent: () => import('../checklists/self-declaration/self-declaration-home.page'),
  },
  { path: 'inspections', loadComponent: () => import('../checklists/inspections.page') },
  { path: 'profile', loadComponent: () => import('./profile.page') },
];

export const routes: Routes = [
  { path: 'landing', loadComponent: () => import('./landing.page') },
  { path: 'login', loadComponent: () => import('./login.page') },
  { path: 'get-started', loadComponent: () => import('./get-started.page') },
  { path: 'forgot-password', loadComponent: () => import('./forgot-password.page') },
  { path: 'update-profile', loadComponent: () => import('./profile-update.page') },
  { path: 'notifications', loadComponent: () => import('./notifications.page') },

  // The picture preview, and what other screens show as modals
  { path: 'imagepreview', loadComponent: () => import('../ui/files/imagepreview.page') },
  { path: 'custom-model', loadComponent: () => import('../checklists/self-declaration/custom-model.page') },
  {
    path: 'emplist',
    data: { title: 'Inspections' },
    loadComponent: () => import('../ui/lists/emplist.page'),
  },
  { path: 'shift-lists', loadComponent: () => import('../ui/lists/emplist.page') },

  // Observations
  {
    path: 'issue-list-by-filter',
    loadComponent: () => import('../observations/gen1/issue-list-by-filter.page'),
  },
  {
    path: 'observation2-list-by-filter',
    loadComponent: () => import('../observations/gen2/observation2-list-by-filter.page'),
  },
  {
    path: 'observation3-list-by-filter',
    loadComponent: () => import('../observations/gen3/observation3-list-by-filter.page'),
  },
  { path: 'inc-response', loadComponent: () => import('../observations/gen1/inc-response.page') },
  { path: 'viewuauc', loadComponent: () => import('../observations/gen2/viewuauc2.page') },
  { path: 'viewuauc3', loadComponent: () => import('../observations/gen3/viewuauc3.page') },
  { path: 'uauc3', loadComponent: () => import('../observations/gen3/uauc3-list.page') },
  { path: 'uauc3-user', loadComponent: () => import('../observations/gen3/uauc3-user-list.page') },
  { path: 'incident-details', loadComponent: () => import('../observations/gen1/incident-details.page') },
  { path: 'createuauc', loadComponent: () => import('../observations/gen2/createuauc2.page') },
  { path: 'createuauc3', loadComponent: () => import('../observations/gen3/createuauc3.page') },
  {
    path: 'save-issue-response',
    loadComponent: () => import('../observations/gen1/save-issue-response.page'),
  },
  {
    path: 'save-issue-response-obs2',
    loadComponent: () => import('../observations/gen2/save-issue-response-obs2.page'),
  },
  {
    path: 'save-issue-response-obs3',
    loadComponent: () => import('../observations/gen3/save-issue-response-obs3.page'),
  },
  {
    path: 'edit-issue-response-obs3',
    loadComponent: () => import('../observations/gen3/edit-issue-response-obs3.page'),
  },

  // Electronic permits
  { path: 'eptw', data: { alone: true }, loadComponent: () => import('../eptw/list/eptw.page') },
  { path: 'eptw-categories', loadComponent: () => import('../eptw/list/eptw-categories.page') },
  { path: 'create-eptw', loadComponent: () => import('../eptw/form/create-eptw.page') },
  { path: 'edit-eptw', loadComponent: () => import('../eptw/form/edit-eptw.page') },
  { path: 'view-eptw', loadComponent: () => import('../eptw/view-eptw.page') },
  { path: 'view-eptw-tabs', loadComponent: () => import('../eptw/view/view-eptw-tabs.page') },
  { path: 'view-general-eptw', loadComponent: () => import('../eptw/stages/view-general-eptw.page') },
  { path: 'eptw-timeline-detail', loadComponent: () => import('../eptw/view/eptw-timeline-detail.page') },
  { path: 'eptw-checklist-view', loadComponent: () => import('../eptw/view/eptw-checklist-view.page') },
  { path: 'tbt-checklist-view', loadComponent: () => import('../eptw/view/tbt-checklist-view.page') },
  { path: 'eptw-map', loadComponent: () => import('../eptw/eptw-map.page') },
  { path: 'rescue-plan', loadComponent: () => import('../eptw/rescue-plan.page') },

  // Incident reports
  { path: 'ir-list', loadComponent: () => import('../incidents/ir-list.page') },
  { path: 'create-ir-report', loadComponent: () => import('../incidents/create-ir-report.page') },
  { path: 'view-ir-report', loadComponent: () => import('../incidents/view-ir-report.page') },
  { path: 'ir-corrective-details', loadComponent: () => import('../incidents/ir-corrective-details.page') },

  // Classic permits to work
  { path: 'ptw-list', loadComponent: () => import('../ptw/ptw-list.page') },
  { path: 'add-ptw', loadComponent: () => import('../ptw/form/add-ptw.page') },
  { path: 'extend-ptw', loadComponent: () => import('../ptw/form/extend-ptw.page') },
  { path: 'ptw-details', loadComponent: () => import('../ptw/details/ptw-details.page') },
  { path: 'update-status-ptw', loadComponent: () => import('../ptw/details/update-status-ptw.page') },
  { path: 'upload-doc', loadComponent: () => import('../ptw/upload-doc.page') },

  // Accident reports
  { path: 'aireporting-list', loadComponent: () => import('../accidents/aireporting-list.page') },
  { path: 'view-aireport', loadComponent: () => import('../accidents/view-aireport.page') },
  {
    path: 'create-aireport-pir',
    loadComponent: () => import('../accidents/wizard/create-aireport-pir.page'),
  },
  {
    path: 'edit-aireport-pir-new',
    loadComponent: () => import('../accidents/wizard/edit-aireport-pir-new.page'),
  },
  { path: 'create-aireport', loadComponent: () => import('../accidents/forms/create-aireport.page') },
  { path: 'edit-aireport', loadComponent: () => import('../accidents/forms/edit-aireport.page') },
  { path: 'edit-aireport-pir', loadComponent: () => import('../accidents/forms/edit-aireport-pir.page') },

  // Self-declarations
  { path: 'self-d', loadComponent: () => import('../checklists/self-declaration/self-declaration.page') },
  {
    path: 'self-ddetails',
    loadComponent: () => import('../checklists/self-declaration/self-declaration-details.page'),
  },

  // Checklists
  { path: 'pdfview', loadComponent: () => import('../checklists/pdfview.page') },
  { path: 'checklist-action', loadComponent: () => import('../checklists/checklist-action.page') },
  { path: 'checklist', loadComponent: () => import('../checklists/checklist.page') },
  {
    path: 'checklist-by-submitted',
    loadComponent: () => import('../checklists/checklist-by-submitted.page'),
  },
  { path: 'checklist-view', loadComponent: () => import('../checklists/checklist-view.page') },

  // The tab bars
  { path: 'admin', pathMatch: 'full', redirectTo: '/admin/tabs/action' },
  { path: 'admin/tabs', pathMatch: 'full', redirectTo: '/admin/tabs/action' },
  { path: 'admin/tabs', loadComponent: () => import('./admin-tabs.page'), children: adminTabs },
  { path: 'users', pathMatch: 'full', redirectTo: '/users/tabs/profile' },
  { path: 'users/tabs', pathMatch: 'full', redirectTo: '/users/tabs/profile' },
  { path: 'users/tabs', loadComponent: () => import('./user-tabs.page'), children: userTabs },
];
