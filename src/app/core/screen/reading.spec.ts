/*
 * Drives a Reading by hand under a fake clock: each question it asks leaves its `resolve` and
 * `reject` in `asked`, so a test decides when and in which order answers come. The index there is
 * the order of asking, and the length shows whether a timer, an event or a call has asked once
 * more. `beforeEach` leaves the first question pending as `asked[0]`, and most tests then compare
 * `seen()`, state and value together.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Reading, first } from './reading';

describe('Reading', () => {
  /** The questions in their order, each with its way to answer. */
  let asked: { resolve: (answer: unknown) => void; reject: (error: Error) => void }[];
  let reading: Reading<unknown>;
  const seen = () => [reading.state(), reading.value()];
  // Lets waiting promise callbacks run without moving the clock, so the 5 s retry can't fire in
  // between.
  const settle = () => vi.advanceTimersByTimeAsync(0);

  beforeEach(async () => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: 'other', children: [] }])] });
    asked = [];
    const ask = () => new Promise<unknown>((resolve, reject) => asked.push({ resolve, reject }));
    reading = TestBed.runInInjectionContext(() => new Reading(ask, (answer) => answer === 'early'));
    // The first question comes from an effect, which runs at this tick; without it `asked[0]`
    // would not exist yet.
    TestBed.tick();
  });
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['a failure', () => asked[0].reject(new Error('lost'))],
    ['a refusal', () => asked[0].resolve({ success: 0 })],
    ['an answer without a record', () => asked[0].resolve(undefined)],
  ])('asks again some seconds after %s', async (_, fail) => {
    expect(seen()).toEqual(['coming', undefined]);
    fail();
    await settle();
    expect(seen()).toEqual(['missing', undefined]);
    // The retry timer fires at 5 s and asks `asked[1]`; while that is pending the state stays
    // "missing" and doesn't fall back to "coming".
    await vi.advanceTimersByTimeAsync(5000);
    expect(seen()).toEqual(['missing', undefined]);
    asked[1].resolve('permit');
    // Twelve more rounds of the timer pass, but a full answer has ended the retries, so the count
    // stays at 2.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(seen()).toEqual(['there', 'permit']);
    expect(asked).toHaveLength(2);
  });

  it('shows an early answer, and asks again until there is more', async () => {
    asked[0].resolve('early');
    await vi.advanceTimersByTimeAsync(5000);
    expect(seen()).toEqual(['there', 'early']);
    asked[1].resolve('whole');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(seen()).toEqual(['there', 'whole']);
    expect(asked).toHaveLength(2);
  });

  it('takes what was saved as the whole of it: an older answer ends unheard', async () => {
    asked[0].resolve('known');
    await settle();
    const reload = reading.reload();
    // Being the `whole`, this raises the turn from 2 to 3 without asking: `asked[1]` then comes
    // back with turn 2 and is dropped, yet `reload` still settles.
    reading.amend(() => 'saved', true);
    asked[1].resolve('older');
    await reload;
    expect(seen()).toEqual(['there', 'saved']);
    expect(asked).toHaveLength(2);
  });

  it('asks when it can, and again when the question changes', () => {
    const permit = signal<number | undefined>(undefined);
    const numbers: number[] = [];
    const ask = () => {
      const number = permit();
      return number === undefined ? undefined : Promise.resolve(numbers.push(number));
    };
    TestBed.runInInjectionContext(() => new Reading(ask));
    // With undefined there is no promise and nothing is noted; 7 and 8 each rerun the effect,
    // because `ask` reads the signal synchronously.
    for (const number of [undefined, 7, 8]) {
      permit.set(number);
      TestBed.tick();
    }
    expect(numbers).toEqual([7, 8]);
  });

  it('shows nothing of one day for another', async () => {
    const day = signal(1);
    const ask = () => new Promise<unknown>((resolve, reject) => asked.push({ resolve, reject }));
    reading = TestBed.runInInjectionContext(() => new Reading(ask, undefined, day));
    TestBed.tick();
    // `asked[0]` belongs to the reading from `beforeEach`, so this one's questions start at 1.
    asked[1].resolve('safe');
    await settle();
    expect(seen()).toEqual(['there', 'safe']);
    day.set(2);
    // The old value is hidden as soon as the day differs, before the tick that asks for day 2.
    expect(seen()).toEqual(['coming', undefined]);
    TestBed.tick();
    asked[2].reject(new Error('lost'));
    await settle();
    expect(seen()).toEqual(['missing', undefined]);
  });

  it('asks again as soon as the network returns', async () => {
    asked[0].reject(new Error('lost'));
    await settle();
    // The clock hasn't moved since the failure, so the second question comes from this event and
    // not from the timer.
    window.dispatchEvent(new Event('online'));
    expect(asked).toHaveLength(2);
  });

  it('rests behind another page, and asks when the user comes back', async () => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/other');
    asked[0].reject(new Error('lost'));
    // The failure makes a retry due, but all twelve rounds are skipped while the page is out of
    // sight.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(asked).toHaveLength(1);
    await router.navigateByUrl('/');
    expect(asked).toHaveLength(2);
  });

  it('waits at a tap for the question that is on its way, 15 s at most', async () => {
    // Both taps find nothing known and wait for the same pending question, so no second one is
    // asked.
    const taps = [reading.needed(), reading.needed()];
    await settle();
    asked[0].resolve('staff');
    expect(await Promise.all(taps)).toEqual(['staff', 'staff']);
    expect(asked).toHaveLength(1);
  });

  it('gives a tap nothing after 15 s, and still shows what comes then', async () => {
    const tap = reading.needed();
    // The timer fires three times meanwhile, but nothing is due while a question is pending, so
    // `asked[0]` isn't overtaken and its late answer still counts.
    await vi.advanceTimersByTimeAsync(15_000);
    expect(await tap).toBeUndefined();
    asked[0].resolve('staff');
    await settle();
    expect(seen()).toEqual(['there', 'staff']);
  });

  it('drops the answer that a newer question has overtaken', async () => {
    void reading.reload();
    asked[1].resolve('new');
    await settle();
    // This answer carries turn 1 while the reading is at turn 2, so it can't replace "new".
    asked[0].resolve('old');
    await settle();
    expect(seen()).toEqual(['there', 'new']);
  });

  it('fills a form once, and again only when it begins anew', async () => {
    const taken: unknown[] = [];
    const beginAnew = TestBed.runInInjectionContext(() => first(reading, (known) => taken.push(known)));
    const answer = async (known: unknown) => {
      void reading.reload();
      asked.at(-1)!.resolve(known);
      await settle();
      // `first` takes the value in an effect, which needs this tick after the answer has settled.
      TestBed.tick();
    };
    await answer({ success: 0 });
    expect(taken).toEqual([]);
    await answer('stored');
    await answer('newer');
    expect(taken).toEqual(['stored']);
    // This resets a plain variable, not a signal, so the effect doesn't rerun for "newer", which
    // is already known; the next changed value is the one taken.
    beginAnew();
    TestBed.tick();
    // It has been entered over already.
    expect(taken).toEqual(['stored']);
    await answer('newest');
    await answer('too late');
    expect(taken).toEqual(['stored', 'newest']);
  });

  it('holds to what was just saved until a later answer, and through a failure', async () => {
    asked[0].resolve(['open']);
    await settle();
    void reading.reload();
    // Not being the whole, this asks `asked[2]` at once, which makes the pending `asked[1]`
    // outdated. The failure of `asked[2]` then keeps the known value and makes a retry due, which
    // becomes `asked[3]`.
    reading.amend((known) => [...(known as string[]), 'assigned']);
    asked[1].resolve(['open']);
    asked[2].reject(new Error('lost'));
    await settle();
    expect(seen()).toEqual(['there', ['open', 'assigned']]);
    await vi.advanceTimersByTimeAsync(5000);
    asked[3].resolve(['closed']);
    await settle();
    expect(seen()).toEqual(['there', ['closed']]);
  });
});
