import { Routes } from '@angular/router';

/**
 * The app's screens. Each page is a chunk of its own, loaded when it is first opened.
 * A new screen is one line: here among `routes`, or among the tabs of the bar that shows it.
 */

const adminTabs: Routes = [
  {
    path: 'action',
    loadComponent: () => import('../dashboards/dashboard.page').then((m) => m.DashboardPage),
  },
  {
    path: 'overview',
    loadComponent: () => import('../observations/gen1/overview.page').then((m) => m.OverviewPage),
  },
  { path: 'issue', loadComponent: () => import('../observations/gen1/issue.page').then((m) => m.IssuePage) },
  {
    path: 'uauc2',
    loadComponent: () => import('../observations/gen2/uauc2-list.page').then((m) => m.Uauc2ListPage),
  },
  {
    path: 'uauc3',
    loadComponent: () => import('../observations/gen3/uauc3-list.page').then((m) => m.Uauc3ListPage),
  },
  { path: 'ptw', loadComponent: () => import('../ptw/ptw.page').then((m) => m.PtwPage) },
  { path: 'eptw', loadComponent: () => import('../eptw/list/eptw.page').then((m) => m.EptwPage) },
  {
    path: 'eptw-cat',
    loadComponent: () => import('../eptw/list/eptw-categories.page').then((m) => m.EptwCategoriesPage),
  },
  {
    path: 'air',
    loadComponent: () => import('../accidents/aireporting-list.page').then((m) => m.AireportingListPage),
  },
  { path: 'ir', loadComponent: () => import('../incidents/ir-list.page').then((m) => m.IrListPage) },
  {
    path: 'self-dreports',
    loadComponent: () =>
      import('../checklists/self-declaration/self-declaration-reports.page').then(
        (m) => m.SelfDeclarationReportsPage,
      ),
  },
  {
    path: 'inspections',
    loadComponent: () => import('../checklists/inspections.page').then((m) => m.InspectionsPage),
  },
  { path: 'profile', loadComponent: () => import('./profile.page').then((m) => m.ProfilePage) },
];

const userTabs: Routes = [
  { path: 'home', loadComponent: () => import('../observations/gen1/home.page').then((m) => m.HomePage) },
  {
    path: 'homemod',
    loadComponent: () => import('../observations/gen2/homemod.page').then((m) => m.HomemodPage),
  },
  {
    path: 'uauc3',
    loadComponent: () => import('../observations/gen3/uauc3-user-list.page').then((m) => m.Uauc3UserListPage),
  },
  { path: 'eptw', loadComponent: () => import('../eptw/list/eptw.page').then((m) => m.EptwPage) },
  {
    path: 'eptw-cat',
    loadComponent: () => import('../eptw/list/eptw-categories.page').then((m) => m.EptwCategoriesPage),
  },
  {
    path: 'air',
    loadComponent: () => import('../accidents/aireporting-list.page').then((m) => m.AireportingListPage),
  },
  { path: 'ir', loadComponent: () => import('../incidents/ir-list.page').then((m) => m.IrListPage) },
  {
    path: 'self-d-home',
    loadComponent: () =>
      import('../checklists/self-declaration/self-declaration-home.page').then(
        (m) => m.SelfDeclarationHomePage,
      ),
  },
  {
    path: 'inspections',
    loadComponent: () => import('../checklists/inspections.page').then((m) => m.InspectionsPage),
  },
  { path: 'profile', loadComponent: () => import('./profile.page').then((m) => m.ProfilePage) },
];

