import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Choice, ChoiceOptions } from './choice';

interface Place {
  id: number | string;
  name: string;
}

function choice(options: Partial<ChoiceOptions<Place>> = {}) {
  const places = new Choice<Place>({
    idField: 'id',
    textField: 'name',
    others: '-1',
    missing: 'Please select Location',
    untyped: 'Please enter Location',
    ...options,
  });
  places.rows.set([{ id: 4, name: 'Boiler House' }]);
  return places;
}

describe('Choice', () => {
  it('saves a typed entry once, and takes the listed one of equal text', async () => {
    const saved: string[] = [];
    const places = choice({ save: async (text) => saved.push(text) + 10 });
    places.type(' boiler house ');
    expect(await places.resolve()).toBe(4);
    places.type(' Jetty ');
    expect(await Promise.all([places.resolve(), places.resolve()])).toEqual([11, 11]);
    expect(places.chosen()).toEqual({ id: 11, name: 'Jetty' });
    expect(saved).toEqual(['Jetty']);
  });

  it('leaves a choice alone that was made while a typed entry was being saved', async () => {
    let answer!: (id: number) => void;
    const places = choice({ save: () => new Promise((resolve) => (answer = resolve)) });
    places.type('Jetty');
    const id = places.resolve();
    places.chosen.set({ id: 4, name: 'Boiler House' });
    answer(11);
    expect(await id).toBe(4);
    expect(places.entries().map(({ name }) => name)).toContain('Jetty');
  });

  it('drops what was typed once a listed entry is chosen', async () => {
    const places = choice();
    places.type('Jetty');
    places.chosen.set({ id: 4, name: 'Boiler House' });
    expect(await places.resolve()).toBe(4);
  });

  it('says what is missing', () => {
    const places = choice();
    expect(places.check()).toBe('Please select Location');
    places.type('  ');
    expect(places.check()).toBe('Please enter Location');
    places.type('Jetty');
    expect(places.check()).toBeUndefined();
  });

  it("offers the record's own entry when the list no longer has it", () => {
    const places = choice();
    places.chosen.set({ id: 9, name: 'Old Store' });
    expect(places.entries().map(({ name }) => name)).toEqual(['Boiler House', 'Old Store', 'Others']);
    // One that is known by its identifier alone has no name until the list has come.
    places.chosen.set({ id: 9, name: '' });
    expect(places.entries().map(({ name }) => name)).toEqual([
      'Boiler House',
      '(no longer listed)',
      'Others',
    ]);
    places.rows.set(undefined);
    expect(places.entries()).toEqual([]);
  });

  it('follows a choice made elsewhere, and drops the list of an earlier one', async () => {
    const area = signal<string | number | undefined>(undefined);
    const answers = new Map<string | number, (rows: Place[]) => void>();
    const places = choice();
    TestBed.runInInjectionContext(() =>
      places.follow(area, (of) => new Promise((resolve) => answers.set(of, resolve))),
    );
    const pick = (id?: string | number) => {
      area.set(id);
      TestBed.tick();
    };
    // The edited record's own place stays while its area does.
    places.chosen.set({ id: 4, name: 'Boiler House' });
    pick('31');
    expect(places.id()).toBe(4);
    // The same one, as its list has it.
    pick(31);
    expect(places.id()).toBe(4);
    pick(32);
    expect(places.id()).toBeUndefined();
    answers.get(32)?.([{ id: 5, name: 'Jetty' }]);
    answers.get('31')?.([{ id: 6, name: 'Old Store' }]);
    await new Promise((resolve) => setTimeout(resolve));
    expect(places.rows()).toEqual([{ id: 5, name: 'Jetty' }]);
    // The record comes anew, by now in another area.
    places.chosen.set({ id: 6, name: 'Old Store' });
    pick(31);
    expect(places.id()).toBe(6);
    places.chosen.set({ id: 5, name: 'Jetty' });
    // What it follows may follow something else.
    pick(undefined);
    expect([places.chosen(), places.rows()]).toEqual([undefined, undefined]);
  });

  it('says what has to be chosen first', () => {
    const [plant, area, place] = ['Plant', 'Area', 'Place'].map((name) =>
      choice({ missing: `Please select ${name}` }),
    );
    TestBed.runInInjectionContext(() => {
      area.follow(plant, async () => []);
      place.follow(area, async () => []);
    });
    expect([plant.first(), place.first()]).toEqual([undefined, 'Please select Plant']);
    plant.chosen.set({ id: 1, name: 'Raipur' });
    expect([area.first(), place.first()]).toEqual([undefined, 'Please select Area']);
    area.chosen.set({ id: 2, name: 'Yard' });
    expect(place.first()).toBeUndefined();
  });

  it('opens once its list has come, and asks again for one that failed to', async () => {
    const places = choice();
    const list = vi
      .fn()
      .mockRejectedValueOnce('no network')
      .mockResolvedValue([{ id: 5, name: 'Jetty' }]);
    void places.load(list);
    expect(places.trouble()).toBeUndefined();
    expect(await places.canOpen()).toBe(false);
    expect(places.trouble()).toContain('could not be loaded');
    expect(await places.canOpen()).toBe(true);
    expect(places.trouble()).toBeUndefined();
  });
});
