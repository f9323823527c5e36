import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { dateText, daysSince } from '../../core/dates';
import { LabelCard, Labelled } from '../../ui/lists/label-card';
import { LoadingRows } from '../../ui/lists/loading-rows';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { StatusMenu, statusOf } from '../../ui/lists/status-menu';
import { PageHeader } from '../../ui/page-header';
import { STATUSES } from '../observation';
import { ObservationPictures } from './observation-pictures';
import { ObservationView } from './observation-view';

/** A whole detail view: what was reported, and between its tags what was done about it. */
@Component({
  selector: 'app-observation-frame',
  templateUrl: './observation-frame.html',
  styles: `
    .status-line {
      padding: 10px 14px;
      border-radius: var(--app-radius);
      background: color-mix(in srgb, var(--tone) 14%, white);
    }
  `,
  host: { class: 'ion-page' },
  imports: [
    IonContent,
    LabelCard,
    LoadingRows,
    ObservationPictures,
    PageHeader,
    PullToRefresh,
    StatusMenu,
    TitleCasePipe,
  ],
})
export class ObservationFrame {
  protected readonly view = inject(ObservationView);

  /** The step that this user may take now. */
  readonly next = input<string>();
  /** The reporter's; generations without one have no such line. */
  readonly department = input<string>();
  /** What this generation reports beside the common lines. */
  readonly more = input<readonly Labelled[]>([]);
  readonly respond = output<string>();

  protected readonly reload = () => this.view.load();

  /** Old records hold other words for some statuses: those have a line, but no button. */
  protected readonly button = computed(() => STATUSES.find(({ code }) => code === this.view.status()));

  protected readonly line = computed(() => {
    const { status, lines, details } = this.view;
    const [begin, since] = lines[status()] ?? [];
    if (!begin) return undefined;
    const { tone, text } = statusOf(STATUSES, status())!;
    if (!since) return { begin, tone, status: text, end: 'successfully' };
    const days = daysSince(details()?.[since]);
    return { begin, tone, status: status(), end: `from last ${days} days` };
  });

  protected readonly reporter = computed((): Labelled[] => {
    const details = this.view.details();
    const department = this.department();
    return [
      { label: 'Name : ', value: details?.emp_name },
      { label: 'Email : ', value: details?.emp_email },
      { label: 'Department : ', value: department, when: department !== undefined },
      { label: 'Mobile : ', value: details?.emp_mobile },
      { label: 'Organization : ', value: details?.org_name },
      { label: 'Site Name : ', value: details?.name },
      { label: 'Open Date : ', value: dateText(details?.updated_at) },
    ];
  });

  protected readonly report = computed((): Labelled[] => {
    const details = this.view.details();
    return [
      { label: 'Severity : ', value: details?.severity },
      { label: 'What happened? : ', value: details?.what_happned },
      { label: 'Category : ', value: details?.inc_cat_name },
      { label: 'Date & Time : ', value: dateText(details?.date_time) },
      { label: 'Area : ', value: details?.areaname },
      ...this.more(),
    ];
  });
}
