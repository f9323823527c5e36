/*
 * Checks what the service publishes at its start and whether the stored name survives. The store
 * must be filled before the service is injected, because its constructor starts the check.
 */
import { TestBed } from '@angular/core/testing';
import { AuthenticationService } from './authentication';
import { LocalStore } from './local-store';

it.each([
  ['1', [false, true], 'Asha'],
  ['null', [false, false], ''],
])('with "%s" stored publishes %o and keeps the name "%s"', async (stored, published, name) => {
  const store = TestBed.inject(LocalStore);
  store.set('is_login', stored);
  store.set('user_name', 'Asha');
  const seen: boolean[] = [];
  TestBed.inject(AuthenticationService).authenticationState.subscribe((signedIn) => seen.push(signedIn));
  // The first false comes on subscribing, the second value only after the platform is ready.
  await vi.waitFor(() => expect(seen).toEqual(published));
  expect(store.get('user_name')).toBe(name);
});
