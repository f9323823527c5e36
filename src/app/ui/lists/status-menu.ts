import { Component, input, output, signal } from '@angular/core';
import { IonIcon, IonItem, IonPopover } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';

addIcons({ chevronDown });

/** One row of a feature's status table, which its lists, views and menus share. */
export interface Status {
  /** As the server writes it, and what else means the same. */
  code: string;
  aliases?: readonly string[];
  text: string;
  tone: 'open' | 'progress' | 'review' | 'closed' | 'high';
  /** The step that may follow. */
  next?: string;
}

/** The row of a status, whatever its case. */
export function statusOf<Row extends Status>(table: readonly Row[], code: unknown): Row | undefined {
  const wanted = String(code ?? '').toLowerCase();
  return table.find((row) => [row.code, ...(row.aliases ?? [])].some((own) => own.toLowerCase() === wanted));
}

/** The status among the buttons of a page header; for whoever may take the next step it opens a menu. */
@Component({
  selector: 'app-status-menu',
  template: `
    @if (entries().length) {
      <button type="button" (click)="tapped.set($event)">
        {{ status()?.text }}
        <ion-icon name="chevron-down" aria-hidden="true" />
      </button>
    } @else if (status()) {
      <b class="tone-text tone-{{ status()!.tone }}">{{ status()!.text }}</b>
    }
    <ion-popover
      alignment="start"
      size="cover"
      dismissOnSelect
      [arrow]="false"
      [isOpen]="!!tapped()"
      [event]="tapped()"
      (didDismiss)="tapped.set(undefined)"
    >
      <ng-template>
        @for (entry of entries(); track entry) {
          <ion-item button lines="none" [detail]="false" (click)="chosen.emit(entry)">{{ entry }}</ion-item>
        }
      </ng-template>
    </ion-popover>
  `,
  styles: `
    /* The menu is as wide as the button, and its entries are longer than some statuses. */
    button {
      min-width: 8.5rem;
      min-height: 44px;
      margin-inline-end: 12px;
      padding: 4px 14px;
      border-radius: var(--app-radius);
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-size: 0.9375rem;
      font-weight: 600;
    }
    b {
      margin-inline-end: 16px;
      font-size: 0.9375rem;
    }
    ion-item {
      --padding-start: 12px;
      --inner-padding-end: 0;
    }
    ion-icon {
      vertical-align: -2px;
    }
  `,
  imports: [IonIcon, IonItem, IonPopover],
})
export class StatusMenu {
  readonly status = input.required<Status | undefined>();
  /** The steps that this user may take now. */
  readonly entries = input<readonly string[]>([]);
  readonly chosen = output<string>();

  protected readonly tapped = signal<Event | undefined>(undefined);
}
