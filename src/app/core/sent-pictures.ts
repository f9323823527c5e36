import { Injectable, signal } from '@angular/core';

interface Sent {
  list: string;
  count: number;
}

/** Pictures that were sent a moment ago: the server may list them only later, or never. */
@Injectable({ providedIn: 'root' })
export class SentPictures {
  private readonly sent = signal<readonly Sent[]>([]);

  /** To be called as they are sent; for two minutes their list, of any name, should come to hold `count`. */
  expect(list: string, count: number): void {
    const sent = { list, count };
    this.sent.update((all) => [...all, sent]);
    setTimeout(() => this.sent.update((all) => all.filter((other) => other !== sent)), 120_000);
  }

  /** How many the list should hold by now. */
  expected(list: string): number {
    return Math.max(0, ...this.sent().map((sent) => (sent.list === list ? sent.count : 0)));
  }
}
