import { Injectable, signal } from '@angular/core';
import { formatInstant, timeText } from '../../core/dates';
import { createUniqueIdForPTW, sameEntry } from '../../core/identifiers';
import { isOn } from '../../core/stored';
import type { ClassicPermit } from '../../core/wire/rows/ptw';
import type { Employee, Named, Shift } from '../../core/wire/rows/shared';
import { fillFrom } from '../../ui/fields/form-fields';
import type { DayRange } from '../../ui/fields/range-calendar';
import type { Ticks } from '../../ui/fields/tick-list';
import type { Attachment } from '../../ui/files/attachments';
import { DOCUMENTS } from '../documents';
import { CONTRACT_TYPES } from '../permit';
import { VERIFIERS, type Verifier } from '../verifiers';
import { contractorFields } from './fields';

/** Working hours, each as HH:mm. */
export interface Hours {
  from: string;
  to: string;
}

/** A permit as far as it has been filled in. Lives as long as its page. */
@Injectable()
export class ClassicPermitDraft {
  /** Stays the same when a save is tried again, so that the server knows the permit. */
  private readonly permit_id = createUniqueIdForPTW();
  /** The permit that this one extends. */
  private extended?: ClassicPermit;

  readonly verifiers = signal<Partial<Record<Verifier['key'], Pick<Employee, 'id' | 'emp_name'>>>>({});
  readonly fields = contractorFields();
  readonly days = signal<DayRange | undefined>(undefined);
  readonly shift = signal<Shift | undefined>(undefined);
  readonly hours = signal(hoursFrom(new Date()));
  readonly contractType = signal<Named | undefined>(undefined);
  /** The documents that there are, by their flags. */
  readonly ticked = signal<Ticks>({});
  readonly documents = DOCUMENTS.map((kind) => ({
    kind,
    ticks: [{ key: kind.flag, label: kind.question }],
    items: signal<readonly Attachment[]>([]),
  }));
  /** By question */
  readonly answers = signal<Readonly<Partial<Record<string, string>>>>({});
  readonly description = signal('');
  readonly declared = signal<Ticks>({});

  /** Takes over what also holds for an extension: not the days, the hours, the answers and the files. */
  fill(permit: ClassicPermit): void {
    this.extended = permit;
    const named = VERIFIERS.filter(({ key, valid }) => isOn(permit[valid]) && permit[key]);
    this.verifiers.set(
      Object.fromEntries(named.map(({ key, name }) => [key, { id: permit[key], emp_name: permit[name] }])),
    );
    fillFrom(permit, this.fields);
    this.contractType.set(CONTRACT_TYPES.find(({ id }) => sameEntry(id, permit.permit_contract_type)));
    this.ticked.set(Object.fromEntries(DOCUMENTS.map(({ flag }) => [flag, isOn(permit[flag])])));
    this.declared.set({ inspected_work: isOn(permit.inspected_work) });
    this.description.set(permit.brief_description_work ?? '');
  }

  /** As it is sent, but for what a new permit and an extension each say of their own. */
  record(): Record<string, unknown> {
    const [verifiers, days, hours] = [this.verifiers(), this.days(), this.hours()];
    return {
      permit_id: this.permit_id,
      ...Object.assign(
        {},
        ...VERIFIERS.map(({ key, valid, approve, comment }) => ({
          [key]: String(verifiers[key]?.id ?? ''),
          [valid]: Number(!!verifiers[key]),
          [approve]: 0,
          [comment]: '',
        })),
      ),
      suspender_comment: '',
      ...Object.fromEntries(this.fields.map((field) => [field.name, this.entered(field)])),
      proposed_start_day_from: days?.first,
      proposed_start_day_to: days?.last,
      scheduled_work_day: String(this.shift()?.id),
      working_hours_from: hours.from,
      working_hours_to: hours.to,
      permit_contract_type: String(this.contractType()?.id ?? 0),
      ...Object.fromEntries(DOCUMENTS.map(({ flag }) => [flag, Number(!!this.ticked()[flag])])),
      brief_description_work: this.description(),
      inspected_work: Number(!!this.declared()['inspected_work']),
    };
  }

  /** What was taken over travels as it came. */
  private entered({ kind, name, value }: ClassicPermitDraft['fields'][number]): unknown {
    const stored = this.extended?.[name];
    if (sameEntry(stored, value())) return stored;
    return kind === 'digits' ? Number(value()) : value();
  }
}

/** Six hours from then on. */
export function hoursFrom(start: Date): Hours {
  const from = formatInstant(start, 'HH:mm');
  const [hour, minute] = from.split(':').map(Number);
  return { from, to: clock((hour + 6) % 24, minute) };
}

/** Those of a shift. What it doesn't tell stays as it is. */
export const hoursOf = (shift: Shift, hours: Hours): Hours => ({
  from: clockOf(shift.from) ?? hours.from,
  to: clockOf(shift.to) ?? hours.to,
});

function clockOf(time: string | null | undefined): string | undefined {
  const [, hour, minute] = /^(\d\d?):(\d\d?)/.exec(timeText(time)) ?? [];
  return hour && clock(Number(hour), Number(minute));
}

/** One hour or minute on or back. Only the hour takes the minutes along, and only past midnight. */
export function turn(time: string, part: 'hour' | 'minute', by: 1 | -1): string {
  const [hour, minute] = time.split(':').map(Number);
  if (part === 'minute') return clock(hour, (minute + by + 60) % 60);
  const next = hour + by;
  if (next === 24) return '00:00';
  return next < 0 ? '23:59' : clock(next, minute);
}

const clock = (...parts: [hour: number, minute: number]) =>
  parts.map((part) => String(part).padStart(2, '0')).join(':');
