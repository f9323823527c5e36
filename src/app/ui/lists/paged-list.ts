import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  TemplateRef,
  afterRenderEffect,
  computed,
  contentChild,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton, IonProgressBar, IonSearchbar } from '@ionic/angular';
import { ConnectionService } from '../../core/connection';
import { onRetry } from '../../core/screen/reading';
import { EmptyState } from '../empty-state';
import { LoadingRows } from './loading-rows';

export interface Page<Row> {
  rows: readonly Row[];
  /** How many pages there are; without it the list ends with the first page that brings nothing new. */
  pages?: number;
  /** The rows are of an earlier time: they show, and the page is asked for again. */
  old?: boolean;
}

/** The pages that are looked through for a first row before somebody asks for more */
const pagesAtOnce = 10;

/**
 * A searchable list that loads page by page as its reader scrolls to the end. It stands inside the page's
 * `ion-content`; the template between its tags draws one row: `<ng-template let-row>…</ng-template>`.
 */
@Component({
  selector: 'app-paged-list',
  templateUrl: './paged-list.html',
  styles: `
    /* Reaches up from the list's end, so that the next page is asked for before the reader gets there. */
    .end {
      position: relative;
    }
    .end > div {
      position: absolute;
      bottom: 0;
      width: 1px;
      height: 60vh;
      pointer-events: none;
    }

    /* Below what floats over the list. */
    .offline {
      clear: both;
    }

    /* In sight wherever the reader is, and moves no row. */
    ion-progress-bar {
      position: sticky;
      top: 0;
      z-index: 1;
      margin-bottom: -4px;
    }
  `,
  imports: [EmptyState, IonButton, IonProgressBar, IonSearchbar, LoadingRows, NgTemplateOutlet],
})
export class PagedList<Row extends object> {
  /**
   * Gives one page, counted from 1. Another function means another list: the rows go and it loads at once.
   * Without a function the list waits.
   */
  readonly fetch = input.required<((page: number) => Promise<Page<Row>>) | undefined>();
  /** Which of the fetched rows belong to the list. */
  readonly keep = input<(row: Row) => boolean>(() => true);
  /** Which of the loaded rows a search finds; the text comes trimmed and in lower case. */
  readonly matches = input<(row: Row, text: string) => boolean>(anyFieldHolds);
  readonly searchable = input(true);
  /**
   * Asks the server for a text that no loaded row matches. What it finds is shown, but stays out of the list.
   */
  readonly search = input<(text: string) => Promise<readonly Row[]>>();
  /** What tells the rows apart. */
  readonly key = input<(row: Row) => unknown>((row) => (row as { id?: unknown }).id);
  /** Rows drawn at a time, for lists that come in one piece. */
  readonly step = input(Infinity);
  readonly emptyText = input('');
  readonly noHitText = input('No results found');
  readonly endText = input('End of List');

  protected readonly template = contentChild.required<TemplateRef<{ $implicit: Row }>>(TemplateRef);
  private readonly end = viewChild.required<ElementRef<HTMLElement>>('end');

  private readonly rows = signal<readonly Row[]>([]);
  /** Keys of all rows that have come, also of those that don't belong to the list. */
  private known = new Set<unknown>();
  private readonly page = signal(0);
  private readonly drawn = signal(0);
  private readonly ended = signal(false);
  /** What was asked for last could not be had. */
  private readonly failed = signal(false);
  protected readonly asked = { state: computed(() => (this.failed() ? 'missing' : 'coming')) };
  private due = false;
  /** The next page comes although nobody scrolls: the last try failed, or nobody knows whether there is one. */
  private isAwaited = true;
  private readonly retries = signal(0);
  /** The rows are those of an earlier time until the first page has come anew. */
  protected readonly old = signal(false);
  private newest: { page: number } | undefined;

  /** Without network the rows may be old, and nothing else says so. */
  protected readonly online = toSignal(inject(ConnectionService).connectionState, { requireSync: true });

  readonly searchText = signal('');
  private readonly wanted = computed(() => this.searchText().trim().toLowerCase());
  private readonly found = computed(() => {
    const wanted = this.wanted();
    return this.rows().filter((row) => this.matches()(row, wanted));
  });
  /** What the server is asked for. */
  private readonly missed = computed(() =>
    this.search() && this.wanted() && !this.waiting() && !this.found().length ? this.searchText().trim() : '',
  );
  /** What it has found; nothing until it has answered. */
  private readonly hits = signal<readonly Row[] | undefined>(undefined);
  protected readonly searching = computed(() => !!this.missed() && !this.hits());
  protected readonly shown = computed(() => {
    if (this.missed()) return this.hits() ?? [];
    return this.wanted() ? this.found() : this.rows().slice(0, this.drawn());
  });
  private readonly complete = computed(() => this.ended() && this.drawn() >= this.rows().length);
  /** How many pages that are by now: what its reader has asked for counts at later visits too. */
  private readonly reach = signal(pagesAtOnce);
  protected readonly waiting = computed(
    () => !this.rows().length && !this.ended() && this.page() < this.reach(),
  );
  /** What is said in place of rows. */
  protected readonly nothing = computed(() => (this.wanted() ? this.noHitText() : this.emptyText()));
  /** The next page is on its way, or will be asked for again. */
  protected readonly loading = signal(false);
  protected readonly atEnd = computed(() => !!this.wanted() || this.complete());

