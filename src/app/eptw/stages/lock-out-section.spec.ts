import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import type { Save } from '../../core/outbox/save';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import type { Row } from '../../core/wire/rows/shared';
import type { Permit } from '../permit';
import { ControlDevices } from './control-devices';
import { LockOut } from './lock-out-section';
import { OpenPermit } from './open-permit';

describe('What the issuer says about lock-out', () => {
  let sent: Row[];
  let toasts: string[];
  /** What the server says; nothing when it can't be reached. */
  let reply: object | undefined;
  const permit: Permit = {
    checklist_id: 301,
    issuer_id: 306,
    is_isolator_required: 1,
    is_loto_required: '1',
  };
  const stored = [{ type: 'desc', eptw_question_ref_id: 3, selected_options: 'YES' }];

  function lockOut(getLOTOSequenceAnswers = async () => ({ data: stored })): LockOut {
    sent = [];
    toasts = [];
    const toastMsg = (text: string) => toasts.push(text);
    reply = undefined;
    const sendOrKeep = async ({ params }: Save) => (sent.push(params as Row), reply);
    TestBed.configureTestingModule({
      providers: [
        { provide: OfflineStorage, useValue: { sendOrKeep } },
        {
          provide: OpenPermit,
          useValue: {
            id: '64',
            permit: signal(permit),
            subject: () => ({ permit: 'EPTW-7', step: 'Issuer Action' }),
          },
        },
        { provide: Overlays, useValue: { toastMsg, toastMsgLong: toastMsg } },
        { provide: RestApi, useValue: { getLOTOSequenceAnswers } },
      ],
    });
    return TestBed.runInInjectionContext(() => new LockOut());
  }

  it('"Isolation Required" follows the answer on the isolator, and the isolator\'s phone learns of it', async () => {
    const issuer = lockOut();
    expect([issuer.mayRequireIsolation('Yes'), toasts]).toEqual([false, ['Please select Isolator']]);
    issuer.requireIsolator('Yes');
    expect([issuer.isolationRequired().answer(), issuer.barred()]).toEqual(['Yes', ['No', 'NA']]);
    await issuer.protection();
    expect(sent).toEqual([
      {
        checklist_ref_id: '301',
        eptwId: '64',
        is_loto_required: '0',
        is_isolation_required: true,
        question_ref_id: 3,
        selected_options: 'Yes',
        question_for: 1,
        type: 'desc',
      },
    ]);
    issuer.requireIsolator('No');
    expect([issuer.isolationRequired().answer(), issuer.barred()]).toEqual(['', ['Yes']]);
  });

  it('an answer that the server refuses gives way to the one before, and holds up the save', async () => {
    const issuer = lockOut();
    const [liveWork] = issuer.said().descriptions;
    issuer.describe(liveWork, 'No');
    await issuer.protection();
    reply = { success: 0, message: 'Not now.' };
    issuer.describe(liveWork, 'Yes');
    await expect(issuer.protection()).rejects.toMatchObject({ body: reply });
    expect([liveWork.answer(), toasts]).toEqual(['No', ['Not now.']]);
    await issuer.protection();
  });

  it('is complete with all answers and one piece of equipment, where lock-out applies', () => {
    const issuer = lockOut();
    expect(issuer.missing()).toBeUndefined();
    issuer.apply('Yes');
    expect(issuer.missing()).toBe('Please enter all Description fields');
    for (const { answer } of issuer.said().descriptions) answer.set('NA');
    expect(issuer.missing()).toBe('Please select Individual protection equipments');
    issuer.said().equipment.set({ helmet: true });
    expect(issuer.missing()).toBeUndefined();
  });

  it('the isolator sends devices in place of the equipment, and what could not be read stays unknown', async () => {
    const isolator = lockOut(() => Promise.reject(new Error('Away')));
    await isolator.load();
    expect([isolator.applies(), isolator.isKnown()]).toEqual(['Yes', false]);
    const device = { control_device: 'Electrical', feeder_no: '4', loto_no: 'L-17' };
    const { params } = await isolator.protection([device]);
    expect(params).toMatchObject({
      question_for: 3,
      control_device: JSON.stringify([device]),
      individual_equipment:
        '{"helmet":0,"hearing":0,"gas_mask":0,"isolation_mats":0,"safety_glass":0,"safety_boot":0,"safety_harness":0,"gloves":0}',
    });
  });
});

it('a control device has one of the named energies, or one that was typed', () => {
  const devices = new ControlDevices();
  const [energy, other, feeder, lock] = devices.fields.map(({ value }) => value);
  energy.set('Others');
  expect(devices.add()).toBe('Please specify type of energy');
  other.set('Steam');
  feeder.set(' Valve 3 ');
  lock.set('L-9');
  devices.add();
  expect(devices.rows()).toEqual([{ control_device: 'Steam', feeder_no: 'Valve 3', loto_no: 'L-9' }]);
  devices.edit(devices.rows()[0]);
  expect([energy(), other()]).toEqual(['Others', 'Steam']);
  energy.set('Potential');
  devices.add();
  expect(devices.rows()).toEqual([{ control_device: 'Potential', feeder_no: 'Valve 3', loto_no: 'L-9' }]);
  devices.edit(devices.rows()[0]);
  expect([energy(), other()]).toEqual(['Potential', '']);
});
