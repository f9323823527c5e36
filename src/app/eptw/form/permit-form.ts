import { DatePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { calendarOutline } from 'ionicons/icons';
import { formatInstant } from '../../core/dates';
import { Overlays } from '../../core/overlays';
import { StandIn } from '../../ui/file-tiles';
import { FormFields } from '../../ui/form-fields';
import { Shows } from '../../ui/missing-part';
import { PickField } from '../../ui/pick-field';
import { DayRange, RangeCalendar } from '../../ui/range-calendar';
import { RowEditor } from '../../ui/row-editor';
import { SignaturePad } from '../../ui/signature-pad';
import { PERMIT_TYPES } from '../permit';
import { DocumentArea } from './document-area';
import { Draft } from './draft';

addIcons({ calendarOutline });

/** All that is asked about a permit. */
@Component({
  selector: 'app-permit-form',
  templateUrl: './permit-form.html',
  styleUrl: './permit-form.css',
  imports: [DatePipe, DocumentArea, FormFields, IonIcon, PickField, RowEditor, Shows, SignaturePad, StandIn],
})
export class PermitForm {
  protected readonly draft = inject(Draft);
  private readonly overlays = inject(Overlays);

  protected readonly types = PERMIT_TYPES;
  protected readonly general = Object.values(this.draft.fields);
  protected readonly times = Object.values(this.draft.times);
  protected readonly signer = [this.draft.signed.signer];
  protected readonly comment = [this.draft.signed.comment];

  protected async chooseDays(): Promise<void> {
    const { days } = this.draft;
    const now = new Date();
    const nextYear = new Date(now).setFullYear(now.getFullYear() + 1);
    const [earliest, aYearAhead] = [now, nextYear].map((day) => formatInstant(day, 'yyyy-MM-dd'));
    const latest = aYearAhead > '2030-12-31' ? aYearAhead : '2030-12-31';
    const inputs = { earliest, latest, range: days() };
    const chosen = await this.overlays.modal<DayRange>(RangeCalendar, inputs);
    if (chosen) days.set(chosen);
  }
}
