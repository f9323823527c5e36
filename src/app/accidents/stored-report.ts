import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, contentChild, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { leaveTo } from '../core/screen/leave-to';
import { routeParam } from '../core/screen/navigation';
import { Reading, first } from '../core/screen/reading';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PageHeader } from '../ui/page-header';
import { toList } from './accident';
import { AccidentDraft } from './draft';

/** Draws the template between its tags once the report is there: before, a save would wipe it out. */
@Component({
  selector: 'app-stored-report',
  host: { class: 'ion-page' },
  template: `
    @if (draft.stored()) {
      <ng-container [ngTemplateOutlet]="form()" />
    } @else {
      <app-page-header title="Incident Details" (back)="leave()" />
      <ion-content><app-loading-rows [count]="5" [reading]="report" /></ion-content>
    }
  `,
  imports: [IonContent, LoadingRows, NgTemplateOutlet, PageHeader],
})
export class StoredReport {
  protected readonly draft = inject(AccidentDraft);
  protected readonly form = contentChild.required(TemplateRef);
  private readonly id = routeParam('id') ?? '';
  protected readonly report = new Reading(() => this.draft.read(this.id));
  private readonly leaveFor = leaveTo(toList);

  constructor() {
    first(this.report, (report) => this.draft.fill(report));
  }

  protected leave(): void {
    this.leaveFor(null, false);
  }
}
