import { Component } from '@angular/core';

@Component({ selector: 'app-save-issue-response-obs3', template: '' })
export class SaveIssueResponseObs3Page {}
