import { Component, inject, input, output } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonToolbar } from '@ionic/angular';
import { Entries } from '../core/screen/entries';
import { Overlays } from '../core/screen/overlays';
import { deviceBack } from '../device/back-button';
import { PageHeader } from './page-header';

/**
 * A whole page with one form: header, what stands between its tags, and the button that sends it. It asks before
 * entries are thrown away.
 */
@Component({
  selector: 'app-response-form',
  template: `
    <app-page-header [title]="heading()" (back)="leave()" />
    <ion-content>
      <div class="stack"><ng-content /></div>
    </ion-content>
    @if (button()) {
      <ion-footer>
        <ion-toolbar>
          <ion-button expand="block" [disabled]="sending()" (click)="submit()">{{ button() }}</ion-button>
        </ion-toolbar>
      </ion-footer>
    }
  `,
  host: { class: 'ion-page' },
  imports: [IonButton, IonContent, IonFooter, IonToolbar, PageHeader],
})
export class ResponseForm {
  readonly heading = input.required<string>();
  /** Text of the button; without one there is none. */
  readonly button = input<string>();
  /** Locks the button. */
  readonly sending = input(false);
  /** Asked at the tap; a text is shown and nothing is sent. */
  readonly check = input<() => string | undefined | Promise<string | undefined>>(() => undefined);
  /** The header's arrow, or the device's back key. */
  readonly back = output();
  readonly send = output();

  private readonly entries = new Entries();
  private readonly overlays = inject(Overlays);

  constructor() {
    deviceBack(10, () => this.leave());
  }

  protected async leave(): Promise<void> {
    if (await this.entries.mayLeave()) this.back.emit();
  }

  protected async submit(): Promise<void> {
    const missing = await this.check()();
    if (missing) this.overlays.toastMsg(missing);
    else this.send.emit();
  }
}
