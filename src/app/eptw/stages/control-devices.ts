import { signal } from '@angular/core';
import { EnteredRows } from '../../ui/fields/row-editor';
import type { ControlDevice } from '../lock-out';

/** Misspelt as the server knows them. */
const ENERGIES = ['Pnuematic', 'Hydraulic', 'Electrical', 'Potential'];
const OTHERS = 'Others';

/** The devices that an isolator has locked out, and the fields in which they are entered. */
export class ControlDevices extends EnteredRows<ControlDevice> {
  constructor(
    private readonly energy = signal(''),
    private readonly otherEnergy = signal(''),
  ) {
    const missing = 'Please specify type of energy';
    super([
      {
        kind: 'one-of',
        name: 'control_device',
        label: 'Type of Energy',
        answers: [...ENERGIES, OTHERS],
        value: energy,
        missing,
      },
      {
        kind: 'lines',
        rows: 1,
        name: 'control_device',
        hint: 'Enter Type of Energy',
        value: otherEnergy,
        when: () => energy() === OTHERS,
        missing,
      },
      {
        kind: 'text',
        name: 'feeder_no',
        hint: 'Isolation details',
        value: signal(''),
        missing: 'Please enter Isolation details',
        trimmed: true,
      },
      {
        kind: 'text',
        name: 'loto_no',
        hint: 'LOTO No',
        before: '/',
        value: signal(''),
        missing: 'Please enter Loto Number',
        trimmed: true,
      },
    ]);
  }

  override edit(device: ControlDevice): void {
    super.edit(device);
    if (ENERGIES.includes(device.control_device)) this.otherEnergy.set('');
    else this.energy.set(OTHERS);
  }
}
