import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Page, PagedList } from './paged-list';

interface Row {
  id: number;
}

@Component({
  template: `
    <app-paged-list [fetch]="fetch()" [keep]="keep" [search]="search" emptyText="Nothing here.">
      <ng-template let-row
        ><b>{{ row.id }}</b></ng-template
      >
    </app-paged-list>
  `,
  imports: [PagedList],
})
class Host {
  readonly fetch = signal<((page: number) => Promise<Page<Row>>) | undefined>(undefined);
  keep!: (row: Row) => boolean;
  search?: (text: string) => Promise<readonly Row[]>;
}

const rows = (...ids: number[]) => ids.map((id) => ({ id }));

function show(
  fetch: (page: number) => Promise<Page<Row>>,
  keep = (_row: Row) => true,
  search?: Host['search'],
) {
  const fixture = TestBed.createComponent(Host);
  fixture.componentInstance.keep = keep;
  fixture.componentInstance.search = search;
  fixture.componentInstance.fetch.set(fetch);
  const element: HTMLElement = fixture.nativeElement;
  return {
    fetch: fixture.componentInstance.fetch,
    shows: (...ids: number[]) =>
      vi.waitFor(() =>
        expect([...element.querySelectorAll('b')].map((cell) => Number(cell.textContent))).toEqual(ids),
      ),
    text: () => element.textContent,
    tap: (text: string) =>
      [...element.querySelectorAll('ion-button')].find((button) => button.textContent === text)!.click(),
    type: (value: string) =>
      element
        .querySelector('ion-searchbar')!
        .dispatchEvent(new CustomEvent('ionInput', { detail: { value } })),
  };
}

const moment = () => new Promise((resolve) => setTimeout(resolve, 20));

let scrolls: boolean;

// A reader who stays at the end of the list.
beforeEach(() => {
  scrolls = true;
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private readonly tell: (seen: { isIntersecting: boolean }[]) => void) {}
      observe = () => {
        this.tell([{ isIntersecting: true }]);
        if (scrolls) this.tell([{ isIntersecting: true }]);
      };
      disconnect = () => undefined;
    },
  );
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('PagedList', () => {
  it('asks again for a page that failed, and shows no row twice', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    const asked: number[] = [];
    const list = show(async (page) => {
      asked.push(page);
      if (asked.length === 2) throw new Error('no network');
      // Row 2 has slid to the second page, as a new record came in between.
      return { rows: page === 1 ? rows(1, 2) : rows(2, 3), pages: 2 };
    });
    await vi.waitFor(() => expect(asked).toEqual([1, 2]));
    await list.shows(1, 2);
    vi.advanceTimersByTime(5000);
    await list.shows(1, 2, 3);
    expect(asked).toEqual([1, 2, 2]);
    expect(list.text()).toContain('End of List');
  });

  it('asks for the next page when somebody scrolls or taps, however short the list is', async () => {
    scrolls = false;
    const fetch = vi.fn(async (page: number) => ({ rows: rows(page), pages: 3 }));
    const list = show(fetch);
    await list.shows(1);
    await moment();
    expect(fetch).toHaveBeenCalledTimes(1);
    list.tap('Load more');
    await list.shows(1, 2);
  });

  it('shows rows of an earlier time, and asks for newer ones', async () => {
    vi.useFakeTimers({ toFake: ['setInterval'] });
    const answers = [
      { rows: rows(1), pages: 2, old: true },
      { rows: rows(2), pages: 2 },
    ];
    const list = show(async (page) => (page === 1 && answers.shift()) || { rows: rows(3), pages: 2 });
    await list.shows(1, 3);
    vi.advanceTimersByTime(5000);
    await list.shows(2, 3);
  });

  it('drops the answer of an earlier choice that comes late', async () => {
    let answerLate!: (page: Page<Row>) => void;
    const slow = vi.fn(() => new Promise<Page<Row>>((resolve) => (answerLate = resolve)));
    const list = show(slow);
    await vi.waitFor(() => expect(slow).toHaveBeenCalled());
    list.fetch.set(async () => ({ rows: rows(7), pages: 1 }));
    await list.shows(7);
    answerLate({ rows: rows(1), pages: 1 });
    await moment();
    await list.shows(7);
  });

  it('loads on until there is a row to show or the pages end, and only then says that there is nothing', async () => {
    const pages = async (page: number) => ({ rows: page < 4 ? rows(page) : [] });
    await show(pages, (row) => row.id === 3).shows(3);
    const none = show(pages, () => false);
    expect(none.text()).not.toContain('Nothing here.');
    await vi.waitFor(() => expect(none.text()).toContain('Nothing here.'));
  });

  it('looks through ten pages for a row, and through more when its reader wants that', async () => {
    const fetch = vi.fn(async (page: number) => ({ rows: rows(page), pages: 400 }));
    const list = show(fetch, (row) => row.id === 12);
    await vi.waitFor(() => expect(list.text()).toContain('Nothing here.'));
    expect(fetch).toHaveBeenCalledTimes(10);
    list.tap('Load more');
    await list.shows(12);
  });

  it('ends without a number of pages where a page brings nothing new', async () => {
    const whole = vi.fn(async () => ({ rows: rows(1, 2) }));
    const list = show(whole, (row) => row.id === 2);
    await list.shows(2);
    await vi.waitFor(() => expect(list.text()).toContain('End of List'));
    expect(whole).toHaveBeenCalledTimes(2);
  });

  it('asks the server for what no loaded row matches, and shows it beside the list', async () => {
    const search = vi.fn(async () => rows(70));
    const list = show(async () => ({ rows: rows(1, 7), pages: 1 }), undefined, search);
    await list.shows(1, 7);
    list.type('7');
    await list.shows(7);
    list.type(' 70 ');
    await list.shows(70);
    expect(search.mock.calls).toEqual([['70']]);
    list.type('');
    await list.shows(1, 7);
  });
});
