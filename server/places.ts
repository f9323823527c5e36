/*
 * Answers what screens ask about the caller's surroundings: organisation, shifts, plants and
 * areas. The handlers only read the store, and they narrow its rows to the caller by organisation
 * id or through `ours` before a query is applied.
 */
import { ours, text, type Handlers } from './call';
import { shifts } from './seed/organisations';
import { select } from './where-data';

export interface Organisation {
  id: number;
  org_name: string;
  /** What the organisation has switched on: `issue_selected` and its kin, 1 or 0 */
  features: Record<string, number>;
}

export interface Plant {
  id: number;
  organization_ref_id: number;
  name: string;
}

export interface Area {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  name: string;
}

/**
 * Unlike plants and areas, a department names no organisation; it is tied to one only through its
 * plant.
 */
export interface Department {
  id: number;
  plant_ref_id: number;
  department_name: string;
}

/**
 * A caller's `area_ref_id` is text that may join several ids: "311,312" makes `plant/plantdetails`
 * answer two rows, with 311 and 312 as numbers.
 */
export const places: Handlers = {
  'org/limit/details'(_record, { data, caller }) {
    const { org_name, features } = data.organisations.find(({ id }) => id === caller.organization_ref_id)!;
    // The features are spread beside the name, so each switch is a field of the row itself.
    return { data: [{ org_name, ...features }] };
  },
  'org/list': (query, { data, caller }) =>
    select(
      data.organisations.filter(({ id }) => id === caller.organization_ref_id),
      query,
      { 'organization.id': (row) => row.id },
    ),
  'org/shiftList': () => ({ data: shifts }),
  'org/org-shifts': () => ({ data: shifts.map(({ id, name }) => ({ shift_ref_id: id, name })) }),
  'plant/orgdetails': (_record, { caller }) => ({
    data: [{ organization_ref_id: caller.organization_ref_id }],
  }),
  'plant/list': (query, { data, caller }) =>
    select(ours(data.plants, caller), query, {
      'plant.organization_ref_id': (row) => row.organization_ref_id,
      'plant.id': (row) => row.id,
    }),
  'plant/plantdetails': (_record, { caller }) => ({
    status: 200,
    data: caller.area_ref_id.split(',').map((area) => ({
      plant_ref_id: caller.plant_ref_id,
      area_employee_role: caller.area_employee_role,
      area_ref_id: Number(area),
    })),
  }),
  'plant/detailsnew': (record, { data, caller }) => ({
    areaIds: ours(data.areas, caller).filter((area) => String(area.plant_ref_id) === text(record['plantId'])),
  }),
  'area/list': (_query, { data, caller }) => ({ data: ours(data.areas, caller) }),
};
