import {
  AfterContentInit,
  Component,
  Injector,
  contentChild,
  contentChildren,
  effect,
  inject,
  input,
  output,
  runInInjectionContext,
  viewChild,
} from '@angular/core';
import { IonContent, IonFab, IonFabButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add } from 'ionicons/icons';
import { ChangeTopic, reloadSignal } from '../../core/screen/data-changed';
import { onVisit } from '../../core/screen/navigation';
import { onRetry } from '../../core/screen/reading';
import { sites } from '../../core/sites';
import type { Named } from '../../core/wire/rows/shared';
import { Choice } from '../fields/choice';
import { PickOrAdd } from '../fields/pick-or-add';
import { NotificationBell } from '../notification-bell';
import { PageHeader } from '../page-header';
import { PagedList } from './paged-list';
import { PullToRefresh } from './pull-to-refresh';

addIcons({ add });

/**
 * The site whose records a list shows: the first one, until the user chooses another. `firstAgain` forgets that
 * choice when they come back. To be called while the page is created.
 */
export function siteChoice({ firstAgain = false } = {}): Choice<Named> {
  const ask = sites();
  const site = new Choice<Named>({ idField: 'id', textField: 'name', missing: 'Please select Plant' });
  onVisit(() => {
    if (firstAgain) site.chosen.set(site.rows()?.[0]);
    void site.load(ask);
  });
  // Also where no field shows it.
  onRetry(() => site.retry());
  effect(() => {
    if (!site.chosen()) site.chosen.set(site.rows()?.[0]);
  });
  return site;
}

/**
 * A whole page of the tab bar with one site's records. Between its tags stand its `app-paged-list`s and what
 * belongs to them, a bell if it has one, and marked `above` what comes before the site. It reloads them at each
 * visit, at a pull and when a record of its topic has changed.
 */
@Component({
  selector: 'app-site-list',
  template: `
    <app-page-header top [title]="title()"><ng-content select="app-notification-bell" /></app-page-header>
    <ion-content>
      <app-pull-to-refresh [refresh]="reload" />
      <ng-content select="[above]" />
      @if (site(); as site) {
        <app-pick-or-add class="site" [emptyText]="siteText()" [choice]="site" />
      }
      <ng-content />
      <ion-fab slot="fixed" vertical="bottom" horizontal="end">
        <ion-fab-button [attr.aria-label]="addText()" (click)="add.emit()">
          <ion-icon aria-hidden="true" name="add" />
        </ion-fab-button>
      </ion-fab>
    </ion-content>
  `,
  styles: `
    .site {
      padding: 12px var(--app-gap) 4px;
    }

    /* On a phone on its side the search stands beside it, so that the list has the height. */
    @media (orientation: landscape) and (max-height: 500px) {
      .site {
        float: left;
        box-sizing: border-box;
        width: 50%;
        padding: 8px 0 8px var(--app-gap);
      }
    }

    /* Room under the last cards for the button that floats over them. */
    ion-content {
      --padding-bottom: 80px;
    }
  `,
  host: { class: 'ion-page', '[attr.title]': 'null' },
  imports: [IonContent, IonFab, IonFabButton, IonIcon, PageHeader, PickOrAdd, PullToRefresh],
})
export class SiteList implements AfterContentInit {
  private readonly injector = inject(Injector);

  readonly title = input.required<string>();
  readonly topic = input.required<ChangeTopic>();
  /** Where the user may choose it. */
  readonly site = input<Choice<Named>>();
  /** What the field says while there is no site. */
  readonly siteText = input('Site');
  /** Names the add button for screen readers. */
  readonly addText = input.required<string>();
  readonly add = output();

  private readonly bell = contentChild(NotificationBell);
  private readonly content = viewChild.required(IonContent);
  private readonly lists = contentChildren<PagedList<object>>(PagedList, { descendants: true });

  constructor() {
    onVisit(() => {
      for (const list of this.lists()) list.revisit();
    });
    effect(() => {
      this.site()?.id();
      void this.content().scrollToTop();
    });
  }

  // A change may have been waiting for this page: its lists have to know by then what they show.
  ngAfterContentInit(): void {
    runInInjectionContext(this.injector, () => reloadSignal(this.topic()).onChange(this.reload));
  }

  protected readonly reload = () => {
    this.bell()?.refresh();
    return Promise.all([this.site()?.reload(), ...this.lists().map((list) => list.reload())]);
  };
}
