import { Routes } from '@angular/router';

/**
 * The app's screens. Each page is a chunk of its own, loaded when it is first opened.
 * A new screen is one line: here among `routes`, or among the tabs of the bar that shows it.
 */

const adminTabs: Routes = [
  // { path: 'profile', loadComponent: () => import('./profile.page').then((m) => m.ProfilePage) },
];

const userTabs: Routes = [
  // { path: 'profile', loadComponent: () => import('./profile.page').then((m) => m.ProfilePage) },
];

export const routes: Routes = [
  { path: 'landing', loadComponent: () => import('./landing.page').then((m) => m.LandingPage) },
  { path: 'login', loadComponent: () => import('./login.page').then((m) => m.LoginPage) },
  { path: 'get-started', loadComponent: () => import('./get-started.page').then((m) => m.GetStartedPage) },
  {
    path: 'forgot-password',
    loadComponent: () => import('./forgot-password.page').then((m) => m.ForgotPasswordPage),
  },
  // { path: 'update-profile', loadComponent: () => import('./profile-update.page').then((m) => m.UpdateProfilePage) },
  // { path: 'notifications', loadComponent: () => import('./notifications.page').then((m) => m.NotificationsPage) },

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
