import { Component, Signal, computed, inject } from '@angular/core';
import { dateText } from '../../core/dates';
import { Id, sameId } from '../../core/identifiers';
import { RestApi, rowsOf } from '../../core/rest-api';
import { routeParam } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import type { ObservationDetails } from '../../core/wire/rows/observations';
import { LabelCard } from '../../ui/lists/label-card';
import { ObservationFrame } from '../shared/observation-frame';
import { ObservationPictures } from '../shared/observation-pictures';
import { ObservationView, VIEW, ViewSettings } from '../shared/observation-view';
import { ActionPointsCard } from './action-points-card';
import { generation1, lists } from './generation-1';

/** A "High" issue is the business of the admins above the plant's own; who took it up closes it. */
export function nextStep(
  { severity, status, by_org_admin }: ObservationDetails,
  user: Pick<SignedInUser, 'role' | 'userId'>,
): string | undefined {
  const high = severity === 'High';
  const admins = high ? ['plant super admin', 'org admin'] : ['plant admin'];
  if (!admins.includes(user.role)) return undefined;
  if (status === 'open') return 'In Progress';
  return status === 'in progress' && (!high || sameId(by_org_admin, user.userId)) ? 'Close' : undefined;
}

/** The list by severity wants to know again what it was opened with. */
function viewSettings(): ViewSettings {
  const params = { type: routeParam('type') ?? '', plant_id: routeParam('plant_id') ?? '' };
  const { ways } = generation1.view;
  return { ...generation1.view, ways: [...ways, { ...lists.bySeverity, params }] };
}

@Component({
  selector: 'app-inc-response',
  templateUrl: './inc-response.page.html',
  providers: [{ provide: VIEW, useFactory: viewSettings }, ObservationView],
  imports: [ActionPointsCard, LabelCard, ObservationFrame, ObservationPictures],
})
export default class IncResponsePage {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);
  private readonly plant_id = routeParam('plant_id');

  protected readonly view = inject(ObservationView);
  protected readonly plantAdminName = this.nameOf('by_plant_admin');
  protected readonly orgAdminName = this.nameOf('by_org_admin');

  protected readonly next = computed(() => {
    const details = this.view.details();
    return details && nextStep(details, this.user);
  });

  protected readonly dateText = dateText;

  protected respond(step: string): void {
    const is_s_plant_admin = this.user.isPlnatSuperAdmin() || this.user.isORGAdmin();
    this.view.respond(step, { is_s_plant_admin, plant_id: this.plant_id });
  }

  private nameOf(field: 'by_plant_admin' | 'by_org_admin'): Signal<string> {
    const user = computed(() => this.view.details()?.[field]);
    const load = async (user_id: Id) =>
      rowsOf(await this.api.loadUserDetails({ user_id }))[0]?.emp_name ?? '';
    const name = new Reading(() => {
      const id = user();
      return id ? load(id) : undefined;
    });
    return computed(() => (user() ? (name.value() ?? 'Loading...') : 'Pending'));
  }
}
