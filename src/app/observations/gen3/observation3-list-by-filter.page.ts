import { Component } from '@angular/core';
import { SEVERITY_LIST } from '../shared/list-settings';
import { SeverityList } from '../shared/severity-list';
import { generation3 } from './generation-3';

@Component({
  selector: 'app-observation3-list-by-filter',
  template: '<app-severity-list />',
  providers: [{ provide: SEVERITY_LIST, useValue: generation3.severityList }],
  imports: [SeverityList],
})
export default class Observation3ListByFilterPage {}
