import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { leaveTo } from '../../core/leave-to';
import { PageHeader } from '../../ui/page-header';

@Component({
  selector: 'app-edit-eptw',
  template: `
    <app-page-header title="Edit Permit" (back)="goBack()" />
    <ion-content />
  `,
  imports: [IonContent, PageHeader],
})
export class EditEptwPage {
  protected readonly goBack = leaveTo([
    { user: true, route: '/users/tabs/eptw', topic: 'dataUpdateAdminEPTW' },
    { route: '/admin/tabs/eptw', topic: 'dataUpdateAdminEPTW' },
  ]);
}
