import { Component, inject, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { IonButton, IonContent, IonIcon, IonInput } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowForward, lockOpenOutline, mailOutline } from 'ionicons/icons';
import {
  TAG_API_ACCESS_TOKEN,
  TAG_IS_USER_ID,
  TAG_IS_USER_LOGIN,
  TAG_IS_USER_ROLE,
  TAG_PLAYER_ID,
  TAG_SEEN_NOTICES,
  TAG_USER_DETAILS,
} from '../core/constants';
import { LocalStore } from '../core/local-store';
import { RestApi, refusal } from '../core/rest-api';
import { Navigation } from '../core/screen/navigation';
import { submission } from '../core/screen/submission';
import { isOn } from '../core/stored';
import { UserAccess } from '../core/user-access';
import { patience } from '../core/wire/exchange';
import { within } from '../core/within';

addIcons({ arrowForward, lockOpenOutline, mailOutline });

const explanations: Record<string, string> = {
  'Invalid Credentials': 'Sorry! Invalid Password',
  'Oops! This user is not available': 'Sorry! This email does not exists',
};

@Component({
  selector: 'app-login',
  templateUrl: './login.page.html',
  styleUrl: './welcome.css',
  imports: [FormsModule, IonButton, IonContent, IonIcon, IonInput],
})
export default class LoginPage {
  private readonly access = inject(UserAccess);
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly store = inject(LocalStore);

  protected readonly username = signal('');
  protected readonly password = signal('');

  private readonly signIn = submission({
    busy: 'Logging in. Please wait...',
    send: async () => {
      const answer = await this.api.nodeUserLogin({ username: this.username(), password: this.password() });
      // Here alone an answer that doesn't say `success` is no yes.
      if (!isOn(answer.success)) return { ...answer, success: 0 };
      // The next calls carry these.
      this.store.set(TAG_API_ACCESS_TOKEN, answer.data.token);
      this.store.set(TAG_IS_USER_ROLE, String(answer.data.type));
      this.store.set(TAG_IS_USER_ID, String(answer.data.userId));
      await this.loadUserProfile();
      return answer;
    },
    done: () => this.navigation.open('/get-started'),
    reason: (error) => {
      const said = refusal(error);
      return said && (explanations[said] ?? said);
    },
    failed: 'Unable to sign in. Please try again.',
  });

  protected userLogin(form: NgForm): void {
    if (form.invalid) form.control.markAllAsTouched();
    else void this.signIn();
  }

  private async loadUserProfile(): Promise<void> {
    const answer = await within(patience.saving, this.api.loadUserDetails({}));
    if (!answer) throw new Error('The server gave no answer in time.');
    const [details] = answer.data;
    const { id, emp_type_ref_id } = details;
    void this.access.refresh();
    this.store.set(TAG_IS_USER_LOGIN, '1');
    this.store.setJson(TAG_USER_DETAILS, details);
    this.store.set(TAG_IS_USER_ID, String(id));
    this.store.set(TAG_IS_USER_ROLE, String(emp_type_ref_id));
    this.store.set(TAG_SEEN_NOTICES, '0');
    this.api.nodeStorePlayerID({ user_id: id, player_id: this.store.get(TAG_PLAYER_ID) }).catch(() => null);
  }
}
