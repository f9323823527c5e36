/*
 * Draws each row through the caller's template in a sideways strip that snaps page by page.
 * Scrolling hands the strip to a handler, which turns its offset into the index that lights a dot.
 * The dots only follow: they are hidden from screen readers and do not move the strip. A single
 * row fills the width and gets no dots.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, contentChild, input, signal } from '@angular/core';

/** Cards side by side, to be swiped, with a dot for each. The template between the tags draws one. */
@Component({
  selector: 'app-swipe-pages',
  template: `
    <div class="pages" role="group" tabindex="0" aria-label="Pages" #pages (scroll)="look(pages)">
      @for (row of rows(); track $index) {
        <div class="page" [class.one-of-several]="rows().length > 1">
          <ng-container
            [ngTemplateOutlet]="template()"
            [ngTemplateOutletContext]="{ $implicit: row, number: $index + 1 }"
          />
        </div>
      }
    </div>
    @if (rows().length > 1) {
      <div class="dots" aria-hidden="true">
        @for (row of rows(); track $index) {
          <span [class.lit]="$index === shown()"></span>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .pages {
      display: flex;
      gap: 12px;
      overflow-x: auto;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }

    .page {
      flex: 0 0 100%;
      min-width: 0;
      scroll-snap-align: start;
      scroll-snap-stop: always;
    }

    /* The next one looks in. */
    .one-of-several {
      flex-basis: calc(100% - 24px);
    }

    .dots {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
      justify-content: center;
      padding: 12px 0 4px;
    }

    .dots span {
      width: 8px;
      height: 8px;
      border-radius: 50%;
      background: var(--app-field-line);
    }

    .dots .lit {
      background: var(--ion-color-primary);
    }
  `,
  imports: [NgTemplateOutlet],
})
export class SwipePages<Row> {
  readonly rows = input.required<readonly Row[]>();

  /**
   * Gets the row as its implicit value and `number` counted from 1. Reading it throws if the
   * caller puts no template between the tags.
   */
  protected readonly template =
    contentChild.required<TemplateRef<{ $implicit: Row; number: number }>>(TemplateRef);
  protected readonly shown = signal(0);

  protected look(pages: HTMLElement): void {
    // Rounds because pages are narrower than the strip: at 360px a page takes 336 plus a 12 gap,
    // so the second rests at 348, and 348 / 360 gives 1.
    this.shown.set(Math.round(pages.scrollLeft / pages.clientWidth));
  }
}
