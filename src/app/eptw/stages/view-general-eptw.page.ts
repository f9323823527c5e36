import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { Entries } from '../../core/screen/entries';
import { leaveTo, tabOf } from '../../core/screen/leave-to';
import { routeParam } from '../../core/screen/navigation';
import { deviceBack } from '../../device/back-button';
import { EmptyState } from '../../ui/empty-state';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { PageHeader } from '../../ui/page-header';
import { StageMap } from '../../ui/stage-map';
import { pointsOf } from '../points';
import { OpenPermit } from './open-permit';
import { SHEETS, viewOf } from './sheets';
import type { Sheet } from './stage-sheet';
import { Timeline } from './timeline';

/** One permit: what the user can do to it now, how far it has come, and where that was. */
@Component({
  selector: 'app-view-general-eptw',
  templateUrl: './view-general-eptw.page.html',
  styleUrl: './view-general-eptw.page.css',
  host: { class: 'ion-page' },
  providers: [OpenPermit],
  imports: [
    EmptyState,
    IonButton,
    IonContent,
    NgComponentOutlet,
    PageHeader,
    PullToRefresh,
    StageMap,
    Timeline,
  ],
})
export default class ViewGeneralEptwPage {
  protected readonly open = inject(OpenPermit);
  private readonly entries = new Entries();

  protected readonly due = computed(() => {
    const permit = this.open.permit();
    return SHEETS.filter((sheet) => {
      const isOwn = sheet.may ? sheet.may(this.open) : this.open.takes(sheet.step);
      return isOwn && sheet.isDue(permit);
    });
  });
  /** They stay when their links go: what was entered may still be wanted. */
  protected readonly used = signal<readonly Sheet[]>([]);
  protected readonly viewOf = viewOf;

  protected readonly points = computed(() => {
    const permit = this.open.permit();
    const [raised, ...stages] = pointsOf(permit);
    // Without the place where it was raised there is no map.
    return raised?.label === 'open' ? [raised, ...stages] : [];
  });

  private readonly fromEPTW = routeParam('fromEPTW') ?? '0';
  private readonly origin = routeParam('byUrl');
  private readonly leaveFor = leaveTo([
    { origin: 'noti', route: '/notifications', params: { fromEPTW: this.fromEPTW } },
    ...tabOf('eptw', 'dataUpdateAdminEPTW'),
  ]);
  protected readonly leave = async () => {
    if (await this.entries.mayLeave()) this.leaveFor(this.origin, this.open.isChanged());
  };

  constructor() {
    deviceBack(10, this.leave);
  }

  protected show(sheet: Sheet): void {
    if (!this.used().includes(sheet)) this.used.update((used) => [...used, sheet]);
    this.open.sheet.set(sheet);
  }
}
