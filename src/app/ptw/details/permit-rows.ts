import { timeText } from '../../core/dates';
import { settings } from '../../core/settings';
import { isOn } from '../../core/stored';
import type { ClassicPermit } from '../../core/wire/rows/ptw';
import { addresses, iconOf } from '../../ui/files/file-tiles';
import type { Labelled } from '../../ui/lists/label-card';
import { DOCUMENTS } from '../documents';
import { day, workDays } from '../permit';
import { VERIFIERS } from '../verifiers';

const daysOf = (permit: ClassicPermit): Labelled[] => {
  const { proposed_start_day_from: first, proposed_start_day_to: last } = permit;
  return [
    { label: 'From date : ', value: day(first) },
    { label: 'To date : ', value: day(last) },
    { label: 'Scheduled work day : ', value: workDays(first, last) },
  ];
};

export const basicRows = (permit: ClassicPermit): Labelled[] => [
  { label: 'Permit Name : ', value: permit.cat_name },
  { label: 'Created By : ', value: permit.emp_name },
  { label: 'Contractor : ', value: permit.contactor },
  { label: 'Contractor Name : ', value: permit.contractor_name },
  { label: 'No. of workers expected : ', value: permit.no_of_workers_expected },
  ...daysOf(permit),
  { label: 'Working Hours From : ', value: timeText(permit.working_hours_from) },
  { label: 'Working Hours To : ', value: timeText(permit.working_hours_to) },
];

/** What is known of the permit that another one extends. */
export const previousRows = (permit: ClassicPermit): Labelled[] => [
  { label: 'Contactor : ', value: permit.contactor },
  { label: 'Contractor Name : ', value: permit.contractor_name },
  { label: 'No. of workers expected : ', value: permit.no_of_workers_expected },
  ...daysOf(permit),
];

/** Here any number but 0 is a yes. */
export const documentRows = (permit: ClassicPermit): Labelled[] =>
  DOCUMENTS.map(({ label, flag }) => ({ label, value: Number(permit[flag] ?? 0) === 0 ? 'No' : 'Yes' }));

/** What the verifiers have said, for the initiator to read. */
export const verifierRows = (permit: ClassicPermit): Labelled[] =>
  VERIFIERS.flatMap(({ label, name, comment, signature }, place) => [
    { label, value: permit[name], apart: place > 0 },
    { label: 'Comment : ', value: permit[comment], when: permit[comment] },
    // Of several files the newest counts.
    { label: 'Signature : ', picture: addresses(permit[signature]).at(-1), when: permit[signature] },
  ]);

/** The kinds that the permit has, each with its files. Documents come with their whole address. */
export const documents = (permit: ClassicPermit): { heading: string; files: string[] }[] =>
  DOCUMENTS.filter(({ flag }) => isOn(permit[flag]))
    .sort((one, other) => one.card - other.card)
    .map(({ heading, files }) => ({
      heading,
      files: addresses(permit[files]).map((file) => (iconOf(file) ? file : settings.IMG_URL_NEW + file)),
    }));