  constructor() {
    effect(() => {
      this.fetch();
      untracked(() => {
        this.rows.set([]);
        this.page.set(0);
        this.ended.set(false);
        this.reach.set(pagesAtOnce);
        void this.reload();
      });
    });
    effect((onCleanup) => {
      const text = this.missed();
      this.retries();
      this.hits.set(undefined);
      if (!text) return;
      // Who is still typing wants more than this.
      const timer = setTimeout(async () => {
        const hits = await this.search()!(text).catch(() => undefined);
        if (text !== this.missed()) return;
        this.hits.set(hits?.filter(this.keep()));
        this.settle(!hits);
      }, 300);
      onCleanup(() => clearTimeout(timer));
    });
    onRetry(() => {
      if (!this.due || this.newest) return;
      this.due = false;
      // Who waits at the end for more can't scroll there again.
      this.retries.update((retries) => retries + 1);
      if (this.old()) void this.load(1);
      // On a small phone the end lies below what shimmers in the place of the first rows.
      else if (this.waiting()) this.more();
    });
    // Made anew after every page, and some time after one that failed, it tells at once whether the end is
    // still in view.
    afterRenderEffect((onCleanup) => {
      this.rows();
      this.drawn();
      this.retries();
      if (this.atEnd()) return;
      // It tells how things stand, and then whenever somebody scrolls.
      let hasScrolled = false;
      const observer = new IntersectionObserver(
        (seen) => {
          const isWanted = hasScrolled || this.isAwaited || this.drawn() < this.rows().length;
          hasScrolled = true;
          if (isWanted && seen.at(-1)?.isIntersecting) this.more();
        },
        { threshold: tenths },
      );
      observer.observe(this.end().nativeElement);
      onCleanup(() => observer.disconnect());
    });
  }

  /** Loads from the first page again and empties the search; the rows stay until the new ones have come. */
  reload(): Promise<void> {
    this.searchText.set('');
    return this.load(1);
  }

  /** The same for what nobody has asked for: who is typing a search goes on with it. */
  refresh(): Promise<void> {
    return this.load(1);
  }

  /** `reload` for a page that comes into view: what is on its way already is new enough. */
  revisit(): void {
    if (this.newest?.page === 1) this.searchText.set('');
    else void this.reload();
  }

  private settle(failed: boolean): void {
    this.failed.set(failed);
    this.due = failed;
  }

  private more(): void {
    if (this.drawn() < this.rows().length) this.drawn.update((drawn) => drawn + this.step());
    // Without rows nobody scrolls: a keyboard came up, or the phone was turned.
    else if (!this.newest && (this.rows().length || this.waiting())) void this.load(this.page() + 1);
  }

  /** For who taps instead of scrolling, or wants to know what lies behind the pages without a row. */
  protected loadMore(): void {
    if (!this.rows().length && !this.waiting()) this.reach.update((pages) => pages + pagesAtOnce);
    this.more();
  }

  private async load(page: number): Promise<void> {
    const fetch = this.fetch();
    const run = (this.newest = { page });
    this.loading.set(true);
    if (page === 1) this.old.set(true);
    try {
      const answer = await fetch?.(page);
      if (!answer || run !== this.newest) return;
      const key = this.key();
      if (page === 1) this.known = new Set();
      // A record added meanwhile pushes the last row of one page to the top of the next.
      const fresh = answer.rows.filter((row) => !this.known.has(key(row)) && this.known.add(key(row)));
      this.rows.update((before) => [...(page === 1 ? [] : before), ...fresh.filter(this.keep())]);
      this.drawn.update((drawn) => (page === 1 ? 0 : drawn) + this.step());
      this.ended.set(answer.pages === undefined ? !fresh.length : page >= answer.pages);
      this.page.set(page);
      if (page === 1) this.old.set(!!answer.old);
      this.isAwaited = answer.pages === undefined && !!this.rows().length;
      this.settle(this.old());
      // With no row to show, nobody can scroll to the end.
      if (this.waiting()) await this.load(page + 1);
    } catch {
      // What has come stays.
      if (run === this.newest) {
        this.isAwaited = true;
        this.settle(true);
      }
    } finally {
      if (run === this.newest) {
        this.newest = undefined;
        this.loading.set(this.isAwaited);
      }
    }
  }
}

const tenths = Array.from({ length: 11 }, (_, i) => i / 10);

/** The usual search. A list that also looks elsewhere calls it from its own `matches`. */
export function anyFieldHolds(row: object, text: string): boolean {
  return Object.values(row).some((value) =>
    String(value ?? '')
      .toLowerCase()
      .includes(text),
  );
}
