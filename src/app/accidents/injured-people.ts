import { Component, Injectable, inject, signal } from '@angular/core';
import { todayText } from '../core/dates';
import { RestApi } from '../core/rest-api';
import { cleaned } from '../core/texts';
import { clause, listQuery } from '../core/wire/list-query';
import type { InjuredPersonEntry } from '../core/wire/rows/accidents';
import type { Employee, Named } from '../core/wire/rows/shared';
import { Chip } from '../ui/fields/chip';
import { Choice } from '../ui/fields/choice';
import {
  type Field,
  FormFields,
  type TextField,
  emptyFields,
  emptyHidden,
  fieldChecks,
  fillFrom,
  keep,
  keepFields,
  pick,
  pickName,
  recordOf,
  tenDigitNumber,
} from '../ui/fields/form-fields';
import { FormPart, MissingPart } from '../ui/fields/missing-part';
import { localText } from '../ui/fields/time-field';
import { PeopleList, type PersonForm } from '../ui/lists/people-list';
import { areasOf } from './accident';
import { BodyFigure, partName } from './body-figure';
import { colleague } from './colleague';
import { AccidentDraft } from './draft';
import { asked, day, yearsAgo } from './fields';

const kinds = ['Agency Workers', 'Client', 'Contractors', 'Employee', 'Service Provider', 'Visitor'];

/** What the wizard and the single forms ask differently. */
const messages = {
  wizard: {
    name: 'Please enter Injured Person name',
    department: 'Please select Department',
    employee: 'Please select Employee',
    agency: undefined,
  },
  form: {
    name: 'Please enter employee name',
    department: '',
    employee: 'Please enter employee name',
    agency: 'Please enter Contractor/Agency name',
  },
};

/** To be called while the page is created. */
function personFields(page: AccidentDraft['page']) {
  const api = inject(RestApi);
  const plant = inject(AccidentDraft).fields.plant.choice;
  const { department, employee } = colleague(plant, messages[page]);
  const kind = pickName('person_involved', 'Person Involved', kinds, 'Please select Person Involved');
  const isEmployee = () => kind.choice.id() === 'Employee';
  const address = pick<Named>('address', 'Location of Accident', {
    idField: 'name',
    textField: 'name',
    missing: 'Please enter location of accident',
  });
  const contact = asked('digits', 'contact', 'Contact No', 'Please enter Contact no.', {
    counts: true,
    wrong: tenDigitNumber('Please enter valid Contact No.'),
  });
  const designation = asked('text', 'degination', 'Designation', 'Please enter Designation', {
    when: isEmployee,
    kept: true,
  });

  let looked: readonly (readonly [TextField, string])[] = [];
  /** Contact and designation of the employee who was chosen, where nothing is typed; those of somebody else go at once. */
  const lookUp = async ({ id }: Employee) => {
    for (const [field, known] of looked) if (field.value() === known) field.value.set('');
    looked = [];
    const whereData = [clause('employee', 'id', id)];
    const answer = await api.getNodeEMPList(listQuery({ sorttype: 'desc', whereData })).catch(() => null);
    const row = answer?.data?.[0];
    if (!row || employee.id() !== id) return;
    looked = [
      [contact, String(row.emp_mobile ?? '')],
      [designation, row.designation_name ?? ''],
    ];
    for (const [field, known] of looked) if (!field.value().trim()) field.value.set(known);
  };

  if (page === 'form') {
    address.choice.follow(plant, areasOf(api));
  }
  return {
    kind,
    name: asked('text', 'employee_name', 'Injured Person Name', messages[page].name, {
      when: () => !isEmployee(),
    }),
    department: pick('department_id', 'Department Name', department, { when: isEmployee }),
    employee: pick('employee_id', 'Employee Name', employee, {
      textName: 'employee_name',
      when: isEmployee,
      chose: page === 'form' ? lookUp : undefined,
    }),
    gender: pickName('gender', 'Gender', ['Male', 'Female'], 'Please select Gender'),
    contact,
    birth: day('dob', 'Please select date of birth', {
      label: 'Date of Birth',
      hint: 'Date of Birth',
      earliest: () => yearsAgo(100),
      latest: todayText,
    }),
    designation,
    agency: asked('text', 'contractor_name', 'Contractor / Agency Name', messages[page].agency, {
      when: () => !!kind.choice.id() && !isEmployee(),
      kept: true,
    }),
    injury: asked('text', 'injury_type', 'Type of Injury', 'Please enter Type of injury'),
    illness: asked('text', 'acute_illness', 'Acute Illness (if any)', undefined, {
      label: 'Acute Illness:',
    }),
    ...(page === 'form' && { address }),
    details: asked('lines', 'injury_details', 'Details of Injury', 'Please enter Details of Injury'),
    firstAid: asked(
      'text',
      'first_aid',
      'Details of First Aid Provided',
      'Please enter Details of First Aid Provided',
    ),
  } satisfies Record<string, Field>;
}

