import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { generation3 } from '../gen3/generation-3';
import { ObservationDraft } from './draft';
import { MomentField } from './moment-field';
import { WIZARD } from './wizard-settings';

const lists = new Proxy({}, { get: () => async () => ({ data: [], cat: [], areaIds: [] }) });

/** The days to choose from in a form that was opened shortly before midnight, and the one that is chosen. */
async function overMidnight(edited?: object) {
  vi.useFakeTimers({ now: new Date(2024, 1, 29, 23, 57) });
  const params = { plantID: '31', isEdit: edited ? '1' : '0', incDetails: JSON.stringify(edited ?? null) };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      ObservationDraft,
      provideRouter([]),
      { provide: WIZARD, useValue: generation3.wizard },
      { provide: Overlays, useValue: {} },
      { provide: RestApi, useValue: lists },
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap(params) } } },
    ],
  });
  const draft = TestBed.inject(ObservationDraft);
  const field = TestBed.createComponent(MomentField);
  const draw = () => {
    field.componentRef.setInput('lastDay', draft.lastDay());
    field.componentRef.setInput('moment', draft.when());
    field.detectChanges();
    const days = [...field.nativeElement.querySelectorAll('[role="radio"]')] as HTMLElement[];
    const chosen = days.findIndex((day) => day.getAttribute('aria-checked') === 'true');
    return [days.map((day) => day.querySelector('b')!.textContent).join(' '), chosen];
  };
  const before = draw();
  await vi.advanceTimersByTimeAsync(6 * 60_000);
  return { draft, draw, before };
}

describe('an observation form that stands open over midnight', () => {
  afterEach(() => void vi.useRealTimers());

  it('offers the new day, and leaves chosen what is chosen', async () => {
    const { draft, draw, before } = await overMidnight();
    expect(before).toEqual(['29 28 27 26 25 24 23 22', 0]);
    expect(draw()).toEqual(['1 29 28 27 26 25 24 23', 1]);
    draft.when.update((when) => ({ ...when, day: new Date(2024, 1, 22) }));
    expect(draw()).toEqual(['1 29 28 27 26 25 24 23 22', 8]);
  });

  it('offers no day after that of the report that it changes', async () => {
    const { draw, before } = await overMidnight({ id: 7, date_time: '2024-02-20 14:30:00' });
    expect(draw()).toEqual(before);
    expect(before).toEqual(['20 19 18 17 16 15 14 13', 0]);
  });
});
