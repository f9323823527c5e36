import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Overlays } from '../../core/screen/overlays';
import { ListedRow } from '../fields/listed-row';
import { FormSheet } from '../form-sheet';
import { ListedPerson, PeopleList, PersonForm } from './people-list';

@Component({
  template: `
    <app-people-list [count]="4" [heading]="heading" [lines]="lines" [form]="form" [(people)]="people">
      <ng-template />
    </app-people-list>
  `,
  imports: [PeopleList],
})
class Host {
  readonly people = signal<readonly ListedPerson[]>([{ employee_name: 'Anita' }, { employee_name: 'Ravi' }]);
  readonly heading = (place: number) => `Person ${place}`;
  readonly lines = () => [];
  name = '';
  late: Promise<unknown> = Promise.resolve();
  readonly form: PersonForm<ListedPerson> = {
    start: (person) => (this.name = person?.employee_name ?? ''),
    keep: () => {
      const { name } = this;
      return () => (this.name = name);
    },
    check: () => undefined,
    entry: async () => {
      const entry = { employee_name: this.name };
      await this.late;
      return entry;
    },
  };
}

async function list() {
  TestBed.configureTestingModule({
    providers: [{ provide: Overlays, useValue: {} }],
  });
  // Without the modal and its animations.
  TestBed.overrideComponent(FormSheet, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(Host);
  await fixture.whenStable();
  const host = fixture.componentInstance;
  const sheet: FormSheet = fixture.debugElement.query(By.directive(FormSheet)).componentInstance;
  return {
    host,
    sheet,
    names: () => host.people().map((person) => person.employee_name),
    add: () => fixture.nativeElement.querySelector('ion-button').click(),
    edit: (index: number) =>
      fixture.debugElement.queryAll(By.directive(ListedRow))[index].componentInstance.edit.emit(),
    save: async (name: string) => {
      host.name = name;
      sheet.save.emit();
      await fixture.whenStable();
    },
    settle: () => fixture.whenStable(),
  };
}

it('puts a changed person in their own place, and nobody there after the form was closed', async () => {
  const { add, edit, names, save, settle, sheet } = await list();
  edit(1);
  await settle();
  expect(sheet.heading()).toBe('Person 2');
  await save('Ravi K');
  expect([names(), sheet.open()]).toEqual([['Anita', 'Ravi K'], false]);
  edit(0);
  await settle();
  sheet.open.set(false);
  await settle();
  add();
  await save('Sunil');
  expect(names()).toEqual(['Anita', 'Ravi K', 'Sunil']);
});

it('drops an entry that comes when its form is closed, and leaves the next form alone', async () => {
  const { host, add, names, save, settle, sheet } = await list();
  let arrive!: (_: unknown) => void;
  host.late = new Promise((resolve) => (arrive = resolve));
  add();
  await save('Sunil');
  expect(sheet.saving()).toBe(true);
  sheet.open.set(false);
  await settle();
  add();
  await settle();
  arrive(undefined);
  await vi.waitFor(() => expect(sheet.saving()).toBe(false));
  expect([names(), sheet.open()]).toEqual([['Anita', 'Ravi'], true]);
});

it('brings back what was said of somebody new when the form was cancelled, also after a look at others', async () => {
  const { host, add, edit, names, save, settle, sheet } = await list();
  const cancel = async () => {
    await settle();
    sheet.open.set(false);
    await settle();
  };
  add();
  host.name = 'Sunil';
  await cancel();
  edit(0);
  expect(host.name).toBe('Anita');
  await cancel();
  add();
  expect(host.name).toBe('Sunil');
  await save('Sunil');
  add();
  expect([names(), host.name]).toEqual([['Anita', 'Ravi', 'Sunil'], '']);
});
