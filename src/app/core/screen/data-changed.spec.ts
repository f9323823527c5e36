import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LocalStore } from '../local-store';
import { ChangeTopic, reloadSignal } from './data-changed';

let reloads: string[];

@Component({ template: '' })
class ListPage {
  constructor() {
    const name = `list ${++pages}`;
    reloadSignal('dataUpdateAdminEPTW').onChange(() => reloads.push(name));
  }
}
let pages: number;

const signal = (topic: ChangeTopic) => TestBed.runInInjectionContext(() => reloadSignal(topic));

describe('reloadSignal', () => {
  beforeEach(() => {
    reloads = [];
    pages = 0;
  });

  it('reloads every open list, and the first one opened later when none was', () => {
    signal('dataUpdateAdminEPTW').raise();
    expect(signal('dataUpdateAdminEPTW').pending).toBe(true);
    const first = TestBed.createComponent(ListPage);
    TestBed.createComponent(ListPage);
    expect(reloads).toEqual(['list 1']);
    expect(signal('dataUpdateAdminEPTW').pending).toBe(false);

    signal('dataUpdateAdminEPTW').raise();
    first.destroy();
    signal('dataUpdateAdminEPTW').raise();
    expect(reloads).toEqual(['list 1', 'list 1', 'list 2', 'list 2']);
  });

  it('remembers a pending reload over a restart, except for lists by filter', () => {
    const store = TestBed.inject(LocalStore);
    store.set('dataUpdateAdminEPTW', '1');
    store.set('dataUpdateAdminUAUC3Filter', '1');
    TestBed.createComponent(ListPage);
    TestBed.runInInjectionContext(() =>
      reloadSignal('dataUpdateAdminUAUC3Filter').onChange(() => reloads.push('by filter')),
    );
    expect(reloads).toEqual(['list 1']);
  });
});
