import { Injectable, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { AlertController } from '@ionic/angular';
import { APP_ANDROID_BUILD, APP_IOS_BUILD } from '../core/constants';
import { RestApi } from '../core/rest-api';
import { settings } from '../core/settings';
import { openOutside } from '../device/app';

const builds = {
  ios: { own: APP_IOS_BUILD, store: settings.STORE_URL_IOS },
  android: { own: APP_ANDROID_BUILD, store: settings.STORE_URL_ANDROID },
};

/** Asks for an update where the server has declared this build too old. */
@Injectable({ providedIn: 'root' })
export class ForcedUpdate {
  private readonly alerts = inject(AlertController);
  private readonly api = inject(RestApi);
  private prompt?: Promise<HTMLIonAlertElement>;

  async checkForUpdate(): Promise<void> {
    const answer = await this.api.nodeGetForceUpdate().catch(() => null);
    const newest = answer?.data?.[0];
    const platform = Capacitor.getPlatform();
    if (newest?.is_force_update !== 'true' || !(platform === 'ios' || platform === 'android')) return;
    const { own, store } = builds[platform];
    if (Number(newest[`${platform}_b_version`]) > Number(own)) {
      await this.showUpdateForce(newest[`${platform}_message`], store);
    } else {
      await (await this.prompt)?.dismiss();
    }
  }

  private async showUpdateForce(message: string, store: string): Promise<void> {
    if (this.prompt) return;
    this.prompt = this.alerts.create({
      header: 'New update',
      subHeader: message,
      buttons: [{ text: 'Update', handler: () => openOutside(store) }],
      backdropDismiss: false,
    });
    const alert = await this.prompt;
    void alert.onDidDismiss().then(() => (this.prompt = undefined));
    await alert.present();
  }
}
