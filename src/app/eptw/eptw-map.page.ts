import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { Navigation, routeParam, routeRecord } from '../core/navigation';
import { readPosition } from '../device/position';
import { PageHeader } from '../ui/page-header';
import { MapPoint, StageMap } from '../ui/stage-map';
import type { Permit } from './permit';

/** The stages that note where they were done. */
const places = [
  { label: 'custodian', field: 'custodian_lat_long' },
  { label: 'issuer', field: 'issuer_lat_long' },
  { label: 'trainer', field: 'trainer_lat_long' },
  { label: 'tester', field: 'tester_lat_long' },
  { label: 'isolator', field: 'isolator_lat_long' },
  { label: 'energy restoration', field: 'energy_res_lat_long' },
  { label: 'review', field: 'review_lat_long' },
  { label: 'close', field: 'closure_lat_long' },
] as const;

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
export class EptwMapPage {
  protected readonly navigation = inject(Navigation);
  protected readonly token = routeParam('token') ?? undefined;
  protected readonly points = routeParam('locAvlbl') === 'true' ? this.read() : [];

  private read(): MapPoint[] {
    const permit = routeRecord<Permit>('ptw_dtls') ?? {};
    const raised =
      readPosition(`${permit.latitude},${permit.longitude}`) ??
      readPosition(`${routeParam('lat')},${routeParam('long')}`);
    const stages = places.map(({ label, field }) => ({ label, place: readPosition(permit[field], '-') }));
    return [{ label: 'open', place: raised }, ...stages].flatMap(({ label, place }) =>
      place ? [{ label, ...place }] : [],
    );
  }
}
