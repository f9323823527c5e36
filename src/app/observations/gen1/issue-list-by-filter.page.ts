import { Component } from '@angular/core';
import { SEVERITY_LIST } from '../shared/list-settings';
import { SeverityList } from '../shared/severity-list';
import { generation1 } from './generation-1';

@Component({
  selector: 'app-issue-list-by-filter',
  template: '<app-severity-list />',
  providers: [{ provide: SEVERITY_LIST, useValue: generation1.severityList }],
  imports: [SeverityList],
})
export default class IssueListByFilterPage {}
