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
import { ConnectionService } from '../core/connection';
import { APP_VERSION, PERSONAL_KEYS } from '../core/constants';
import { FileUploadService } from '../core/file-upload';
import { LocalStore } from '../core/local-store';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { Outbox } from '../core/outbox/outbox';
import { Queue } from '../core/outbox/queue';
import { RestApi, refused } from '../core/rest-api';
import { reloadSignal } from '../core/screen/data-changed';
import { Navigation, onVisit } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { settings } from '../core/settings';
import { SignedInUser } from '../core/signed-in-user';
import { UserAccess } from '../core/user-access';
import { UserProfile } from '../core/user-profile';
import { within } from '../core/within';
import { takePhoto } from '../device/camera';
import { stopNotification } from '../device/push';
import { Attachments } from '../ui/files/attachments';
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

@Component({
  selector: 'app-profile',
  templateUrl: './profile.page.html',
  styleUrl: './profile.page.css',
  imports: [IonButton, IonContent, IonFooter, IonIcon, IonItem, IonLabel, IonList, IonSpinner, PageHeader],
})
export default class ProfilePage {
  private readonly access = inject(UserAccess);
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  private readonly connection = inject(ConnectionService);
  protected readonly offline = inject(OfflineStorage);
  private readonly outbox = inject(Outbox);
  private readonly overlays = inject(Overlays);
  private readonly profile = inject(UserProfile);
  private readonly queue = inject(Queue);
  private readonly store = inject(LocalStore);
  private readonly uploads = inject(FileUploadService);
  private readonly user = inject(SignedInUser);
  protected readonly navigation = inject(Navigation);

  protected readonly appVersion = APP_VERSION;
  /** Addresses of pictures: the server's, the one just taken, and the one that can't be shown. */
  private readonly stored = signal('');
  private readonly taken = signal('');
  protected readonly broken = signal('');
  protected readonly profileImg = computed(() => {
    const picture = this.taken() || this.stored();
    return picture && picture !== this.broken() ? picture : 'assets/imgs/user-default.png';
  });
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
    if (path) this.stored.set(settings.IMG_URL_NEW + path);
  }

  private showPerson(): void {
    const text = (key: 'name' | 'email' | 'mobile') => this.store.get(PERSONAL_KEYS[key]) ?? '';
    this.person.set({ name: text('name'), email: text('email'), mobile: text('mobile') });
  }

  protected async selectImage(): Promise<void> {
    const before = this.taken();
    try {
      const photo = await takePhoto();
      if (!photo) return;
      this.taken.set(URL.createObjectURL(photo));
      if (!refused(await this.uploads.uploadProfileImage(photo, this.user.userId).start())) return;
    } catch {
      // Said below, like a refusal.
    }
    this.taken.set(before);
    this.overlays.toastMsgLong('Your new picture could not be saved.');
  }

  protected async logout(): Promise<void> {
    const message = [
      ...this.queue.uncancelled.map((permit) => `Permit ${permit} is not cancelled yet.`),
      'Are you sure you want to logout?',
      this.queue.isDone ? '' : 'What has not been sent goes out when you sign in here again.',
      this.attachments.underway ? 'Files that are still being sent will be lost.' : '',
    ]
      .filter(Boolean)
      .join(' ');
    const question = { header: 'Alert', message, yes: 'Yes', no: 'No', yesFirst: true };
    if (await this.overlays.ask(question)) await this.logoutUser();
  }

  private async logoutUser(): Promise<void> {
    this.overlays.showLoadingForDuration('Logging you out... Please wait', 0);
    // Nothing should wait for somebody who may not come back.
    if (this.connection.isConnectionAvailable()) await within(5000, this.outbox.send());
    // The first names the session that it ends, which is gone from here in a moment.
    const lastWords = Promise.allSettled([this.api.logoutUser(), stopNotification()]);
    // Before any answer, since the app may be closed meanwhile.
    await this.forget();
    // A record that is on its way leaves the queue with its answer; it would go out again without.
    await within(4000, Promise.all([lastWords, this.outbox.start()]));
    // Answers that were on their way may have brought some of it back.
    await this.forget();
    location.reload();
  }

  private async forget(): Promise<void> {
    const keys = Object.values(PERSONAL_KEYS);
    for (const key of keys) this.store.remove(key);
    // Records that were handed from page to page
    sessionStorage.clear();
    await Promise.allSettled(keys.map((key) => this.store.flushed(key)));
  }
}
