import { missingIn } from '../../ui/form-fields';
import { isRequired } from '../documents';
import type { Draft } from './draft';

/** What has to be said first about a permit that can't be saved yet. The order isn't the screen's. */
export function missingFrom(draft: Draft, online: boolean): string | undefined {
  const { fields, place, type } = draft;
  return (
    missingIn([fields.jsa, fields.initiator, fields.emergency, fields.agency, fields.location]) ??
    place.check(type().place) ??
    missingIn([fields.date, fields.description, fields.equipment]) ??
    wrongPeriod(draft) ??
    (draft.isCustodian ? undefined : unsigned(draft, online)) ??
    missingDetails(draft) ??
    missingDocument(draft)
  );
}

const hourOf = (time: string) => Number(time.split(':')[0]);

function wrongPeriod({ days, times }: Draft): string | undefined {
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

/** Without network a permit is raised unsigned rather than not at all. */
function unsigned({ fields, signature }: Draft, online: boolean): string | undefined {
  return (
    missingIn([fields.signer]) ??
    (online && signature.isEmpty() ? 'Please enter Signature' : undefined) ??
    missingIn([fields.comment])
  );
}

function missingDetails({ details, staff, type, workers }: Draft): string | undefined {
  const { id } = type();
  if (id === 5) {
    if (staff.pending()) {
      return 'You have unsaved data in staff BP details. Please click on save button besides BP details you entered';
    }
    if (!staff.rows().length) return 'At least one staff BP info is mandatory';
  }
  const missing = missingIn(details[id]?.checked ?? []);
  // A worker who was typed, but not added yet, counts too.
  return missing ?? ((id === 3 || id === 5) && workers.pending() ? workers.add() : undefined);
}

function missingDocument({ documents, type }: Draft): string | undefined {
  const empty = documents().find(
    ({ section, stored, added }) => isRequired(section, type()) && !stored().length && !added().length,
  );
  return empty?.section.missing;
}
