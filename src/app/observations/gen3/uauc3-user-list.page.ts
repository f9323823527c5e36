import { Component } from '@angular/core';

@Component({ selector: 'app-uauc3-user-list', template: '' })
export class Uauc3UserListPage {}
