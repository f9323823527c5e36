import { Component } from '@angular/core';

@Component({ selector: 'app-inc-response', template: '' })
export class IncResponsePage {}
