import { Component } from '@angular/core';

@Component({ selector: 'app-uauc3-list', template: '' })
export class Uauc3ListPage {}
