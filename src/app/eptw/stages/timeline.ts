import { Component, computed, inject } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmark, chevronForward } from 'ionicons/icons';
import { dateText } from '../../core/dates';
import { Navigation } from '../../core/screen/navigation';
import { isDone } from '../flow';
import { stepsOf } from '../steps';
import { OpenPermit } from './open-permit';

addIcons({ checkmark, chevronForward });

/** The steps of the open permit: who takes each, and when it was done. A done one opens its details. */
@Component({
  selector: 'app-timeline',
  template: `
    <ion-card>
      <ion-card-header><ion-card-title>ePTW Progress Status</ion-card-title></ion-card-header>
      <ion-card-content>
        <ol>
          @for (stage of stages(); track stage.code) {
            <li [class.done]="stage.isDone">
              <span class="point" aria-hidden="true">
                @if (stage.isDone) {
                  <ion-icon aria-hidden="true" name="checkmark" />
                }
              </span>
              <button type="button" [disabled]="!stage.isDone" (click)="show(stage.code)">
                <strong>{{ stage.name }}</strong>
                <span class="caption">{{ stage.who }}</span>
                <span class="caption">{{ stage.date }}</span>
                @if (stage.isDone) {
                  <ion-icon class="opens" name="chevron-forward" aria-hidden="true" />
                }
              </button>
            </li>
          }
        </ol>
      </ion-card-content>
    </ion-card>
  `,
  styleUrl: './timeline.css',
  imports: [IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonIcon],
})
export class Timeline {
  private readonly navigation = inject(Navigation);
  private readonly open = inject(OpenPermit);

  protected readonly stages = computed(() => {
    const permit = this.open.permit();
    return stepsOf(permit).map((step) => ({
      code: step.code,
      name: step.name,
      who: permit[step.who],
      date: step.date && dateText(permit[step.date], 'dd-MM-yyyy'),
      isDone: isDone(permit, step),
    }));
  });

  protected show(stage: number): void {
    const { custodiansVersion, initiatorsVersion, permit } = this.open;
    void this.navigation.open('/eptw-timeline-detail', {
      ptwDtls: permit(),
      stage,
      oldDtls: initiatorsVersion() ?? '""',
      newDtls: custodiansVersion() ?? '""',
    });
  }
}
