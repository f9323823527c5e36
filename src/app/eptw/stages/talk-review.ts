import { Component, inject, input, signal } from '@angular/core';
import { RestApi, rowsOf } from '../../core/rest-api';
import { patience } from '../../core/wire/exchange';
import { within } from '../../core/within';
import { type Talk, recordedTalk } from '../talk';
import { TalkView } from '../talk-view';
import { OpenPermit } from './open-permit';
import { type Sheet, type SheetPart, StageSheet } from './stage-sheet';

/** "Review TBT Talks": the initiator reads what the trainer has gone through, and signs for it. */
@Component({
  selector: 'app-talk-review',
  template: `
    <app-stage-sheet [sheet]="sheet()" [part]="this">
      <ng-template #over>
        @if (talk(); as talk) {
          <app-talk-view [talk]="talk" [permit]="open.permit()" />
        } @else {
          <p class="message">No checklist was recorded.</p>
        }
      </ng-template>
    </app-stage-sheet>
  `,
  imports: [StageSheet, TalkView],
})
export class TalkReview implements SheetPart {
  private readonly api = inject(RestApi);
  protected readonly open = inject(OpenPermit);

  readonly sheet = input.required<Sheet>();
  protected readonly talk = signal<Talk | null | undefined>(undefined);

  /** Without network the talk that was read before will do, and on a slow one that which came after the last tap. */
  async prepare(): Promise<boolean> {
    const query = { eptw_id: this.open.id, trainer_id: this.open.permit().trainer_id };
    const answer = this.api.getTBTToolkitChecklistForEPTW(query).then(rowsOf);
    const reading = answer.then((rows) => this.talk.set(recordedTalk(rows)));
    await within(patience.needed, reading).catch(() => undefined);
    return this.talk() !== undefined;
  }
}
