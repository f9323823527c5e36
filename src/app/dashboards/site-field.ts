import { Component, inject } from '@angular/core';
import { PickField } from '../ui/fields/pick-field';
import { DashboardScope } from './scope';

/** The plant that all sections count for. */
@Component({
  selector: 'app-site-field',
  template: `
    <app-pick-field
      emptyText="Site"
      idField="id"
      textField="name"
      [items]="scope.plants()"
      [value]="scope.plant()"
      (picked)="scope.plant.set($event.id)"
    />
  `,
  imports: [PickField],
})
export class SiteField {
  protected readonly scope = inject(DashboardScope);
}
