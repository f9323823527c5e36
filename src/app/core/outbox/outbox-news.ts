import { Injectable, inject } from '@angular/core';
import { respSavedLocallyText } from '../constants';
import { Overlays } from '../screen/overlays';
import { Queue, type QueuedSave } from './queue';

/** What a user may want to hear at the end: that all has been sent, or that something still waits. */
export type News = 'sent' | 'kept';

/** What users hear of their saves once no form waits for them. */
@Injectable({ providedIn: 'root' })
export class OutboxNews {
  private readonly overlays = inject(Overlays);
  private readonly queue = inject(Queue);

  private readonly asked = new Set<News>();
  private readonly telling = new WeakSet<QueuedSave>();
  private reporting?: ReturnType<typeof setTimeout>;

  ask(news: readonly News[]): void {
    for (const one of news) this.asked.add(one);
  }

  /** Who read "saved locally" counts on it: this stays, also over a restart, until they have read it. */
  tellRefusals(): void {
    const refused = this.queue.waiting.filter(
      (save) => save.refusal && !save.isTold && !this.telling.has(save),
    );
    if (!refused.length) return;
    for (const save of refused) this.telling.add(save);
    const texts = refused.map(refusalText);
    const message = ['The server did not accept what was saved on this device.', ...texts].join('\n\n');
    void this.overlays.ask({ header: 'Not accepted', message, yes: 'OK', firm: true }).then(() => {
      for (const save of refused) this.queue.update(save, { isTold: true });
    });
  }

  /** Whether the user gives up what the server has turned down once more. */
  isUnwanted(save: QueuedSave): Promise<boolean> {
    const message = `${refusalText(save)}\n\nKeep it on this device, or delete it?`;
    return this.overlays.ask({ header: 'Not accepted', message, yes: 'Delete', no: 'Keep', firm: true });
  }

  /** `rest` tells by then what is left; nothing when a newer pass is to tell that. */
  report(at: number, rest: () => readonly QueuedSave[] | undefined): void {
    clearTimeout(this.reporting);
    this.reporting = setTimeout(() => {
      const left = rest();
      if (!left) return;
      const asked = [...this.asked];
      this.asked.clear();
      if (!left.length && asked.includes('sent')) this.overlays.toastMsg('Data synced with server.');
      const isWaiting = left.some(({ refusal }) => !refusal);
      if (isWaiting && asked.includes('kept')) this.overlays.toastMsgLong(respSavedLocallyText);
    }, at - Date.now());
  }
}

/** "Permit EPTW-7, Gas Tester Action: This permit has been cancelled." A file is named, since its step may count. */
function refusalText({ about, amends, params = {}, refusal, uploads = [], url }: QueuedSave): string {
  const permit = about?.permit ?? params['permit_no'];
  const files = url || amends ? [] : uploads.flatMap(({ names }) => names ?? ['photo']);
  const subject = [permit && `Permit ${String(permit)}`, about?.step, ...files].filter(Boolean);
  return `${subject.join(', ') || 'A saved record'}: ${refusal}`;
}
