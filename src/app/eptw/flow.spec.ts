import {
  getStatusConstForType,
  isConfirmAcceptanceDue,
  isDone,
  isGasTestingRequired,
  isPermitClosable,
  isPermitClosed,
  isReviewNextStatus,
} from './flow';
import { type Permit, permitNumber } from './permit';
import { stepsOf, statusText } from './steps';

describe('the way of a permit', () => {
  it.each([
    [{ permit_type: 1, status: null }, 'Initiated'],
    [{ permit_type: '1', status: '3' }, 'Confirm Acceptance'],
    [{ permit_type: 5, status: 3, closure_initiator_date: '2026-03-05' }, 'Initiator Completion'],
    [{ permit_type: 2, status: 3 }, 'Gas Tester action taken'],
    [{ permit_type: 3, status: 5 }, 'Closed'],
    [{ permit_type: 4, status: 4, isolator_id: 0 }, 'Closed'],
    [{ permit_type: 4, status: 4, isolator_id: null }, 'Confirm Acceptance'],
    [{ permit_type: 4, status: 5, isolator_id: 304 }, 'Energy Restoration done'],
    [{ permit_type: 4, status: 0 }, 'Cancelled'],
    [{ permit_type: 2, status: 7 }, ''],
  ])('%o reads "%s"', (permit, text) => expect(statusText(permit)).toBe(text));

  it.each([
    [{ permit_type: 1 }, 8, '3', '4'],
    [{ permit_type: 3 }, 9, '4', '5'],
    [{ permit_type: 4, isolator_id: 304 }, 10, '4', '6'],
    [{ permit_type: 4, isolator_id: '0' }, 8, '3', '4'],
    [{ permit_type: 3, status: 0 }, 10, '4', '5'],
    [{ permit_type: 9 }, 0, '', ''],
  ])('%o has %i steps and is reviewed at "%s", closed at "%s"', (permit, steps, review, close) => {
    expect(stepsOf(permit)).toHaveLength(steps);
    expect(getStatusConstForType(permit, 'review')).toBe(review);
    expect(getStatusConstForType(permit, 'close')).toBe(close);
  });

  it('a new permit has been created, and nothing else', () => {
    const permit = { permit_type: 1, status: null };
    expect(stepsOf(permit).map((step) => isDone(permit, step))).toEqual([true, ...Array(7).fill(false)]);
  });

  it('goes from acceptance to completion to closing', () => {
    const issued: Permit = { permit_type: 1, status: 2, toolkitChecklist_ref_id: 0 };
    expect([isConfirmAcceptanceDue(issued), isReviewNextStatus(issued)]).toEqual([true, false]);
    const accepted = { ...issued, status: 3, initiator_signer_name: 'Kiran' };
    expect([isConfirmAcceptanceDue(accepted), isReviewNextStatus(accepted)]).toEqual([false, true]);
    const talked = { ...accepted, toolkit_checklist_comment: 'Held' };
    expect(isReviewNextStatus(talked)).toBe(false);
    expect(isReviewNextStatus({ ...talked, initiator_toolkit_sign: 'x.png' })).toBe(true);
    const completed = { ...accepted, closure_initiator_date: '2026-03-05' };
    expect([isPermitClosable(accepted), isPermitClosable(completed)]).toEqual([false, true]);
    expect(isPermitClosed({ ...completed, status: 4 })).toBe(true);
  });

  it('the gas is still tested after the acceptance, and completion waits for it', () => {
    const accepted: Permit = {
      permit_type: 2,
      status: 4,
      toolkitChecklist_ref_id: 0,
      initiator_signer_name: 'Kiran',
    };
    expect([isGasTestingRequired(accepted), isReviewNextStatus(accepted)]).toEqual([true, false]);
    expect(isReviewNextStatus({ ...accepted, gas_tester_date: '2026-03-05' })).toBe(true);
  });
});

it('a permit number has no blanks, and needs a running number', () => {
  const permit = { permit_type: 3, plantName: 'Unit 2', campus_name: 'North Yard' };
  expect(permitNumber(permit, 7)).toBe('Unit2/ConfinedSpace/NorthYard/7');
  expect([permitNumber(permit, 0), permitNumber({ ...permit, permit_type: 1 }, 7)]).toEqual(['', '']);
});
