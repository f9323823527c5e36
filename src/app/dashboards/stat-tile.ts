import { Component, input } from '@angular/core';
import { IonCard, IonIcon } from '@ionic/angular';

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
    ion-card {
      display: flex;
      gap: 16px;
      align-items: center;
      padding: 12px 16px;
    }

    ion-icon {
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
  `,
  imports: [IonCard, IonIcon],
})
export class StatTile {
  readonly icon = input.required<string>();
  readonly value = input.required<number | undefined | null>();
  readonly label = input.required<string>();
}
