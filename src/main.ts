import { bootstrapApplication } from '@angular/platform-browser';
import {
  RouteReuseStrategy,
  provideRouter,
  withDisabledInitialNavigation,
  withRouterConfig,
} from '@angular/router';
// What loads with the first screen takes Ionic piece by piece: '@ionic/angular' itself brings the controls of all screens.
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideIonicAngular } from '@ionic/angular/provide';
import './app/core/screen/history-steps';
import { LocalStore } from './app/core/local-store';
import { Overlays } from './app/core/screen/overlays';
import { AppComponent } from './app/shell/app.component';
import { routes } from './app/shell/routes';

const say = (text: string) => (document.querySelector('app-root')!.textContent = text);

// Tabs of one browser share the stored files and would overwrite each other's records: one runs, the others wait.
// Device web views and plain http addresses may lack locks.
if (navigator.locks) {
  const waiting = setTimeout(say, 1000, 'Orvane is open in another tab. Close that one to go on here.');
  await new Promise<void>((go) => {
    void navigator.locks.request('orvane', () => (go(), new Promise(() => undefined)));
  });
  clearTimeout(waiting);
}

// Everything reads the store as it starts, so its files are read first.
const store = new LocalStore();
const whole = await store.load().catch((error: unknown) => {
  say('Orvane cannot reach the data saved on this device. Please close it and open it again.');
  throw error;
});

const app = await bootstrapApplication(AppComponent, {
  providers: [
    { provide: LocalStore, useValue: store },
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideIonicAngular({ mode: 'md', useSetInputAPI: true }),
    // The root component decides where to begin, whatever the address says.
    provideRouter(
      routes,
      withDisabledInitialNavigation(),
      // A path that leads nowhere leaves users where they are.
      withRouterConfig({ resolveNavigationPromiseOnError: true }),
    ),
  ],
});
if (!whole) {
  app.injector.get(Overlays).toastMsgLong('Some saved data could not be read. Please restart the app.');
}
