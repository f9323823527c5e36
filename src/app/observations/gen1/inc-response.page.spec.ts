import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { LocalStore } from '../../core/local-store';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import type { Role } from '../../core/signed-in-user';
import type { ObservationDetails } from '../../core/wire/rows/observations';
import IncResponsePage, { nextStep } from './inc-response.page';

const everybody: Role[] = ['user', 'plant admin', 'plant super admin', 'org admin', '5'];

it.each([
  ['High', 'open', 'In Progress', ['plant super admin', 'org admin']],
  ['High', 'in progress', 'Close', ['plant super admin', 'org admin']],
  ['Medium', 'open', 'In Progress', ['plant admin']],
  ['Low', 'in progress', 'Close', ['plant admin']],
  ['High', 'review', undefined, everybody],
  ['Low', 'close', undefined, everybody],
])('a "%s" issue that is %s offers "%s" to: %4$s', (severity, status, step, roles) => {
  const issue = { severity, status, by_org_admin: 106 } as ObservationDetails;
  expect(everybody.filter((role) => nextStep(issue, { role, userId: '106' }) === step)).toEqual(roles);
});

it('lets only the admin who took up a "High" issue close it', () => {
  const issue = { severity: 'High', status: 'in progress', by_org_admin: 106 } as ObservationDetails;
  expect(nextStep(issue, { role: 'plant super admin', userId: '107' })).toBeUndefined();
});

it('keeps every tick, also those of a colleague, though what the view shows is older', async () => {
  let record = 'false,false,false~A,B,C~106,106,9~[]';
  const later = <T>(answer: T) => new Promise<T>((resolve) => setTimeout(() => resolve(answer), 20));
  const none = () => Promise.resolve({ data: [] });
  const api: Partial<Record<keyof RestApi, unknown>> = {
    nodeGetIncDetailsObs2: () =>
      later({ data: [{ id: 7, severity: 'High', status: 'in progress', action_points: record }] }),
    nodeGetIncImages: none,
    getNodeEMPList: none,
    changeActionStatus: ({ action_points }: { action_points: string }) => {
      record = action_points;
      return later({ success: 1 });
    },
  };
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: RestApi, useValue: api }, { provide: Overlays, useValue: {} }],
  });
  TestBed.inject(LocalStore).set('user_id', '106');
  const page: HTMLElement = TestBed.createComponent(IncResponsePage).nativeElement;
  const tick = async (index: number) => {
    const mark = () => page.querySelectorAll<HTMLButtonElement>('[role=checkbox]')[index];
    await vi.waitFor(() => expect(mark()?.disabled).toBe(false));
    mark().click();
  };
  await tick(0);
  await vi.waitFor(() => expect(record).toBe('true,false,false~A,B,C~106,106,9~[]'));
  record = 'true,false,true~A,B,C~106,106,9~[]';
  await tick(1);
  await vi.waitFor(() => expect(record).toBe('true,true,true~A,B,C~106,106,9~[]'));
});
