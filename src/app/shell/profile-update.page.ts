import { Component, inject, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { IonButton, IonContent, IonInput, ViewWillLeave } from '@ionic/angular';
import { PERSONAL_KEYS } from '../core/constants';
import { LocalStore } from '../core/local-store';
import { RestApi } from '../core/rest-api';
import { reloadSignal } from '../core/screen/data-changed';
import { Entries } from '../core/screen/entries';
import { leaveTo, tabOf } from '../core/screen/leave-to';
import { Overlays } from '../core/screen/overlays';
import { submission } from '../core/screen/submission';
import { SignedInUser } from '../core/signed-in-user';
import { deviceBack } from '../device/back-button';
import { PageHeader } from '../ui/page-header';

@Component({
  selector: 'app-update-profile',
  templateUrl: './profile-update.page.html',
  imports: [FormsModule, IonButton, IonContent, IonInput, PageHeader],
})
export default class UpdateProfilePage implements ViewWillLeave {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);
  private readonly profileChanged = reloadSignal('dataUpdate');

  protected readonly details = this.user.details;
  protected readonly name = signal(this.details?.emp_name ?? '');
  protected readonly oldPassword = signal('');
  protected readonly newPassword = signal('');
  protected readonly confirmNewPassword = signal('');

  private readonly entries = new Entries();
  private readonly leave = leaveTo(tabOf('profile'));
  /** What the two forms sent last. */
  private readonly sent = { name: this.name(), oldPassword: '', password: '' };
  /** What the server said to the passwords. */
  private reply = '';

  constructor() {
    deviceBack(10, () => this.goBack());
  }

  protected async goBack(): Promise<void> {
    if (await this.entries.mayLeave()) this.leave();
  }

  private readonly saveProfile = submission({
    busy: 'Updating profile. Please wait...',
    send: () =>
      this.api.nodeUpdateEmpDetails({
        name: this.name(),
        email: this.details?.emp_email,
        mobile: this.details?.emp_mobile,
        // No password: the server looks here for the employee's number.
        password: this.details?.emp_id,
        type: this.user.getUserType(),
      }),
    done: () => {
      this.store.set(PERSONAL_KEYS.name, this.name());
      this.store.setJson(PERSONAL_KEYS.userDetails, { ...this.user.details, emp_name: this.name() });
      this.saved({ name: this.name() });
      this.overlays.toastMsg('Profile updated successfully.');
    },
    failed: 'Unable to update profile. Please try again.',
  });

  private readonly savePassword = submission({
    busy: 'Updating Password. Please wait...',
    send: () =>
      this.api.nodeUpdateEmpPWD({
        confirmNewPassword: this.confirmNewPassword(),
        email: this.details?.emp_email,
        newPassword: this.newPassword(),
        oldPassword: this.oldPassword(),
      }),
    done: ({ message }) => {
      this.saved({ oldPassword: this.oldPassword(), password: this.newPassword() });
      this.reply = message || 'Password updated successfully.';
      this.overlays.toastMsg(this.reply);
    },
    failed: 'Unable to update password. Please try again.',
  });

  /** One form is saved; the other may still hold something. */
  private saved(sent: Partial<typeof this.sent>): void {
    const { name, password } = Object.assign(this.sent, sent);
    if (this.name() === name && this.newPassword() === password) this.entries.saved();
  }

  /** Whichever way the user takes, the device's back key included. */
  ionViewWillLeave(): void {
    this.profileChanged.raise();
  }

  /** Saves the profile; nobody signs in here. */
  protected userLogin(form: NgForm): void {
    if (form.invalid) form.control.markAllAsTouched();
    else void this.saveProfile();
  }

  protected updatePassword(form: NgForm): void {
    if (form.invalid) form.control.markAllAsTouched();
    else if (this.newPassword() !== this.confirmNewPassword())
      this.overlays.toastMsg('Password not matching.');
    // A second tap: the server would refuse the old password, which no longer counts.
    else if (this.oldPassword() === this.sent.oldPassword && this.newPassword() === this.sent.password)
      this.overlays.toastMsg(this.reply);
    else void this.savePassword();
  }
}
