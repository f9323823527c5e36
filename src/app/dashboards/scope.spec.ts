import { TestBed } from '@angular/core/testing';
import { Overlays } from '../core/overlays';
import { DashboardScope } from './scope';

afterEach(() => vi.useRealTimers());

it('counts up to today until the user chooses, also in an app that stays open over night', () => {
  vi.useFakeTimers({ now: new Date(2024, 11, 30, 23, 50) });
  const scope = TestBed.configureTestingModule({
    providers: [DashboardScope, { provide: Overlays, useValue: {} }],
  }).inject(DashboardScope);
  expect(scope.days()).toEqual({ first: '2024-01-05', last: '2024-12-30' });
  vi.setSystemTime(new Date(2024, 11, 31, 0, 10));
  scope.refresh();
  expect(scope.days()).toEqual({ first: '2024-01-06', last: '2024-12-31' });
});