export const routes: Routes = [
  { path: 'landing', loadComponent: () => import('./landing.page').then((m) => m.LandingPage) },
  { path: 'login', loadComponent: () => import('./login.page').then((m) => m.LoginPage) },
  { path: 'get-started', loadComponent: () => import('./get-started.page').then((m) => m.GetStartedPage) },
  {
    path: 'forgot-password',
    loadComponent: () => import('./forgot-password.page').then((m) => m.ForgotPasswordPage),
  },
  {
    path: 'update-profile',
    loadComponent: () => import('./profile-update.page').then((m) => m.UpdateProfilePage),
  },
  {
    path: 'notifications',
    loadComponent: () => import('./notifications.page').then((m) => m.NotificationsPage),
  },

  // The picture preview, and what other screens show as modals
  {
    path: 'imagepreview',
    loadComponent: () => import('../ui/imagepreview.page').then((m) => m.ImagepreviewPage),
  },
  {
    path: 'custom-model',
    loadComponent: () => import('../ui/custom-model.page').then((m) => m.CustomModelPage),
  },
  {
    path: 'emplist',
    data: { title: 'Inspections' },
    loadComponent: () => import('../ui/emplist.page').then((m) => m.EmplistPage),
  },
  { path: 'shift-lists', loadComponent: () => import('../ui/emplist.page').then((m) => m.EmplistPage) },

  // Observations
  {
    path: 'issue-list-by-filter',
    loadComponent: () =>
      import('../observations/gen1/issue-list-by-filter.page').then((m) => m.IssueListByFilterPage),
  },
  {
    path: 'observation2-list-by-filter',
    loadComponent: () =>
      import('../observations/gen2/observation2-list-by-filter.page').then(
        (m) => m.Observation2ListByFilterPage,
      ),
  },
  {
    path: 'observation3-list-by-filter',
    loadComponent: () =>
      import('../observations/gen3/observation3-list-by-filter.page').then(
        (m) => m.Observation3ListByFilterPage,
      ),
  },
  {
    path: 'inc-response',
    loadComponent: () => import('../observations/gen1/inc-response.page').then((m) => m.IncResponsePage),
  },
  {
    path: 'viewuauc',
    loadComponent: () => import('../observations/gen2/viewuauc2.page').then((m) => m.Viewuauc2Page),
  },
  {
    path: 'viewuauc3',
    loadComponent: () => import('../observations/gen3/viewuauc3.page').then((m) => m.Viewuauc3Page),
  },
  {
    path: 'uauc3',
    loadComponent: () => import('../observations/gen3/uauc3-list.page').then((m) => m.Uauc3ListPage),
  },
  {
    path: 'uauc3-user',
    loadComponent: () => import('../observations/gen3/uauc3-user-list.page').then((m) => m.Uauc3UserListPage),
  },
  {
    path: 'incident-details',
    loadComponent: () =>
      import('../observations/gen1/incident-details.page').then((m) => m.IncidentDetailsPage),
  },
  {
    path: 'createuauc',
    loadComponent: () => import('../observations/gen2/createuauc2.page').then((m) => m.Createuauc2Page),
  },
  {
    path: 'createuauc3',
    loadComponent: () => import('../observations/gen3/createuauc3.page').then((m) => m.Createuauc3Page),
  },
  {
    path: 'save-issue-response',
    loadComponent: () =>
      import('../observations/gen1/save-issue-response.page').then((m) => m.SaveIssueResponsePage),
  },
  {
    path: 'save-issue-response-obs2',
    loadComponent: () =>
      import('../observations/gen2/save-issue-response-obs2.page').then((m) => m.SaveIssueResponseObs2Page),
  },
  {
    path: 'save-issue-response-obs3',
    loadComponent: () =>
      import('../observations/gen3/save-issue-response-obs3.page').then((m) => m.SaveIssueResponseObs3Page),
  },
  {
    path: 'edit-issue-response-obs3',
    loadComponent: () =>
      import('../observations/gen3/edit-issue-response-obs3.page').then((m) => m.EditIssueResponseObs3Page),
  },

  // Electronic permits
  {
    path: 'eptw',
    data: { alone: true },
    loadComponent: () => import('../eptw/list/eptw.page').then((m) => m.EptwPage),
  },
  {
    path: 'eptw-categories',
    loadComponent: () => import('../eptw/list/eptw-categories.page').then((m) => m.EptwCategoriesPage),
  },
  {
    path: 'create-eptw',
    loadComponent: () => import('../eptw/form/create-eptw.page').then((m) => m.CreateEptwPage),
  },
  {
    path: 'edit-eptw',
    loadComponent: () => import('../eptw/form/edit-eptw.page').then((m) => m.EditEptwPage),
  },
  {
    path: 'view-eptw',
    loadComponent: () => import('../eptw/view-eptw.page').then((m) => m.ViewEptwPage),
  },
  {
    path: 'view-eptw-tabs',
    loadComponent: () => import('../eptw/view/view-eptw-tabs.page').then((m) => m.ViewEptwTabsPage),
  },
  {
    path: 'view-general-eptw',
    loadComponent: () => import('../eptw/stages/view-general-eptw.page').then((m) => m.ViewGeneralEptwPage),
  },
  {
    path: 'eptw-timeline-detail',
    loadComponent: () =>
      import('../eptw/view/eptw-timeline-detail.page').then((m) => m.EptwTimelineDetailPage),
  },
  {
    path: 'eptw-checklist-view',
    loadComponent: () => import('../eptw/view/eptw-checklist-view.page').then((m) => m.EptwChecklistViewPage),
  },
  {
    path: 'tbt-checklist-view',
    loadComponent: () => import('../eptw/view/tbt-checklist-view.page').then((m) => m.TbtChecklistViewPage),
  },
  {
    path: 'eptw-map',
    loadComponent: () => import('../eptw/eptw-map.page').then((m) => m.EptwMapPage),
  },
  {
    path: 'rescue-plan',
    loadComponent: () => import('../eptw/rescue-plan.page').then((m) => m.RescuePlanPage),
  },

  // Incident reports
  { path: 'ir-list', loadComponent: () => import('../incidents/ir-list.page').then((m) => m.IrListPage) },
  {
    path: 'create-ir-report',
    loadComponent: () => import('../incidents/create-ir-report.page').then((m) => m.CreateIrReportPage),
  },
  {
    path: 'view-ir-report',
    loadComponent: () => import('../incidents/view-ir-report.page').then((m) => m.ViewIrReportPage),
  },
  {
    path: 'ir-corrective-details',
    loadComponent: () =>
      import('../incidents/ir-corrective-details.page').then((m) => m.IrCorrectiveDetailsPage),
  },

  // Classic permits to work
  { path: 'ptw-list', loadComponent: () => import('../ptw/ptw-list.page').then((m) => m.PtwListPage) },
  { path: 'add-ptw', loadComponent: () => import('../ptw/form/add-ptw.page').then((m) => m.AddPTWPage) },
  {
    path: 'extend-ptw',
    loadComponent: () => import('../ptw/form/extend-ptw.page').then((m) => m.ExtendPTWPage),
  },
  {
    path: 'ptw-details',
    loadComponent: () => import('../ptw/details/ptw-details.page').then((m) => m.PtwDetailsPage),
  },
  {
    path: 'update-status-ptw',
    loadComponent: () => import('../ptw/details/update-status-ptw.page').then((m) => m.UpdateStatusPTWPage),
  },
  { path: 'upload-doc', loadComponent: () => import('../ptw/upload-doc.page').then((m) => m.UploadDocPage) },

  // Accident reports
  {
    path: 'aireporting-list',
    loadComponent: () => import('../accidents/aireporting-list.page').then((m) => m.AireportingListPage),
  },
  {
    path: 'view-aireport',
    loadComponent: () => import('../accidents/view-aireport.page').then((m) => m.ViewAireportPage),
  },
  {
    path: 'create-aireport-pir',
    loadComponent: () =>
      import('../accidents/wizard/create-aireport-pir.page').then((m) => m.CreateAireportPirPage),
  },
  {
    path: 'edit-aireport-pir-new',
    loadComponent: () =>
      import('../accidents/wizard/edit-aireport-pir-new.page').then((m) => m.EditAireportPirNewPage),
  },
  {
    path: 'create-aireport',
    loadComponent: () => import('../accidents/forms/create-aireport.page').then((m) => m.CreateAireportPage),
  },
  {
    path: 'edit-aireport',
    loadComponent: () => import('../accidents/forms/edit-aireport.page').then((m) => m.EditAireportPage),
  },
  {
    path: 'edit-aireport-pir',
    loadComponent: () =>
      import('../accidents/forms/edit-aireport-pir.page').then((m) => m.EditAireportPirPage),
  },

  // Checklists
  {
    path: 'pdfview',
    loadComponent: () => import('../checklists/pdfview.page').then((m) => m.PDFViewPage),
  },

  // Self-declarations
  {
    path: 'self-d',
    loadComponent: () =>
      import('../checklists/self-declaration/self-declaration.page').then((m) => m.SelfDeclarationPage),
  },
  {
    path: 'self-ddetails',
    loadComponent: () =>
      import('../checklists/self-declaration/self-declaration-details.page').then(
        (m) => m.SelfDeclarationDetailsPage,
      ),
  },

  // Checklists
  {
    path: 'checklist-action',
    loadComponent: () => import('../checklists/checklist-action.page').then((m) => m.ChecklistActionPage),
  },
  {
    path: 'checklist',
    loadComponent: () => import('../checklists/checklist.page').then((m) => m.ChecklistPage),
  },
  {
    path: 'checklist-by-submitted',
    loadComponent: () =>
      import('../checklists/checklist-by-submitted.page').then((m) => m.ChecklistBySubmittedPage),
  },
  {
    path: 'checklist-view',
    loadComponent: () => import('../checklists/checklist-view.page').then((m) => m.ChecklistViewPage),
  },

  // The tab bars
  { path: 'admin', pathMatch: 'full', redirectTo: '/admin/tabs/action' },
  { path: 'admin/tabs', pathMatch: 'full', redirectTo: '/admin/tabs/action' },
  {
    path: 'admin/tabs',
    loadComponent: () => import('./admin-tabs.page').then((m) => m.AdminTabsPage),
    children: adminTabs,
  },
  { path: 'users', pathMatch: 'full', redirectTo: '/users/tabs/profile' },
  { path: 'users/tabs', pathMatch: 'full', redirectTo: '/users/tabs/profile' },
  {
    path: 'users/tabs',
    loadComponent: () => import('./user-tabs.page').then((m) => m.UserTabsPage),
    children: userTabs,
  },
];
