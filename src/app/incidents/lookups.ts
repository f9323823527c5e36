import { type Id, sameId } from '../core/identifiers';
import { type Answer, type RestApi, type Rows, granted, refused, rowsOf } from '../core/rest-api';
import { clause, listQuery } from '../core/wire/list-query';
import type { IncidentReport } from '../core/wire/rows/incidents';

/** The organisation and the plant whose lists are wanted. */
export interface Site {
  organisation: Id;
  plant: Id;
}

/** A list of the server's, and the fields of its rows that hold identifier and text. */
export interface Lookup<Row> {
  ask: (api: RestApi, site: Site) => Promise<readonly Row[]>;
  idField: keyof Row & string;
  textField: keyof Row & string;
}

const lookup = <Row>(
  read: (api: RestApi, site: Site) => Promise<Rows<Row>>,
  idField: keyof Row & string,
  textField: keyof Row & string,
): Lookup<Row> => ({ ask: async (api, site) => rowsOf(await read(api, site)), idField, textField });

export const lookups = {
  types: lookup((api) => api.getINCTypeForIR(listQuery({ sortby: '' })), 'id', 'inc_type_name'),
  shifts: lookup(
    (api, { organisation }) => api.getORGShiftsIR({ orgId: organisation }),
    'shift_ref_id',
    'name',
  ),
  sections: lookup(
    (api, { organisation, plant }) =>
      api.getSectionsIR({
        whereData: [
          clause('ir_section', 'org_ref_id', organisation),
          clause('ir_section', 'plant_ref_id', plant),
        ],
      }),
    'id',
    'section',
  ),
  areas: lookup(
    async (api, { organisation, plant }) => {
      const answer = await api.nodeGetAreabyPlantUAUC3({ plantId: plant, org_ref_id: organisation });
      return { ...answer, data: answer.areaIds };
    },
    'id',
    'name',
  ),
  employees: lookup(
    (api, { organisation, plant }) =>
      api.getNodeEMPList(
        listQuery({
          sorttype: 'desc',
          whereData: [
            clause('employee', 'organization_ref_id', organisation),
            clause('employee', 'plant_ref_id', plant),
          ],
        }),
      ),
    'id',
    'emp_name',
  ),
  locations: lookup(
    (api, { plant }) =>
      api.nodeGetLocationByArea(listQuery({ plant_id: plant, sorttype: 'desc', whereData: [] })),
    'id',
    'location_name',
  ),
  structures: lookup((api) => api.getIRBuildingStructureList({ whereData: [] }), 'id', 'name'),
  extinguishers: lookup((api) => api.getIRFireExtByList({ whereData: [] }), 'id', 'name'),
  injuryCauses: lookup((api) => api.getIRInjuryCausedByList({}), 'injury_type', 'injury_cause_name'),
  /** Records keep their names alone. */
  injuryNatures: lookup((api) => api.getIRInjuryNatureList({}), 'injury_type_name', 'injury_details'),
};

/** The text of the row with that identifier; nothing while the list or the row is missing. */
export function nameIn<Row>(
  { idField, textField }: Lookup<Row>,
  rows: readonly Row[] | undefined,
  id: unknown,
): string {
  const row = rows?.find((one) => sameId(one[idField], id));
  return String(row?.[textField] ?? '');
}

/** A report as the list has it by now. */
export async function storedReport(
  api: RestApi,
  { organisation, plant }: Site,
  id: Id,
): Promise<IncidentReport | undefined> {
  const whereData = [
    clause('incident_report', 'org_ref_id', organisation),
    clause('incident_report', 'plant_ref_id', plant),
    clause('incident_report', 'id', id),
  ];
  const fixed = { sorttype: 'desc', page: 1, limit: 10, reported_by: '', statusreference: '' };
  const rows = rowsOf(await api.getIRList(listQuery({ ...fixed, whereData })));
  return rows.find((row) => sameId(row.id, id));
}

/** The identifier of an entry that was typed because its list lacks it. A failure says what could not be saved. */
export async function created(thing: string, saved: Promise<Answer<Id>>): Promise<Id> {
  const failure = { success: 0, message: `Unable to save ${thing}. Please try again.`, data: 0 };
  const answer = await saved.catch(() => failure);
  return granted(refused(answer) ? failure : answer).data;
}
