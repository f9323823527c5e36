import { Component, inject } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonContent } from '@ionic/angular';
import { TAG_OBSERVATION_TYPE } from '../core/constants';
import { dateText } from '../core/dates';
import { Id } from '../core/identifiers';
import { LocalStore } from '../core/local-store';
import { NotificationBadge } from '../core/notification-badge';
import { RestApi, rowsOf } from '../core/rest-api';
import { leaveTo } from '../core/screen/leave-to';
import { Navigation, lateTaps, routeParam } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { Reading } from '../core/screen/reading';
import { SignedInUser } from '../core/signed-in-user';
import { patience } from '../core/wire/exchange';
import { clause, listQuery } from '../core/wire/list-query';
import type { Notice } from '../core/wire/rows/account';
import { within } from '../core/within';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PageHeader } from '../ui/page-header';

const observationScreens: Record<string, string> = { 2: '/viewuauc', 3: '/viewuauc3' };
const observationLists: Record<string, string> = { 2: '/users/tabs/homemod', 3: '/users/tabs/uauc3' };

/** The notices of the signed-in user; each opens the record that it speaks of. */
@Component({
  selector: 'app-notifications',
  template: `
    <app-page-header title="Notifications" (back)="goBack(fromEPTW)" />
    <ion-content>
      @if (notices.value(); as rows) {
        <div class="stack">
          @for (notice of rows; track notice.id) {
            <ion-card button (click)="openIssue(notice)">
              <ion-card-header>
                <ion-card-title>{{ userName || notice.by_name }}</ion-card-title>
              </ion-card-header>
              <ion-card-content>
                {{ notice.title }}
                <p class="caption ion-text-end">{{ dateText(notice.created_at, 'MMM dd, yyyy hh:mm:ss') }}</p>
              </ion-card-content>
            </ion-card>
          }
        </div>
      } @else {
        <app-loading-rows [reading]="notices" />
      }
    </ion-content>
  `,
  imports: [IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonContent, LoadingRows, PageHeader],
})
export default class NotificationsPage {
  private readonly api = inject(RestApi);
  private readonly badge = inject(NotificationBadge);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly tapped = lateTaps();
  private readonly user = inject(SignedInUser);
  /** The generation of observations that the user works with. */
  private readonly generation = inject(LocalStore).get(TAG_OBSERVATION_TYPE) ?? '';

  /** "1" for the notices of electronic permits alone. */
  protected readonly fromEPTW = routeParam('fromEPTW') ?? '0';
  protected readonly userName = this.fromEPTW === '1' ? '' : this.user.getLoginUserName();
  protected readonly notices = new Reading(() => this.loadNotifications());
  protected readonly dateText = dateText;

  protected readonly goBack = leaveTo([
    { origin: '1', user: true, route: '/users/tabs/eptw' },
    { origin: '1', route: '/admin/tabs/eptw' },
    { user: true, route: observationLists[this.generation] ?? '/users/tabs/home' },
    { route: '/admin/tabs/action' },
  ]);

  private async loadNotifications(): Promise<Notice[]> {
    const [notices] = await Promise.all([
      this.api.getNodeNotification(this.user.getNotiData()).then(rowsOf),
      // The badge may have counted a while ago: what came since would be new again after it was read here.
      this.badge.refresh(),
    ]);
    this.badge.markRead();
    return notices
      .filter(({ eptw_id }) => this.fromEPTW !== '1' || Number(eptw_id))
      .sort((one, other) => (other.created_at ?? '').localeCompare(one.created_at ?? ''));
  }

  /** A notice that names several records opens the first of them. */
  protected openIssue(notice: Notice): unknown {
    const { permit_id, accident_id, ir_id, incident_id, checklist_id, eptw_id } = notice;
    const type = 'noti';
    if (permit_id) return this.navigation.open('/ptw-details', { ptw_id: permit_id, byUrl: 'noti' });
    if (accident_id) return this.navigation.open('/view-aireport', { id: accident_id, type });
    if (ir_id) return this.getAllIRList(ir_id);
    if (incident_id) {
      const screen = observationScreens[this.generation] ?? '/inc-response';
      return this.navigation.open(screen, { id: incident_id, status: '', type });
    }
    if (checklist_id) {
      return this.navigation.open('/checklist-action', {
        checklist_id,
        type,
        item: notice,
        status: notice.type,
        id: notice.id,
        emp_id: notice.employee_ref_id,
      });
    }
    if (eptw_id) {
      const { fromEPTW } = this;
      return this.navigation.open('/view-general-eptw', { eptwID: eptw_id, byUrl: 'noti', fromEPTW });
    }
    return undefined;
  }

  /** The report's screen wants the whole report. */
  private async getAllIRList(id: Id): Promise<void> {
    const orgID = this.user.getORGId();
    const query = listQuery({
      sorttype: 'desc',
      page: 1,
      limit: 10,
      reported_by: '',
      statusreference: '',
      whereData: [clause('incident_report', 'org_ref_id', orgID), clause('incident_report', 'id', id)],
    });
    const isWanted = this.tapped();
    this.overlays.showLoadingForDuration('Loading...', 0);
    const answer = await within(
      patience.needed,
      this.api.getIRList(query).catch(() => undefined),
    );
    await this.overlays.dismissLoading();
    if (!isWanted()) return;
    const report = answer?.data?.[0];
    if (!report) return this.overlays.toastMsg('The report could not be loaded. Please try again.');
    await this.navigation.open('/view-ir-report', {
      orgID,
      type: 'noti',
      plantID: report.plant_ref_id,
      incDetails: report,
    });
  }
}
