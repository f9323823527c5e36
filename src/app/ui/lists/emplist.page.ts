import { Component, computed, inject, input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, ModalController } from '@ionic/angular';
import { sameEntry } from '../../core/identifiers';
import type { Overlays } from '../../core/screen/overlays';
import type { Reading } from '../../core/screen/reading';
import { EmptyState } from '../empty-state';
import { PageHeader } from '../page-header';

interface Option {
  id: number | string;
}

/**
 * A short list of employees, checklists, shifts or the like, shown as a modal. It closes with the chosen
 * identifier as text, and with the one it was given when the user goes back.
 */
@Component({
  selector: 'app-emplist',
  template: `
    <app-page-header [title]="title()" (back)="close(selected_id())" />
    <ion-content>
      <div class="choices" role="radiogroup" [attr.aria-label]="title()">
        @for (row of emplist(); track row.id) {
          <button
            type="button"
            role="radio"
            class="choice"
            [attr.aria-checked]="chosen() === '' + row.id"
            (click)="choose('' + row.id)"
          >
            {{ $any(row)[label()] }}
          </button>
        }
      </div>
      @if (!emplist().length) {
        <app-empty-state text="Nothing to choose from" />
      }
    </ion-content>
  `,
  styleUrl: '../fields/choices.css',
  imports: [EmptyState, IonContent, PageHeader],
})
export default class EmplistPage {
  private readonly modals = inject(ModalController);

  readonly emplist = input<readonly Option[]>([]);
  /** Name of the field that each row shows. */
  readonly label = input('name');
  readonly selected_id = input<unknown>();
  /** As a screen of its own it takes the title of its route. */
  readonly title = input<string>(inject(ActivatedRoute).snapshot.data['title'] ?? '');

  protected readonly chosen = computed(() => String(this.selected_id() ?? ''));

  protected choose(id: string): void {
    if (id !== this.chosen()) this.close(id);
  }

  protected close(id: unknown): void {
    void this.modals.dismiss(id);
  }
}

interface Choosing<Row extends Option> {
  title: string;
  emplist: readonly Row[];
  label?: string;
  selected_id?: unknown;
}

/** Has the user choose from such a list: gives a row only when it is another one than before. */
export async function chooseOther<Row extends Option>(
  overlays: Overlays,
  choosing: Choosing<Row>,
): Promise<Row | undefined> {
  const id = await overlays.modal<unknown>(EmplistPage, choosing);
  if (sameEntry(id, choosing.selected_id)) return undefined;
  return choosing.emplist.find((row) => sameEntry(row.id, id));
}

/** The names for such a list, which may still be on their way. Says when they can't be had. */
export async function neededNames<Row>(
  overlays: Overlays,
  reading: Reading<Row[]>,
  what: string,
): Promise<Row[] | undefined> {
  if (!reading.value()) overlays.showLoadingForDuration('Loading...', 0);
  const names = await reading.needed();
  await overlays.dismissLoading();
  if (!names) overlays.toastMsgLong(`Unable to load the ${what}. Please try again.`);
  return names;
}
