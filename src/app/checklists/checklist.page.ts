import {
  Component,
  Injector,
  afterNextRender,
  computed,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton, IonContent, IonFooter, IonIcon, IonInput, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowForward } from 'ionicons/icons';
import { Navigation, routeParam } from '../core/navigation';
import { Overlays } from '../core/overlays';
import type { DynamicResponse } from '../core/rows/checklists';
import { isOn } from '../core/stored';
import { submission } from '../core/submission';
import { AttachmentBox } from '../ui/attachment-box';
import { FileTiles } from '../ui/file-tiles';
import { ListedRow } from '../ui/listed-row';
import { LoadingRows } from '../ui/loading-rows';
import { OneOf } from '../ui/one-of';
import { PageHeader } from '../ui/page-header';
import { Refuses } from '../ui/refuses';
import { TextBox } from '../ui/text-box';
import type { AnswerDraft } from './answer-draft';
import { Inspection } from './inspection';
import { columnsOf, kindOf, optionsOf, picturesOf, responsesOf } from './questions';
import { ResponseDraft } from './response-draft';
import { ResponseEditor } from './response-editor';

addIcons({ arrowForward });

const notSaved = 'Unable to save your answer. Please try again.';

/** Asks the questions of an inspection one by one. Each answer is saved on the way to the next question. */
@Component({
  selector: 'app-checklist',
  templateUrl: './checklist.page.html',
  styleUrl: './checklist.page.css',
  imports: [
    AttachmentBox,
    FileTiles,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    IonToolbar,
    ListedRow,
    LoadingRows,
    OneOf,
    PageHeader,
    Refuses,
    ResponseEditor,
    TextBox,
  ],
})
export default class ChecklistPage {
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  protected readonly navigation = inject(Navigation);

  private readonly content = viewChild(IonContent);
  protected readonly inspection = new Inspection(routeParam('checklist_id'));
  protected readonly isFinal = this.inspection.isFinal;
  protected readonly loaded = this.inspection.reading.value;

  /** The place of the question that is asked: at first the one without an answer. Later answers don't move it. */
  protected readonly index = linkedSignal<ReturnType<typeof this.loaded>, number>({
    source: this.loaded,
    computation: (loaded, previous) => {
      if (previous?.source) return previous.value;
      const open = loaded?.questions.findIndex((question) => !this.inspection.answerTo(question));
      return Math.max(open ?? 0, 0);
    },
  });
  protected readonly isLast = computed(() => !this.loaded()?.questions[this.index() + 1]);

  protected readonly asked = computed(() => {
    const question = this.loaded()?.questions[this.index()];
    if (!question) return undefined;
    const stored = this.inspection.answerTo(question);
    return {
      question,
      draft: this.inspection.draftOf(question),
      control: kindOf(question)?.control,
      options: optionsOf(question),
      columns: columnsOf(question),
      responses: responsesOf(stored),
      pictures: picturesOf(stored),
      acceptsFiles: isOn(question.accept_file),
    };
  });
  /** The answer that was missed in its place, and not in a toast. */
  protected readonly missed = signal<AnswerDraft | undefined>(undefined);
  /** The response to a table question that is open. */
  protected readonly opened = signal<ResponseDraft | undefined>(undefined);

  protected readonly noLimit = Infinity;
  protected readonly noDigit = /\D/g;

  protected readonly moveOn = submission({
    busy: 'Submitting Answer',
    send: () => this.save(),
    done: () => this.go(1),
    failed: notSaved,
  });

  protected readonly submit = submission({
    busy: 'Submitting Answer',
    send: async () => {
      await this.save();
      return this.inspection.submit();
    },
    done: () => {
      this.overlays.toastMsgDuration('Checklist submitted successfully', 2000);
      return this.navigation.back();
    },
    failed: 'Unable to submit inspection. Please try again.',
  });

  /** What the responses to a table question are about to become. */
  private responses: readonly DynamicResponse[] = [];
  protected readonly saveResponses = submission({
    busy: 'Submitting Answer',
    send: () => this.save(this.responses),
    done: () => {
      const added = "Response added. Tap 'Add Response' to add more.";
      const say = () => this.overlays.toastMsgDuration(added, 3500);
      // It stands over the question's buttons, which come back first.
      if (this.opened()?.isNew) afterNextRender(say, { injector: this.injector });
      this.opened.set(undefined);
    },
    failed: notSaved,
  });

  protected back(): void {
    this.missed.set(undefined);
    this.go(-1);
  }

  protected forward(): void {
    if (this.isFinal()) this.go(1);
    else if (this.isAnswered()) void this.moveOn();
  }

  protected async finalSubmit(): Promise<void> {
    if (!this.isAnswered()) return;
    const isSure = await this.overlays.ask({
      header: 'Submit Inspection',
      message: 'Are you sure, you want to submit the Inspection?',
      no: 'Cancel',
      yes: 'Yes',
    });
    if (isSure) await this.submit();
  }

  /** Opens a response to be read or changed, or a new one. */
  protected openResponse(position?: number, isReadonly = false): void {
    const { columns, responses } = this.asked()!;
    this.opened.set(new ResponseDraft(columns, responses, position, isReadonly));
  }

  protected saveResponse(): void {
    this.responses = this.opened()!.joined();
    void this.saveResponses();
  }

  protected async removeResponse(position: number): Promise<void> {
    const isSure = await this.overlays.ask({
      header: 'Delete',
      message: 'Are you sure, you want to delete this response?',
      no: 'No',
      yes: 'Yes',
    });
    if (!isSure) return;
    this.responses = this.asked()!.responses.filter((_, i) => i !== position);
    await this.saveResponses();
  }

  private save(responses: readonly DynamicResponse[] = this.asked()!.responses): Promise<void> {
    return this.inspection.save(this.asked()!.question, responses);
  }

  private go(way: 1 | -1): void {
    this.index.update((index) => index + way);
    void this.content()?.scrollToTop();
  }

  private isAnswered(): boolean {
    const { control, draft, responses } = this.asked()!;
    const missing = draft.missing(responses);
    if (missing && control === 'one-of') this.missed.set(draft);
    else if (missing) this.overlays.toastMsg(missing);
    return !missing;
  }
}
