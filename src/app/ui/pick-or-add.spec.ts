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
});
