import { Component, booleanAttribute, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { firesInput } from '../../core/screen/entries';
import { fresh } from '../fresh';

addIcons({ closeOutline });

/** Something that was chosen, with a button that takes it back. */
@Component({
  selector: 'app-chip',
  host: { '[class.numbered]': 'numbered()' },
  template: `
    <span>{{ numbered() ? place() + 1 + '. ' : '' }}{{ text() }}</span>
    @if (removable()) {
      <button
        type="button"
        aria-label="Remove {{ text() }}"
        [disabled]="isFresh()"
        (click)="remove.emit(); fireInput()"
      >
        <ion-icon aria-hidden="true" name="close-outline" />
      </button>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      min-height: 44px;
      padding-inline: 14px;
      border: 1px solid var(--app-line);
      border-radius: 22px;
      background: var(--app-surface);
      overflow-wrap: anywhere;
    }

    span {
      min-width: 0;
    }

    button {
      flex: none;
      width: 44px;
      height: 44px;
      margin-inline-end: -14px;
      font-size: 20px;
      line-height: 0;
    }

    :host(.numbered) {
      display: flex;
      gap: 12px;
      justify-content: space-between;
      border-radius: var(--app-radius);

      button {
        width: 48px;
        height: 48px;
        color: var(--app-danger);
        font-size: 24px;
      }
    }
  `,
  imports: [IonIcon],
})
export class Chip {
  readonly text = input.required<string>();
  readonly removable = input(true);
  /** Its position among the chips. */
  readonly place = input.required<number>();
  /** As a line of its own that begins with its number; else chips stand side by side. */
  readonly numbered = input(false, { transform: booleanAttribute });
  readonly remove = output();

  /** When a chip before it goes, its button moves to where that one's was: a second tap must not take it out too. */
  protected readonly isFresh = fresh(this.place);
  protected readonly fireInput = firesInput();
}
