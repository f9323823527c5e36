import { Component } from '@angular/core';

@Component({ selector: 'app-save-issue-response-obs2', template: '' })
export class SaveIssueResponseObs2Page {}
