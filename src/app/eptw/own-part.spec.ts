import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { CachedLists } from '../core/outbox/cached-lists';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import { OwnPart } from './own-part';

it.each([
  ['raises permits', { data: [{ eptw_type: 0 }] }, [true, false]],
  ['approves them', { data: [{ eptw_type: '1' }] }, [false, true]],
  ['has no part in them', { data: [{ eptw_type: null }] }, [false, false]],
  ['raised them when the server last said so', { success: 0 }, [true, false]],
])('tells that the user %s', async (_, answer, parts) => {
  TestBed.configureTestingModule({
    providers: [
      { provide: OfflineStorage, useExisting: CachedLists },
      { provide: RestApi, useValue: { getEPTWTypeForLoginUser: async () => answer } },
      { provide: SignedInUser, useValue: { userId: '301', isUser: () => true } },
    ],
  });
  TestBed.inject(CachedLists).saveUserIsInitiatorOrNot('301', true);
  const part = TestBed.inject(OwnPart);
  await part.refresh();
  expect([part.isInitiator(), part.isCustodian()]).toEqual(parts);
});
