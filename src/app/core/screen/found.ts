import { inject } from '@angular/core';
import { ConnectionService } from '../connection';
import { Answer, refused } from '../wire/answer';

/**
 * How a form found the record that it changes: others may have changed that since, and a save would undo it. Nothing is
 * known any more once an own save may have arrived, as what differs then may be its doing.
 */
export class Found<What> {
  private readonly connection = inject(ConnectionService);

  constructor(public what?: What) {}

  /** An own save. Without network it can't arrive, and a refused one changes nothing. */
  async save<Given extends Answer>(send: () => Promise<Given>): Promise<Given> {
    const { what } = this;
    if (this.connection.isConnectionAvailable()) this.what = undefined;
    const answer = await send();
    if (refused(answer)) this.what = what;
    return answer;
  }
}
