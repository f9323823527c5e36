import { Component, WritableSignal, booleanAttribute, computed, effect, input, signal } from '@angular/core';
import { IonInput } from '@ionic/angular';
import { isOn } from '../../core/stored';
import { Choice, type ChoiceOptions } from './choice';
import { type Check, FormPart } from './missing-part';
import { OneOf } from './one-of';
import { PickOrAdd } from './pick-or-add';
import { Refuses } from './refuses';
import { TextBox } from './text-box';
import { Tick, TickList, Ticks } from './tick-list';
import { TimeField, TimeParts, localText } from './time-field';

interface Row {
  /** Stands over the field. */
  label?: string;
  /** What the field says while it is empty. Pick fields say their label where there is none. */
  hint?: string;
  /** Under which the value travels. Where the records of a form differ, its name in each of them. */
  name?: string | Readonly<Record<string, string>>;
  /** The field shows only then; else it is neither checked nor sent. */
  when?: () => boolean;
  /** What was entered is sent even while the field doesn't show. */
  kept?: boolean;
  /** The field can't be changed; then it isn't checked either. */
  locked?: () => boolean;
}

interface TextRow extends Row {
  /** Made anew for every page, like all that somebody enters. */
  value: WritableSignal<string>;
  /** Said while nothing is entered. */
  missing?: string;
  /** Says what else is wrong; the value comes without blanks at its ends. */
  wrong?: (value: string) => string | undefined;
}

/** A field whose value is a text. */
export type TextField =
  | (TextRow & {
      kind: 'text' | 'digits' | 'lines';
      /** Lines that a field of several lines begins with. */
      rows?: number;
      /** Matches characters that can't be typed (`g`). */
      refuses?: RegExp;
      /** The most characters that can be typed. */
      limit?: number;
      /** Sent without blanks at its ends. */
      trimmed?: boolean;
      /** Sent as a number, unless it is empty. */
      counts?: boolean;
      /** Its name for screen readers, where neither label nor hint say it. */
      spoken?: string;
      /** Stands between the field and the one before it, where they share a line. */
      before?: string;
    })
  | (TextRow & { kind: 'one-of'; answers: readonly string[] })
  | (TextRow & {
      kind: 'time';
      parts?: TimeParts;
      pattern?: string;
      earliest?: () => string;
      latest?: () => string;
      /** Called when somebody chooses. */
      chose?: () => unknown;
    });

/** One row of a form's table: screen, checks, record and prefill all read it. */
export type Field =
  | TextField
  | (Row & {
      kind: 'pick';
      // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each field has rows of its own
      choice: Choice<any>;
      /** Where a stored record brings the text of what was chosen. */
      textName?: string;
      /** Over and in the text box that "Others" opens. */
      othersLabel?: string;
      othersHint?: string;
      /** Lines of that text box. */
      othersRows?: number;
      /** Called when somebody chooses, so not when a stored record is filled in. */
      // eslint-disable-next-line @typescript-eslint/no-explicit-any -- as above
      chose?: (row: any) => unknown;
    })
  | (Row & { kind: 'ticks'; ticks: readonly Tick[]; ticked: WritableSignal<Ticks> });

export type Typed = Extract<TextField, { kind: 'text' | 'digits' | 'lines' }>;
export type Timed = Extract<TextField, { kind: 'time' }>;

/** Somebody types it. */
export const typed = <Name extends Field['name']>(
  kind: Typed['kind'],
  name: Name,
  more: Partial<Typed> = {},
): Omit<Typed, 'name'> & { name: Name } => ({ value: signal(''), ...more, kind, name });

/** A day or a time. */
export const time = (name: Field['name'], more: Partial<Timed> = {}): Timed => ({
  value: signal(''),
  ...more,
  kind: 'time',
  name,
});

/** A rule for what is typed, to be given as `wrong`: it says its message of a text that breaks it. */
export const rule = (accepts: (text: string) => boolean) => (message: string) => (text: string) =>
  accepts(text) ? undefined : message;

export const tenDigits = rule((text) => /^\d{10}$/.test(text));
/** For what travels as a number, which would lose a 0 at its start. */
export const tenDigitNumber = rule((text) => /^[1-9]\d{9}$/.test(text));
/** "0" names nothing, and neither does "00A". */
export const notZero = rule((text) => Number.parseInt(text, 10) !== 0);

type Pick<Row extends object> = Extract<Field, { kind: 'pick' }> & { choice: Choice<Row> };

/** Chooses from a list that the page loads. A choice that others follow too may have been made before. */
export const pick = <Row extends object>(
  name: Field['name'],
  label: string,
  choice: ChoiceOptions<Row> | Choice<Row>,
  more: Partial<Pick<Row>> = {},
): Pick<Row> => ({
  kind: 'pick',
  name,
  label,
  choice: choice instanceof Choice ? choice : new Choice(choice),
  ...more,
});

/** A choice of a few names that are always the same, and travel as they are. */
export function pickName(
  name: Field['name'],
  label: string,
  names: readonly string[],
  missing: string,
  more: Partial<Pick<{ name: string }>> = {},
): Pick<{ name: string }> {
  const field = pick(name, label, { idField: 'name', textField: 'name', missing }, more);
  field.choice.rows.set(names.map((name) => ({ name })));
  return field;
}

