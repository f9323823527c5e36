import { Component } from '@angular/core';

@Component({ selector: 'app-observation3-list-by-filter', template: '' })
export class Observation3ListByFilterPage {}
