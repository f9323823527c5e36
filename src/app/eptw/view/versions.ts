import { listIn, storedJson } from '../../core/stored';
import { documentFields } from '../documents';
import type { Period, StoredDetails } from '../form/draft';
import { type Permit, permitNumber } from '../permit';

export type Version = ReturnType<typeof readVersion>;

/** A permit as somebody has left it, with its JSON texts read. What can't be read is undefined: nobody knows it. */
function readVersion(record: Permit) {
  const stored = storedJson<StoredDetails>(record.permit_response);
  const response = stored === null ? {} : stored;
  return {
    record,
    response,
    isAnswered: !!stored,
    period: storedJson<Period>(record.expected_work_period) ?? undefined,
    workers: response && listIn(response.workers),
    /** Whose blood pressure was measured */
    staff: response && listIn(response.empBp),
  };
}

export type Versions = ReturnType<typeof readVersions>;

/** The permit as its initiator has raised it, and as a custodian has changed it, if one has. */
export function readVersions(permit: Permit, initiators?: Permit, custodians?: Permit) {
  const { response, staff, workers } = readVersion(permit);
  const raised = readVersion(initiators ?? permit);
  const edited = custodians && { ...custodians, ...documentFields(custodians, permit) };
  return {
    number: permitNumber(permit, response?.count),
    initiators: { ...raised, staff: raised.isAnswered && !raised.staff?.length ? staff : raised.staff },
    // The people are those who are at work now, whatever that form said.
    custodians: edited && { ...readVersion(edited), workers, staff },
  };
}
