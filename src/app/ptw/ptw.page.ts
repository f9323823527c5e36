import { Component, inject } from '@angular/core';
import { IonCard, IonCardContent, IonContent } from '@ionic/angular';
import { RestApi, rowsOf } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import { settings } from '../core/settings';
import { listQuery } from '../core/wire/list-query';
import type { ClassicPermitCategory } from '../core/wire/rows/ptw';
import { EmptyState } from '../ui/empty-state';
import { StandIn } from '../ui/files/file-tiles';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PageHeader } from '../ui/page-header';

/** The categories of classic permits, each of which opens its list. */
@Component({
  selector: 'app-ptw',
  template: `
    <app-page-header top title="Permit To Work" />
    <ion-content>
      @if (categories.value(); as rows) {
        <div class="cards">
          @for (category of rows; track category.id) {
            <ion-card button (click)="openList(category)">
              <img alt="" appStandIn [src]="pictureBase + category.permit_cat_image" />
              <ion-card-content>{{ category.cat_name }}</ion-card-content>
            </ion-card>
          }
        </div>
        @if (!rows.length) {
          <app-empty-state text="PTW List Not Available" />
        }
      } @else {
        <app-loading-rows [reading]="categories" />
      }
    </ion-content>
  `,
  styles: `
    img {
      display: block;
      width: 100%;
      aspect-ratio: 4 / 3;
      object-fit: cover;
    }

    ion-card-content {
      padding: 12px;
      font-weight: 600;
      overflow-wrap: anywhere;
    }
  `,
  imports: [EmptyState, IonCard, IonCardContent, IonContent, LoadingRows, PageHeader, StandIn],
})
export default class PtwPage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);

  protected readonly pictureBase = settings.IMG_URL_NEW;
  protected readonly categories = new Reading(async () => rowsOf(await this.api.getPTWCategory(listQuery())));

  protected openList({ id, cat_name }: ClassicPermitCategory): void {
    void this.navigation.open('/ptw-list', { cat_id: id, cat_name });
  }
}
