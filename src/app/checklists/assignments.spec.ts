import { TestBed } from '@angular/core/testing';
import { RestApi } from '../core/rest-api';
import { type Role, SignedInUser } from '../core/signed-in-user';
import type { ChecklistAssignment } from '../core/wire/rows/checklists';
import { Assignments } from './assignments';

describe('Assignments', () => {
  const own = 7;
  const row = (more: Partial<ChecklistAssignment>): ChecklistAssignment => ({
    id: 1,
    checklist_id: 2,
    name: 'Fire round',
    emp_id: own,
    frequency: 1,
    percent: 100,
    is_filled: 0,
    share: 0,
    ...more,
  });

  function as(role: Role, api = {}): Assignments {
    const user: Partial<SignedInUser> = {
      userId: String(own),
      role,
      isUser: () => role === 'user',
      isPlnatAdmin: () => role === 'plant admin',
    };
    const providers = [
      { provide: RestApi, useValue: api },
      { provide: SignedInUser, useValue: user },
    ];
    TestBed.configureTestingModule({ providers });
    return TestBed.inject(Assignments);
  }

  it.each<[Role, string, Partial<ChecklistAssignment>, string]>([
    ['user', 'their own', {}, 'answers'],
    ['user', "a colleague's", { emp_id: 8, is_filled: 1, assigned_by: own }, 'sees nothing'],
    ['plant admin', 'their own that is not for them to fill', {}, 'sees nothing'],
    ['plant admin', 'their own that is shared', { share: 1 }, 'answers'],
    ['plant admin', 'one that they assigned', { emp_id: 8, is_filled: '1', assigned_by: own }, 'sees'],
    ['plant admin', "a colleague's shared one", { emp_id: 8, share: 1, is_filled: 1 }, 'sees nothing'],
    ['plant super admin', 'their own that is shared', { share: 1 }, 'sees nothing'],
    ['plant super admin', 'their own to fill', { is_filled: 1 }, 'answers'],
  ])('a %s with %s', (role, _, more, right) => {
    const assignments = as(role);
    const rights = [assignments.isVisible(row(more)), assignments.mayAnswer(row(more))];
    expect(rights).toEqual(
      { answers: [true, true], sees: [true, false], 'sees nothing': [false, false] }[right],
    );
  });

  it.each([
    ['an open one', { percent: 99 }, 1, false],
    ['one whose final submit failed', {}, 0, false],
    ['a submitted one', {}, '1', true],
    ["a colleague's whole one", { emp_id: 8 }, 0, true],
    ['a declaration', { identifier: 'SD' }, 0, true],
  ])('knows whether %s is submitted', async (_, more, is_final_submit, isSubmitted) => {
    const assignments = as('user', { getCHKAnsByList: async () => ({ data: [{ is_final_submit }] }) });
    expect(await assignments.isSubmitted(row(more))).toBe(isSubmitted);
  });
});
