import { TestBed } from '@angular/core/testing';
import { LocalStore } from './local-store';
import { NotificationBadge } from './notification-badge';

it.each([
  [null, 5, '05'],
  ['10', 20, '10'],
  ['1', 99, '98'],
  ['0', 150, '99'],
  ['7', 7, '00'],
  ['7', 3, '00'],
  ['0', 'many', '00'],
])('with %s notices read and %s in all the badge says %s', (read, all, text) => {
  const store = TestBed.inject(LocalStore);
  if (read !== null) store.set('oldCount', read);
  const badge = TestBed.inject(NotificationBadge);
  badge.getCurrentCount(all);
  expect([badge.text(), store.get('noti_count')]).toEqual([text, text]);

  badge.markRead();
  badge.getCurrentCount(all);
  expect(badge.text()).toBe('00');
});
