import { Component } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonCard,
  IonCardContent,
  IonContent,
  IonHeader,
  IonIcon,
  IonToolbar,
} from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, filter, options } from 'ionicons/icons';

addIcons({ add, filter, options });

/** Sample content alone: no button leads here, and nothing on it does anything yet. */
@Component({
  selector: 'app-issue',
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-button aria-label="Filter"
            ><ion-icon aria-hidden="true" slot="icon-only" name="filter"
          /></ion-button>
        </ion-buttons>
        <ion-buttons slot="end">
          <ion-button aria-label="Add"
            ><ion-icon aria-hidden="true" slot="icon-only" name="add"
          /></ion-button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <div class="stack">
        <h1>Issues</h1>
        <div class="line">
          <ion-icon name="options" aria-hidden="true" />
          <span class="tone-review tone-text">View All</span>
        </div>
        @for (sample of [1, 2]; track sample) {
          <ion-card>
            <ion-card-content>
              <div class="line">
                <b>Electrical supply disconnected</b> <b class="tone-high tone-text">High</b>
              </div>
              <p>By Asha Rao, Sample Works</p>
              <div class="line">
                <span class="caption">Updated 1 week ago</span> <b class="tone-medium tone-text">OPEN</b>
              </div>
            </ion-card-content>
          </ion-card>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .line {
      display: flex;
      justify-content: space-between;
      gap: 12px;
    }
  `,
  imports: [IonButton, IonButtons, IonCard, IonCardContent, IonContent, IonHeader, IonIcon, IonToolbar],
})
export default class IssuePage {}
