import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { Navigation, routeParam, routeRecord } from '../core/screen/navigation';
import { readPosition } from '../device/position';
import { PageHeader } from '../ui/page-header';
import { MapPoint, StageMap } from '../ui/stage-map';
import type { Permit } from './permit';
import { pointsOf } from './points';

/** Where a permit was raised, and where people worked on it. */
@Component({
  selector: 'app-eptw-map',
  template: `
    <app-page-header title="Location" (back)="navigation.back()" />
    <ion-content>
      <div class="stack">
        <app-stage-map heading="" draggable onIos [points]="points" [token]="token" />
      </div>
    </ion-content>
  `,
  imports: [IonContent, PageHeader, StageMap],
})
export default class EptwMapPage {
  protected readonly navigation = inject(Navigation);
  protected readonly token = routeParam('token') ?? undefined;
  protected readonly points = routeParam('locAvlbl') === 'true' ? this.read() : [];

  private read(): MapPoint[] {
    const permit = routeRecord<Permit>('ptw_dtls') ?? {};
    const own = `${permit.latitude},${permit.longitude}`;
    return pointsOf(permit, readPosition(own) ? own : `${routeParam('lat')},${routeParam('long')}`);
  }
}
