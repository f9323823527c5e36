import { Component, inject } from '@angular/core';
import { ViewDidLeave, ViewWillEnter } from '@ionic/angular';
import {
  bagAddOutline,
  barChartOutline,
  createOutline,
  eyeOutline,
  listCircleOutline,
  listOutline,
  personCircleOutline,
} from 'ionicons/icons';
import { NotificationBadge } from '../core/notification-badge';
import { SignedInUser } from '../core/signed-in-user';
import { registerEmail } from '../device/push';
import { adminScreens } from './first-screen';
import { ForcedUpdate } from './forced-update';
import { Tab, TabFrame } from './tab-frame';

const tabs: Tab[] = [
  {
    path: 'action',
    label: 'Dashboard',
    icon: barChartOutline,
    features: [
      'issue_selected',
      'observation2_selected',
      'observation3_selected',
      'checklist_selected',
      'work_permit_selected',
      'eptw_permit_selected',
    ],
  },
  { path: 'self-dreports', label: 'SD Reports', icon: bagAddOutline, features: ['sd_selected'] },
  { path: 'overview', label: 'UA/UC List', icon: createOutline, features: ['issue_selected'] },
  { path: 'uauc2', label: 'UA/UC 2.0', icon: createOutline, features: ['observation2_selected'] },
  { path: 'uauc3', label: 'UA/UC List', icon: createOutline, features: ['observation3_selected'] },
  { path: 'inspections', label: 'Inspection', icon: listOutline, features: ['checklist_selected'] },
  { path: 'ptw', label: 'PTW', icon: listCircleOutline, features: ['work_permit_selected'] },
  { path: 'eptw', label: 'ePTW', icon: listCircleOutline, features: ['eptw_permit_selected'] },
  { path: 'air', label: 'A.I.R.', icon: eyeOutline, features: ['accident_selected'] },
  { path: 'ir', label: 'IR', icon: 'assets/imgs/injury1.svg', features: ['ir_selected'] },
  { path: 'profile', label: 'Profile', icon: personCircleOutline },
];

@Component({
  selector: 'app-admin-tabs',
  template: '<app-tab-frame [tabs]="tabs" [screens]="screens" />',
  imports: [TabFrame],
})
export default class AdminTabsPage implements ViewWillEnter, ViewDidLeave {
  private readonly badge = inject(NotificationBadge);
  private counting?: ReturnType<typeof setInterval>;

  protected readonly tabs = tabs;
  protected readonly screens = adminScreens;

  constructor() {
    const address = inject(SignedInUser).details?.emp_email;
    if (address) void registerEmail(address);
    void inject(ForcedUpdate).checkForUpdate();
  }

  ionViewWillEnter(): void {
    this.counting = setInterval(() => void this.badge.refresh(), 90_000);
  }

  ionViewDidLeave(): void {
    clearInterval(this.counting);
  }
}
