import { Injectable } from '@angular/core';
import { BehaviorSubject, Observable, defer, fromEvent, map, merge, startWith } from 'rxjs';

const online = () => navigator.onLine;

/** Whether the device is online. */
@Injectable({ providedIn: 'root' })
export class ConnectionService {
  /** Follows the device by itself; whoever learns more may publish here too. */
  readonly connectionState = new BehaviorSubject(online());

  constructor() {
    this.createOnline$().subscribe(this.connectionState);
  }

  isConnectionAvailable(): boolean {
    return this.connectionState.value;
  }

  /** A stream of one's own: the present state at once, then every change. */
  createOnline$(): Observable<boolean> {
    return defer(() =>
      merge(fromEvent(window, 'offline'), fromEvent(window, 'online')).pipe(map(online), startWith(online())),
    );
  }
}
