/*
 * Shows one incident report as a row of cards. The row handed over by the route is shown first and
 * gives way to the stored one when that has been read; the details come from a request of their
 * own. Both, like the lookup lists that turn identifiers into names, are held in a `Reading`, and
 * the cards are computed from whatever values these have at the time. `reload` asks for the lot
 * again.
 */
import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { SentPictures } from '../core/outbox/sent-pictures';
import { RestApi, rowsOf } from '../core/rest-api';
import { leaveTo } from '../core/screen/leave-to';
import { Navigation, routeParam, routeRecord } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import type { CorrectiveAction, IncidentReport } from '../core/wire/rows/incidents';
import { LabelCard } from '../ui/lists/label-card';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { PageHeader } from '../ui/page-header';
import { SwipePages } from '../ui/swipe-pages';
import { isNearMiss, pictureList, waysBack } from './incident';
import { actionRows, investigation, investigationTitle, signatureRows } from './investigation-rows';
import { type Lookup, lookups, nameIn, storedReport } from './lookups';
import {
  type Card,
  type Names,
  descriptionRows,
  factRows,
  files,
  frameRows,
  personPages,
  summaryRows,
  teamRows,
} from './report-rows';

/** One incident report with all that has become of it. */
@Component({
  selector: 'app-view-ir-report',
  templateUrl: './view-ir-report.page.html',
  styles: `
    .part {
      display: block;
      margin-top: 12px;
    }
  `,
  imports: [IonContent, LabelCard, LoadingRows, PageHeader, PullToRefresh, SwipePages],
})
export default class ViewIrReportPage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly sent = inject(SentPictures);

  private readonly site = { organisation: routeParam('orgID') ?? '', plant: routeParam('plantID') ?? '' };
  /**
   * Without a record in the route there is still an object with an `id`, so the code below reads
   * its fields without a null check.
   */
  private readonly opened = routeRecord<IncidentReport>('incDetails') ?? { id: '' };
  private readonly leave = leaveTo(waysBack);
  private readonly origin = routeParam('type');

  /**
   * Has to stand above `names`: field initialisers run from top to bottom, and `namesOf` pushes
   * into this array while `names` is being built.
   */
  private readonly lists: { reload: () => Promise<void> }[] = [];
  private readonly names: Names = {
    employee: this.namesOf(lookups.employees),
    shift: this.namesOf(lookups.shifts),
    section: this.namesOf(lookups.sections),
    area: this.namesOf(lookups.areas),
    location: this.namesOf(lookups.locations),
  };
  private readonly row = new Reading(() => storedReport(this.api, this.site, this.opened.id));
  /**
   * Only the first row of the answer counts. The second function compares the images that came
   * with the number `SentPictures` expects for this report: with 2 in the answer and 3 expected it
   * is true, and a record without images counts as 0.
   */
  protected readonly details = new Reading(
    async () => rowsOf(await this.api.getIRReportsDetailsFinal({ id: this.opened.id }))[0],
    ({ images }) => (images?.length ?? 0) < this.sent.expected(pictureList(this.opened.id)),
  );

  /**
   * The handed-over row stays in use for as long as the stored one has no value.
   */
  private readonly report = computed(() => this.row.value() ?? this.opened);
  protected readonly title = computed(
    () => (this.details.value() && this.report().incident_report_id) || 'Incident Details',
  );

  /**
   * Until the details are there an empty object takes their place: lists are empty and
   * `Number(undefined)` is NaN. `NaN >= 5` is false, which rules out the signatures, but `NaN !==
   * 1` is true, so for the investigation only the near-miss category decides then.
   */
  protected readonly cards = computed((): Card[] => {
    const { names } = this;
    const report = this.report();
    const details = this.details.value() ?? {};
    const injured = details.injured_response ?? [];
    const actions = details.corrective_actions ?? [];
    // `when` takes numbers and arrays as well as booleans, so a length of 0 or a missing `teams`
    // counts as no. With nobody injured, a near miss has a false condition, while another incident
    // gets the one row saying that no details are available.
    return [
      { title: 'Preliminary Incident Report', rows: summaryRows(report, names) },
      { title: 'Description of Incident', rows: descriptionRows(report, names) },
      {
        title: 'Details of Injured Person',
        when: injured.length || !isNearMiss(report.inc_type_name),
        rows: injured.length ? [] : [{ label: '', value: 'Injured Person Details not available' }],
        pages: personPages(injured),
      },
      { title: 'Details of Incident', rows: factRows(details, report.inc_type_name) },
      { title: 'Images', rows: [files('', details.images)] },
      {
        title: `Team (${details.team_title ?? ''})`,
        when: details.teams,
        rows: teamRows(details, names),
      },
      {
        title: investigationTitle(details.form_type),
        when: report.near_miss_category !== 'Minor' && Number(details.status) !== 1,
        ...investigation(details, frameRows(report, names), names),
      },
      {
        title: 'Corrective Actions',
        when: actions.length,
        pages: actions.map((action, i) => ({
          title: `Corrective Action - ${i + 1}`,
          rows: actionRows(action, () => this.showStatusDetails(action)),
        })),
      },
      {
        title: 'Signatures',
        when: Number(details.status) >= 5,
        rows: signatureRows(details.signatures ?? [], names),
      },
    ];
  });

  /**
   * `names` made five lookups, so seven readings start together, and the promise resolves when the
   * last of them is through.
   */
  protected readonly reload = () =>
    Promise.all([this.row, this.details, ...this.lists].map((reading) => reading.reload()));

  protected goBack(): void {
    this.leave(this.origin);
  }

  private showStatusDetails(details: CorrectiveAction): void {
    void this.navigation.open('/ir-corrective-details', { details });
  }

  /**
   * Registers the reading in `lists`, so that `reload` covers it, and returns a function that
   * looks at the rows on each call instead of once. A name asked for before the rows came can
   * therefore be found on a later call.
   */
  private namesOf<Row>(lookup: Lookup<Row>): (id: unknown) => string {
    const rows = new Reading(() => lookup.ask(this.api, this.site));
    this.lists.push(rows);
    return (id) => nameIn(lookup, rows.value(), id);
  }
}
