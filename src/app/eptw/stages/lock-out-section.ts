import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  type WritableSignal,
  booleanAttribute,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import type { Sending } from '../../core/outbox/save';
import { EPTW_QUE_FOR_ISOLATOR, EPTW_QUE_FOR_ISSUER } from '../../core/permit-codes';
import { type Answer, RestApi, rowsOf } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { isOn, unreadable } from '../../core/stored';
import { API } from '../../core/wire/endpoints';
import { patience } from '../../core/wire/exchange';
import type { Row } from '../../core/wire/rows/shared';
import { within } from '../../core/within';
import { FormPart, MissingPart } from '../../ui/fields/missing-part';
import { OneOf } from '../../ui/fields/one-of';
import { TickList } from '../../ui/fields/tick-list';
import {
  type ControlDevice,
  LOCK_OUT_EQUIPMENT,
  YES_NO_NA,
  equipmentText,
  isYes,
  issuersLockOut,
} from '../lock-out';
import { AtOnce } from './delivery';
import { OpenPermit } from './open-permit';

type Description = ReturnType<typeof issuersLockOut>['descriptions'][number];

const url = API.API_EPTW_LOTO_ANSWERS;

/**
 * What the issuer says about isolation and lock-out; the isolator reads it. Each answer goes out as it is given. To
 * be created with the sheet, so that closing it loses nothing.
 */
export class LockOut {
  private readonly api = inject(RestApi);
  private readonly answers = new AtOnce();
  private readonly missingPart = inject(MissingPart);
  private readonly open = inject(OpenPermit);
  private readonly overlays = inject(Overlays);

  /** "Is LOTO applicable?" and "Is Isolator required?": "Yes", "No", or nothing yet. */
  readonly applies = signal('');
  readonly isolation = signal('');
  readonly said = signal(issuersLockOut());
  /** What was said earlier has been read. */
  readonly isKnown = signal(false);

  /** The one question that has to agree with `isolation`. */
  readonly isolationRequired = computed(() => this.said().isolationRequired);
  /** Its answers that contradict `isolation` */
  readonly barred = computed(() => {
    if (!this.isolation()) return [];
    return isYes(this.isolation()) ? ['No', 'NA'] : ['Yes'];
  });

  /** Takes over what the issuer has said earlier. Without an answer all stays as it is, and this gives false. */
  async load(): Promise<boolean> {
    const { checklist_id, is_isolator_required, is_loto_required, issuer_id } = this.open.permit();
    this.applies.set(flagText(is_loto_required));
    this.isolation.set(flagText(is_isolator_required));
    const query = {
      checklist_ref_id: checklist_id,
      eptwId: this.open.id,
      submitById: issuer_id,
      question_for: EPTW_QUE_FOR_ISSUER,
    };
    const rows = this.api.getLOTOSequenceAnswers(query).then(rowsOf);
    const known = await within(patience.needed, rows).catch(() => undefined);
    if (!known) return false;
    this.said.set(issuersLockOut(known));
    this.isKnown.set(true);
    return true;
  }

  /** The issuer has decided otherwise since. */
  readonly isOutdated = () => flagText(this.open.permit().is_loto_required) !== this.applies();

  requireIsolator(answer: string): void {
    this.isolation.set(answer);
    const question = this.isolationRequired();
    if (isYes(answer)) this.describe(question, answer);
    else if (isYes(question.answer())) question.answer.set('');
  }

  apply(answer: string): void {
    const record = () => this.record({ question_for: EPTW_QUE_FOR_ISSUER });
    void this.answers.choose(this.applies, answer, url, record);
  }

  describe({ id, answer }: Description, selected_options: string): void {
    const record = {
      question_ref_id: id,
      selected_options,
      question_for: EPTW_QUE_FOR_ISSUER,
      type: 'desc',
    };
    this.choose(answer, selected_options, record);
  }

  readonly mayRequireIsolation = (answer: string): boolean => {
    const may = !isYes(answer) || !!this.isolation();
    if (!may) this.overlays.toastMsg('Please select Isolator');
    return may;
  };

  /** What keeps the issuer's sheet from being saved. */
  missing(): string | undefined {
    if (!isYes(this.applies())) return undefined;
    const { descriptions, equipment } = this.said();
    const open = descriptions.find(({ answer }) => !answer());
    const isWorn = Object.values(equipment()).includes(true);
    return this.missingPart.firstOf([
      [open, open && 'Please enter all Description fields'],
      [equipment, isWorn ? undefined : 'Please select Individual protection equipments'],
    ]);
  }

  /** Shows an answer to one of the questions, and sends it. */
  choose(shown: WritableSignal<string>, chosen: string, answer: object): void {
    void this.answers.choose(shown, chosen, url, () => this.answered(answer));
  }

  /** The same for what is typed; gives what the server says, and nothing when it waits on the device. */
  answer(answer: object): Promise<Answer | void> {
    return this.answers.send(url, this.answered(answer));
  }

  /**
   * Goes before the record of the stage: the issuer's equipment, or the isolator's devices. What was answered before
   * has gone by then.
   */
  async protection(devices?: readonly ControlDevice[]): Promise<Sending> {
    await this.answers.settled();
    const params = this.record({
      type: 'protection',
      question_for: devices ? EPTW_QUE_FOR_ISOLATOR : EPTW_QUE_FOR_ISSUER,
      control_device: devices ? JSON.stringify(devices) : '',
      individual_equipment: equipmentText(devices ? {} : this.said().equipment()),
    });
    return { url, params };
  }

  private answered(answer: object): Row {
    return this.record({ is_isolation_required: isYes(this.isolation()), ...answer });
  }

  private record(answer: object): Row {
    return {
      checklist_ref_id: String(this.open.permit().checklist_id ?? ''),
      eptwId: this.open.id,
      is_loto_required: isYes(this.applies()) ? '1' : '0',
      ...answer,
    };
  }
}

const flagText = (flag: unknown): string => (isOn(flag) ? 'Yes' : 'No');

/**
 * What the issuer says where lock-out applies. The isolator sees it `locked`, with the isolator's
 * questions between its tags.
 */
@Component({
  selector: 'app-lock-out-section',
  templateUrl: './lock-out-section.html',
  styles: `
    :host,
    .questions {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--app-gap);
    }
  `,
  imports: [FormPart, NgTemplateOutlet, OneOf, TickList],
})
export class LockOutSection {
  readonly lockOut = input.required<LockOut>();
  readonly locked = input(false, { transform: booleanAttribute });

  protected readonly answers = YES_NO_NA;
  protected readonly equipment = LOCK_OUT_EQUIPMENT;
  protected readonly unreadable = unreadable;
}
