import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';

@Component({
  selector: 'app-action',
  template: '<ion-content />',
  imports: [IonContent],
})
export class DashboardPage {}
