import { Injectable, inject, signal } from '@angular/core';
import { sameId } from '../core/identifiers';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { EPTW_TYPE_CUSTODIAN, EPTW_TYPE_INITIATOR } from '../core/permit-codes';
import { RestApi, rowsOf } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import type { Employee } from '../core/wire/rows/shared';

/** The signed-in user's part in permits. */
@Injectable({ providedIn: 'root' })
export class OwnPart {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly user = inject(SignedInUser);

  /** They raise permits, and see their own alone. */
  readonly isInitiator = signal(false);
  /** They approve them. */
  readonly isCustodian = signal(false);

  constructor() {
    this.recall();
  }

  /** Until there is an answer, and without one, what is kept on the device tells. */
  async refresh(): Promise<void> {
    const [row] = await this.api
      .getEPTWTypeForLoginUser()
      .then(rowsOf)
      .catch(() => []);
    if (!row) return this.recall();
    // Who has no part in permits has null, which Number() takes for the initiator's 0.
    const isOne = String(row.eptw_type) === String(EPTW_TYPE_INITIATOR) && this.user.isUser();
    this.offline.saveUserIsInitiatorOrNot(this.user.userId, isOne);
    this.isInitiator.set(isOne);
    this.isCustodian.set(sameId(row.eptw_type, EPTW_TYPE_CUSTODIAN));
  }

  private recall(): void {
    const { userId } = this.user;
    const custodians = this.offline.retrieveNodeEmpList<Employee>(EPTW_TYPE_CUSTODIAN);
    this.isInitiator.set(this.offline.checkIfUserInitiator(userId));
    this.isCustodian.set(custodians.some(({ id }) => sameId(id, userId)));
  }
}
