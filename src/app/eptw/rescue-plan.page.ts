import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { routeParam } from '../core/screen/navigation';
import { PageHeader } from '../ui/page-header';
import { RescuePlanText } from './rescue-plan-text';

@Component({
  selector: 'app-rescue-plan',
  template: `
    <app-page-header top title="Rescue Plan" />
    <ion-content>
      <div class="stack">
        <p>Permit ID: {{ permitNo }}</p>
        <app-rescue-plan-text />
      </div>
    </ion-content>
  `,
  imports: [IonContent, PageHeader, RescuePlanText],
})
export default class RescuePlanPage {
  protected readonly permitNo = routeParam('permit_no');
}
