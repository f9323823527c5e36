import { find, ours, text, type Call, type Fields, type Handlers } from './call';
import { columns, type Observation } from './observations';
import { plantDay } from './plant-time';
import { select } from './where-data';

const day = 86_400_000;

const observationsOf = (record: Fields, { data, caller }: Call) =>
  select(ours(data.observations, caller), record, columns).data;

/** Whether a moment lies within the two dates that a text holds; without dates every moment does. */
function within(range: string, moment: string | null): boolean {
  const [first, last] = range.match(/\d{4}-\d\d-\d\d/g) ?? [];
  if (!first || !last) return true;
  return moment !== null && first <= plantDay(moment) && plantDay(moment) <= last;
}

const counter =
  (field: 'what_happned' | 'severity' | 'status') =>
  (rows: Observation[], ...values: string[]): number =>
    rows.filter((row) => values.includes(row[field])).length;
const kind = counter('what_happned');
const severity = counter('severity');
const status = counter('status');

/** Those who have observations to work on, each with these observations. */
function byAssignee(rows: Observation[], { data }: Call) {
  return data.employees
    .map(({ id, emp_name }) => ({ emp_name, rows: rows.filter((row) => row.assignee === id) }))
    .filter((employee) => employee.rows.length);
}

export const dashboard: Handlers = {
  'incident/incident-dashboard'(record, call) {
    const range = `${text(record['startDate'])} ${text(record['endDate'])}`;
    const rows = observationsOf(record, call).filter((row) => within(range, row.created_at));
    const { features } = find(call.data.organisations, call.caller.organization_ref_id);
    return {
      data: [
        {
          ua: kind(rows, 'Unsafe Act'),
          uc: kind(rows, 'Unsafe Condition'),
          high: severity(rows, 'High'),
          medium: severity(rows, 'Medium'),
          low: severity(rows, 'Low'),
          open: status(rows, 'open'),
          inprocess: status(rows, 'in progress', 'in process'),
          review: status(rows, 'review'),
          close: status(rows, 'close', 'closed'),
          observation_type: features['observation3_selected'] ? 3 : features['observation2_selected'] ? 2 : 1,
        },
      ],
    };
  },
  'incident/incident-dashboard-group'(record, call) {
    const rows = observationsOf(record, call);
    const categories = ours(call.data.categories, call.caller).map(({ id, inc_cat_name }) => ({
      inc_cat_name,
      incident_count: rows.filter((row) => row.incident_category_ref_id === id).length,
    }));
    const areas = ours(call.data.areas, call.caller).map(({ id, name }) => ({
      name,
      area_count: rows.filter((row) => row.area_ref_id === id).length,
    }));
    return {
      data: categories.filter((category) => category.incident_count),
      data1: areas.filter((area) => area.area_count),
    };
  },
  'incident/incident-dashboard-dayuser'(record, { data, caller }) {
    const times = ours(data.observations, caller)
      .filter((row) => String(row.plant_ref_id) === text(record['plantid']))
      .map((row) => Date.parse(row.created_at));
    return { data: times.length ? [{ days: Math.floor((Date.now() - Math.max(...times)) / day) }] : [] };
  },
  'incident/observation2assigned'(_record, call) {
    const { data, caller } = call;
    const employees = byAssignee(
      data.observations.filter((row) => row.plant_ref_id === caller.plant_ref_id),
      call,
    );
    return {
      emp_name: employees.map((employee) => employee.emp_name),
      opens: employees.map(({ rows }) => status(rows, 'open')),
      in_progress: employees.map(({ rows }) => status(rows, 'in progress', 'in process')),
      review: employees.map(({ rows }) => status(rows, 'review')),
      closed: employees.map(({ rows }) => status(rows, 'close', 'closed')),
    };
  },
  // Its two conditions are texts in a query language: only their dates are read, nothing is run.
  'incident/incident-employee-dashboard'(record, call) {
    const area = text(record['area_ref_id']);
    const employees = byAssignee(
      ours(call.data.observations, call.caller).filter(
        (row) =>
          String(row.plant_ref_id) === text(record['plant_ref_id']) &&
          (area === 'All' || String(row.area_ref_id) === area),
      ),
      call,
    );
    const created = employees.map(({ rows }) =>
      rows.filter((row) => within(text(record['wheredata']), row.created_at)),
    );
    return {
      data: employees.map((employee) => employee.emp_name),
      high: created.map((rows) => severity(rows, 'High')),
      med: created.map((rows) => severity(rows, 'Medium')),
      low: created.map((rows) => severity(rows, 'Low')),
      total_assigned: employees.map(
        ({ rows }) => rows.filter((row) => within(text(record['assignData']), row.assigned_date)).length,
      ),
    };
  },
};
