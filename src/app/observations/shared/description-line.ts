import { Signal, computed, inject } from '@angular/core';
import { alike } from '../../core/alike';
import { sameId } from '../../core/identifiers';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Reading } from '../../core/screen/reading';
import { Labelled } from '../../ui/lists/label-card';
import { ObservationView } from './observation-view';

/**
 * What was observed, by the listed description or in the reporter's own words. To be called while the page is
 * created.
 */
export function descriptionLine(): Signal<Labelled> {
  const api = inject(RestApi);
  const { details } = inject(ObservationView);
  const label = 'Description : ';
  const query = computed(
    () => {
      const record = details();
      return record && { inc_condition: record.what_happned, severity: record.severity };
    },
    { equal: alike },
  );
  const listed = new Reading(() => {
    const wanted = query();
    return wanted && api.getDescriptionPerSeverity(wanted).then(rowsOf);
  });

  return computed(() => {
    const own = details()?.description;
    const rows = listed.value();
    if (!rows || !own) return { label, value: own && 'Loading...' };
    const row = rows.findLast(({ id }) => sameId(id, own));
    return row ? { label, value: row.description, html: true } : { label, value: `Others\n${own}` };
  });
}