/** Draws the rows of a form's table, one under the other, in the `stack` around it. */
@Component({
  selector: 'app-form-fields',
  templateUrl: './form-fields.html',
  styleUrl: './form-fields.css',
  host: { '[class.line]': 'inLine()' },
  imports: [FormPart, IonInput, OneOf, PickOrAdd, Refuses, TextBox, TickList, TimeField],
})
export class FormFields {
  readonly fields = input.required<readonly Field[]>();
  /** As many fields side by side as there is room for. */
  readonly inLine = input(false, { transform: booleanAttribute });
  /** What is wrong with fields of one line, said under them. */
  readonly complaints = input<ReadonlyMap<unknown, string | undefined>>(new Map());

  protected readonly shown = computed(() => this.fields().filter(shows));
  protected readonly noDigit = /\D/g;
}

/** What has to be said first, in the order of the fields. */
export function missingIn(fields: readonly Field[]): string | undefined {
  for (const field of fields) {
    const text = shows(field) && !field.locked?.() && missing(field);
    if (text) return text;
  }
  return undefined;
}

/** The same by field, so that the one that misses something comes into view. */
export const fieldChecks = (fields: readonly Field[]): Check[] =>
  fields.map((field) => [field, missingIn([field])]);

/** The fields as they are sent, in the record of that name; typed entries are saved first. */
export async function recordOf(fields: readonly Field[], record = ''): Promise<Record<string, unknown>> {
  const sent = fields.filter((field) => field.kept || shows(field));
  const entries = sent.map(async (field) => {
    if (field.kind === 'ticks') return field.ticks.map(({ key }) => [key, !!field.ticked()[key]]);
    const name = nameIn(field, record);
    return name ? [[name, await valueOf(field)]] : [];
  });
  return Object.fromEntries((await Promise.all(entries)).flat());
}

/** Stored times that can't be read, by the fields that stay empty instead. Untouched, they go back as they came. */
const unreadable = new WeakMap<WritableSignal<string>, string>();

/** Enters what a stored record holds; fields that it doesn't know stay as they are. */
export function fillFrom(stored: object, fields: readonly Field[], record = ''): void {
  const values = stored as Readonly<Record<string, unknown>>;
  for (const field of fields) {
    if (field.kind === 'ticks') {
      field.ticked.set(Object.fromEntries(field.ticks.map(({ key }) => [key, isOn(values[key])])));
      continue;
    }
    const value = values[nameIn(field, record) ?? ''];
    if (value === undefined) continue;
    if (field.kind === 'pick') {
      const { idField, textField } = field.choice.options;
      const text = field.textName && { [textField]: values[field.textName] };
      field.choice.chosen.set(Number(value) === 0 ? undefined : { ...text, [idField]: value });
    } else if (field.kind === 'time') {
      const text = localText(value as string | null, field.parts);
      field.value.set(text);
      unreadable.set(field.value, text ? '' : String(value ?? ''));
    } else field.value.set(String(value ?? ''));
  }
}

export function emptyFields(fields: readonly Field[]): void {
  for (const field of fields) {
    if (field.kind === 'ticks') field.ticked.set({});
    else if (field.kind !== 'pick') {
      field.value.set('');
      unreadable.delete(field.value);
    } else {
      field.choice.chosen.set(undefined);
      field.choice.text.set('');
    }
  }
}

/** Remembers what is entered, and gives the way to enter it once more. */
export function keepFields(fields: readonly Field[]): () => void {
  const kept = fields.flatMap((field) => {
    if (field.kind === 'ticks') return keep(field.ticked);
    return field.kind === 'pick' ? [keep(field.choice.chosen), keep(field.choice.text)] : keep(field.value);
  });
  return () => kept.forEach((enter) => enter());
}

/** The same for what a form holds beside its fields. */
export function keep<Value>(entered: WritableSignal<Value>): () => void {
  const value = entered();
  return () => entered.set(value);
}

/**
 * Who thinks better of what makes a field show finds it empty when it shows again, unless it is `kept`.
 * To be called while the page is created.
 */
export function emptyHidden(fields: readonly Field[]): void {
  effect(() => emptyFields(fields.filter((field) => !field.kept && !shows(field))));
}

export function shows(field: Field): boolean {
  return !field.when || field.when();
}

function nameIn({ name }: Field, record: string): string | undefined {
  return typeof name === 'string' ? name : name?.[record];
}

function missing(field: Field): string | undefined {
  if (field.kind === 'pick') return field.choice.check();
  if (field.kind === 'ticks') return undefined;
  const value = field.value().trim();
  return value ? field.wrong?.(value) : field.missing;
}

function valueOf(field: Exclude<Field, { kind: 'ticks' }>): unknown {
  if (field.kind === 'pick') return field.choice.resolve();
  const text = textOf(field);
  return text && 'counts' in field && field.counts ? Number(text) : text;
}

/** What is entered, as it is sent. */
export function textOf(field: TextField): string {
  const value = field.value();
  if (field.kind === 'time') return value.replace('T', ' ') || (unreadable.get(field.value) ?? '');
  return 'trimmed' in field && field.trimmed ? value.trim() : value;
}
