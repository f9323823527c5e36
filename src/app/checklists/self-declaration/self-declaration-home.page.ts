/*
 * Shows whether the user has declared for the current day and what that declaration decides. The
 * reading fetches the checklist id and then the user's answers for that day; answers() prefers
 * what JustDeclared gives for the same day, and isSubmitted() picks between the verdict and the
 * invitation to submit. While answers() is undefined, the upper card is disabled and loading rows
 * stand below it. Both ways into the form go through openSDForm(), which passes on the checklist
 * id that came with the answers.
 */
import { Component, computed, inject } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { documentTextOutline } from 'ionicons/icons';
import { formatInstant } from '../../core/dates';
import { RestApi, rowsSoFar } from '../../core/rest-api';
import { Navigation } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading } from '../../core/screen/reading';
import { today } from '../../core/screen/today';
import { SignedInUser } from '../../core/signed-in-user';
import { LoadingRows } from '../../ui/lists/loading-rows';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { PageHeader } from '../../ui/page-header';
import { JustDeclared, declarationId, isDeclared } from './declaration';
import { Verdict } from './verdict';

// The template asks for the icon by its kebab-case name, which ionicons derives from the
// camel-case key given here.
addIcons({ documentTextOutline });

/** Whether the user has made today's self-declaration, and whether it lets them in. */
@Component({
  selector: 'app-self-dhome',
  template: `
    <app-page-header top title="Self Declaration" />
    <ion-content>
      <app-pull-to-refresh text="Updating..." [refresh]="reload" />
      <div class="stack">
        <ion-card button [disabled]="!answers()" (click)="openSDForm()">
          <ion-card-content class="form">
            <ion-icon name="document-text-outline" color="primary" aria-hidden="true" />
            <p>
              <b>Parent on Behalf of Student</b><br />
              COVID Screening Form
            </p>
          </ion-card-content>
        </ion-card>
        @if (answers(); as answers) {
          @if (isSubmitted()) {
            <app-verdict
              safeText="Entry Granted. You are Safe to enter the premises."
              unsafeText="Entry Denied. You are not allowed to enter the premises."
              [answers]="answers"
            />
          } @else {
            <ion-card>
              <ion-card-content class="ion-text-center">
                <ion-icon name="document-text-outline" color="medium" aria-hidden="true" />
                <p>You have not submitted Self Declaration</p>
                <ion-button expand="block" (click)="openSDForm()">Submit</ion-button>
              </ion-card-content>
            </ion-card>
          }
        }
      </div>
      @if (!answers()) {
        <app-loading-rows [count]="1" [reading]="declaration" />
      }
    </ion-content>
  `,
  styles: `
    .form {
      display: flex;
      gap: 16px;
      align-items: center;

      ion-icon {
        font-size: 40px;
      }
    }

    ion-icon {
      flex: none;
      font-size: 72px;
    }

    ion-button {
      margin-top: 16px;
    }
  `,
  imports: [
    IonButton,
    IonCard,
    IonCardContent,
    IonContent,
    IonIcon,
    LoadingRows,
    PageHeader,
    PullToRefresh,
    Verdict,
  ],
})
export default class SelfDeclarationHomePage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  /**
   * Has to stand above the reading, which takes it as an argument while the fields are being
   * initialised. It is called at each use, so the load and the lookup in JustDeclared go by the
   * same day.
   */
  private readonly today = today();
  /** Yesterday's lets nobody in. */
  protected readonly declaration = new Reading(() => this.load(this.today()), undefined, this.today);
  private readonly declared = inject(JustDeclared);
  /** What the server last told may be of an earlier declaration: a safe one must not hide that the last was not. */
  protected readonly answers = computed(
    () => this.declared.on(this.today()) ?? this.declaration.value()?.answers,
  );
  /**
   * An empty list is truthy in the template: a day without answers therefore ends the loading
   * state, and isDeclared alone decides which card follows.
   */
  protected readonly isSubmitted = computed(() => isDeclared(this.answers() ?? []));
  /**
   * An arrow function, because the template hands it to the pull-to-refresh as a value and it must
   * keep its own this.
   */
  protected readonly reload = () => this.declaration.reload();

  /**
   * The requests run one after the other, since the answers can only be asked for with the id from
   * the first. If either fails, the whole load rejects.
   */
  private async load(day: string) {
    const checklistId = await declarationId(this.api);
    // The month has two digits here but the day no leading zero: 5 March 2024 becomes 2024-03-5.
    const record = { checklistId, date: formatInstant(day, 'yyyy-MM-d'), userId: this.user.userId };
    return { checklistId, answers: rowsSoFar(await this.api.getNodeCHKAns(record)) };
  }

  /**
   * The upper card can still be tapped after a submission, so the check belongs here: without it a
   * second form would open for the same day.
   */
  protected openSDForm(): void {
    if (this.isSubmitted()) this.overlays.toastMsg('Self Declaration already submitted.');
    else void this.navigation.open('/self-d', { id: this.declaration.value()?.checklistId });
  }
}
