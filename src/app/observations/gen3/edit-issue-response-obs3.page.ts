import { Component } from '@angular/core';

@Component({ selector: 'app-edit-issue-response-obs3', template: '' })
export class EditIssueResponseObs3Page {}
