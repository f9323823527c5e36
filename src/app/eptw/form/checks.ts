import { fieldChecks } from '../../ui/fields/form-fields';
import type { Check } from '../../ui/fields/missing-part';
import type { EnteredRows } from '../../ui/fields/row-editor';
import { isRequired } from '../documents';
import type { PermitType } from '../permit';
import type { PermitDraft } from './draft';
import type { Staff } from './fields';

/** All that may keep a permit from being saved, in the order in which it is said; that isn't the screen's. */
export function* checksOf(draft: PermitDraft, online: boolean): Generator<Check> {
  const { fields, place, signature, signed, workers } = draft;
  const type = draft.type();

  yield* fieldChecks([fields.jsa, fields.initiator, fields.emergency, fields.agency, fields.location]);
  yield* fieldChecks([fields.campus]);
  yield [[fields.area, fields.space].find(({ when }) => when()), place.check(type.place)];
  yield* fieldChecks([fields.date, fields.description, fields.equipment]);
  yield [draft.days, wrongPeriod(draft)];
  if (!draft.isCustodian) {
    yield* fieldChecks([signed.signer]);
    // Without network a permit is raised unsigned rather than not at all.
    yield [signature, online && signature.isEmpty() ? 'Please enter Signature' : undefined];
    yield* fieldChecks([signed.comment]);
  }

  if (type.notesPressure) yield [draft.staff, missingStaff(draft.staff)];
  yield* fieldChecks(draft.details[type.kind]?.checked ?? []);
  // A worker who was typed, but not added yet, counts too.
  if (draft.hasWorkers() && workers.pending()) yield [workers, workers.add()];

  for (const document of draft.documents()) {
    yield [document, isLacking(document, type) ? document.section.missing : undefined];
  }
}

/** What is on its way counts. */
export const isLacking = (
  { section, stored, added, isComing }: ReturnType<PermitDraft['documents']>[number],
  type: PermitType,
): boolean => isRequired(section, type) && !stored().length && !added().length && !isComing();

const hourOf = (time: string) => Number(time.split(':')[0]);

function wrongPeriod({ days, times }: PermitDraft): string | undefined {
  const period = days();
  const from = times.from.value();
  const to = times.to.value();
  if (!period) return 'Please enter expected period of Work.';
  if (from === to) return 'Start Time and End Time can not be same';
  if (hourOf(from) >= 18) return 'Permit Start Time cannot be after 6 PM';
  // People plan by the hour: half past ten to ten past ten will do.
  const isBackwards = period.first === period.last && hourOf(to) < hourOf(from);
  return isBackwards ? 'Please enter valid Start Time and End Time' : undefined;
}

function missingStaff(staff: EnteredRows<Staff>): string | undefined {
  if (staff.pending()) {
    return 'You have unsaved data in staff BP details. Please click on save button besides BP details you entered';
  }
  return staff.rows().length ? undefined : 'At least one staff BP info is mandatory';
}
