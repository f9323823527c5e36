import { Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonInput } from '@ionic/angular';
import { leaveTo, tabOf } from '../core/screen/leave-to';
import { SignedInUser } from '../core/signed-in-user';
import { LabelCard } from '../ui/lists/label-card';
import { PageHeader } from '../ui/page-header';

/** The empty form of a permit, as each role fills it in. It belongs to no permit, so it saves nothing. */
@Component({
  selector: 'app-view-eptw',
  template: `
    <app-page-header title="View ePTW" (back)="goBack()" />
    <ion-content>
      <div class="stack">
        <app-label-card heading="Details filled by Initiator" [rows]="initiatorRows" />
        @if (isCustodian) {
          <ion-input autocomplete="off" aria-label="Issuer Name" placeholder="Issuer Name" />
          <ion-input autocomplete="off" aria-label="Custodian Name" placeholder="Custodian Name" />
          <span class="field-label">Signature</span>
          <ion-button>Save</ion-button>
        } @else {
          <app-label-card heading="Details filled by Custodian" [rows]="custodianRows()" />
        }
        @if (isIssuer) {
          <p>
            Issuers comments: I have verified that all controls measures identified as per job safety
            analysis, associated permits are implemented, energies have been isolated and discharged (if
            applicable) and instructions have been provided to the team for the above-mentioned job. The work
            is safe to initiate.
          </p>
          <ion-input
            autocomplete="off"
            aria-label="Issuer Name"
            placeholder="Issuer Name"
            [value]="issuerName()"
            (ionInput)="issuerName.set($event.detail.value ?? '')"
          />
          <span class="field-label">Issuer Signature</span>
          <span class="field-label">Duration of Activity</span>
          <ion-button>Save</ion-button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    ion-button {
      justify-self: start;
      --border-radius: 99px;
    }
  `,
  imports: [IonButton, IonContent, IonInput, LabelCard, PageHeader],
})
export default class ViewEptwPage {
  protected readonly isCustodian = inject(SignedInUser).isPlnatAdmin();
  protected readonly isIssuer = inject(SignedInUser).isPlnatSuperAdmin();
  protected readonly goBack = leaveTo(tabOf('eptw'));

  protected readonly issuerName = signal('');
  protected readonly initiatorRows = [
    'Initiator Name :',
    'Agency / Company :',
    'Location :',
    'Description of the work :',
    'Equipment ID and Details :',
    'Date Time :',
  ].map((label) => ({ label, value: '' }));
  protected readonly custodianRows = computed(() => [
    { label: 'Issuer Name :', value: this.issuerName() },
    { label: 'Custodian Name :', value: '' },
  ]);
}
