import { addOnce, find, ours, Refusal, text, type Handlers } from './call';
import { descriptions } from './seed/descriptions';
import { select } from './where-data';

export interface Category {
  id: number;
  organization_ref_id: number;
  inc_cat_name: string;
}

export interface Location {
  id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  /** None for those that incident reports have added */
  area_ref_id: number | null;
  location_name: string;
}

/** What an observation is filed under: category, location, and the usual descriptions. */
export const categories: Handlers = {
  'org/org-categories': (_record, { data, caller }) => ({ cat: ours(data.categories, caller) }),
  // The app asks for this list and doesn't read it.
  'incident/cat/list': () => ({ data: [] }),
  'incident/cat/save-others'(record, { data, caller }) {
    const { organization_ref_id } = caller;
    const plant_ref_id = find(ours(data.plants, caller), record['plant_ref_id']).id;
    const inc_cat_name = text(record['category_name']);
    const name = text(record['area_name']);
    const categoryId = inc_cat_name ? addOnce(data.categories, { organization_ref_id, inc_cat_name }) : 0;
    const areaId = name ? addOnce(data.areas, { organization_ref_id, plant_ref_id, name }) : 0;
    return { categoryId, areaId, data: categoryId };
  },
  'incident/desc/severity': (record) => ({
    data: descriptions.filter(
      (row) => row.what_happned === record['inc_condition'] && row.severity === record['severity'],
    ),
  }),
  'incident/location/save'(record, { data, caller }) {
    const { id, organization_ref_id, plant_ref_id } = find(ours(data.areas, caller), record['area_ref_id']);
    const location_name = text(record['location_name']);
    if (!location_name) throw new Refusal('Please enter Location');
    return {
      data: addOnce(data.locations, { organization_ref_id, plant_ref_id, area_ref_id: id, location_name }),
    };
  },
  'incident/location/list': (query, { data, caller }) =>
    select(
      ours(data.locations, caller).filter(
        (row) => !text(query['plant_id']) || String(row.plant_ref_id) === text(query['plant_id']),
      ),
      query,
      {
        'incident_location.plant_ref_id': (row) => row.plant_ref_id,
        'incident_location.area_ref_id': (row) => row.area_ref_id,
      },
    ),
};
