import { Component } from '@angular/core';
import { TAB_LIST } from '../shared/list-settings';
import { TabList } from '../shared/tab-list';
import { generation1 } from './generation-1';

@Component({
  selector: 'app-overview',
  template: '<app-tab-list />',
  providers: [{ provide: TAB_LIST, useValue: generation1.adminList }],
  imports: [TabList],
})
export default class OverviewPage {}
