import type { Id } from '../core/identifiers';
import { sameId } from '../core/identifiers';
import { clause, listQuery } from '../core/list-query';
import { RestApi, rowsOf } from '../core/rest-api';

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
  ask: Lookup<Row>['ask'],
  idField: keyof Row & string,
  textField: keyof Row & string,
): Lookup<Row> => ({ ask, idField, textField });

const ofSite = (table: string, columns: [organisation: string, plant: string], site: Site) => [
  clause(table, columns[0], site.organisation),
  clause(table, columns[1], site.plant),
];

export const lookups = {
  types: lookup(
    async (api) => rowsOf(await api.getINCTypeForIR(listQuery({ sortby: '' }))),
    'id',
    'inc_type_name',
  ),
  shifts: lookup(
    async (api, { organisation }) => rowsOf(await api.getORGShiftsIR({ orgId: organisation })),
    'shift_ref_id',
    'name',
  ),
  sections: lookup(
    async (api, site) =>
      rowsOf(
        await api.getSectionsIR({ whereData: ofSite('ir_section', ['org_ref_id', 'plant_ref_id'], site) }),
      ),
    'id',
    'section',
  ),
  areas: lookup(
    async (api, { organisation, plant }) =>
      (await api.nodeGetAreabyPlantUAUC3({ plantId: plant, org_ref_id: organisation })).areaIds,
    'id',
    'name',
  ),
  employees: lookup(
    async (api, site) =>
      rowsOf(
        await api.getNodeEMPList(
          listQuery({
            sorttype: 'desc',
            whereData: ofSite('employee', ['organization_ref_id', 'plant_ref_id'], site),
          }),
        ),
      ),
    'id',
    'emp_name',
  ),
  locations: lookup(
    async (api, { plant }) =>
      rowsOf(
        await api.nodeGetLocationByArea(listQuery({ plant_id: plant, sorttype: 'desc', whereData: [] })),
      ),
    'id',
    'location_name',
  ),
  structures: lookup(
    async (api) => rowsOf(await api.getIRBuildingStructureList({ whereData: [] })),
    'id',
    'name',
  ),
  extinguishers: lookup(async (api) => rowsOf(await api.getIRFireExtByList({ whereData: [] })), 'id', 'name'),
  injuryCauses: lookup(
    async (api) => rowsOf(await api.getIRInjuryCausedByList({})),
    'injury_type',
    'injury_cause_name',
  ),
  /** Records keep their names alone. */
  injuryNatures: lookup(
    async (api) => rowsOf(await api.getIRInjuryNatureList({})),
    'injury_type_name',
    'injury_details',
  ),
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
