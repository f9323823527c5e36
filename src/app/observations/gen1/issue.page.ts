import { Component } from '@angular/core';

@Component({ selector: 'app-issue', template: '' })
export class IssuePage {}
