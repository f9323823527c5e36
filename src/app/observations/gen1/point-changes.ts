import { Injectable, inject } from '@angular/core';
import { Id } from '../../core/identifiers';
import { Answer, RestApi, granted, rowsOf } from '../../core/rest-api';
import { SignedInUser } from '../../core/signed-in-user';
import { beforeSaving } from '../../core/wire/exchange';
import { ActionPoint, merged, readActionPoints, writeActionPoints } from '../action-points';
import { detailsQuery } from '../observation';

type Points = readonly ActionPoint[];

/**
 * Saves what is done to action points. Each change sends all points of an issue, and others change them too: so
 * it goes one by one, and only what was done here is changed in what the server holds by then.
 */
@Injectable({ providedIn: 'root' })
export class PointChanges {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);
  private last: Promise<unknown> = Promise.resolve();

  /** What was done leads from `before` to `after`. Settles with the record that the server has then. */
  save(issue: Id, before: Points, after: Points, send: (record: string) => Promise<Answer>): Promise<string> {
    const saved = this.last.then(async () => {
      const record = writeActionPoints(merged(before, after, await this.read(issue)));
      granted(await send(record));
      return record;
    });
    this.last = saved.catch(() => undefined);
    return saved;
  }

  /** The points as the server has them now. */
  async read(issue: Id): Promise<Points> {
    const asked = this.api.nodeGetIncDetailsObs2(detailsQuery(issue, this.user));
    return readActionPoints(rowsOf(await beforeSaving(asked))[0].action_points);
  }

  /** Waits for what is on its way. */
  async settled(): Promise<void> {
    await this.last;
  }
}
