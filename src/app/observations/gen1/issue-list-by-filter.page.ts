import { Component } from '@angular/core';

@Component({ selector: 'app-issue-list-by-filter', template: '' })
export class IssueListByFilterPage {}
