import { Component, input, output, signal } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { ChoiceHeader } from '../ui/fields/choice-header';

/** A list of which any number may be ticked. It hands them over and leaves the closing to its host. */
@Component({
  selector: 'app-multiselect',
  template: `
    <app-choice-header
      [heading]="title()"
      (cancelled)="selectionCancel.emit()"
      (done)="selectionChange.emit(workingSelectedValue())"
    />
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
  styleUrl: '../ui/fields/choices.css',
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
  imports: [ChoiceHeader, IonContent],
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
