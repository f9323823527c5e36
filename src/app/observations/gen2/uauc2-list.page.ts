import { Component } from '@angular/core';
import { TAB_LIST } from '../shared/list-settings';
import { TabList } from '../shared/tab-list';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-uauc2-list',
  template: '<app-tab-list />',
  providers: [{ provide: TAB_LIST, useValue: generation2.adminList }],
  imports: [TabList],
})
export default class Uauc2ListPage {}
