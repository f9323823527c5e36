import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { CachedLists } from '../core/outbox/cached-lists';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi } from '../core/rest-api';
import { PermitPlace, PermitSpace } from './place';
import { Preload } from './preload';

const campuses = [
  { id: 311, campus_name: 'North Block' },
  { id: 312, campus_name: 'South Yard' },
];
const deck = { id: 3111, location_name: 'Boiler Deck', campus_id: 311, latitude: '22.3', longitude: '82.6' };

describe('the place of a permit', () => {
  const api = { getEPTWCampusList: vi.fn(), getEPTWCSELocationList: vi.fn(), getEPTWCSEList: vi.fn() };
  let place: PermitPlace;
  const settled = async () => {
    TestBed.tick();
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  };

  beforeEach(() => {
    api.getEPTWCampusList.mockResolvedValue({ data: campuses, eptw_total: 72 });
    api.getEPTWCSELocationList.mockResolvedValue({ data: [deck] });
    const here = { coords: { latitude: 22.35, longitude: 82.68 } };
    const geolocation = { getCurrentPosition: (take: (position: object) => void) => take(here) };
    Object.assign(navigator, { geolocation });
    TestBed.configureTestingModule({
      providers: [
        PermitPlace,
        PermitSpace,
        { provide: RestApi, useValue: api },
        { provide: OfflineStorage, useExisting: CachedLists },
        { provide: Preload, useValue: { keep: vi.fn() } },
      ],
    });
    place = TestBed.inject(PermitPlace);
  });

  const stored = {
    campus_id: '311',
    location_id: 'others',
    cse_location_name: 'Chimney ladder',
    latitude: '1',
    longitude: '2',
    cse_id: 5,
    cse_no: '7',
  };

  it('goes back as it came while nobody chooses another one', async () => {
    place.fill({ ...stored, campus_name: 'North Block' });
    await settled();
    expect(place.record()).toEqual(stored);
    expect(place.count()).toBe(87);

    place.campus.chosen.set(campuses[0]);
    await settled();
    expect(place.record()).toEqual({ ...stored, campus_id: 311 });
  });

  it('is asked for anew on another campus, and takes nothing along', async () => {
    place.fill(stored);
    await settled();
    place.campus.chosen.set(campuses[1]);
    await settled();
    expect(place.check('Campus Area')).toBe('Please select Campus Area');

    place.location.chosen.set(place.location.entries().at(-1));
    await settled();
    expect(place.check('Campus Area')).toBe('Please enter Campus Area');
    const here = { latitude: '22.35', longitude: '82.68', cse_location_name: '', cse_id: 0, cse_no: '' };
    await vi.waitFor(() => expect(place.record()).toMatchObject(here));

    place.location.chosen.set(deck);
    expect(place.record()).toMatchObject({ location_id: 3111, latitude: '22.3', longitude: '82.6' });
  });

  it('comes from the copies on the device when the server is away', async () => {
    const lists = TestBed.inject(CachedLists);
    lists.saveEPTWCampusList(campuses);
    lists.saveEPTWCSELocationList([deck, { ...deck, id: 3121, campus_id: 312 }]);
    api.getEPTWCampusList.mockRejectedValue(new Error('offline'));
    api.getEPTWCSELocationList.mockRejectedValue(new Error('offline'));
    const offline = TestBed.runInInjectionContext(() => new PermitPlace());
    await settled();
    expect(offline.campus.rows()).toEqual(campuses);
    offline.campus.chosen.set(campuses[0]);
    await settled();
    expect(offline.location.entries().map(({ id }) => id)).toEqual([3111, 'others']);
  });

  it('tells its confined space, which is typed where there is none to choose', async () => {
    const drum = { id: 1, cse_name: 'Steam drum', cse_no: '1,2, ,7', location_id: 3111 };
    const duct = { id: 2, cse_name: 'Flue duct', cse_no: '3,7', location_id: 3111 };
    const nameless = { id: 3, cse_name: ' ', cse_no: '', location_id: 3111 };
    api.getEPTWCSEList.mockResolvedValue({ data: [drum, duct, nameless] });
    const space = TestBed.inject(PermitSpace);
    const permit = { permit_type: 3, campus_id: 311, location_id: 3111, cse_id: 1, cse_no: '7' };
    place.fill(permit);
    space.fill(permit);
    await settled();
    expect(space.name.rows()).toEqual([drum, duct]);
    expect(space.number.rows()).toEqual([{ name: '1' }, { name: '2' }, { name: '7' }]);
    expect(space.record()).toEqual({ cse_id: 1, cse_name: 'Steam drum', cse_no: '7' });

    // The permit's own number stays chosen wherever there is one like it.
    space.name.chosen.set(duct);
    await settled();
    expect(space.record()).toEqual({ cse_id: 2, cse_name: 'Flue duct', cse_no: '7' });
    space.number.chosen.set({ name: '3' });
    space.name.chosen.set(drum);
    await settled();
    expect(space.record().cse_no).toBe('7');

    place.location.type('Acid tank');
    await settled();
    expect([space.isNameTyped(), space.isNumberTyped()]).toEqual([true, true]);
    space.typedName.set(' Tank 3 ');
    space.typedNumber.set('4');
    expect(space.record()).toEqual({ cse_id: 0, cse_name: 'Tank 3', cse_no: '4' });
  });

  it('keeps its confined space where no list tells whether there are any', async () => {
    api.getEPTWCSEList.mockRejectedValue(new Error('offline'));
    const space = TestBed.inject(PermitSpace);
    const own = { cse_id: 1, cse_name: 'Steam drum', cse_no: '7' };
    const permit = { permit_type: 3, campus_id: 311, location_id: 3111, ...own };
    place.fill(permit);
    space.fill(permit);
    await settled();
    expect([space.isNameTyped(), space.isNumberTyped()]).toEqual([false, false]);
    expect([space.name.check(), space.number.check()]).toEqual([undefined, undefined]);
    expect(space.record()).toEqual(own);
  });
});
