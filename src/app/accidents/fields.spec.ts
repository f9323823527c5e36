import type { AccidentReport } from '../core/wire/rows/accidents';
import {
  accidentFields,
  fillInvestigation,
  fillMore,
  fillReport,
  formTime,
  happened,
  reportRecord,
  wizardTime,
} from './fields';

/** What the server's list says of a report. */
const stored: AccidentReport = {
  id: 12,
  accident_id: 'AIR-1',
  organization_ref_id: 3,
  plant_ref_id: 31,
  area_ref_id: 311,
  incident_type: 2,
  critical: 'High',
  description_type: 0,
  accident_description: '4',
  description: 'Faulty electrical equipment',
  cause: 'Touched a cable',
  corrective_action: 'Power off',
  property_damage: '-NA-',
  env_damage: null,
  other_remarks: 'null',
  incident_date_time: '2024-03-07T15:30:00',
  fatality: 2,
  witness_statement: 'What somebody else heard',
  no_of_injured: 3,
  no_of_man_day_lost: 9,
};

const details = {
  org_ref_id: 3,
  plant_ref_id: 31,
  area_ref_id: 311,
  incident_type: 2,
  criticality: 7,
  description: '4',
  description_type: '4',
  cause: 'Touched a cable',
  corrective_action: 'Power off',
  property_damage: '',
  enviroment_damage: '',
  other_remarks: '',
  fatality: 2,
};

function filled(more: Partial<AccidentReport> = {}) {
  const fields = accidentFields(() => false);
  fields.criticality.choice.rows.set([{ id: 7, critical: 'High' }]);
  fillReport({ ...stored, ...more }, fields);
  return fields;
}

describe('an accident', () => {
  it.each([
    ['a listed cause', {}, {}],
    [
      'a free cause',
      { description_type: 1, accident_description: 'A gust of wind' },
      { description: 'A gust of wind', description_type: 'others' },
    ],
    ['a criticality that is no longer listed', { critical: 'Extreme' }, { criticality: undefined }],
  ])('goes back as it was stored, with %s', async (_, more, changed) => {
    const fields = filled(more);
    expect(await reportRecord(fields, 'savenew')).toEqual({ ...details, ...changed });
    expect([fields.day.value(), fields.time.value()]).toEqual(['2024-03-07', '15:30:00']);
  });

  it("shows somebody's own findings over those of others, but the report's corrective action", () => {
    const fields = filled();
    // These are not theirs.
    expect([fields.injured.value(), fields.manDays.value()]).toEqual(['', '']);
    fillInvestigation({ witness: 'My words', man_day_lost: 4, no_injures: 1, corrective: 'Mine' }, fields);
    expect(
      [fields.witness, fields.manDays, fields.injured, fields.action].map(({ value }) => value()),
    ).toEqual(['My words', '4', '1', 'Power off']);
  });

  it('travels under other names in the single forms', async () => {
    const fields = filled({ description_type: 1 });
    fillMore({ ...stored, immediate_action_taken: 'Cable replaced' }, fields);
    fields.cause.choice.text.set('');
    expect(await reportRecord(fields, 'save')).toMatchObject({
      injures: 3,
      man_lost: 9,
      immediate_action_taken: 'Cable replaced',
      witness_statement: 'What somebody else heard',
      description: '-',
      description_type: 'others',
    });
  });

  it('may go without type, criticality and cause in the single forms', async () => {
    const fields = accidentFields(() => false);
    expect(await reportRecord(fields, 'save')).toMatchObject({
      incident_type: 0,
      criticality: 0,
      description: '',
      description_type: '',
    });
  });

  it.each([
    ['2024-03-07 09:05:31', '2024-03-07 9:5:31', '2024-03-07 09:05:31'],
    ['2024-03-07T00:30:00', '2024-03-07 0:30:00', '2024-03-07 0:30:00'],
    ['soon', 'soon', 'soon'],
  ])('that happened at %s goes back in the way of its page', (incident_date_time, wizard, form) => {
    const fields = filled({ incident_date_time });
    expect([happened(fields, wizardTime), happened(fields, formTime)]).toEqual([wizard, form]);
  });

  it('takes the time that somebody chooses, and the day', () => {
    const fields = filled();
    fields.day.value.set('2024-03-06');
    fields.time.value.set('14:05');
    expect(happened(fields, wizardTime)).toBe('2024-03-06 14:5:00');
  });
});
