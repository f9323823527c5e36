import { Component } from '@angular/core';

@Component({ selector: 'app-observation2-list-by-filter', template: '' })
export class Observation2ListByFilterPage {}
