import { Component, input, output } from '@angular/core';
import { IonContent, IonFooter } from '@ionic/angular';
import { PageHeader } from './page-header';

/** A whole page with a form of one screen: the header, what stands between its tags, and the button that sends it. */
@Component({
  selector: 'app-response-form',
  template: `
    <app-page-header [title]="title()" (back)="back.emit()" />
    <ion-content class="ion-padding"><ng-content /></ion-content>
    @if (button()) {
      <ion-footer>
        <button type="button" [disabled]="sending()" (click)="submit()">{{ button() }}</button>
      </ion-footer>
    }
  `,
  host: { class: 'ion-page' },
  imports: [IonContent, IonFooter, PageHeader],
})
export class ResponseForm {
  readonly title = input('Issue Response');
  /** Text of the button; without one there is none. */
  readonly button = input<string>();
  /** Locks the button. */
  readonly sending = input(false);
  /** Asked at the tap; a text is shown and nothing is sent. */
  readonly check = input<() => string | undefined>(() => undefined);
  readonly back = output();
  readonly send = output();

  protected submit(): void {
    if (!this.check()()) this.send.emit();
  }
}
