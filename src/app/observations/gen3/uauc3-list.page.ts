import { Component } from '@angular/core';
import { TAB_LIST } from '../shared/list-settings';
import { TabList } from '../shared/tab-list';
import { generation3 } from './generation-3';

@Component({
  selector: 'app-uauc3-list',
  template: '<app-tab-list />',
  providers: [{ provide: TAB_LIST, useValue: generation3.adminList }],
  imports: [TabList],
})
export default class Uauc3ListPage {}
