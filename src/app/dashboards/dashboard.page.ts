/*
 * Hosts the dashboard's sections and decides which one is open. The access flags give the offered
 * sections; a tap chooses among them, and without a valid tap the choice falls to the section
 * remembered in the store. Whatever is open joins the visited ones and is written back to the
 * store, so the next start can begin from it.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { IonContent, IonIcon, IonLabel, IonProgressBar, IonSegment, IonSegmentButton } from '@ionic/angular';
import { TAG_OPEN_SECTION } from '../core/constants';
import { LocalStore } from '../core/local-store';
import { onVisit } from '../core/screen/navigation';
import { SignedInUser } from '../core/signed-in-user';
import { UserAccess } from '../core/user-access';
import { UserProfile } from '../core/user-profile';
import { askForLocation } from '../device/position';
import { NotificationBell } from '../ui/notification-bell';
import { PageHeader } from '../ui/page-header';
import { ChartSection } from './chart-section';
import { DashboardScope } from './scope';
import { Section, offeredSections, openSection } from './sections';

/** The administrators' first screen: the figures of every feature that is on, one section at a time. */
@Component({
  selector: 'app-action',
  templateUrl: './dashboard.page.html',
  styleUrl: './dashboard.page.css',
  providers: [DashboardScope],
  imports: [
    ChartSection,
    IonContent,
    IonIcon,
    IonLabel,
    IonProgressBar,
    IonSegment,
    IonSegmentButton,
    NgComponentOutlet,
    NotificationBell,
    PageHeader,
  ],
})
export default class DashboardPage {
  private readonly access = inject(UserAccess);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);
  protected readonly scope = inject(DashboardScope);

  protected readonly userName = signal(this.user.getLoginUserName());
  protected readonly offered = computed(() => offeredSections(this.access.flags()));
  /** Lasts until the app starts again. */
  private readonly remembered = this.store.get(TAG_OPEN_SECTION);
  protected readonly tapped = signal<unknown>(undefined);
  /**
   * A tapped id counts only while its section is offered; if the flags withdraw it, `openSection`
   * decides anew from the remembered id.
   */
  protected readonly open = computed(
    () =>
      this.offered().find(({ id }) => id === this.tapped()) ??
      openSection(this.remembered, this.access.flags()),
  );
  /** Sections keep their figures when another one is opened. */
  protected readonly visited = linkedSignal<Section | undefined, Section[]>({
    source: this.open,
    // The set drops repeats and keeps the order of first visits: opening A, B, then A again leaves
    // A, B. It compares sections by identity, not by id.
    computation: (open, before) => [...new Set([...(before?.value ?? []), ...(open ? [open] : [])])],
  });

  constructor() {
    // The name is copied into a signal, so it must be read again after the profile's refresh and
    // on visits.
    const showName = () => this.userName.set(this.user.getLoginUserName());
    void inject(UserProfile).refresh().then(showName);
    onVisit(showName);
    void askForLocation();
    // Stores '0' when no section is open. The earlier value was already read into `remembered` by
    // a field initialiser, before this effect can overwrite it.
    effect(() => this.store.set(TAG_OPEN_SECTION, this.open()?.id ?? '0'));
  }
}
