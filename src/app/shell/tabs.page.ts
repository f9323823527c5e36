import { Component } from '@angular/core';
import { IonTabs } from '@ionic/angular';

@Component({ selector: 'app-admin-tabs', template: '<ion-tabs />', imports: [IonTabs] })
export class AdminTabsPage {}

@Component({ selector: 'app-user-tabs', template: '<ion-tabs />', imports: [IonTabs] })
export class UserTabsPage {}
