import { Component } from '@angular/core';
import {
  bagAddOutline,
  createOutline,
  eyeOutline,
  listCircleOutline,
  listOutline,
  personCircleOutline,
} from 'ionicons/icons';
import { userTabScreens } from './first-screen';
import { Tab, TabFrame } from './tab-frame';

const tabs: Tab[] = [
  { path: 'home', label: 'UA/UC List', icon: createOutline, features: ['issue_selected'] },
  { path: 'homemod', label: 'UA/UC 2.0', icon: createOutline, features: ['observation2_selected'] },
  { path: 'uauc3', label: 'UA/UC List', icon: createOutline, features: ['observation3_selected'] },
  { path: 'self-d-home', label: 'Self D', icon: bagAddOutline, features: ['sd_selected'] },
  { path: 'inspections', label: 'Inspection', icon: listOutline, features: ['checklist_selected'] },
  { path: 'eptw', label: 'ePTW', icon: listCircleOutline, features: ['eptw_permit_selected'] },
  { path: 'air', label: 'A.I.R.', icon: eyeOutline, features: ['accident_selected'] },
  { path: 'ir', label: 'IR', icon: 'assets/imgs/injury1.svg', features: ['ir_selected'] },
  { path: 'profile', label: 'Profile', icon: personCircleOutline },
];

@Component({
  selector: 'app-user-tabs',
  template: '<app-tab-frame [tabs]="tabs" [screens]="screens" />',
  imports: [TabFrame],
})
export default class UserTabsPage {
  protected readonly tabs = tabs;
  protected readonly screens = userTabScreens;
}
