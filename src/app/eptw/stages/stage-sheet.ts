import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  TemplateRef,
  computed,
  contentChild,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { IonInput } from '@ionic/angular';
import { ConnectionService } from '../../core/connection';
import { respSavedLocallyText } from '../../core/constants';
import { FileUploadService, type KeepableUpload } from '../../core/file-upload';
import type { Id } from '../../core/identifiers';
import type { Sending } from '../../core/outbox/save';
import { takenUp } from '../../core/permit-owner';
import { type Answer, refused } from '../../core/rest-api';
import { Entries } from '../../core/screen/entries';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import type { Endpoint } from '../../core/wire/endpoints';
import type { Position } from '../../device/position';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { Signature, SignaturePad, addressOf } from '../../ui/fields/signature-pad';
import { TextBox } from '../../ui/fields/text-box';
import { FormSheet } from '../../ui/form-sheet';
import { type Trace, traceOf } from '../flow';
import type { Permit } from '../permit';
import { type PermitStep, QUESTIONED, STEPS, type StepName } from '../steps';
import { Delivery, notSaved } from './delivery';
import { OpenPermit } from './open-permit';
import { QuestionList } from './question-list';
import { Questions } from './questions';

/** What everybody enters on a sheet, and where. */
export interface Entry extends Position {
  permit: Permit;
  eptwId: string;
  text: string;
  signer: string;
  /** Latitude and longitude joined by "-" */
  place: string;
}

/** One row of the table of sheets. What is left out, the sheet doesn't have. */
export interface Sheet {
  step: StepName;
  /** Opens the sheet, and heads it. */
  link: string;
  /** Heads it in place of the link. */
  heading?: (permit: Permit) => string;
  /** Whether the permit waits for it. The link shows to whoever takes the step, unless `may` says otherwise. */
  isDue: (permit: Permit) => boolean;
  may?: (open: OpenPermit) => boolean;
  /** Shows who has raised the permit, over the text. */
  namesInitiator?: boolean;
  /** Over the questions that go with the step */
  questionsHeading?: string;
  text?: {
    label: string;
    /** Said while it is empty. */
    missing?: string;
    begins: (permit: Permit) => string;
    /** It begins anew at each opening, whatever was typed. */
    isAnew?: (permit: Permit) => boolean;
  };
  /** Said while nobody is named who signs; without it nobody is asked for. */
  signer?: string;
  /** What sends the drawing; without it there is no pad. */
  sign?: (to: FileUploadService, entry: Entry) => Sign;
  /**
   * The server is told of a pad without a drawing too; `told` says so to the user as well, `refused` asks for one
   * first.
   */
  emptyPad?: 'marked' | 'told' | 'refused';
  /** Each opening begins with nothing entered. */
  isFresh?: boolean;
  /** It changes what was saved before, and takes no step. */
  isEdit?: boolean;
  /** The stage's own record; without one the drawing says it all. */
  url?: Endpoint;
  record?: (entry: Entry) => object;
  /** What else the permit holds once it is saved. */
  changes?: (entry: Entry, open: OpenPermit) => Permit;
  /** Said when it has arrived. */
  saved?: string;
}

type Sign = (image: Blob | '', eptwId: Id, permit_type: Id, is_online: Id) => KeepableUpload;

/**
 * What a sheet asks beside questions, text and signature. Its component gives it to `app-stage-sheet`, together with
 * the template that shows it.
 */
export interface SheetPart {
  /**
   * Before each opening; the sheet waits for it. False keeps it shut: what it stands on couldn't be loaded. `isAnew`
   * while nothing is entered that loading could overwrite.
   */
  prepare?(isAnew: boolean): unknown;
  /** Asked before all else is checked. */
  missing?(): string | undefined;
  /** What has to be accepted before the stage's own record goes: the answers to the questions, and more. */
  before?(answers: Sending[]): Sending[] | Promise<Sending[]>;
  /** Further fields of the stage's own record */
  record?(): object;
  /** Further files that follow it */
  uploads?(): KeepableUpload[];
  /** What else the permit holds once it is saved. */
  changes?(): Permit | Promise<Permit>;
  /** It is. */
  saved?(): void;
}

