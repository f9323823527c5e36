import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { AccessFlags, Feature, isOffered } from '../core/access-flags';

export interface FirstScreen {
  features?: Feature[];
  url: string;
  /** The generation of observations to work with from here. */
  generation?: '1' | '2' | '3';
}

/** Where users begin, at the app's start and after signing in. */
export const userScreens: FirstScreen[] = [
  { features: ['issue_selected'], url: '/users/tabs/home' },
  { features: ['observation2_selected'], url: '/users/tabs/homemod' },
  { features: ['observation3_selected'], url: '/users/tabs/uauc3' },
  { features: ['checklist_selected'], url: '/users/tabs/inspections' },
  { features: ['sd_selected'], url: '/users/tabs/self-d-home' },
  { features: ['eptw_permit_selected'], url: '/users/tabs/eptw' },
  { url: '/users/tabs/profile' },
];

/** What their tab bar opens: self-declarations come before checklists, accident reports before permits. */
export const userTabScreens: FirstScreen[] = [
  { features: ['issue_selected'], url: '/users/tabs/home', generation: '1' },
  { features: ['observation2_selected'], url: '/users/tabs/homemod', generation: '2' },
  { features: ['observation3_selected'], url: '/users/tabs/uauc3', generation: '3' },
  { features: ['sd_selected'], url: '/users/tabs/self-d-home' },
  { features: ['checklist_selected'], url: '/users/tabs/inspections' },
  { features: ['accident_selected'], url: '/users/tabs/air' },
  { features: ['eptw_permit_selected'], url: '/users/tabs/eptw' },
  { url: '/users/tabs/profile' },
];

const dashboard = '/admin/tabs/action';

/** Administrators work with the newest generation that is on. */
const adminObservations: FirstScreen[] = [
  { features: ['observation3_selected'], url: dashboard, generation: '3' },
  { features: ['observation2_selected'], url: dashboard, generation: '2' },
  { features: ['issue_selected'], url: dashboard, generation: '1' },
];

const adminFeatures: Feature[] = [
  'sd_selected',
  'checklist_selected',
  'work_permit_selected',
  'eptw_permit_selected',
];

/** Where administrators begin after signing in. */
export const adminScreensAfterSignIn: FirstScreen[] = [
  ...adminObservations,
  { features: adminFeatures, url: dashboard },
  { url: '/admin/tabs/profile' },
];

/** Where they begin at the app's start, and what their tab bar opens. */
export const adminScreens: FirstScreen[] = [
  ...adminObservations,
  { features: [...adminFeatures, 'accident_selected', 'ir_selected'], url: dashboard },
  { url: '/admin/tabs/profile' },
];

/** The last row of each table is open to everybody. */
export const firstScreen = (screens: FirstScreen[], flags: AccessFlags) =>
  screens.find(({ features }) => isOffered(features, flags)) as FirstScreen;

const byTheApp = 'opened by the app';

/** Start-up, "Continue" and the tab bars each open a first screen, within seconds of one another. */
@Injectable({ providedIn: 'root' })
export class AutomaticMoves {
  private readonly controller = inject(NavController);
  private readonly router = inject(Router);
  private opening?: Promise<boolean>;

  /** Where the user is to stay, no later one moves them on. */
  open(url: string, { toStay = false } = {}): Promise<boolean> {
    return (this.opening = this.controller.navigateRoot(url, { info: toStay ? undefined : byTheApp }));
  }

  /** Moves users only while they are still where the app last put them: whoever has gone on stays there. */
  async moveOn(url: string, way?: { toStay: boolean }): Promise<void> {
    await this.opening;
    const latest = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    const hasGoneOn = latest && latest.extras.info !== byTheApp;
    if (!hasGoneOn && url !== this.router.url) await this.open(url, way);
  }
}
