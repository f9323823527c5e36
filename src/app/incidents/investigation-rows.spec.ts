import type { IncidentDetails, Investigation } from '../core/wire/rows/incidents';
import { investigation } from './investigation-rows';
import { type Names, personPages } from './report-rows';

const name = (id: unknown) => (id ? `name of ${id}` : '');
const names: Names = { employee: name, shift: name, section: name, area: name, location: name };

/** The shown lines below the frame, by their labels. */
function findings(form_type: number, team_lead_resp: Investigation, more: IncidentDetails = {}) {
  const { rows = [] } = investigation({ form_type, team_lead_resp, ...more }, [], names);
  return Object.fromEntries(rows.map(({ label, value }) => [label, value]));
}

test.each([
  [{ near_miss_severity: 3, probability: '2' }, ['High', 'Medium', 6]],
  [{ near_miss_severity: 3 }, ['High', '-NA-', 0]],
  [{ near_miss_severity: '', probability: '-NA-' }, ['-NA-', '-NA-', 0]],
])('%s is a risk of %s', (found, risk) => {
  const rows = findings(1, found);
  expect([rows['Near Miss Severity: '], rows['Probability: '], rows['Risk Level: ']]).toEqual(risk);
});

test('an immediate cause counts when its first entry is selected', () => {
  const rows = findings(2, {
    immediate_causes: [
      { type: '1', is_selected: '1', immediate_cause: ['Haste', 'No permit'] },
      { type: 1, is_selected: 0, immediate_cause: 'Later' },
      { type: 2, is_selected: 0, immediate_cause: 'Wet floor' },
      { type: 3, is_selected: 1, immediate_cause: 'Tired' },
    ],
  });
  expect(
    ['Substandard Act: ', 'Substandard Condition: ', 'Personal Factor: ', 'Job Factor: '].map(
      (label) => rows[label],
    ),
  ).toEqual(['Haste,No permit', '-NA-', 'Tired', '-NA-']);
});

test('each form of investigation has its own number of findings, and accidents have no images', () => {
  const parts = [1, 2, 3, 4, 5].map((form_type) => {
    const { rows = [], parts = [] } = investigation({ form_type, team_lead_resp: {} }, [], names);
    return [rows.filter((row) => !('when' in row)).length, parts.length];
  });
  expect(parts).toEqual([
    [14, 1],
    [16, 0],
    [25, 1],
    [22, 1],
    [0, 1],
  ]);
});

test('what a person is decides which line tells more of them, and only an investigation tells of their duty', () => {
  const shown = (person_involved: string | undefined, investigated?: Names) => {
    const [{ rows }] = personPages([{ person_involved, duty_reported_to_id: 303 }], investigated);
    return rows.filter((row) => 'when' in row && row.when).map(({ label }) => label);
  };
  expect(shown('CONTRACTOR')).toEqual(['Contractor: ']);
  expect(shown('others')).toEqual(['Others: ']);
  expect(shown('Visitor')).toEqual([]);
  expect(shown(undefined, names)).toEqual([
    'Duty Reported: ',
    'Duty Date Time: ',
    'Duty Shift: ',
    'Details of No. of years associated with VKS: ',
    'Photograph of the Incident Location: ',
    'Eye Witness Statement: ',
  ]);
});
