import { Component } from '@angular/core';

@Component({ selector: 'app-uauc2-list', template: '' })
export class Uauc2ListPage {}
