import { Component } from '@angular/core';

@Component({ selector: 'app-homemod', template: '' })
export class HomemodPage {}
