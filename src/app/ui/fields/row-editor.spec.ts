import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { EnteredRows, RowEditor } from './row-editor';

function workers() {
  const name = signal('');
  const rows = new EnteredRows<{ name: string; phone: string }>([
    { kind: 'text', name: 'name', value: name, missing: 'Please enter name', trimmed: true },
    { kind: 'digits', name: 'phone', value: signal('') },
  ]);
  for (const worker of ['Anita', 'Ravi', 'Sunil']) {
    name.set(` ${worker} `);
    rows.add();
  }
  return { rows, name, names: () => rows.rows().map((row) => row.name) };
}

it('adds a row when nothing is wrong with it, and tells what is typed and not added', () => {
  const { rows, name, names } = workers();
  expect([names(), rows.pending()]).toEqual([['Anita', 'Ravi', 'Sunil'], false]);
  name.set(' ');
  expect([rows.add(), names().length, rows.pending()]).toEqual(['Please enter name', 3, false]);
  name.set('Vera');
  expect(rows.pending()).toBe(true);
});

it('puts an edited row back in its place, wherever that has moved to', () => {
  const { rows, name, names } = workers();
  rows.edit(rows.rows()[1]);
  rows.remove(rows.rows()[0]);
  name.set('Ravi K');
  rows.add();
  expect([names(), rows.edited()]).toEqual([['Ravi K', 'Sunil'], undefined]);
});

it('makes a new row of one that was removed while it was edited', () => {
  const { rows, names } = workers();
  rows.edit(rows.rows()[0]);
  rows.remove(rows.rows()[0]);
  expect(rows.edited()).toBeUndefined();
  rows.add();
  expect(names()).toEqual(['Ravi', 'Sunil', 'Anita']);
});

@Component({
  template:
    '<app-row-editor [rows]="rows"><ng-template let-row>{{ row.name }}</ng-template></app-row-editor>',
  imports: [RowEditor],
})
class Page {
  readonly rows = workers().rows;
}

it('spares what has moved up to a bin from the second tap on it', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular()] });
  const page = TestBed.createComponent(Page);
  const bin = () => page.nativeElement.querySelector('[aria-label="Remove 1"]') as HTMLButtonElement;
  await vi.waitFor(() => expect(bin()?.disabled).toBe(false));
  bin().click();
  await page.whenStable();
  bin().click();
  expect(page.componentInstance.rows.rows().map(({ name }) => name)).toEqual(['Ravi', 'Sunil']);
});
