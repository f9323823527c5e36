/*
 * Collects one option for each question and sends the answers together. The questions come from
 * the checklist named in the route; choices gather in chosen by position, and answers() turns them
 * into rows for the server. submit() lets only a complete set through to send, which saves it
 * group by group. Once all is saved, the answers are kept in JustDeclared and a dialog tells the
 * outcome.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonContent, IonFooter, IonToolbar } from '@ionic/angular';
import { RestApi, rowsSoFar } from '../../core/rest-api';
import { Entries } from '../../core/screen/entries';
import { Navigation, routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading } from '../../core/screen/reading';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { deviceBack } from '../../device/back-button';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { LoadingRows } from '../../ui/lists/loading-rows';
import { PageHeader } from '../../ui/page-header';
import { kindOf, saveAnswer } from '../questions';
import CustomModelPage from './custom-model.page';
import { ANSWERS, JustDeclared, isSafe, titleOf, unsafeFirst } from './declaration';

/** The form of today's self-declaration: all its questions at once. */
@Component({
  selector: 'app-self-d',
  templateUrl: './self-declaration.page.html',
  styles: `
    h2 {
      margin: 0 0 8px;
      font-weight: 650;
    }

    ion-card ion-button {
      margin-top: 16px;
    }
  `,
  imports: [
    FormPart,
    IonButton,
    IonCard,
    IonCardContent,
    IonContent,
    IonFooter,
    IonToolbar,
    LoadingRows,
    OneOf,
    PageHeader,
  ],
})
export default class SelfDeclarationPage {
  private readonly api = inject(RestApi);
  private readonly declared = inject(JustDeclared);
  private readonly entries = new Entries();
  private readonly missingPart = inject(MissingPart);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);

  private readonly checklistId = routeParam('id');
  /**
   * Decided once, when the page is created: goBack() leaves for it, and the dialog gets it as its
   * redirect.
   */
  private readonly home = inject(SignedInUser).isUser()
    ? '/users/tabs/self-d-home'
    : '/admin/tabs/inspections';

  /**
   * The order of this list matters: chosen refers to a question by its index here, not by its id.
   */
  protected readonly questions = new Reading(async () =>
    rowsSoFar(await this.api.getQuestionByID({ checklistId: this.checklistId })),
  );
  /** The chosen options, by the position of their question. */
  protected readonly chosen = signal<Record<number, string>>({});
  /** Its outcome is about to be told: a second tap would send it again. */
  protected readonly isSent = signal(false);
  protected readonly kindOf = kindOf;

  private readonly send = submission({
    busy: 'Submitting...',
    // Answers within a group go out at once, the groups one after another. A failure in the first
    // group throws before the second has started, so nothing of the second has been sent by then.
    send: async () => {
      for (const group of unsafeFirst(this.answers())) {
        // All of them end before another try: an old one must not arrive after its correction.
        const sent = await Promise.allSettled(group.map((answer) => saveAnswer(this.api, answer)));
        // Promise.allSettled does not reject by itself. Without this search and the throw, a lost
        // answer would pass for a success and done would run. With several failures, the first in
        // the order of the group gives the reason.
        const lost = sent.find((one) => one.status === 'rejected');
        if (lost) throw lost.reason;
      }
    },
    // The answers are kept before the dialog opens, so that the home screen can find them ahead of
    // what it loaded earlier. The form is also marked as sent first, because tell() waits and is
    // not awaited here.
    done: () => {
      this.declared.keep(this.answers());
      this.entries.saved();
      this.isSent.set(true);
      void this.tell();
    },
    failed: 'Self Declaration could not be submitted. Please try again.',
  });

  constructor() {
    deviceBack(10, () => this.goBack());
  }

  /**
   * Questions without a choice get no row. Integer keys come out in ascending order, however they
   * were tapped: choosing question 2 and then 0 still gives the row of 0 first. Each position must
   * belong to a loaded question, or reading its id throws.
   */
  private answers() {
    const questions = this.questions.value() ?? [];
    return Object.entries(this.chosen()).map(([position, selected_options]) => ({
      selected_options,
      input_answer: '',
      images: '',
      comments: '',
      checklist_ref_id: this.checklistId,
      question_ref_id: questions[Number(position)].id,
    }));
  }

  /**
   * Makes a new record, since the signal would not notify its readers of a change inside the old
   * one. A second choice for the same question replaces the first.
   */
  protected choose(position: number, option: string): void {
    this.chosen.update((chosen) => ({ ...chosen, [position]: option }));
  }

  protected submit(): unknown {
    const complaint = 'Answer all question';
    const questions = this.questions.value() ?? [];
    this.missingPart.firstOf(
      questions.map((question, i) => [question, this.chosen()[i] ? undefined : complaint]),
    );
    const positions = Object.keys(this.chosen()).map(Number);
    // Keys are distinct, so the right count with each one below ANSWERS means that no position is
    // left out. If ANSWERS were 3, the positions 0, 1, 2 would pass, but 0, 1, 3 would not,
    // although there are three.
    const isWhole = positions.length === ANSWERS && positions.every((position) => position < ANSWERS);
    return isWhole ? this.send() : this.overlays.toastMsg(complaint);
  }

  protected async goBack(): Promise<void> {
    if (await this.entries.mayLeave()) this.navigation.leaveFor(this.home);
  }

  /**
   * Title and result both follow from the one value of safe, so the dialog cannot contradict
   * itself.
   */
  private async tell(): Promise<void> {
    const safe = isSafe(this.answers());
    const inputs = {
      pop_up_type: 'self_d',
      title: titleOf(safe),
      msg: 'Self Declaration submitted successfully.',
      redirect: this.home,
      result: safe ? 'Yes' : 'No',
    };
    // Awaited so that the busy overlay is dismissed before the dialog opens.
    await this.overlays.dismissLoading();
    // Only "OK" leads on: behind it lies a form that has been sent.
    await this.overlays.modal(CustomModelPage, inputs, { backdropDismiss: false });
  }
}
