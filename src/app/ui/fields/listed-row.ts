import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { pencilOutline, trashOutline } from 'ionicons/icons';
import { fresh } from '../fresh';

addIcons({ pencilOutline, trashOutline });

/** One of several entries that the user has made, with a pencil to change it and a bin to remove it. */
@Component({
  selector: 'app-listed-row',
  template: `
    <div><ng-content /></div>
    @if (!locked()) {
      <button type="button" aria-label="Edit {{ number() }}" (click)="edit.emit()">
        <ion-icon aria-hidden="true" name="pencil-outline" />
      </button>
      @if (removable()) {
        <button
          type="button"
          class="bin"
          aria-label="Remove {{ number() }}"
          [disabled]="isFresh()"
          (click)="remove.emit()"
        >
          <ion-icon aria-hidden="true" name="trash-outline" />
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      padding: 4px 4px 4px 14px;
      border: 1px solid var(--app-line);
      border-radius: var(--app-radius);
      background: var(--app-surface);
      line-height: 1.4;
      overflow-wrap: anywhere;
    }

    div {
      flex: 1;
      min-width: 0;
    }

    button {
      flex: none;
      width: 48px;
      height: 48px;
      color: var(--app-muted);
      font-size: 24px;
      line-height: 0;
    }

    .bin {
      color: var(--app-danger);
    }
  `,
  imports: [IonIcon],
})
export class ListedRow {
  /** Its place, counted from 1. */
  readonly number = input.required<number>();
  readonly removable = input(true);
  /** It can be neither changed nor removed. */
  readonly locked = input(false);
  readonly edit = output();
  readonly remove = output();

  /** Another row's bin was there a moment ago. */
  protected readonly isFresh = fresh(this.number);
}
