import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { AccidentDraft } from './draft';
import { FormDraft } from './forms/form-draft';

const lists = new Proxy({}, { get: () => async () => ({ data: [], areaIds: [] }) });

/** Of the wizard, or of a single form. */
function draftOf<Kind extends AccidentDraft>(kind: new () => Kind): Kind {
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      kind,
      provideRouter([]),
      { provide: Overlays, useValue: {} },
      { provide: RestApi, useValue: lists },
    ],
  });
  return TestBed.inject(kind);
}

const wizard = () => {
  const draft = draftOf(AccidentDraft);
  return { draft, save: () => draft.detailsRecord(false) };
};
const form = () => {
  const draft = draftOf(FormDraft);
  return { draft, save: () => draft.record() };
};

describe('a report that is open from 23:57 to 00:03', () => {
  beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 7, 23, 57) }));
  afterEach(() => void vi.useRealTimers());

  const wait = async (minutes: number) => {
    await vi.advanceTimersByTimeAsync(minutes * 60_000);
    TestBed.tick();
  };

  it.each([
    ['nothing', '2024-03-08 0:3:00', wizard, {}],
    ['an earlier day', '2024-03-05 0:3:00', wizard, { day: '2024-03-05' }],
    ['"today"', '2024-03-07 23:58:00', wizard, { day: '2024-03-07' }],
    ['nothing in the single form', '2024-03-08 01:00:00', form, {}],
    ['a time in the single form', '2024-03-07 23:50:00', form, { time: '23:50' }],
  ])('and for which somebody chose %s at 23:58, tells of %s', async (_, happened, page, chosen) => {
    const { draft, save } = page();
    TestBed.runInInjectionContext(() => draft.begin('31'));
    await wait(1);
    for (const [name, text] of Object.entries(chosen)) {
      const { value, chose } = draft.fields[name as 'day' | 'time'];
      value.set(text);
      chose?.();
    }
    await wait(5);
    expect(happened).toContain(draft.fields.day.value());
    const sent = await save();
    expect(Object.values(sent)).toContain(happened);
    // The answer got lost.
    await wait(2);
    expect(await save()).toEqual(sent);
  });
});

describe("an investigator's own words on the corrective action, whose field shows the report's", () => {
  it.each([
    ['stay where nobody touches them', 'Fuse changed', undefined, 'Fuse changed'],
    ['stay empty', '', undefined, ''],
    ['change', 'Fuse changed', 'Cable changed', 'Cable changed'],
    ["begin with the report's", undefined, undefined, 'Power off'],
  ])('%s', async (_, corrective, entered, sent) => {
    const { draft } = wizard();
    const report = { id: 12, created_by: 5, corrective_action: 'Powr off' };
    draft.fill({ report, found: corrective === undefined ? undefined : { corrective }, empId: 5 });
    const { value } = draft.fields.action;
    expect(value()).toBe('Powr off');
    // The reporter puts the report right before they go on to what they have found out.
    value.set('Power off');
    draft.investigate();
    if (entered) value.set(entered);
    expect(await draft.investigationRecord()).toMatchObject({ responsible_response: [{ corrective: sent }] });
  });
});