/** What is asked about somebody whom an accident has injured. Lives as long as the form that has a step for them. */
@Injectable()
export class InjuredForm implements PersonForm<InjuredPersonEntry> {
  readonly parts = signal<readonly string[]>([]);
  readonly fields: readonly Field[];
  private readonly employee: Choice<Employee>;
  private readonly missingPart = inject(MissingPart);
  private edited: InjuredPersonEntry = {};

  constructor() {
    const fields = personFields(inject(AccidentDraft).page);
    this.fields = Object.values(fields);
    this.employee = fields.employee.choice;
    emptyHidden(this.fields);
  }

  start(person: InjuredPersonEntry = {}): void {
    this.edited = person;
    emptyFields(this.fields);
    fillFrom(person, this.fields);
    this.parts.set(person.body_parts ?? []);
  }

  keep(): () => void {
    const { edited } = this;
    const kept = [keepFields(this.fields), keep(this.parts), () => void (this.edited = edited)];
    return () => kept.forEach((enter) => enter());
  }

  check(): string | undefined {
    const unmarked = this.parts().length ? undefined : 'Please select Body Parts';
    return this.missingPart.firstOf([...fieldChecks(this.fields), [this.parts, unmarked]]);
  }

  async entry(): Promise<InjuredPersonEntry> {
    const parts = this.parts();
    const employee = this.employee.chosen();
    const { dob } = this.edited;
    const fields = await recordOf(this.fields);
    return {
      // The single forms ask for more than the wizard: what they have stored stays.
      ...this.edited,
      employee_id: 0,
      department_id: 0,
      ...fields,
      // The same day, in the words in which it came.
      ...(localText(dob, 'date') === fields['dob'] && { dob }),
      ...(employee && { employee_name: employee.emp_name }),
      body_parts: [...parts],
      injured_part: parts.map(partName),
    };
  }
}

/** Everybody whom the accident has injured, with the form for one of them. */
@Component({
  selector: 'app-injured-people',
  template: `
    <app-people-list
      [count]="draft.injured()"
      [emptyText]="emptyText"
      [form]="form"
      [heading]="heading"
      [lines]="lines"
      [(people)]="draft.persons"
    >
      <ng-template>
        <app-form-fields [fields]="form.fields" />
        <div [appFormPart]="form.parts">
          <app-body-figure [(marked)]="form.parts" />
          @for (part of form.parts(); track part) {
            <app-chip [place]="$index" [text]="part" (remove)="remove(part)" />
          }
        </div>
      </ng-template>
    </app-people-list>
  `,
  styles: `
    app-chip {
      margin: 8px 8px 0 0;
    }
  `,
  imports: [BodyFigure, Chip, FormFields, FormPart, PeopleList],
})
export class InjuredPeople {
  protected readonly draft = inject(AccidentDraft);
  protected readonly form = inject(InjuredForm);
  protected readonly emptyText =
    'You have not entered details for injured people. Please click on add button to add ' +
    (this.draft.page === 'wizard' && this.draft.isNew ? 'Injured Person details.' : 'details.');

  protected readonly heading = (place: number) =>
    this.draft.injured() > 1 ? `Injured Person ${place} Details` : 'Injured Person Details';
  protected readonly lines = (person: InjuredPersonEntry) => [
    `Gender : ${cleaned(person.gender)}`,
    `Injury Type : ${cleaned(person.injury_type)}`,
    `Details of Injury : ${cleaned(person.injury_details)}`,
    `First Aid : ${cleaned(person.first_aid)}`,
  ];

  protected remove(part: string): void {
    this.form.parts.update((parts) => parts.filter((other) => other !== part));
  }
}
