import { Component, input } from '@angular/core';
import { IonCard, IonIcon } from '@ionic/angular';
import { Id } from '../core/identifiers';

/** One count in large figures beside its icon. */
@Component({
  selector: 'app-stat-tile',
  template: `
    <ion-card>
      <ion-icon [icon]="icon()" color="primary" aria-hidden="true" />
      <p>
        <b>{{ value() ?? '–' }}</b> {{ label() }}
      </p>
    </ion-card>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }

    ion-card {
      display: flex;
      gap: 16px;
      align-items: center;
      height: 100%;
      padding: 12px 16px;
    }

    ion-icon {
      flex: none;
      font-size: 28px;
    }

    p {
      margin: 0;
      color: var(--app-muted);
    }

    b {
      margin-inline-end: 4px;
      color: var(--app-text);
      font-size: 1.75rem;
      line-height: 1.2;
    }

    /* Beside others the figure stands over its label. */
    @container (max-width: 300px) {
      b {
        display: block;
      }
    }
  `,
  imports: [IonCard, IonIcon],
})
export class StatTile {
  readonly icon = input.required<string>();
  readonly value = input.required<Id | undefined | null>();
  readonly label = input.required<string>();
}
