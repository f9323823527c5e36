import { Component, WritableSignal, computed, effect, inject, signal } from '@angular/core';
import { dateText } from '../../core/dates';
import { Id, sameId } from '../../core/identifiers';
import { routeParam } from '../../core/navigation';
import { RestApi } from '../../core/rest-api';
import { ObservationDetails } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { FileTiles, addresses } from '../../ui/file-tiles';
import { LabelCard } from '../../ui/label-card';
import { ObservationFrame } from '../shared/observation-frame';
import { observationView } from '../shared/observation-view';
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

@Component({
  selector: 'app-inc-response',
  templateUrl: './inc-response.page.html',
  imports: [ActionPointsCard, FileTiles, LabelCard, ObservationFrame],
})
export class IncResponsePage {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);
  private readonly plant_id = routeParam('plant_id') ?? '';

  protected readonly view = observationView({
    ...generation1.view,
    ways: [
      ...generation1.view.ways,
      { ...lists.bySeverity, params: { type: routeParam('type') ?? '', plant_id: this.plant_id } },
    ],
  });
  protected readonly plantAdminName = signal('Pending');
  protected readonly orgAdminName = signal('Pending');

  protected readonly next = computed(() => {
    const details = this.view.details();
    return details && nextStep(details, this.user);
  });

  protected readonly addresses = addresses;
  protected readonly dateText = dateText;

  constructor() {
    effect(() => {
      const details = this.view.details();
      this.loadName(details?.by_plant_admin, this.plantAdminName).catch(() => undefined);
      this.loadName(details?.by_org_admin, this.orgAdminName).catch(() => undefined);
    });
  }

  protected respond(step: string): void {
    const is_s_plant_admin = this.user.isPlnatSuperAdmin() || this.user.isORGAdmin();
    void this.view.respond(step, { is_s_plant_admin, plant_id: this.plant_id });
  }

  private async loadName(user_id: Id | null | undefined, name: WritableSignal<string>): Promise<void> {
    if (user_id) name.set((await this.api.loadUserDetails({ user_id })).data[0].emp_name);
  }
}
