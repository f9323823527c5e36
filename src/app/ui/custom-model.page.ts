import { Component, inject, input } from '@angular/core';
import { IonButton, ModalController, NavController } from '@ionic/angular';

/** Tells the outcome of a submission and leads on to the screen that shows it. */
@Component({
  selector: 'app-custom-model',
  template: `
    @if (pop_up_type() === 'self_d') {
      <h2>{{ title() }}</h2>
      <p>{{ msg() }}</p>
      <ion-button expand="block" (click)="goBack()">OK</ion-button>
    }
  `,
  imports: [IonButton],
})
export class CustomModelPage {
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(NavController);

  readonly pop_up_type = input('');
  readonly title = input('');
  readonly msg = input('');
  readonly redirect = input('');
  readonly result = input('');

  protected goBack(): void {
    void this.navigation.navigateForward(this.redirect());
    void this.modals.dismiss();
  }
}
