import { Injectable, effect } from '@angular/core';
import { todayText } from '../../core/dates';
import { storedList } from '../../core/stored';
import { joined } from '../../core/texts';
import type { InjuredPersonEntry } from '../../core/wire/rows/accidents';
import { type Field, fillFrom, pick, textOf } from '../../ui/fields/form-fields';
import { members } from '../accident';
import { colleague } from '../colleague';
import { AccidentDraft, type StoredAccident } from '../draft';
import { day, fillMore, formTime, happened, reportRecord } from '../fields';

/** What a record says of a single injured person; `incident` tells of them all. */
const emptyTexts = [
  ...['person_involved', 'employee', 'gender', 'degination', 'employee_name', 'contact_no', 'date_of_birth'],
  ...['contractor_name', 'injury_type', 'acute_illness', 'address', 'injury_details', 'first_aid'],
  ...['body_parts_injured', 'body_parts'],
];

/** An accident whose report and investigation are one form, and one record. */
@Injectable()
export class FormDraft extends AccidentDraft {
  override readonly page = 'form';
  private readonly colleague = colleague(this.fields.plant.choice, {
    department: 'Please select Responsible Department',
    employee: '',
  });
  /** One department and one person, or all that are stored until somebody else is chosen. */
  readonly responsible: readonly Field[] = [
    pick('responsible_dept_id', 'Responsible Department', this.colleague.department),
    pick('responsible_personnel', 'Responsible Personnel', this.colleague.employee, {
      textName: 'responsible_name',
    }),
  ];
  readonly target = day('target_date', '', {
    label: 'Target Date',
    hint: 'Target Date',
    earliest: todayText,
  });

  constructor() {
    super();
    const { department } = this.colleague;
    effect(() => {
      const [chosen, rows] = [department.chosen(), department.rows()];
      const ids = members(chosen?.department_ref_id);
      if (!rows || !chosen || ids.length < 2 || chosen.department_name) return;
      const names = rows.filter((row) => ids.includes(String(row.department_ref_id)));
      department.chosen.set({
        ...chosen,
        department_name: joined(names.map((row) => row.department_name)),
      });
    });
  }

  override begin(plantId: string | null): void {
    super.begin(plantId);
    this.fields.time.value.set('01:00');
  }

  override fill(stored: StoredAccident): void {
    // Whoever opens it changes what the report itself says, not an answer of their own.
    super.fill({ ...stored, found: undefined });
    // These forms lock nothing.
    this.isReporter.set(true);
    const { report } = stored;
    fillMore(report, this.fields);
    const responsible_name = joined(members(report.responsible_name));
    fillFrom({ ...report, responsible_name }, [...this.responsible, this.target]);
    this.persons.set(storedList<InjuredPersonEntry>(report.accident_response) ?? []);
  }

  async record(): Promise<object> {
    const { fields, target } = this;
    const { department, employee } = this.colleague;
    const stored = this.stored();
    this.settleTime();
    return {
      ...(stored ? { updateId: stored.id } : { type: 1 }),
      incident_id: this.accidentId,
      ...(await reportRecord(fields, 'save')),
      date_time: happened(fields, formTime),
      lattitude: 0,
      longitude: 0,
      ...Object.fromEntries(emptyTexts.map((name) => [name, ''])),
      incident: this.persons(),
      responsible_dept_id: department.id() ?? 0,
      responsible_personel_id: employee.id() ?? 0,
      target_date: textOf(target),
    };
  }
}
