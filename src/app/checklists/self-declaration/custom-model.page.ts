import { Component, inject, input } from '@angular/core';
import { IonButton, IonIcon, ModalController } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircle } from 'ionicons/icons';
import { reloadSignal } from '../../core/screen/data-changed';
import { Navigation } from '../../core/screen/navigation';

addIcons({ checkmarkCircle, closeCircle });

/** Tells the outcome of a submission in a modal, and leads on to the screen that shows it. */
@Component({
  selector: 'app-custom-model',
  template: `
    @if (pop_up_type() === 'self_d') {
      <section>
        @if (result() === 'Yes') {
          <ion-icon name="checkmark-circle" color="primary" aria-hidden="true" />
        } @else if (result() === 'No') {
          <ion-icon name="close-circle" color="danger" aria-hidden="true" />
        }
        <h2>{{ title() }}</h2>
        <p>{{ msg() }}</p>
        <ion-button expand="block" (click)="goBack()">OK</ion-button>
      </section>
    }
  `,
  styles: `
    :host {
      display: grid;
      place-content: center;
      padding: 24px;
    }

    section {
      width: min(360px, 100vw - 48px);
      padding: 24px;
      border-radius: 18px;
      background: var(--app-surface);
      text-align: center;
    }

    ion-icon {
      font-size: 72px;
    }

    h2 {
      margin: 8px 0;
      font-weight: 650;
    }

    p {
      margin: 0 0 24px;
    }
  `,
  imports: [IonButton, IonIcon],
})
export default class CustomModelPage {
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(Navigation);
  private readonly changed = reloadSignal('dataUpdate');

  readonly pop_up_type = input('');
  readonly title = input('');
  readonly msg = input('');
  /** Route of the screen that "OK" leads to. */
  readonly redirect = input('');
  /** "Yes" or "No" choose the icon. */
  readonly result = input('');

  protected async goBack(): Promise<void> {
    this.changed.raise();
    // What has been submitted doesn't stay behind it.
    this.navigation.leaveFor(this.redirect());
    await this.modals.dismiss();
  }
}
