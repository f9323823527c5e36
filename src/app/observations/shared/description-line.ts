import { Signal, computed, inject } from '@angular/core';
import { sameId } from '../../core/identifiers';
import { Reading } from '../../core/reading';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Labelled } from '../../ui/label-card';
import { ObservationView } from './observation-view';

/**
 * What was observed, by the listed description or in the reporter's own words. To be called while the page is
 * created.
 */
export function descriptionLine(): Signal<Labelled> {
  const api = inject(RestApi);
  const { details } = inject(ObservationView);
  const label = 'Description : ';
  const listed = new Reading(() => {
    const record = details();
    if (!record) return undefined;
    const { what_happned: inc_condition, severity } = record;
    return api.getDescriptionPerSeverity({ inc_condition, severity }).then(rowsOf);
  });

  return computed(() => {
    const own = details()?.description;
    const rows = listed.value();
    if (!rows || !own) return { label, value: own && 'Loading...' };
    const row = rows.findLast(({ id }) => sameId(id, own));
    return row ? { label, value: row.description, html: true } : { label, value: `Others\n${own}` };
  });
}
