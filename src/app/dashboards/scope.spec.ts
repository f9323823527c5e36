import { TestBed } from '@angular/core/testing';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { DashboardScope } from './scope';

afterEach(() => vi.useRealTimers());

it('counts up to today until the user chooses, also in an app that stays open over night', () => {
  vi.useFakeTimers({ now: new Date(2024, 11, 30, 23, 50) });
  const scope = TestBed.configureTestingModule({
    providers: [DashboardScope, { provide: Overlays, useValue: {} }],
  }).inject(DashboardScope);
  expect(scope.days()).toEqual({ first: '2024-01-05', last: '2024-12-30' });
  vi.setSystemTime(new Date(2024, 11, 31, 0, 10));
  scope.refresh();
  expect(scope.days()).toEqual({ first: '2024-01-06', last: '2024-12-31' });
});

it('asks for plants that it lacks at each loading, and starts no new one while there are none', async () => {
  const nodeGetPlantByOrgId = vi.fn(async () => ({ data: [] }));
  const api = { nodeGetOrgList: async () => ({ data: [] }), nodeGetPlantByOrgId };
  const scope = TestBed.configureTestingModule({
    providers: [DashboardScope, { provide: Overlays, useValue: {} }, { provide: RestApi, useValue: api }],
  }).inject(DashboardScope);
  const chosen = await vi.waitUntil(() => scope.chosen());
  scope.refresh();
  expect(nodeGetPlantByOrgId).toHaveBeenCalledTimes(2);
  await new Promise((done) => setTimeout(done));
  expect(scope.chosen()).toBe(chosen);
});

it('makes do with kept plants only until the next loading, which leaves the user at the chosen one', async () => {
  const nodeGetPlantByOrgId = vi.fn().mockRejectedValueOnce(new Error('lost'));
  const api = { nodeGetOrgList: async () => ({ data: [{ id: 3 }] }), nodeGetPlantByOrgId };
  const plants = [{ id: 31 }, { id: 32 }];
  TestBed.configureTestingModule({
    providers: [DashboardScope, { provide: Overlays, useValue: {} }, { provide: RestApi, useValue: api }],
  });
  TestBed.inject(OfflineStorage).savePlantListForDashboard(plants);
  const scope = TestBed.inject(DashboardScope);
  await vi.waitUntil(() => scope.chosen());
  scope.plant.set(32);
  nodeGetPlantByOrgId.mockResolvedValue({ data: [{ id: 30 }, ...plants] });
  scope.refresh();
  await vi.waitUntil(() => scope.plants().length === 3);
  expect(scope.plant()).toBe(32);
  scope.refresh();
  expect(nodeGetPlantByOrgId).toHaveBeenCalledTimes(2);
});
