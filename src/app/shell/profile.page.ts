import { Component, computed, inject, signal } from '@angular/core';
import {
  IonButton,
  IonContent,
  IonFooter,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  IonSpinner,
} from '@ionic/angular';
import { addIcons } from 'ionicons';
import {
  businessOutline,
  callOutline,
  cameraOutline,
  logOutOutline,
  mailOutline,
  pencilOutline,
  syncOutline,
} from 'ionicons/icons';
import { APP_VERSION } from '../core/constants';
import { reloadSignal } from '../core/data-changed';
import { FileUploadService } from '../core/file-upload';
import { LocalStore } from '../core/local-store';
import { Navigation, onVisit } from '../core/navigation';
import { OfflineStorage } from '../core/offline-storage';
import { Overlays } from '../core/overlays';
import { RestApi, refused } from '../core/rest-api';
import { settings } from '../core/settings';
import { SignedInUser } from '../core/signed-in-user';
import { UserAccess } from '../core/user-access';
import { UserProfile } from '../core/user-profile';
import { takePhoto } from '../device/camera';
import { stopNotification } from '../device/push';
import { PageHeader } from '../ui/page-header';

addIcons({
  businessOutline,
  callOutline,
  cameraOutline,
  logOutOutline,
  mailOutline,
  pencilOutline,
  syncOutline,
});

/** What a sign-out writes. Work that is still to be sent stays, and goes out after the next sign-in. */
const signedOut = {
  is_login: 'null',
  user_details: 'null',
  access_token: 'null',
  token_type: 'null',
  observation_type: '0',
  user_id: 'null',
  user_role: 'null',
  currentSNCount: '0',
  noti_count: '0',
  user_access: 'null',
  noti_count_offline: '0',
  eptw_list_data: '[]',
};

@Component({
  selector: 'app-profile',
  templateUrl: './profile.page.html',
  styleUrl: './profile.page.css',
  imports: [IonButton, IonContent, IonFooter, IonIcon, IonItem, IonLabel, IonList, IonSpinner, PageHeader],
})
export class ProfilePage {
  private readonly access = inject(UserAccess);
  private readonly api = inject(RestApi);
  protected readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);
  private readonly profile = inject(UserProfile);
  private readonly store = inject(LocalStore);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);
  protected readonly navigation = inject(Navigation);

  protected readonly appVersion = APP_VERSION;
  protected readonly noPicture = 'assets/imgs/user-default.png';
  protected readonly profileImg = signal(this.noPicture);
  protected readonly person = signal({ name: '', email: '', mobile: '' });
  protected readonly organisation = computed(() => this.access.flags().org_name);

  constructor() {
    void this.loadUserProfile();
    reloadSignal('dataUpdate').onChange(() => this.loadUserProfile());
    onVisit(() => this.showPerson());
  }

  private async loadUserProfile(): Promise<void> {
    void this.loadUserProfilePic();
    await this.profile.refresh();
    this.showPerson();
  }

  private async loadUserProfilePic(): Promise<void> {
    const answer = await this.api.getNodeImageAPI({ emp_id: this.user.userId }).catch(() => null);
    const path = answer?.emp_profilepic?.[0]?.emp_profilepic;
    if (path) this.profileImg.set(settings.IMG_URL_NEW + path);
  }

  private showPerson(): void {
    const text = (key: string) => this.store.get(key) ?? '';
    this.person.set({ name: text('user_name'), email: text('email_id'), mobile: text('mobile_no') });
  }

  protected async selectImage(): Promise<void> {
    const stored = this.profileImg();
    try {
      const photo = await takePhoto();
      if (!photo) return;
      const taken = URL.createObjectURL(photo);
      this.profileImg.set(taken);
      const answer = await this.uploads.uploadProfileImage(photo, this.user.userId).start();
      // The profile may have been loaded meanwhile, with the picture before.
      if (!refused(answer)) return this.profileImg.set(taken);
    } catch {
      // Said below, like a refusal.
    }
    this.profileImg.set(stored);
    this.overlays.toastMsgLong('Your new picture could not be saved.');
  }

  protected async logout(): Promise<void> {
    const warning = this.offline.checkForUnsyncedData() ? ' You will lose work you did in offline mode.' : '';
    const message = `Are you sure you want to logout?${warning}`;
    const question = { header: 'Alert', message, yes: 'Yes', no: 'No', yesFirst: true };
    if (await this.overlays.ask(question)) await this.logoutUser();
  }

  private async logoutUser(): Promise<void> {
    this.overlays.showLoadingForDuration('Logging you out... Please wait', 0);
    // Without the server, too, the user leaves this device.
    await this.api.logoutUser().catch(() => null);
    await stopNotification().catch(() => null);
    for (const [key, value] of Object.entries(signedOut)) this.store.set(key, value);
    // A record that is on its way leaves the queue with its answer; it would go out again without.
    await this.offline.clearLocallySavedData();
    // The app starts afresh from what is on disk.
    await this.store.flushed().catch(() => null);
    location.reload();
  }
}
