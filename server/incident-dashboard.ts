import type { InjuredPerson } from '../src/app/core/wire/rows/incidents';
import { ours, text, type Handler, type Handlers } from './call';
import type { StoredIncident } from './incident-reports';
import { incidentTypes } from './seed/incident-lists';
import { shifts } from './seed/organisations';
import type { Data } from './store';

/** What one report adds to a chart. */
type Tell<Value> = (report: StoredIncident, data: Data) => readonly Value[];

/** Counts for the plant what its reports tell, under its names or, where the app knows them, for these values. */
const count =
  <Value extends string>(tell: Tell<Value>, values?: readonly Value[]): Handler =>
  (record, { data, caller }) => {
    const told = ours(data.incidentReports, caller)
      .filter((report) => String(report.plant_ref_id) === text(record['plant_ref_id']))
      .flatMap((report) => tell(report, data));
    const names = values ?? [...new Set(told)];
    const counts = names.map((name) => told.filter((one) => one === name).length);
    return { ...(!values && { data: names }), count: counts };
  };

/** The row that a field of the report names, if there is one. */
const rowOf = <Row extends { id: number }>(rows: readonly Row[], id: unknown): Row[] =>
  rows.filter((row) => String(row.id) === text(id));

const ofInjured =
  (tell: (person: InjuredPerson) => readonly string[] | string | undefined): Tell<string> =>
  ({ form }) =>
    ((form['injured_response'] ?? []) as InjuredPerson[]).flatMap((person) => tell(person) ?? []);

export const incidentDashboard: Handlers = {
  'incidentReport/dashboard/incidentType': count(({ form }) =>
    rowOf(incidentTypes, form['incident_type']).map((row) => row.inc_type_name),
  ),
  'incidentReport/dashboard/department': count(({ form }, data) =>
    rowOf(data.departments, form['department_ref_id']).map((row) => row.department_name),
  ),
  'incidentReport/dashboard/section': count(({ form }, data) =>
    rowOf(data.incidentEntries, form['section_ref_id']).map((row) => row.name),
  ),
  'incidentReport/dashboard/shift': count(({ form }) =>
    rowOf(shifts, form['shift_ref_id']).map((row) => row.name),
  ),
  'incidentReport/dashboard/injury-nature': count(ofInjured((person) => person.injury_type)),
  'incidentReport/dashboard/injury-causeBy': count(ofInjured((person) => person.caused_by)),
  'incidentReport/dashboard/bodyParts': count(ofInjured((person) => person.injured_body)),
  'incidentReport/dashboard/personInvolved': count(
    ofInjured((person) => text(person.person_involved).toLowerCase()),
    ['employee', 'contractor', 'others'],
  ),
  'incidentReport/dashboard/accident-severity': count(
    ({ outcome }) => [text(outcome.team_lead_resp?.accident_severity)],
    ['1', '2', '3'],
  ),
  'incidentReport/dashboard/corrective': count(
    ({ outcome }) => (outcome.corrective_actions ?? []).map(({ status }) => text(status)),
    ['1', '2', '3'],
  ),
};
