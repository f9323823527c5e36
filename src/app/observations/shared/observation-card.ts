import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { pencil } from 'ionicons/icons';
import { daysSince } from '../../core/dates';
import { sameId } from '../../core/identifiers';
import { SignedInUser } from '../../core/signed-in-user';
import type { Observation } from '../../core/wire/rows/observations';
import { statusOf } from '../../ui/lists/status-menu';
import { STATUSES } from '../observation';
import { CardSettings } from './list-settings';

addIcons({ pencil });

/** One observation in a list. */
@Component({
  selector: 'app-observation-card',
  templateUrl: './observation-card.html',
  styleUrls: ['../../ui/lists/list-card.css', './observation-card.css'],
  imports: [IonButton, IonCard, IonCardContent, IonIcon, TitleCasePipe],
})
export class ObservationCard {
  private readonly user = inject(SignedInUser);

  readonly row = input.required<Observation>();
  readonly settings = input.required<CardSettings>();
  readonly dateText = input.required<string>();
  readonly open = output();
  readonly edit = output();

  protected readonly statuses = STATUSES;
  protected readonly marks = ['Open', 'Inprogress', 'Review', 'Closed'];
  protected readonly severities = ['High', 'Medium', 'Low'];

  protected readonly status = computed(() => statusOf(STATUSES, this.row().status));
  protected readonly days = computed(() => {
    const field = this.settings().since[String(this.row().status).toLowerCase()];
    return field === null ? null : daysSince(field && this.row()[field]);
  });
  protected readonly description = computed(() => {
    const { Incident_desc_type, description, incident_description } = this.row();
    const listed = Number(Incident_desc_type) === 0 ? description : undefined;
    return [listed, incident_description].find((text) => text && text !== 'null');
  });
  protected readonly editable = computed(() => {
    const { assignee, officerEdits } = this.settings();
    const { status, employee_ref_id, ...row } = this.row();
    if (!assignee || row[assignee] || status !== 'open') return false;
    return sameId(employee_ref_id, this.user.userId) || (officerEdits && this.user.isPlantSafetyOfficer());
  });
}
