import { Component, booleanAttribute, input } from '@angular/core';
import { IonCard, IonIcon } from '@ionic/angular';
import { Id } from '../core/identifiers';

/** One count in large figures beside its icon. */
@Component({
  selector: 'app-stat-tile',
  template: `
    <ion-card [class.upright]="upright()">
      <ion-icon aria-hidden="true" [icon]="icon()" [style.color]="colour()" />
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
      color: var(--ion-color-primary);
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

    .upright {
      flex-direction: column;
      gap: 4px;
      padding: 12px 4px;
      text-align: center;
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
  /** Of the icon, in place of the usual one. */
  readonly colour = input<string>();
  /** One under the other, for narrow tiles. */
  readonly upright = input(false, { transform: booleanAttribute });
}
