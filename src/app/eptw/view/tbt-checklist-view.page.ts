import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Navigation, routeRecord } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { EmptyState } from '../../ui/empty-state';
import { PageHeader } from '../../ui/page-header';
import type { Permit } from '../permit';
import { recordedTalk } from '../talk';
import { TalkView } from '../talk-view';

/** What a trainer has recorded of a talk. */
@Component({
  selector: 'app-tbt-checklist-view',
  template: `
    <app-page-header title="Checklist Details" (back)="navigation.back()" />
    <ion-content>
      @if (reading.value(); as talk) {
        <div class="stack"><app-talk-view [talk]="talk" [permit]="permit" /></div>
      } @else if (reading.state() === 'there') {
        <app-empty-state text="No checklist was recorded." />
      } @else if (reading.state() === 'missing') {
        <app-empty-state text="Unable to load details. Please check network connection." />
      } @else {
        <p class="message" role="status">Loading details</p>
      }
    </ion-content>
  `,
  imports: [EmptyState, IonContent, PageHeader, TalkView],
})
export default class TbtChecklistViewPage {
  private readonly api = inject(RestApi);
  protected readonly navigation = inject(Navigation);

  protected readonly permit = routeRecord<Permit>('ptw_dtls') ?? {};
  protected readonly reading = new Reading(async () => {
    const { id: eptw_id, trainer_id } = this.permit;
    const rows = rowsOf(await this.api.getTBTToolkitChecklistForEPTW({ eptw_id, trainer_id }));
    // What the permit tells of, but the server doesn't have yet, is still on its way.
    return recordedTalk(rows) ?? (this.permit.toolkit_checklist_comment ? undefined : null);
  });
}
