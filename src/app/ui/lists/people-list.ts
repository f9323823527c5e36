import { NgTemplateOutlet, TitleCasePipe } from '@angular/common';
import { Component, TemplateRef, contentChild, inject, input, model, signal } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { personAddOutline } from 'ionicons/icons';
import { firesInput } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { ListedRow } from '../fields/listed-row';
import { FormSheet } from '../form-sheet';

addIcons({ personAddOutline });

/** What the list needs to know of somebody. */
export interface ListedPerson {
  employee_name?: string | null;
  /** "Employee", "Contractor" or the like. */
  person_involved?: string | null;
}

/** What a feature asks about each person. */
export interface PersonForm<Person> {
  /** Begins with somebody new, or with one of the list. */
  start(person?: Person): void;
  /** Remembers what is entered, and gives the way to enter it once more. */
  keep(): () => void;
  /** What is missing. */
  check(): string | undefined;
  /** What was entered; nothing when the user thinks better of it, or when it says itself what went wrong. */
  entry(): Person | undefined | Promise<Person | undefined>;
}

/** Enters once more what was said of somebody new when a form was cancelled. Like the form, it outlives the list. */
const begun = new WeakMap<object, () => void>();

/** Asks for as many people as there are. The template between its tags draws the form for one of them. */
@Component({
  selector: 'app-people-list',
  templateUrl: './people-list.html',
  styleUrl: './people-list.css',
  imports: [FormSheet, IonButton, IonIcon, ListedRow, NgTemplateOutlet, TitleCasePipe],
})
export class PeopleList<Person extends ListedPerson> {
  readonly people = model.required<readonly Person[]>();
  /** How many there are. */
  readonly count = input.required<number>();
  readonly form = input.required<PersonForm<Person>>();
  /** Heads the form of the person at that place, counted from 1. */
  readonly heading = input.required<(place: number) => string>();
  /** What the list says of a person beside name and kind. */
  readonly lines = input.required<(person: Person) => readonly string[]>();
  readonly emptyText = input('');
  /** Asked before somebody is removed; without it they go at once. */
  readonly question = input<string>();

  protected readonly content = contentChild.required(TemplateRef);
  /** One use of the form, with the person who is changed; nothing while it is closed. */
  protected readonly visit = signal<{ person?: Person } | undefined>(undefined);
  protected readonly place = signal(1);
  protected readonly saving = signal(false);

  private readonly fireInput = firesInput();
  private readonly overlays = inject(Overlays);

  protected start(person?: Person): void {
    const goOn = person ? undefined : begun.get(this.form());
    if (goOn) goOn();
    else this.form().start(person);
    this.place.set(1 + (person ? this.people().indexOf(person) : this.people().length));
    this.visit.set({ person });
  }

  protected close(): void {
    if (!this.visit()?.person) begun.set(this.form(), this.form().keep());
    this.visit.set(undefined);
  }

  protected async save(): Promise<void> {
    const wrong = this.form().check();
    if (wrong) return this.overlays.toastMsg(wrong);
    const visit = this.visit();
    this.saving.set(true);
    const entry = await Promise.resolve(this.form().entry()).catch(() => undefined);
    this.saving.set(false);
    // Meanwhile the form may have been closed, and be open for somebody else.
    if (!entry || !visit || visit !== this.visit()) return;
    this.people.update((people) =>
      visit.person ? people.map((other) => (other === visit.person ? entry : other)) : [...people, entry],
    );
    if (!visit.person) begun.delete(this.form());
    this.visit.set(undefined);
  }

  protected async remove(person: Person): Promise<void> {
    const message = this.question();
    const sure =
      !message || (await this.overlays.ask({ header: 'Delete', message, yes: 'Yes', no: 'Cancel' }));
    if (!sure) return;
    this.people.update((people) => people.filter((other) => other !== person));
    this.fireInput();
  }
}
