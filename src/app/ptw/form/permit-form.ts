import { Component, inject, input, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { alarmOutline, bagAdd, personAdd } from 'ionicons/icons';
import { FileUploadService } from '../../core/file-upload';
import type { Id } from '../../core/identifiers';
import { RestApi, identified, mayHaveArrived, rowsOf, rowsThere } from '../../core/rest-api';
import { Entered } from '../../core/screen/entries';
import { Navigation, lateTaps, routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading } from '../../core/screen/reading';
import { submission } from '../../core/screen/submission';
import { listQuery } from '../../core/wire/list-query';
import { DaysField } from '../../ui/fields/days-field';
import { FormFields } from '../../ui/fields/form-fields';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { TextBox } from '../../ui/fields/text-box';
import { TickList } from '../../ui/fields/tick-list';
import { AttachmentBox } from '../../ui/files/attachment-box';
import { Attachments, type Part } from '../../ui/files/attachments';
import { chooseOther, neededNames } from '../../ui/lists/emplist.page';
import { Spinner } from '../../ui/spinner';
import { Step, StepFrame } from '../../ui/step-frame';
import { DOCUMENT_TYPES } from '../documents';
import { CONTRACT_TYPES, optionsOf } from '../permit';
import { VERIFIERS, type Verifier } from '../verifiers';
import { ClassicPermitDraft, type Hours, hoursOf, turn } from './draft';
import { ListButton } from './list-button';

addIcons({ alarmOutline, bagAdd, personAdd });

/** What a new permit and an extension say differently. */
export interface FormTexts {
  /** Heads the step that asks for days and hours */
  time: string;
  /** Said without a contract type; without a text there need not be one. */
  noContractType?: string;
  noDeclaration: string;
  question: { header: string; message: string };
  busy: string;
  done: string;
  failed: string;
}

/** What a verifier's row says while nobody is chosen. */
export type Prompts = Readonly<Record<Verifier['key'], string>>;

export interface VerifierTap {
  verifier: Verifier;
  /** The icon was tapped, which also takes a chosen verifier out again. */
  icon: boolean;
}

/** Asks in six steps for all that a permit says, and sends it with its answers and documents. */
@Component({
  selector: 'app-classic-permit-form',
  templateUrl: './permit-form.html',
  styleUrl: './permit-form.css',
  imports: [
    AttachmentBox,
    DaysField,
    Entered,
    FormFields,
    FormPart,
    IonIcon,
    ListButton,
    OneOf,
    Spinner,
    Step,
    StepFrame,
    TextBox,
    TickList,
  ],
})
export class ClassicPermitForm {
  private readonly api = inject(RestApi);
  private readonly attachments = inject(Attachments);
  protected readonly draft = inject(ClassicPermitDraft);
  private readonly missingPart = inject(MissingPart);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly tapped = lateTaps();
  private readonly uploads = inject(FileUploadService);

  readonly texts = input.required<FormTexts>();
  readonly prompts = input.required<Prompts>();
  /** What the record says beside the draft. */
  readonly own = input.required<() => object>();
  readonly verifierTapped = output<VerifierTap>();

  private readonly category = { cat_id: routeParam('cat_id') ?? '', cat_name: routeParam('cat_name') ?? '' };
  private readonly shifts = new Reading(async () =>
    rowsOf(await this.api.getORGShifts(listQuery({ sortby: '' }))),
  );
  protected readonly questions = new Reading(async () =>
    rowsThere(await this.api.getPTWQuestion({ catId: this.category.cat_id })),
  );

  protected readonly accept = DOCUMENT_TYPES;
  protected readonly declaration = [
    {
      key: 'inspected_work',
      label: 'Inspected the work site with concerned team and understood the work to be done',
    },
  ];
  protected readonly optionsOf = optionsOf;
  protected readonly times = [
    { name: 'from', label: 'Start Time' },
    { name: 'to', label: 'End time' },
  ] as const;
  protected readonly verifiers = VERIFIERS;
  /** What the last attempt to go on found wrong with the contractor's fields. */
  protected readonly complaints = signal<ReadonlyMap<unknown, string | undefined>>(new Map());

  protected readonly verifiersMissing = () => {
    const isVerified = Object.values(this.draft.verifiers()).some(Boolean);
    return this.firstOf([[VERIFIERS, !isVerified && 'Please select at least one officer']]);
  };
  protected readonly fieldsMissing = () => {
    this.complaints.set(new Map(this.draft.fields.map((field) => [field, field.wrong?.(field.value())])));
    // The fields say it themselves.
    return this.missingPart.firstOf(this.complaints()) && '';
  };
  protected readonly timeMissing = () =>
    this.firstOf([
      [this.draft.days, !this.draft.days() && 'Please select Start Date'],
      [this.draft.shift, !this.draft.shift() && 'Please select Shift'],
    ]);
  protected readonly workersMissing = () =>
    this.firstOf([[this.draft.contractType, !this.draft.contractType() && this.texts().noContractType]]);
  protected readonly answersMissing = () => {
    const questions = this.questions.value();
    if (!questions) {
      void this.questions.reload();
      return 'The questions have not been loaded yet. Please try again.';
    }
    const answers = this.draft.answers();
    return this.firstOf(
      questions.map((question) => [question, !answers[question.id] && 'Please select answers']),
    );
  };
  protected readonly descriptionMissing = () =>
    this.firstOf([
      [this.draft.description, !this.draft.description().trim() && 'Please enter description'],
      [this.draft.declared, !this.draft.declared()['inspected_work'] && this.texts().noDeclaration],
    ]);

  /**
   * The permit may be stored, and can't be changed then: what the steps show has to stay what was sent, until a save
   * has its answer.
   */
  protected readonly isUnsure = signal(false);
  protected readonly unsure =
    'The server has not answered and may have the permit already. Tap "Save" again to make sure. Until then nothing can be changed.';

  protected readonly save = submission({
    busy: () => this.texts().busy,
    send: async () => {
      try {
        const answer = await this.api.savePTW({ ...this.draft.record(), ...this.own()() });
        // Its answers and documents are stored under it.
        if (this.parts(0).length) identified(answer);
        this.isUnsure.set(false);
        return answer;
      } catch (error) {
        this.isUnsure.set(mayHaveArrived(error));
        throw error;
      }
    },
    done: async ({ data }) => {
      await this.attachments.uploadAll(this.parts(data), this.texts().busy);
      this.leave();
      this.overlays.toastMsg(this.texts().done);
    },
    failed: () => this.texts().failed,
  });

  protected async confirm(): Promise<void> {
    const question = { ...this.texts().question, yes: 'Yes', no: 'Cancel' };
    if (await this.overlays.ask(question)) await this.save();
  }

  protected leave(): void {
    this.navigation.leaveFor('/ptw-list', this.category);
  }

  protected async chooseShift(): Promise<void> {
    const isWanted = this.tapped();
    const emplist = await neededNames(this.overlays, this.shifts, 'shifts');
    if (!emplist || !isWanted()) return;
    const selected_id = this.draft.shift()?.id;
    const shift = await chooseOther(this.overlays, { title: 'Select Shift', emplist, selected_id });
    if (!shift) return;
    this.draft.shift.set(shift);
    this.draft.hours.update((hours) => hoursOf(shift, hours));
  }

  protected turn(time: keyof Hours, part: 'hour' | 'minute', by: 1 | -1): void {
    this.draft.hours.update((hours) => ({ ...hours, [time]: turn(hours[time], part, by) }));
  }

  protected async chooseContractType(): Promise<void> {
    const selected_id = this.draft.contractType()?.id;
    const choosing = { title: 'Select Contractor', emplist: CONTRACT_TYPES, selected_id };
    const type = await chooseOther(this.overlays, choosing);
    if (!type) return;
    this.draft.contractType.set(type);
    this.draft.ticked.set({});
  }

  protected answer(question: Id, option: string): void {
    this.draft.answers.update((answers) => ({ ...answers, [question]: option }));
  }

  private firstOf(checks: (readonly [part: unknown, complaint: string | false | undefined])[]) {
    return this.missingPart.firstOf(checks.map(([part, complaint]) => [part, complaint || undefined]));
  }

  private parts(permit: Id): Part[] {
    return [...this.answers(permit), ...this.documents(permit)];
  }

  private answers(work_permit_id: Id): Part[] {
    return (this.questions.value() ?? []).map(({ id }, index) => {
      const answer = { ques_ref_id: id, selected_option: this.draft.answers()[id], work_permit_id };
      return {
        name: `Answer ${index + 1}`,
        send: () => ({ start: () => this.api.savePTWQ_answer(answer) }),
      };
    });
  }

  /** A kind without files is told to the server too. */
  private documents(permit: Id): Part[] {
    return this.draft.documents
      .filter(({ kind }) => this.draft.ticked()[kind.flag])
      .sort((a, b) => a.kind.upload - b.kind.upload)
      .map(({ kind, items }) => ({
        name: kind.heading,
        items: items(),
        send: (files) => this.uploads.uploadAllFiles(files, permit, kind.tag),
      }));
  }
}
