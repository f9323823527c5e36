import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { fileTrayOutline } from 'ionicons/icons';

addIcons({ fileTrayOutline });

/** Stands where a list would be, and says why there is none. */
@Component({
  selector: 'app-empty-state',
  template: `
    <ion-icon name="file-tray-outline" aria-hidden="true" />
    <p role="status">{{ text() }}</p>
  `,
  styles: `
    :host {
      display: block;
      padding: 48px 24px;
      color: var(--app-muted);
      text-align: center;
    }

    ion-icon {
      color: var(--ion-color-primary-tint);
      font-size: 56px;
    }

    p {
      margin: 8px 0 0;
      font-size: 1.0625rem;
      white-space: pre-line;
    }
  `,
  imports: [IonIcon],
})
export class EmptyState {
  readonly text = input.required<string>();
}
