import { Component, inject } from '@angular/core';
import { IonButton, IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowDownCircleOutline } from 'ionicons/icons';
import { RestApi } from '../core/rest-api';
import { Navigation, routeParam, routeRecord } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { Reading } from '../core/screen/reading';
import { submission } from '../core/screen/submission';
import type { Named } from '../core/wire/rows/shared';
import { sharePdf } from '../device/pdf';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PullToRefresh } from '../ui/lists/pull-to-refresh';
import { PageHeader } from '../ui/page-header';
import { AnswerReport } from './answer-report';
import { isAnswered, loadAnswered } from './questions';
import { reportDocument } from './report-document';

addIcons({ arrowDownCircleOutline });

/** What somebody has answered to a checklist on a day, to read and to hand on as a PDF. */
@Component({
  selector: 'app-pdfview',
  template: `
    <app-page-header title="Download PDF" (back)="navigation.back()">
      <ion-button
        aria-label="Download PDF"
        [disabled]="!isAnswered(answered.value())"
        (click)="downloadInvoice()"
      >
        <ion-icon aria-hidden="true" slot="icon-only" name="arrow-down-circle-outline" />
      </ion-button>
    </app-page-header>
    <ion-content>
      <app-pull-to-refresh text="Updating..." [refresh]="reload" />
      @if (answered.value(); as answered) {
        <div class="stack">
          <img src="assets/imgs/logo.png" alt="" width="80" />
          <h1>{{ name }}</h1>
          <app-answer-report mark=" . " [answered]="answered" [day]="query.date" />
        </div>
      } @else {
        <app-loading-rows [reading]="answered" />
      }
    </ion-content>
  `,
  styles: `
    img {
      justify-self: end;
    }

    h1 {
      color: #307268;
      font-size: 1.375rem;
      font-weight: 650;
      text-align: center;
    }
  `,
  imports: [AnswerReport, IonButton, IonContent, IonIcon, LoadingRows, PageHeader, PullToRefresh],
})
export default class PDFViewPage {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);
  protected readonly navigation = inject(Navigation);

  protected readonly name = routeRecord<Named>('item')?.name ?? '';
  protected readonly query = {
    checklistId: routeParam('checklist_id'),
    date: routeParam('date') ?? '',
    userId: routeParam('user_id'),
  };
  protected readonly answered = new Reading(() => loadAnswered(this.api, this.query));
  protected readonly isAnswered = isAnswered;
  protected readonly reload = () => this.answered.reload();

  /** Shares the report as a PDF. */
  protected readonly downloadInvoice = submission({
    busy: 'Preparing PDF. Please wait...',
    send: async () => {
      const html = reportDocument(this.name, this.answered.value() ?? []);
      const shared = await sharePdf(html, `${this.name}.pdf`);
      if (shared?.missing)
        this.overlays.toastMsgLong(`PDF downloaded. Pictures that could not be loaded: ${shared.missing}`);
      else if (shared) this.overlays.toastMsg('PDF downloaded successfully');
    },
    failed: 'Could not download PDF',
  });
}
