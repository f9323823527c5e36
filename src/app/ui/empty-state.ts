import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { fileTrayOutline } from 'ionicons/icons';

addIcons({ fileTrayOutline });

/** Stands where a list would be, and says why there is none. */
@Component({
  selector: 'app-empty-state',
  template: `
    <ion-icon [name]="icon()" aria-hidden="true" />
    <p role="status">{{ text() }}</p>
    <ng-content />
  `,
  imports: [IonIcon],
})
export class EmptyState {
  readonly text = input.required<string>();
  /** Name of an icon that the page has registered. */
  readonly icon = input('file-tray-outline');
}
