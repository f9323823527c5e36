import { Injectable, inject } from '@angular/core';
import type { Id } from '../core/identifiers';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { submission } from '../core/screen/submission';
import { comparable } from '../core/texts';
import type { InjuredPerson } from '../core/wire/rows/incidents';
import { Choice } from '../ui/fields/choice';
import {
  fieldChecks,
  emptyFields,
  emptyHidden,
  fillFrom,
  keep,
  keepFields,
  pickName,
  recordOf,
  shows,
} from '../ui/fields/form-fields';
import { MissingPart } from '../ui/fields/missing-part';
import type { PersonForm } from '../ui/lists/people-list';
import { bodyAreasOf, bodyParts, segmentsOf } from './body-parts';
import { Chosen } from './chosen-list';
import { created, lookups } from './lookups';
import { tenCharacters, text, wholeNumber } from './report-fields';

const kinds = ['Contractor', 'Employee', 'Others'];

function personFields() {
  const kind = pickName('person_involved', 'Person Involved', kinds, '');
  const when = (...kinds: string[]) => ({ when: () => kinds.includes(String(kind.choice.id())) });
  const named = { trimmed: false };
  return {
    kind,
    name: text('text', 'employee_name', "Injured Person's Name", 'Please enter injured Person Name', {
      hint: "Enter Injured Person's Name",
      ...named,
      ...when('Contractor', 'Others'),
    }),
    contractor: text('text', 'contractor_name', "Contractor's Name", 'Please enter contractor/agency name', {
      hint: "Enter Contractor's Name",
      ...when('Contractor'),
    }),
    others: text('text', 'others', 'Others', 'Please enter others', {
      hint: 'Enter Others',
      ...when('Others'),
    }),
    employeeName: text('text', 'employee_name', 'Employee Name', 'Please enter employee name', {
      hint: 'Enter Employee Name',
      ...named,
      ...when('Employee'),
    }),
    designation: text('text', 'degination', 'Designation', 'Please enter designation', {
      hint: 'Enter Designation',
      ...when('Employee'),
    }),
    age: text('digits', 'age', 'Age', 'Please enter age', {
      trimmed: false,
      wrong: wholeNumber('Please enter valid age'),
    }),
    gender: pickName('gender', 'Gender', ['Male', 'Female', 'Others'], 'Please select gender'),
  };
}

interface Cause {
  injury_type: Id;
  injury_cause_name: string;
}

/** Listed causes, and those that somebody types after ticking "Others". */
class Causes extends Chosen {
  constructor(readonly typed: Choice<Cause>) {
    super({
      label: 'Add Injury Caused By',
      missing: 'Please select at least one injury caused by',
      offers: () => typed.entries().map((cause) => cause.injury_cause_name),
      source: typed,
    });
  }

  override take(names: readonly string[]): void {
    if (names.includes('Others')) this.typed.type(this.typed.text());
    else if (names.length && !this.isTyped()) this.typed.chosen.set(undefined);
    this.add(names.filter((name) => name !== 'Others'));
  }

  override check(): string | undefined {
    return this.isTyped() ? undefined : super.check();
  }

  /** Something is typed that is not among the causes yet. */
  isTyped(): boolean {
    return this.typed.isOthers() && !!this.typed.text().trim();
  }
}

/** What is asked about somebody whom an incident has injured. */
@Injectable()
export class InjuredForm implements PersonForm<InjuredPerson> {
  private readonly api = inject(RestApi);
  private readonly missingPart = inject(MissingPart);
  private readonly overlays = inject(Overlays);

  readonly person = personFields();
  readonly fields = Object.values(this.person);
  readonly equipment = [
    pickName(
      'wear_ppe',
      'Did the person wear suitable PPE during the Incident?',
      ['Yes', 'No'],
      'Please select person wear PPE',
      { hint: 'Select Yes / No' },
    ),
  ];
  readonly treatment = [
    text(
      'text',
      'treatment_details',
      'Treatment Received in Details (Minimum 10 chars)',
      'Please enter details of treatment received',
      {
        hint: 'Enter Treatment Received in Details',
        wrong: tenCharacters('Details of treatment received'),
      },
    ),
  ];
  private readonly all = [...this.fields, ...this.equipment, ...this.treatment];

