import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Entries, firesInput } from './entries';
import { Overlays } from './overlays';

/** A part of a page that is saved by itself, as a sheet is. */
@Component({ selector: 'app-part', template: '<input class="part" />' })
class Part {
  readonly entries = new Entries();
  readonly choose = firesInput();
}

@Component({ template: '<input class="page" /><app-part />', imports: [Part] })
class Page {
  readonly entries = new Entries();
  readonly part = viewChild.required(Part);
}

it('asks before entries are thrown away, until all of them are saved', async () => {
  const ask = vi.fn(async () => false);
  TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: { ask } }] });
  const page = TestBed.createComponent(Page);
  const { entries, part } = page.componentInstance;
  const type = (place: string) =>
    page.nativeElement.querySelector(place).dispatchEvent(new Event('input', { bubbles: true }));
  expect(await entries.mayLeave()).toBe(true);

  part().choose();
  expect(await entries.mayLeave()).toBe(false);
  part().entries.saved();
  expect(await entries.mayLeave()).toBe(true);

  type('.page');
  expect(await part().entries.mayLeave()).toBe(true);
  type('.part');
  part().entries.saved();
  expect(await entries.mayLeave()).toBe(false);
  type('.part');
  entries.saved();
  expect(await entries.mayLeave()).toBe(true);
  expect(ask).toHaveBeenCalledTimes(2);
});
