/*
 * Checks for each stored role id the role's name and whose notices are requested: the
 * organisation's (3) for its administrator, the plant's (20) for all others. Unknown ids such as 6
 * count as a user.
 */
import { TestBed } from '@angular/core/testing';
import { LocalStore } from './local-store';
import { SignedInUser, getRoleById } from './signed-in-user';

it.each([
  ['1', 'user', { id: 20, plant_ref_id: 20, type: 'user' }],
  ['2', 'plant admin', { id: 20, type: 'plantadmin' }],
  ['3', 'org admin', { id: 3, type: 'orgadmin' }],
  ['4', 'plant super admin', { id: 20, type: 'plantsadmin' }],
  ['5', '5', { id: 20, type: '5' }],
  ['6', 'user', { id: 20, plant_ref_id: 20, type: 'user' }],
  ['null', 'user', { id: 20, plant_ref_id: 20, type: 'user' }],
])('role %s is "%s" and asks for the notices of %o', (id, role, notices) => {
  const store = TestBed.inject(LocalStore);
  store.set('user_role', id);
  store.setJson('user_details', { organization_ref_id: 3, plant_ref_id: 20 });
  const user = TestBed.inject(SignedInUser);
  expect(user.role).toBe(role);
  // For "null" this passes NaN, which equals no role number and also gives "user".
  expect(getRoleById(Number(id))).toBe(role);
  expect(user.getNotiData()).toEqual(notices);
});