const padIsEmpty = 'Signature pad is empty.';
const otherWork = 'The type of work has changed. Please answer its own checklist.';

/**
 * The frame of every stage's sheet: what stands in the template `over`, the questions, text, signer and pad, and what
 * stands in the template `under`. It lives as long as the page, so closing it loses nothing.
 */
@Component({
  selector: 'app-stage-sheet',
  templateUrl: './stage-sheet.html',
  imports: [FormPart, FormSheet, IonInput, NgTemplateOutlet, QuestionList, SignaturePad, TextBox],
})
export class StageSheet {
  private readonly connection = inject(ConnectionService);
  private readonly delivery = new Delivery();
  private readonly entries = new Entries();
  private readonly missingPart = inject(MissingPart);
  protected readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);
  private readonly uploader = inject(FileUploadService);

  readonly sheet = input.required<Sheet>();
  readonly part = input<SheetPart>({});
  protected readonly over = contentChild<TemplateRef<unknown>>('over');
  protected readonly under = contentChild<TemplateRef<unknown>>('under');

  protected readonly isOpen = signal(false);
  protected readonly questions = new Questions();
  protected readonly questionSet = computed(() => {
    const step: PermitStep = STEPS[this.sheet().step];
    return QUESTIONED.includes(step) ? step.questions : undefined;
  });
  protected readonly text = signal<string | undefined>(undefined);
  protected readonly signer = signal('');
  protected readonly signature = new Signature();
  /** What the permit holds once this is saved */
  private changes: Permit = {};

  protected readonly save = submission({
    busy: 'Saving details',
    failed: notSaved,
    send: () => this.send(),
    done: (answer) => this.finish(answer),
  });

  constructor() {
    effect(() => {
      if (this.open.sheet() === this.sheet()) untracked(() => void this.present());
    });
  }

  protected close(): void {
    this.isOpen.set(false);
    this.open.sheet.set(undefined);
  }

  protected submit(): void {
    const missing = this.missing();
    if (missing) this.overlays.toastMsg(missing);
    else void this.save();
  }

  private async present(): Promise<void> {
    const { isEdit, isFresh, step, text } = this.sheet();
    const questions = this.questionSet();
    const permit = this.open.permit();
    if (isFresh) this.empty();
    if (isEdit && !this.signer()) this.signer.set(signerOf(permit, step));
    if (text && (this.text() === undefined || text.isAnew?.(permit))) this.text.set(text.begins(permit));
    void this.open.locate();
    // Others may have answered since.
    const isAnew = !this.entries.isUnsaved;
    if (isEdit && isAnew) this.questions.clear();
    const isOutdated = this.questions.isOutdated();
    const prepared = this.part().prepare?.(isAnew);
    if (questions || prepared instanceof Promise) this.overlays.showLoadingForDuration('Loading...', 0);
    const ready = await Promise.all([prepared, questions && this.questions.load(questions, isEdit)]).finally(
      () => this.overlays.dismissLoading(),
    );
    const problem = ready.includes(false)
      ? 'Unable to load details. Please check network connection.'
      : questions && !this.questions.list().length && 'No question found!';
    if (problem) {
      this.overlays.toastMsg(problem);
      return this.close();
    }
    this.isOpen.set(true);
    if (isOutdated) this.overlays.toastMsgLong(otherWork);
  }

  /**
   * Why the permit, as it is by now, doesn't take this. When it asks for another checklist, its questions take the place
   * of those that were answered.
   */
  private async hindrance(): Promise<string | undefined> {
    const { may, step } = this.sheet();
    // An assignment asks whose the permit is on its way, also from the queue.
    const isCancelling = step === 'cancelling';
    const questions = this.questionSet();
    if (!(questions || isCancelling) || !this.connection.isConnectionAvailable()) return undefined;
    await this.open.catchUp();
    if (isCancelling && !may?.(this.open)) return takenUp;
    if (!questions) return undefined;
    if (!this.questions.isOutdated()) return this.missing();
    await this.questions.load(questions, this.sheet().isEdit);
    return otherWork;
  }

  private empty(): void {
    this.questions.clear();
    this.signer.set('');
    this.signature.clear();
  }

  private missing(): string | undefined {
    const { emptyPad, signer, text } = this.sheet();
    const isUnsigned = emptyPad === 'refused' && this.signature.isEmpty();
    return (
      this.part().missing?.() ??
      this.missingPart.firstOf([
        this.questions.check(),
        // Blanks will do for a text, but nobody is called so.
        [this.text, this.text() ? undefined : text?.missing],
        [this.signer, this.signer().trim() ? undefined : signer],
        [this.signature, isUnsigned ? padIsEmpty : undefined],
      ])
    );
  }

  private entry(): Entry {
    const { latitude, longitude } = this.open.position();
    return {
      permit: this.open.permit(),
      eptwId: this.open.id,
      text: this.text() ?? '',
      signer: this.signer(),
      latitude,
      longitude,
      place: `${latitude}-${longitude}`,
    };
  }

  private async send(): Promise<Answer | void> {
    const since = Date.now();
    const message = await this.hindrance();
    if (message) return { success: 0, message, data: null };
    const { changes, link, record, sign, step, url } = this.sheet();
    const part = this.part();
    const questions = this.questions.records();
    const answers = (await part.before?.(questions)) ?? questions;
    const entry = this.entry();
    const uploads = part.uploads?.() ?? [];
    // The server also learns that somebody has signed without drawing.
    const image = this.signature.isEmpty() ? '' : this.signature.picture();
    if (sign && (image || this.unsigned())) {
      const type = entry.permit.permit_type ?? '';
      uploads.push(sign(this.uploader, entry)(image, entry.eptwId, type, image ? 1 : 0));
    }
    this.changes = {
      ...traceOf(entry.permit, STEPS[step], await this.trace(entry)),
      ...changes?.(entry, this.open),
      ...(await part.changes?.()),
    };
    const params = { ...record?.(entry), ...part.record?.() };
    const save = { url, params, answers, uploads, about: this.open.subject(link), amends: this.changes };
    const answer = await this.delivery.send(save, since);
    // Somebody else may have been faster.
    if (refused(answer)) void this.open.load();
    return answer;
  }

  /** What becomes of the empty pad, if it is one */
  private unsigned(): Sheet['emptyPad'] {
    const { emptyPad, sign } = this.sheet();
    return sign && this.signature.isEmpty() ? emptyPad : undefined;
  }

  private async finish(answer: Answer | void): Promise<void> {
    const news = this.sheet().saved ?? (this.unsigned() === 'told' ? padIsEmpty : undefined);
    this.open.amend(this.changes);
    this.entries.saved();
    this.part().saved?.();
    this.questions.clear();
    this.signature.clear();
    await this.overlays.dismissLoading();
    this.close();
    if (!answer) this.overlays.toastMsgLong(respSavedLocallyText);
    else if (news) this.overlays.toastMsg(news);
  }

  private async trace({ text, signer, place }: Entry): Promise<Trace> {
    const { isEdit, sign, ...row } = this.sheet();
    const isSigned = sign && !this.signature.isEmpty();
    return {
      // An edit changes nothing about when and where the step was taken.
      ...(!isEdit && { date: new Date().toISOString(), position: place }),
      text: row.text && text,
      signer: row.signer && signer,
      signature: isSigned ? await addressOf(this.signature.picture()) : undefined,
    };
  }
}

function signerOf(permit: Permit, name: StepName): string {
  const { signer }: PermitStep = STEPS[name];
  return String((signer && permit[signer]) ?? '');
}
