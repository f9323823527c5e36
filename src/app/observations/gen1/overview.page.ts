import { Component } from '@angular/core';

@Component({ selector: 'app-overview', template: '' })
export class OverviewPage {}
