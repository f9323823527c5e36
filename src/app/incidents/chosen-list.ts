import { Component, computed, input, signal } from '@angular/core';
import { IonButton, IonIcon, IonModal, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { addOutline } from 'ionicons/icons';
import { firesInput } from '../core/screen/entries';
import { onRetry } from '../core/screen/reading';
import { comparable } from '../core/texts';
import { Chip } from '../ui/fields/chip';
import type { Choice } from '../ui/fields/choice';
import { MultiselectComponent } from './multiselect.component';

addIcons({ addOutline });

type Names = readonly string[];

interface ChosenOptions {
  label: string;
  /** Said while nothing is chosen. */
  missing?: string;
  /** What there is to choose from, for the names that are chosen in the list above. */
  offers: (above: Names) => Names;
  above?: Chosen;
  /** Where the offer comes from, if it isn't always the same. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each list has rows of its own
  source?: Choice<any>;
}

/** Names chosen from a list: records keep nothing else of them. What was stored stays, listed or not. */
export class Chosen {
  readonly names = signal<Names>([]);
  readonly offered = computed(() => [...new Set(this.options.offers(this.options.above?.names() ?? []))]);
  private below?: Chosen;

  constructor(readonly options: ChosenOptions) {
    if (options.above) options.above.below = this;
  }

  /** Takes what was ticked. */
  take(names: Names): void {
    this.add(names);
  }

  add(names: Names): void {
    for (const name of names) {
      this.names.update((all) =>
        all.some((other) => comparable(other) === comparable(name)) ? all : [...all, name],
      );
    }
  }

  /** With what was chosen below them, unless another name brings it along too. */
  remove(names: Names): void {
    const gone = names.map(comparable);
    this.names.update((all) => all.filter((name) => !gone.includes(comparable(name))));
    const { below } = this;
    if (!below || !names.length) return;
    below.remove(below.options.offers(names).filter((name) => !below.offered().includes(name)));
  }

  check(): string | undefined {
    return this.names().length ? undefined : this.options.missing;
  }
}

/** The names chosen so far, and a button to add some. What stands between its tags comes before them. */
@Component({
  selector: 'app-chosen-list',
  host: { role: 'group', '[attr.aria-label]': 'list().options.label' },
  template: `
    @let options = list().options;
    <div class="head">
      <span class="field-label">{{ options.label }}</span>
      <ion-button fill="outline" [attr.aria-label]="options.label" (click)="choose()">
        @if (waiting()) {
          <ion-spinner />
        } @else {
          <ion-icon aria-hidden="true" slot="icon-only" name="add-outline" />
        }
      </ion-button>
    </div>
    @if (options.source?.failed()) {
      <p class="caption" role="alert">{{ options.source?.trouble() }}</p>
    }
    <ng-content />
    @for (name of list().names(); track name) {
      <app-chip numbered [place]="$index" [text]="name" (remove)="list().remove([name])" />
    } @empty {
      <p class="caption">Not added yet</p>
    }
    <ion-modal [attr.aria-label]="options.label" [isOpen]="open()" (didDismiss)="open.set(false)">
      <ng-template>
        <app-multiselect
          title="Please Select"
          itemIDField="name"
          itemTextField="name"
          [items]="items()"
          (selectionChange)="take($event)"
          (selectionCancel)="open.set(false)"
        />
      </ng-template>
    </ion-modal>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 8px;
    }

    .head {
      display: flex;
      gap: 12px;
      align-items: center;
      justify-content: space-between;
    }

    .field-label {
      margin: 0;
    }

    ion-button {
      flex: none;
      margin: 0;
    }

    :host(.missed) .head ion-button {
      --border-color: var(--app-danger);
    }
  `,
  imports: [Chip, IonButton, IonIcon, IonModal, IonSpinner, MultiselectComponent],
})
export class ChosenList {
  readonly list = input.required<Chosen>();

  private readonly fireInput = firesInput();
  protected readonly open = signal(false);
  protected readonly waiting = signal(false);
  protected readonly items = computed(() =>
    this.list()
      .offered()
      .map((name) => ({ name })),
  );

  constructor() {
    onRetry(() => this.list().options.source?.retry());
  }

  protected async choose(): Promise<void> {
    const { source } = this.list().options;
    this.waiting.set(true);
    const canOpen = !source || (await source.canOpen());
    this.waiting.set(false);
    this.open.set(canOpen);
  }

  protected take(names: readonly unknown[]): void {
    this.open.set(false);
    this.list().take(names as Names);
    this.fireInput();
  }
}
