import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular';
import { RangeCalendar, monthsBetween } from './range-calendar';

it('lays out whole months, each under the right weekday', () => {
  const months = monthsBetween('2023-12-31', '2024-02-01');
  expect(months.map(({ id, offset, days }) => [id, offset, days.length])).toEqual([
    ['2023-12', 5, 31],
    ['2024-01', 1, 31],
    ['2024-02', 4, 29],
  ]);
});

afterEach(() => vi.unstubAllGlobals());

it.each([
  { taps: [7, 3], first: '2024-03-03', last: '2024-03-07' },
  { taps: [7], first: '2024-03-07', last: '2024-03-07' },
  { taps: [3, 7, 9], first: '2024-03-09', last: '2024-03-09' },
  { taps: [7, 1, 31], first: '2024-03-07', last: '2024-03-07' },
  { taps: [3, 7], oneDay: true, first: '2024-03-07', last: '2024-03-07' },
])('taps on $taps give $first to $last', async ({ taps, oneDay = false, ...range }) => {
  const dismiss = vi.fn();
  // All months are in view.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private readonly tell: (seen: object[]) => void) {}
      observe = (target: Element) => queueMicrotask(() => this.tell([{ isIntersecting: true, target }]));
      unobserve = () => undefined;
      disconnect = () => undefined;
    },
  );
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: { dismiss } }] });
  const fixture = TestBed.createComponent(RangeCalendar);
  fixture.componentRef.setInput('title', 'Date');
  fixture.componentRef.setInput('earliest', '2024-03-02');
  fixture.componentRef.setInput('latest', '2024-03-30');
  fixture.componentRef.setInput('oneDay', oneDay);
  const host: HTMLElement = fixture.nativeElement;
  await vi.waitFor(() => expect(host.querySelector('[aria-label="1 March 2024"]')).toBeTruthy());
  for (const day of taps) {
    host.querySelector<HTMLElement>(`[aria-label="${day} March 2024"]`)!.click();
    await fixture.whenStable();
  }
  [...host.querySelectorAll('ion-button')].find((button) => button.textContent === 'Done')!.click();
  expect(dismiss).toHaveBeenCalledWith(range);
});
