import { Component } from '@angular/core';
import { askForLocation } from '../../device/position';
import { TAB_LIST } from '../shared/list-settings';
import { TabList } from '../shared/tab-list';
import { generation1 } from './generation-1';

@Component({
  selector: 'app-home',
  template: '<app-tab-list />',
  providers: [{ provide: TAB_LIST, useValue: generation1.userList }],
  imports: [TabList],
})
export default class HomePage {
  constructor() {
    void askForLocation();
  }
}
