import { bootstrapApplication } from '@angular/platform-browser';
import { RouteReuseStrategy, provideRouter, withDisabledInitialNavigation } from '@angular/router';
import { IonicRouteStrategy, provideIonicAngular } from '@ionic/angular';
import { LocalStore } from './app/core/local-store';
import { AppComponent } from './app/shell/app.component';
import { routes } from './app/shell/routes';

// Everything reads the store as it starts, so its files are read first.
const store = new LocalStore();
await store.load();
await bootstrapApplication(AppComponent, {
  providers: [
    { provide: LocalStore, useValue: store },
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideIonicAngular({ mode: 'md', useSetInputAPI: true }),
    // The root component decides where to begin, whatever the address says.
    provideRouter(routes, withDisabledInitialNavigation()),
  ],
});
