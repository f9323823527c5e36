import { Component, input, output } from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

/** The bar over something to choose from: "Cancel", what it is, "Done". What stands between its tags follows below. */
@Component({
  selector: 'app-choice-header',
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-button (click)="cancelled.emit()">Cancel</ion-button>
        </ion-buttons>
        <ion-title class="ion-text-center">{{ heading() }}</ion-title>
        <ion-buttons slot="end">
          <ion-button [disabled]="!complete()" (click)="done.emit()">Done</ion-button>
        </ion-buttons>
      </ion-toolbar>
      <ng-content />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }

    ion-header {
      background: var(--app-surface);
    }
  `,
  imports: [IonButton, IonButtons, IonHeader, IonTitle, IonToolbar],
})
export class ChoiceHeader {
  readonly heading = input.required<string>();
  /** Whether enough is chosen for "Done". */
  readonly complete = input(true);
  readonly cancelled = output();
  readonly done = output();
}
