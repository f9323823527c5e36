import {
  Component,
  ElementRef,
  ViewEncapsulation,
  afterRenderEffect,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle, Platform } from '@ionic/angular';
import { CachedLists } from '../core/outbox/cached-lists';
import { RestApi, rowsOf } from '../core/rest-api';
import { settings } from '../core/settings';
import type { Position } from '../device/position';

export interface MapPoint extends Position {
  label: string;
}

/** A map of the places where a record was worked on. */
@Component({
  selector: 'app-stage-map',
  template: `
    @if (shown()) {
      @if (heading()) {
        <h2 class="section-title">{{ heading() }}</h2>
      }
      <ion-card>
        <ion-card-header><ion-card-title>Map</ion-card-title></ion-card-header>
        @if (points().length) {
          <div #place class="stage-map"></div>
        } @else {
          <ion-card-content class="message">{{ emptyText() }}</ion-card-content>
        }
      </ion-card>
    }
  `,
  styleUrl: './stage-map.css',
  encapsulation: ViewEncapsulation.None,
  imports: [IonCard, IonCardContent, IonCardHeader, IonCardTitle],
})
export class StageMap {
  /** The map is centred on the first. */
  readonly points = input.required<readonly MapPoint[]>();
  /** Stands in the map's place while there are no points. */
  readonly emptyText = input('Location not available');
  /** Over the card; empty where the page says it already. */
  readonly heading = input('Location');
  /** A finger moves the map, and not the page. */
  readonly draggable = input(false, { transform: booleanAttribute });
  /** There is no map on iOS, except where a page asks for it. */
  readonly onIos = input(false, { transform: booleanAttribute });
  /** Opens the map service. Without one the map asks the server, or takes the last one that it gave. */
  readonly token = input<string>();

  private readonly ios = inject(Platform).is('ios');
  protected readonly shown = computed(() => !this.ios || this.onIos());
  private readonly api = inject(RestApi);
  private readonly lists = inject(CachedLists);
  private readonly place = viewChild<ElementRef<HTMLElement>>('place');
  private readonly tools = signal<Awaited<ReturnType<StageMap['load']>> | undefined>(undefined);

  constructor() {
    const loading = effect(() => {
      if (!this.place()) return;
      loading.destroy();
      void this.load().then((tools) => this.tools.set(tools));
    });
    afterRenderEffect((onCleanup) => {
      const tools = this.tools();
      const place = this.place()?.nativeElement;
      if (!tools || !place) return;
      const { leaflet, token } = tools;
      const icon = leaflet.icon({
        iconUrl: 'assets/imgs/openmap.png',
        iconSize: [32, 42],
        iconAnchor: [16, 39],
        popupAnchor: [0, -36],
      });
      // Built once: new points would take away the user's zoom.
      const points = untracked(this.points).map(({ label, latitude, longitude }) =>
        leaflet.marker([latitude, longitude], { icon, alt: label }).bindPopup(label),
      );
      const map = leaflet.map(place, {
        center: points[0].getLatLng(),
        zoom: 7,
        dragging: untracked(this.draggable),
        scrollWheelZoom: false,
        attributionControl: false,
        layers: [leaflet.tileLayer(settings.MAP_TILE_URL, { token } as object), ...points],
      });
      let isZooming = false;
      map.on('zoomanim', () => (isZooming = true)).on('moveend', () => (isZooming = false));
      // A zoom that is under way ends by itself, and fails where the map has gone.
      onCleanup(() => (isZooming ? map.once('moveend', () => map.remove()) : map.remove()));
    });
  }

  private async load() {
    const [{ default: leaflet }, token] = await Promise.all([
      import('leaflet'),
      this.token() || this.askForToken(),
    ]);
    return { leaflet, token };
  }

  /** Without a token the map shows its points on plain ground. */
  private async askForToken(): Promise<string> {
    if (!settings.MAP_TILE_URL.includes('{token}')) return '';
    const rows = await this.api
      .getMapToken()
      .then(rowsOf)
      .catch(() => []);
    const token = rows[0]?.mapmyindia_token;
    if (token) this.lists.saveMapToken(token);
    return token || (this.lists.retrieveMapToken() ?? '');
  }
}
