import type { Response } from '../form/draft';
import { type Permit, permitNumber, storedJson } from '../permit';

/** Between when the work is expected to be done. */
interface Period {
  from_date: string;
  from_time: string;
  to_date: string;
  to_time: string;
}

export type Version = ReturnType<typeof readVersion>;

/** A permit as somebody has left it, with its JSON texts read. */
function readVersion(record: Permit) {
  const stored = storedJson<Response>(record.permit_response);
  return {
    record,
    /** Undefined when it can't be read: then nobody knows what was said. */
    response: stored === null ? {} : stored,
    period: storedJson<Period>(record.expected_work_period) ?? undefined,
    workers: stored?.workers ?? [],
    /** Whose blood pressure was measured; undefined when the version has no answers. */
    staff: stored ? (stored.empBp ?? []) : undefined,
  };
}

export type Versions = ReturnType<typeof readVersions>;

/** The permit as its initiator has raised it, and as a custodian has changed it, if one has. */
export function readVersions(permit: Permit, initiators?: Permit, custodians?: Permit) {
  const { response, staff, workers } = readVersion(permit);
  const raised = readVersion(initiators ?? permit);
  return {
    number: permitNumber(permit, response?.count),
    initiators: { ...raised, staff: raised.staff?.length === 0 ? staff : raised.staff },
    // The people are those who are at work now, whatever his form said.
    custodians: custodians && { ...readVersion(custodians), workers, staff },
  };
}
