import { Component, booleanAttribute, input, output } from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowBack } from 'ionicons/icons';

addIcons({ arrowBack });

/** The bar over a page. What stands between its tags is shown at its end: buttons, the bell. */
@Component({
  selector: 'app-page-header',
  template: `
    <ion-header>
      <ion-toolbar>
        @if (!top()) {
          <ion-buttons slot="start">
            <ion-button aria-label="Back" (click)="back.emit()">
              <ion-icon aria-hidden="true" slot="icon-only" name="arrow-back" />
            </ion-button>
          </ion-buttons>
        }
        <ion-title [class.top]="top()">
          <div [class.long]="title().length > 24">{{ title() }}</div>
        </ion-title>
        <ion-buttons slot="end"><ng-content /></ion-buttons>
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }

    /* Two lines of it keep their distance from the bar's edges. */
    .long {
      font-size: 1rem;
      line-height: 1.2;
    }

    /* As wide as the buttons on its other side, so that the title stands in the middle. */
    .top {
      padding-inline-start: 56px;
      text-align: center;
    }

    .top ~ [slot='end'] {
      min-width: 56px;
      justify-content: flex-end;
    }
  `,
  // Else the browser shows the title a second time, as a tooltip.
  host: { '[attr.title]': 'null' },
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar],
})
export class PageHeader {
  readonly title = input.required<string>();
  /** A page of the tab bar: nothing lies behind it, so it has no back button. */
  readonly top = input(false, { transform: booleanAttribute });
  readonly back = output();
}