  readonly causes = new Causes(
    new Choice({
      idField: 'injury_cause_name',
      textField: 'injury_cause_name',
      others: 'Others',
      missing: '',
      untyped: 'Please enter other injury caused by',
      save: async (other_caused_by) => {
        await created('Injury caused by', this.api.saveOtherInjuryCausedBy({ other_caused_by }));
        return other_caused_by;
      },
    }),
  );
  private readonly listedNatures = new Choice<{ injury_type_name: string; injury_details: string }>({
    ...lookups.injuryNatures,
    missing: '',
  });
  readonly natures = new Chosen({
    label: 'Add Nature and extent of injury/incident',
    missing: 'Please select at least one injury/incident',
    offers: () => (this.listedNatures.rows() ?? []).map((nature) => nature.injury_type_name),
    source: this.listedNatures,
  });
  readonly descriptions = new Chosen({
    label: 'Add Nature and extent of injury/incident description',
    missing: 'Please select at least one injury/incident description',
    above: this.natures,
    offers: (natures) =>
      natures.flatMap((name) =>
        (this.listedNatures.rows() ?? [])
          .filter((nature) => comparable(nature.injury_type_name) === comparable(name))
          .map((nature) => nature.injury_details),
      ),
  });
  readonly parts = new Chosen({ label: 'Add Injured Body Parts', offers: () => bodyParts });
  readonly segments = new Chosen({ label: 'Add Body Segments', above: this.parts, offers: segmentsOf });
  readonly areas = new Chosen({
    label: 'Add Additional Body Areas',
    above: this.segments,
    offers: bodyAreasOf,
  });
  /** By their names in the record. */
  private readonly lists = {
    caused_by: this.causes,
    injury_type: this.natures,
    injury_details: this.descriptions,
    injured_body: this.parts,
    body_segments: this.segments,
    additional_body_area: this.areas,
  };

  private readonly saveCause = submission({
    busy: 'Saving...',
    send: async () => {
      const { typed } = this.causes;
      const name = await typed.resolve();
      typed.chosen.set(undefined);
      typed.text.set('');
      this.causes.add([String(name)]);
    },
  });

  constructor() {
    emptyHidden(this.fields);
  }

  /** Asks for the lists: others may have added to them. */
  load(): void {
    const nowhere = { organisation: '', plant: '' };
    void this.causes.typed.load(() => lookups.injuryCauses.ask(this.api, nowhere));
    void this.listedNatures.load(() => lookups.injuryNatures.ask(this.api, nowhere));
  }

  start(person: InjuredPerson = {}): void {
    const kind = kinds.find((name) => comparable(name) === comparable(person.person_involved));
    const { typed } = this.causes;
    emptyFields(this.all);
    typed.chosen.set(undefined);
    typed.text.set('');
    this.person.kind.choice.chosen.set({ name: kind ?? 'Employee' });
    fillFrom({ ...person, person_involved: undefined }, this.all.filter(shows));
    for (const [name, list] of Object.entries(this.lists)) {
      list.names.set(person[name as keyof typeof this.lists] ?? []);
    }
  }

  keep(): () => void {
    const { chosen, text } = this.causes.typed;
    const lists = Object.values(this.lists).map((list) => keep(list.names));
    const kept = [keepFields(this.all), keep(chosen), keep(text), ...lists];
    return () => kept.forEach((enter) => enter());
  }

  check(): string | undefined {
    return this.missingPart.firstOf([
      ...fieldChecks(this.fields),
      [this.causes, this.causes.check()],
      ...fieldChecks(this.equipment),
      [this.natures, this.natures.check()],
      [this.descriptions, this.descriptions.check()],
      ...fieldChecks(this.treatment),
    ]);
  }

  addCause(): void {
    const missing = this.causes.typed.check();
    if (missing) this.overlays.toastMsg(missing);
    else void this.saveCause();
  }

  async entry(): Promise<InjuredPerson | undefined> {
    const message =
      'You have not selected any injured body parts. Are you sure you want to save the details?';
    const isHurt = this.parts.names().length > 0;
    if (!isHurt && !(await this.overlays.ask({ header: 'Alert', message, yes: 'Yes', no: 'Cancel' }))) {
      return undefined;
    }
    if (this.causes.isTyped()) await this.saveCause();
    await this.overlays.dismissLoading();
    return this.causes.isTyped() ? undefined : this.record();
  }

  private async record(): Promise<InjuredPerson> {
    const names = Object.entries(this.lists).map(([name, list]) => [name, list.names()]);
    const record: InjuredPerson = {
      employee: '',
      contractor_name: '',
      others: '',
      degination: '',
      ...(await recordOf(this.all)),
      ...Object.fromEntries(names),
    };
    // The server knows this kind in small letters.
    return record.person_involved === 'Others' ? { ...record, person_involved: 'others' } : record;
  }
}
