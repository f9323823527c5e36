import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Choice, ChoiceOptions } from './pick-or-add';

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
    places.type('Jetty');
    expect(await places.resolve()).toBe(11);
    expect(await places.resolve()).toBe(11);
    expect(saved).toEqual(['Jetty']);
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
  });

  it('follows a choice made elsewhere, and drops the list of an earlier one', async () => {
    const area = signal<string | undefined>(undefined);
    const answers = new Map<string, (rows: Place[]) => void>();
    const places = choice();
    TestBed.runInInjectionContext(() =>
      places.follow(area, (of) => new Promise((resolve) => answers.set(of, resolve))),
    );
    const pick = (name: string) => {
      area.set(name);
      TestBed.tick();
    };
    // The edited record's own place stays while its area does.
    places.chosen.set({ id: 4, name: 'Boiler House' });
    pick('slow');
    expect(places.id()).toBe(4);
    pick('fast');
    expect(places.id()).toBeUndefined();
    answers.get('fast')?.([{ id: 5, name: 'Jetty' }]);
    answers.get('slow')?.([{ id: 6, name: 'Old Store' }]);
    await new Promise((resolve) => setTimeout(resolve));
    expect(places.rows()).toEqual([{ id: 5, name: 'Jetty' }]);
  });

  it('asks again for a list that failed to come', async () => {
    const places = choice();
    const list = vi
      .fn()
      .mockRejectedValueOnce('no network')
      .mockResolvedValue([{ id: 5, name: 'Jetty' }]);
    await places.load(list);
    expect(places.canOpen()).toBe(false);
    await vi.waitFor(() => expect(places.canOpen()).toBe(true));
  });
});
