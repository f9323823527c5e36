import type { ObservationDetails } from '../../core/rows';
import type { Role } from '../../core/signed-in-user';
import { nextStep } from './inc-response.page';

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
