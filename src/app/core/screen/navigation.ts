import { Location } from '@angular/common';
import { Injectable, Injector, Signal, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { Observable, filter, map, pairwise, startWith } from 'rxjs';
import { askToLeave, isBegun } from './entries';
import { historySteps } from './history-steps';
import { Overlays } from './overlays';

/**
 * Records don't belong into an address, where histories and logs keep their names: it holds their key in the session's
 * storage instead. Nor do texts that are longer than this.
 */
const longest = 1000;
const beside = 'orvane-param-';
let kept = 0;

/** What can stand over a page. One that is closing is `presented` no longer. */
const covers = 'ion-modal, ion-alert, ion-action-sheet, ion-popover';
type Cover = HTMLElement & { presented: boolean; backdropDismiss: boolean; dismiss(): Promise<unknown> };

interface Way {
  /** The page becomes the only one: nothing lies behind it. */
  root?: boolean;
  /** The page takes the place of the present one. */
  replace?: boolean;
}

@Injectable({ providedIn: 'root' })
export class Navigation {
  private readonly controller = inject(NavController);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly injector = inject(Injector);
  private left?: number;
  /** The next step through the history is the app's own: out of a page, or back to one that was left unasked. */
  private expected?: 'leave' | 'return';

  constructor() {
    historySteps.guard = (step) => this.guard(step);
  }

  /** Opens a page. Parameters travel as texts, records as JSON text; absent ones are left out. */
  open(path: string, params: Record<string, unknown> = {}, { root, replace }: Way = {}): Promise<boolean> {
    const texts: Record<string, string> = {};
    for (const [name, value] of Object.entries(params)) {
      if (value === null || value === undefined) continue;
      const text = typeof value === 'object' ? JSON.stringify(value) : String(value);
      texts[name] = typeof value === 'object' || text.length > longest ? keepBeside(text) : text;
    }
    const address = [path, texts];
    if (root) return this.controller.navigateRoot(address);
    // The history keeps this beside the address, also over a reload.
    const behind = replace ? history.state?.behind : this.router.url;
    return this.controller.navigateForward(address, { replaceUrl: replace, state: { behind } });
  }

  /** To the page behind this one. */
  async back(): Promise<void> {
    // Behind pages that were not opened here, such as those that the device's back key returned to, Ionic
    // knows it.
    if (history.state?.behind || !(await this.controller.pop())) this.stepBack();
  }

  /** To a page that may lie behind this one or not. This one goes for good: nobody comes back to it. */
  leaveFor(path: string, params: Record<string, string> = {}): void {
    if (history.state?.behind?.split(';')[0] === path) this.stepBack();
    else void this.controller.navigateBack([path, params], { replaceUrl: true });
  }

  /**
   * The browser's back button has left the page already. Where something lies over the page, or entries would be lost,
   * it comes back, and closes that or asks.
   */
  private guard(step: PopStateEvent): void {
    const { expected } = this;
    const overlays = () => this.injector.get(Overlays);
    this.expected = undefined;
    const behind = this.router.lastSuccessfulNavigation()?.extras.state?.['behind'];
    const cover = [...document.querySelectorAll<Cover>(covers)].findLast(({ presented }) => presented);
    if (expected === 'return') step.stopImmediatePropagation();
    else if (!expected && this.location.path() === behind && (cover || overlays().isBusy || isBegun())) {
      step.stopImmediatePropagation();
      this.expected = 'return';
      history.forward();
      // While something is being saved all stays as it is: its form may have to show its entries again.
      if (overlays().isBusy) return;
      // So does what only its own buttons close.
      if (cover) void (cover.backdropDismiss && cover.dismiss());
      else void askToLeave(overlays()).then((isSure) => isSure && this.stepBack());
    }
  }

  /** A busy device may hand over a second tap before the first one has had its effect. */
  private stepBack(): void {
    const { navigationId } = history.state ?? {};
    if (navigationId && navigationId === this.left) return;
    this.left = navigationId;
    this.expected = 'leave';
    this.controller.back();
  }
}

/** A parameter that the page was opened with. Read it while the page is created: Ionic keeps pages alive. */
export function routeParam(name: string): string | null {
  const text = inject(ActivatedRoute).snapshot.paramMap.get(name);
  return text?.startsWith(beside) ? sessionStorage.getItem(text) : text;
}

/** The same for a record; null when it is missing or no JSON text. */
export function routeRecord<T>(name: string): T | null {
  try {
    return JSON.parse(routeParam(name) ?? 'null');
  } catch {
    return null;
  }
}

/**
 * Runs at every visit of the page that is being created. Ionic's own hooks are silent when a tab comes back
 * from a page outside the tab bar.
 */
export function onVisit(run: () => unknown): void {
  comingAndGoing()
    .pipe(filter(Boolean), takeUntilDestroyed())
    .subscribe(() => run());
}

/** Runs whenever the user comes back to the page that is being created, so not at the first visit. */
export function onReturn(run: () => unknown): void {
  comingAndGoing()
    .pipe(startWith(true), pairwise(), takeUntilDestroyed())
    .subscribe(([before, now]) => now && !before && run());
}

/** Whether the user is on the page that is being created: Ionic keeps it alive behind others. */
export function inSight(): Signal<boolean> {
  return toSignal(comingAndGoing(), { initialValue: true });
}

let lastTap: object;

/**
 * For what a tap opens only after a while, made while the page is created. To be called at the tap; what it gives
 * tells whether that is still wanted: whoever has left the page, or tapped on something else that takes its time, is
 * not to be disturbed.
 *
 *     private readonly tapped = lateTaps();
 *
 *     const isWanted = this.tapped();
 *     const report = await this.report.needed();
 *     if (report && isWanted()) this.navigation.open(…);
 */
export function lateTaps(): () => () => boolean {
  const seen = inSight();
  return () => {
    const tap = (lastTap = {});
    return () => tap === lastTap && seen();
  };
}

function comingAndGoing(): Observable<boolean> {
  const router = inject(Router);
  // Its own address by now, also for what a page creates later.
  const own = router.url;
  return router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(({ urlAfterRedirects }) => urlAfterRedirects === own),
  );
}

/**
 * The storage holds some 5 MB: what was opened first makes room. The same text keeps its key, so that a second tap
 * asks for the same address and opens nothing more.
 */
function keepBeside(text: string): string {
  const known = Object.keys(sessionStorage).find(
    (key) => key.startsWith(beside) && sessionStorage.getItem(key) === text,
  );
  if (known) return known;
  const key = `${beside}${Date.now()}-${kept++}`;
  for (;;) {
    try {
      sessionStorage.setItem(key, text);
      return key;
    } catch (full) {
      const [oldest] = Object.keys(sessionStorage)
        .filter((other) => other.startsWith(beside))
        .sort();
      if (!oldest) throw full;
      sessionStorage.removeItem(oldest);
    }
  }
}
