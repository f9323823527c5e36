import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { RestApi, rowsOf, rowsSoFar } from '../core/rest-api';
import { leaveTo } from '../core/screen/leave-to';
import { routeParam } from '../core/screen/navigation';
import { Reading } from '../core/screen/reading';
import { clause, listQuery } from '../core/wire/list-query';
import { LabelCard } from '../ui/lists/label-card';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { PageHeader } from '../ui/page-header';
import { SwipePages } from '../ui/swipe-pages';
import { waysBack } from './accident';
import { BodyFigure } from './body-figure';
import { fileRows, findingRows, injuredOf, personRows, planRows, reportRows } from './report-rows';

/** One accident report, with what each of those who investigate it has found. */
@Component({
  selector: 'app-view-aireport',
  templateUrl: './view-aireport.page.html',
  styles: `
    h2 {
      margin: 12px 0 0;
      font-size: 1.0625rem;
      font-weight: 650;
    }
  `,
  imports: [BodyFigure, IonContent, LabelCard, LoadingRows, PageHeader, PullToRefresh, SwipePages],
})
export default class ViewAireportPage {
  private readonly api = inject(RestApi);
  private readonly id = routeParam('id');
  private readonly origin = routeParam('type');
  private readonly leave = leaveTo(waysBack);

  protected readonly report = new Reading(async () => {
    const whereData = [clause('accident_incident', 'id', this.id)];
    return rowsOf(await this.api.getAIReportList(listQuery({ whereData })))[0];
  });
  protected readonly answers = new Reading(async () =>
    rowsSoFar(await this.api.getAccidentResponseDetails({ airId: this.id })),
  );

  protected readonly responses = computed(() =>
    this.answers.value()?.map(({ emp_name, accident_response }) => {
      const found = accident_response?.[0] ?? {};
      return { by: emp_name, found, injured: injuredOf(found) };
    }),
  );
  /** Unknown until the responses have come. */
  protected readonly injured = computed(() =>
    this.responses()?.reduce((sum, { injured }) => sum + injured.length, 0),
  );

  protected readonly reportRows = reportRows;
  protected readonly planRows = planRows;
  protected readonly personRows = personRows;
  protected readonly findingRows = findingRows;
  protected readonly fileRows = fileRows;

  protected readonly reload = () => Promise.all([this.report.reload(), this.answers.reload()]);

  protected goBack(): void {
    this.leave(this.origin);
  }
}
