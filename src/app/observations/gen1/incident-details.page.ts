import { Component } from '@angular/core';

@Component({ selector: 'app-incident-details', template: '' })
export class IncidentDetailsPage {}
