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
import { alike } from '../core/alike';
import { Entries } from '../core/screen/entries';
import { Navigation, routeParam } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { submission } from '../core/screen/submission';
import { isOn } from '../core/stored';
import type { DynamicResponse } from '../core/wire/rows/checklists';
import { deviceBack } from '../device/back-button';
import { ListedRow } from '../ui/fields/listed-row';
import { FormPart, MissingPart } from '../ui/fields/missing-part';
import { OneOf } from '../ui/fields/one-of';
import { Refuses } from '../ui/fields/refuses';
import { TextBox } from '../ui/fields/text-box';
import { AttachmentBox } from '../ui/files/attachment-box';
import { FileTiles } from '../ui/files/file-tiles';
import { fresh } from '../ui/fresh';
import { LoadingRows } from '../ui/lists/loading-rows';
import { PageHeader } from '../ui/page-header';
import type { AnswerDraft } from './answer-draft';
import { Inspection } from './inspection';
import { columnsOf, kindOf, measured, numberWanted, optionsOf, picturesOf, responsesOf } from './questions';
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
    FormPart,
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
  protected readonly overlays = inject(Overlays);
  protected readonly navigation = inject(Navigation);

  private readonly content = viewChild(IonContent);
  protected readonly inspection = new Inspection(routeParam('checklist_id'));
  protected readonly isFinal = this.inspection.isFinal;
  protected readonly loaded = this.inspection.loaded;
  private readonly entries = new Entries();
  private readonly missingPart = inject(MissingPart);

  /** The place of the question that is asked: at first the one without an answer. Later answers don't move it. */
  protected readonly index = linkedSignal<ReturnType<typeof this.loaded>, number>({
    source: this.loaded,
    computation: (loaded, previous) => {
      if (previous?.source) return previous.value;
      return loaded ? Math.max(this.inspection.firstOpen(), 0) : 0;
    },
  });
  protected readonly fresh = fresh(() => [this.index(), this.opened()]);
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
  protected readonly measured = measured;
  protected readonly numberWanted = numberWanted;

  protected readonly moveOn = submission({
    busy: 'Submitting Answer',
    send: () => this.save(),
    done: () => this.go(1),
    failed: notSaved,
  });

  protected readonly submit = submission({
    busy: 'Submitting Answer',
    send: () => {
      const { question, responses } = this.asked()!;
      return this.inspection.submit(question, responses);
    },
    done: async () => {
      if (this.isFinal()) {
        this.overlays.toastMsg('Checklist submitted successfully');
        await this.navigation.back();
      } else {
        this.index.set(this.inspection.firstOpen());
        this.overlays.toastMsgLong('This question is not answered yet.');
      }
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

  constructor() {
    deviceBack(10, () => this.leave());
  }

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

  protected async removeResponse(response: DynamicResponse): Promise<void> {
    const isSure = await this.overlays.ask({
      header: 'Delete',
      message: 'Are you sure, you want to delete this response?',
      no: 'No',
      yes: 'Yes',
    });
    const { responses } = this.asked()!;
    // Others may have moved to its place since the tap.
    const position = responses.findIndex((one) => alike(one, response));
    if (!isSure || position < 0) return;
    this.responses = responses.filter((_, i) => i !== position);
    await this.saveResponses();
  }

  protected async leave(): Promise<void> {
    this.forgetSaved();
    if (await this.entries.mayLeave()) await this.navigation.back();
  }

  private async save(responses: readonly DynamicResponse[] = this.asked()!.responses): Promise<void> {
    await this.inspection.save(this.asked()!.question, responses);
    this.forgetSaved();
  }

  private forgetSaved(): void {
    if (!this.inspection.isChanged()) this.entries.saved();
  }

  private go(way: 1 | -1): void {
    const last = this.loaded()!.questions.length - 1;
    this.index.update((index) => Math.min(Math.max(index + way, 0), last));
    void this.content()?.scrollToTop();
  }

  private isAnswered(): boolean {
    const { control, draft, responses } = this.asked()!;
    const missing = this.missingPart.firstOf([[draft, draft.missing(responses)]]);
    if (missing && control === 'one-of') this.missed.set(draft);
    else if (missing) this.overlays.toastMsg(missing);
    return !missing;
  }
}
