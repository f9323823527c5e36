import { Component, DestroyRef, inject, signal } from '@angular/core';

/** Says the title of each page that opens, to those who don't see it change. */
@Component({
  selector: 'app-page-title',
  host: { 'aria-live': 'polite' },
  template: '{{ title() }}',
  styles: `
    :host {
      position: absolute;
      overflow: hidden;
      width: 1px;
      height: 1px;
      clip-path: inset(50%);
    }
  `,
})
export class PageTitle {
  protected readonly title = signal('');

  constructor() {
    // It doesn't bubble.
    const way = { capture: true };
    const say = ({ target }: Event) => {
      const page = target as Element;
      // A dialog takes the focus, and its name is read with it.
      if (page.closest('ion-modal')) return;
      const titles = [...page.querySelectorAll<HTMLElement>('ion-title, h1')];
      this.title.set(titles.find((title) => title.offsetParent)?.textContent?.trim() ?? '');
    };
    document.addEventListener('ionViewDidEnter', say, way);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('ionViewDidEnter', say, way));
  }
}
