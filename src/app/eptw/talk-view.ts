import { Component, computed, input } from '@angular/core';
import { dateText } from '../core/dates';
import { unreadable } from '../core/stored';
import { TickList } from '../ui/fields/tick-list';
import { LabelCard, type Labelled } from '../ui/lists/label-card';
import type { Permit } from './permit';
import { MAJOR_HAZARDS, type Talk } from './talk';

/** A tool-box talk to read, with the permit that it belongs to. */
@Component({
  selector: 'app-talk-view',
  template: `
    <app-label-card [rows]="summary()" />
    @if (talk().isHazardKnown) {
      <app-tick-list
        label="Major Hazards Involved in activity"
        [locked]="true"
        [ticks]="hazards"
        [ticked]="talk().hazards()"
      />
    } @else {
      <app-label-card [rows]="unknownHazards" />
    }
    @for (subject of talk().subjects; track subject.type) {
      <app-label-card [heading]="subject.title" [rows]="linesOf(subject)" />
    }
  `,
  styles: ':host { display: contents }',
  imports: [LabelCard, TickList],
})
export class TalkView {
  readonly talk = input.required<Talk>();
  readonly permit = input.required<Permit>();

  protected readonly hazards = MAJOR_HAZARDS;
  protected readonly unknownHazards: Labelled[] = [
    { label: 'Major Hazards Involved in activity: ', value: unreadable },
  ];
  protected readonly summary = computed((): Labelled[] => {
    const { job, measures } = this.talk();
    const { permit_no, initiator_name, issue_date, location, issuerName } = this.permit();
    return [
      { label: 'Permit No: ', value: permit_no },
      { label: 'Initiator Name: ', value: initiator_name },
      { label: 'Permit Date: ', value: dateText(issue_date, 'yyyy-MM-dd') },
      { label: 'Location: ', value: location },
      { label: 'Issuer Name: ', value: issuerName },
      { label: 'Job Description: ', value: job() },
      { label: 'Control Measures as identified in: ', value: measures() },
    ];
  });

  /** The items count only where the work touches their subject, or where nobody knows whether it does. */
  protected linesOf({ answer, items }: Talk['subjects'][number]): Labelled[] {
    const said = items.flatMap(({ text, answer }) => [
      { label: text, bold: true },
      { label: 'Selected Option: ', value: answer() },
    ]);
    return [
      { label: 'Selected Option: ', value: answer() },
      ...(['Yes', unreadable].includes(answer()) ? said : []),
    ];
  }
}
