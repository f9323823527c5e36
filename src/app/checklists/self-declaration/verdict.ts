/*
 * Draws a card that turns declared answers into an icon, a title and a sentence. All three follow
 * the one computed safe(), so they cannot disagree. The parent supplies both sentences, while the
 * title comes from titleOf.
 */
import { Component, computed, input } from '@angular/core';
import { IonCard, IonCardContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircle } from 'ionicons/icons';
import { type DeclaredAnswer, isSafe, titleOf } from './declaration';

addIcons({ checkmarkCircle, closeCircle });

/** Whether a person may enter the premises by what they have declared. */
@Component({
  selector: 'app-verdict',
  template: `
    <ion-card>
      <ion-card-content class="ion-text-center">
        @if (safe()) {
          <ion-icon name="checkmark-circle" color="primary" aria-hidden="true" />
        } @else {
          <ion-icon name="close-circle" color="danger" aria-hidden="true" />
        }
        <h2>{{ titleOf(safe()) }}</h2>
        <p>{{ safe() ? safeText() : unsafeText() }}</p>
      </ion-card-content>
    </ion-card>
  `,
  styles: `
    ion-icon {
      font-size: 72px;
    }

    h2 {
      margin: 8px 0;
      font-size: 1.375rem;
      font-weight: 650;
    }
  `,
  imports: [IonCard, IonCardContent, IonIcon],
})
export class Verdict {
  readonly answers = input.required<readonly DeclaredAnswer[]>();
  readonly safeText = input.required<string>();
  readonly unsafeText = input.required<string>();

  /**
   * Worked out again when the parent passes in another list of answers.
   */
  protected readonly safe = computed(() => isSafe(this.answers()));
  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly titleOf = titleOf;
}
