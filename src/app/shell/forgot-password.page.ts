import { Component, computed, inject, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { IonButton, IonContent, IonIcon, IonInput } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowForward, chatbubbleOutline, lockClosedOutline, mailOutline } from 'ionicons/icons';
import { Navigation } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { PageHeader } from '../ui/page-header';

addIcons({ arrowForward, chatbubbleOutline, lockClosedOutline, mailOutline });

const sendOTP = {
  picture: 'assets/imgs/email.png',
  text: 'Please enter your email here',
  fields: [{ name: 'email', label: 'Email ID', type: 'email', icon: 'mail-outline' }],
  button: 'Send OTP',
} as const;

const updatePassword = {
  picture: 'assets/imgs/r_p.png',
  text: 'Please enter OTP and new password.',
  fields: [
    { name: 'otp', label: 'OTP', type: 'number', icon: 'chatbubble-outline' },
    { name: 'password', label: 'Password', type: 'password', icon: 'lock-closed-outline' },
    { name: 'c_password', label: 'Confirm Password', type: 'password', icon: 'lock-closed-outline' },
  ],
  button: 'Update Password',
} as const;

/** The server can't reset a password yet: each step checks its fields, then says so and sends nothing. */
@Component({
  selector: 'app-forgot-password',
  templateUrl: './forgot-password.page.html',
  styleUrl: './welcome.css',
  imports: [FormsModule, IonButton, IonContent, IonIcon, IonInput, PageHeader],
})
export default class ForgotPasswordPage {
  private readonly overlays = inject(Overlays);
  protected readonly navigation = inject(Navigation);

  protected readonly isSendOTP = signal(true);
  protected readonly step = computed(() => (this.isSendOTP() ? sendOTP : updatePassword));

  protected submit(form: NgForm): void {
    if (form.invalid) form.control.markAllAsTouched();
    else this.overlays.toastMsgLong('Password reset is not available. Please contact your administrator.');
  }
}
