import { TestBed } from '@angular/core/testing';
import { LocalStore } from '../local-store';
import { WayBack, leaveTo } from './leave-to';
import { Navigation } from './navigation';

const ways: WayBack[] = [
  { origin: 'noti', route: '/notifications' },
  { user: true, route: '/users/tabs/uauc3', topic: 'dataUpdateAdminUAUC3' },
  { origin: 'listmod', route: '/admin/tabs/uauc3', topic: 'dataUpdateAdminUAUC3' },
  { route: '/observation3-list-by-filter', topic: 'dataUpdateAdminUAUC3Filter' },
];

it.each([
  { role: '1', origin: 'noti', changed: '1', route: '/notifications', reloads: [] },
  { role: '1', origin: 'High', changed: '1', route: '/users/tabs/uauc3', reloads: ['dataUpdateAdminUAUC3'] },
  { role: '2', origin: 'listmod', changed: '0', route: '/admin/tabs/uauc3', reloads: [] },
  {
    role: '2',
    origin: 'High',
    changed: '1',
    route: '/observation3-list-by-filter',
    reloads: ['dataUpdateAdminUAUC3Filter'],
  },
])('leads role $role from $origin to $route', ({ role, origin, changed, route, reloads }) => {
  const opened: string[] = [];
  const navigation = { leaveFor: (path: string) => opened.push(path) };
  TestBed.configureTestingModule({ providers: [{ provide: Navigation, useValue: navigation }] });
  const store = TestBed.inject(LocalStore);
  store.set('user_role', role);
  store.set('dataUpdateStatus', changed);

  TestBed.runInInjectionContext(() => leaveTo(ways))(origin);

  expect(opened).toEqual([route]);
  const topics = ['dataUpdateAdminUAUC3', 'dataUpdateAdminUAUC3Filter'];
  expect(topics.filter((topic) => store.get(topic) === '1')).toEqual(reloads);
});
