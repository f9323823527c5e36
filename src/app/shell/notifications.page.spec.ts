import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { LocalStore } from '../core/local-store';
import { RestApi } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import NotificationsPage from './notifications.page';

const open = vi.fn();
const report = { id: 7, plant_ref_id: 11 };

async function cards(fromEPTW: string, notices: object[]): Promise<HTMLElement[]> {
  const data = notices.map((notice, id) => ({
    id,
    title: `${id}`,
    created_at: '2024-03-05T10:00Z',
    ...notice,
  }));
  const api = {
    getNodeNotification: async () => ({ data }),
    getNodeNCount: async () => ({ data: [{ count: 12 }] }),
    getIRList: async () => ({ data: [report] }),
  };
  const paramMap = convertToParamMap({ fromEPTW });
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap } } },
      { provide: Navigation, useValue: { open } },
      { provide: Overlays, useValue: { showLoadingForDuration: vi.fn(), dismissLoading: vi.fn() } },
      { provide: RestApi, useValue: api },
      { provide: Overlays, useValue: { showLoadingForDuration: vi.fn(), dismissLoading: vi.fn() } },
    ],
  });
  const store = TestBed.inject(LocalStore);
  store.setJson('user_details', { organization_ref_id: 1 });
  store.set('observation_type', '2');
  const fixture = TestBed.createComponent(NotificationsPage);
  return vi.waitFor(() => {
    const shown = [...fixture.nativeElement.querySelectorAll('ion-card')];
    expect(shown).not.toHaveLength(0);
    return shown;
  });
}

describe('NotificationsPage', () => {
  it.each([
    [{ permit_id: 5, eptw_id: 9 }, '/ptw-details', { ptw_id: 5, byUrl: 'noti' }],
    [{ permit_id: 0, incident_id: 4 }, '/viewuauc', { id: 4, status: '', type: 'noti' }],
    [{ ir_id: 7 }, '/view-ir-report', { orgID: 1, type: 'noti', plantID: 11, incDetails: report }],
    [{ accident_id: '', eptw_id: 9 }, '/view-general-eptw', { eptwID: 9, byUrl: 'noti', fromEPTW: '0' }],
  ])('opens the first record that a notice names: %o', async (notice, screen, params) => {
    const [card] = await cards('0', [notice]);
    card.click();
    await vi.waitFor(() => expect(open).toHaveBeenLastCalledWith(screen, params));
  });

  it('knows all notices as read, also those that came since the bell last asked', async () => {
    await cards('0', [{}]);
    expect(TestBed.inject(LocalStore).get('oldCount')).toBe('12');
  });

  it('lists the notices of electronic permits alone when asked to, newest first', async () => {
    const shown = await cards('1', [
      { by_name: 'Undated', eptw_id: 3, created_at: null },
      { by_name: 'Asha', eptw_id: 3, created_at: '2024-03-04T23:00Z' },
      { by_name: 'Ravi', eptw_id: '0' },
      { by_name: 'Ravi', permit_id: 4 },
      { by_name: 'Nina', eptw_id: '5', permit_id: 4 },
    ]);
    expect(shown.map((card) => card.querySelector('ion-card-title')?.textContent)).toEqual([
      'Nina',
      'Asha',
      'Undated',
    ]);
  });
});
