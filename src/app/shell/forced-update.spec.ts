import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { AlertController } from '@ionic/angular';
import { RestApi } from '../core/rest-api';
import { ForcedUpdate } from './forced-update';

describe('the update prompt', () => {
  let newest: object;
  let check: () => Promise<void>;
  const alert = { present: vi.fn(), dismiss: vi.fn(), onDidDismiss: () => new Promise(() => undefined) };
  const create = vi.fn(async () => alert);

  beforeEach(() => {
    vi.clearAllMocks();
    vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android');
    TestBed.configureTestingModule({
      providers: [
        { provide: RestApi, useValue: { nodeGetForceUpdate: async () => ({ data: [newest] }) } },
        { provide: AlertController, useValue: { create } },
      ],
    });
    const update = TestBed.inject(ForcedUpdate);
    check = () => update.checkForUpdate();
  });

  it.each([
    ['true', '100', 1],
    ['true', 20, 0],
    ['true', '9', 0],
    ['false', '100', 0],
  ])('with force "%s" and build %s is shown %i times', async (is_force_update, android_b_version, times) => {
    newest = { is_force_update, android_b_version, ios_b_version: '999', android_message: 'Please update' };
    await check();
    expect(create).toHaveBeenCalledTimes(times);
  });

  it('is shown once, and goes when the server takes the newer build back', async () => {
    newest = { is_force_update: 'true', android_b_version: '21' };
    await check();
    await check();
    expect(create).toHaveBeenCalledTimes(1);
    newest = { is_force_update: 'true', android_b_version: '20' };
    await check();
    expect(alert.dismiss).toHaveBeenCalledTimes(1);
  });
});
