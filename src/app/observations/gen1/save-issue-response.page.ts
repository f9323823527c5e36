import { Component } from '@angular/core';

@Component({ selector: 'app-save-issue-response', template: '' })
export class SaveIssueResponsePage {}
