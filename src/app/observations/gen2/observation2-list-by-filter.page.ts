import { Component } from '@angular/core';
import { SEVERITY_LIST } from '../shared/list-settings';
import { SeverityList } from '../shared/severity-list';
import { generation2 } from './generation-2';

@Component({
  selector: 'app-observation2-list-by-filter',
  template: '<app-severity-list />',
  providers: [{ provide: SEVERITY_LIST, useValue: generation2.severityList }],
  imports: [SeverityList],
})
export default class Observation2ListByFilterPage {}
