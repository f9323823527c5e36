import { Component, input, output, signal } from '@angular/core';
import { IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

/** A list of which any number may be ticked. It hands them over and leaves the closing to its host. */
@Component({
  selector: 'app-multiselect',
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-button (click)="selectionCancel.emit()">Cancel</ion-button>
        </ion-buttons>
        <ion-title class="ion-text-center">{{ title() }}</ion-title>
        <ion-buttons slot="end">
          <ion-button (click)="selectionChange.emit(workingSelectedValue())">Done</ion-button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <div class="choices">
        @for (row of items(); track row[itemIDField()]) {
          @let id = row[itemIDField()];
          <button
            type="button"
            role="checkbox"
            class="choice"
            [attr.aria-checked]="workingSelectedValue().includes(id)"
            (click)="toggle(id)"
          >
            {{ row[itemTextField()] }}
          </button>
        }
      </div>
      @if (!items().length) {
        <p class="message">There is nothing to choose from.</p>
      }
    </ion-content>
  `,
  styleUrl: '../ui/choices.css',
  styles: `
    :host {
      display: contents;
    }

    .choice::before {
      display: grid;
      place-items: center;
      border-radius: 6px;
    }

    .choice[aria-checked='true']::before {
      border-width: 2px;
      background: var(--ion-color-primary);
      color: #fff;
      content: '✓';
    }
  `,
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
})
export class MultiselectComponent<Row extends object> {
  readonly items = input.required<readonly Row[]>();
  readonly itemIDField = input.required<keyof Row & string>();
  readonly itemTextField = input.required<keyof Row & string>();
  readonly title = input('Select One');
  /** The identifiers, in the order in which they were ticked. */
  readonly selectionChange = output<readonly unknown[]>();
  readonly selectionCancel = output();

  protected readonly workingSelectedValue = signal<readonly unknown[]>([]);

  protected toggle(id: unknown): void {
    this.workingSelectedValue.update((ids) =>
      ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id],
    );
  }
}
