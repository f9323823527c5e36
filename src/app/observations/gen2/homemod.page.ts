import { Component } from '@angular/core';
import { askForLocation } from '../../device/position';
import { TAB_LIST } from '../shared/list-settings';
import { TabList } from '../shared/tab-list';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-homemod',
  template: '<app-tab-list />',
  providers: [{ provide: TAB_LIST, useValue: generation2.userList }],
  imports: [TabList],
})
export default class HomemodPage {
  constructor() {
    void askForLocation();
  }
}
