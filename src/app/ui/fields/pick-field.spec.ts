import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PickField } from './pick-field';

interface Person {
  id: number | string;
  emp_name: string | null;
}

@Component({
  template: `<app-pick-field
    [items]="people()"
    idField="id"
    textField="emp_name"
    emptyText="Select"
    [value]="value()"
    [canOpen]="canOpen"
    (picked)="picked.push($event)"
  />`,
  imports: [PickField],
})
class Form {
  readonly people = signal<Person[]>([
    { id: 7, emp_name: 'Asha Rao' },
    { id: 8, emp_name: null },
    { id: '9', emp_name: 'Vikram Shah' },
    { id: 0, emp_name: 'Nobody' },
  ]);
  readonly value = signal<unknown>(undefined);
  readonly picked: Person[] = [];
  canOpen = () => true;
}

const rows = () => [...document.querySelectorAll<HTMLElement>('[role=radio]')];
const texts = () => rows().map((row) => row.textContent.trim());
const marked = () => rows().findIndex((row) => row.ariaChecked === 'true');

async function open(prepare: (form: Form) => void = () => undefined) {
  const fixture = TestBed.createComponent(Form);
  const form = fixture.componentInstance;
  prepare(form);
  await fixture.whenStable();
  fixture.nativeElement.querySelector('button').click();
  await fixture.whenStable();
  return {
    form,
    async tap(text: string) {
      const buttons = document.querySelectorAll<HTMLElement>('app-typeahead :is(ion-button, button)');
      [...buttons].find((button) => button.textContent.trim() === text)!.click();
      await fixture.whenStable();
    },
    async search(text: string) {
      const bar = document.querySelector('ion-searchbar')!;
      bar.dispatchEvent(new CustomEvent('ionInput', { detail: { value: text } }));
      await fixture.whenStable();
    },
    isOpen: () => document.querySelector('ion-modal')!.isOpen,
  };
}

describe('PickField', () => {
  // Ionic moves an open modal out of the form.
  afterEach(() => document.querySelector('ion-modal')?.remove());

  it.each([
    ['a number', 7, 0],
    ['its text', '7', 0],
    ['a text given as number', 9, 2],
    ['the identifier 0', '0', 3],
    ['nothing', null, -1],
    ['an identifier that no row has', 5, -1],
  ])('marks the row of %s', async (_, value, row) => {
    await open((form) => form.value.set(value));
    expect(marked()).toBe(row);
  });

  it('hands the chosen row over and closes', async () => {
    const { form, tap, isOpen } = await open((form) => form.value.set('7'));
    await tap('Vikram Shah');
    expect(form.picked).toEqual([form.people()[2]]);
    expect(isOpen()).toBe(false);
  });

  it('hands the marked row over on "Done"', async () => {
    const { form, tap } = await open((form) => form.value.set('7'));
    await tap('Done');
    expect(form.picked).toEqual([form.people()[0]]);
  });

  it('stays open on "Done" without a choice', async () => {
    const { form, tap, isOpen } = await open();
    await tap('Done');
    expect(form.picked).toEqual([]);
    expect(isOpen()).toBe(true);
  });

  it('changes nothing on "Cancel"', async () => {
    const { form, tap, isOpen } = await open((form) => form.value.set(7));
    await tap('Cancel');
    expect(form.picked).toEqual([]);
    expect(isOpen()).toBe(false);
  });

  it('stays closed while the page says so', async () => {
    await open((form) => (form.canOpen = () => false));
    expect(rows()).toEqual([]);
  });

  it('finds any run of letters, in any case, also among thousands', async () => {
    const { search } = await open((form) =>
      form.people.update((people) => [
        ...people,
        ...Array.from({ length: 2000 }, (_, index) => ({ id: `E${index}`, emp_name: `Worker ${index}` })),
      ]),
    );
    expect(rows().length).toBeLessThan(200);
    await search('WORKER 199');
    expect(texts()).toEqual([
      'Worker 199',
      ...Array.from({ length: 10 }, (_, index) => `Worker 199${index}`),
    ]);
    await search(' rao');
    expect(texts()).toEqual(['Asha Rao']);
    await search('');
    expect(texts().slice(0, 3)).toEqual(['Asha Rao', '', 'Vikram Shah']);
  });
});
