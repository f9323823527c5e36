import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import type { Id } from '../../core/identifiers';
import * as codes from '../../core/permit-codes';
import { RestApi, listed, rowsOf } from '../../core/rest-api';
import { Navigation, routeParam } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { isOn, unreadable } from '../../core/stored';
import type { StageChecklistQuestion } from '../../core/wire/rows/eptw';
import { EmptyState } from '../../ui/empty-state';
import { TickList } from '../../ui/fields/tick-list';
import { LabelCard, type Labelled } from '../../ui/lists/label-card';
import { PageHeader } from '../../ui/page-header';
import { type ControlDevice, LOCK_OUT_EQUIPMENT, isYes, isolatorsLockOut, issuersLockOut } from '../lock-out';
import { typeOf } from '../permit';
import { AnsweredList } from './answered-list';
import { type Answered, answersOf, gasTests, lockOutAnswers } from './answers';

/** What somebody has answered to the checklist of a stage. */
@Component({
  selector: 'app-eptw-checklist-view',
  templateUrl: './eptw-checklist-view.page.html',
  imports: [AnsweredList, EmptyState, IonContent, LabelCard, PageHeader, TickList],
})
export default class EptwChecklistViewPage {
  private readonly api = inject(RestApi);
  protected readonly navigation = inject(Navigation);

  private readonly permitId = routeParam('permit_id');
  private readonly checklistId = routeParam('checklist_id') ?? '';
  private readonly submittedBy = routeParam('submitted_by');
  private readonly issuerId = routeParam('issuerID');
  private readonly isolatorName = routeParam('isolator_name') ?? '';
  private readonly set = routeParam('que_for') ?? '';

  /** Only electrical permits have lock-out: its issuer and its isolator say something of it. */
  private readonly isElectrical = typeOf({ permit_type: routeParam('permit_type') }).isElectrical;
  protected readonly isIssuers = this.isElectrical && Number(this.set) === codes.EPTW_QUE_FOR_ISSUER;
  protected readonly isIsolators = this.isElectrical && Number(this.set) === codes.EPTW_QUE_FOR_ISOLATOR;

  /** All of it or nothing: what is still on its way would read like a "No". */
  protected readonly reading = new Reading(async () => {
    const [questions, lockOut] = await Promise.all([this.answered(), this.lockOut()]);
    return { questions, lockOut };
  });

  protected readonly equipment = LOCK_OUT_EQUIPMENT;
  protected readonly unknownEquipment: Labelled[] = [
    { label: 'Individual Protection Equipment: ', value: unreadable },
  ];
  protected readonly answersOf = lockOutAnswers;
  protected readonly isYes = isYes;

  protected readonly isolationRows = (isRequired: boolean): Labelled[] => [
    { label: 'Is Isolator Required? ', bold: true, value: this.isolatorName ? 'Yes' : 'No' },
    { label: 'Isolator Name : ', value: this.isolatorName, when: this.isolatorName },
    { label: 'Is LOTO Required? ', bold: true, value: isRequired ? 'Yes' : 'No' },
  ];

  protected readonly deviceRows = (devices?: readonly ControlDevice[]): Labelled[] => [
    ...(devices ?? []).flatMap(({ control_device, feeder_no, loto_no }, i) => [
      { label: `${i + 1}. `, value: control_device, apart: i > 0 },
      { label: 'Isolation details: ', value: feeder_no },
      { label: 'Loto No: ', value: loto_no },
    ]),
    { label: 'Control Device not added yet.', when: devices?.length === 0 },
    { label: 'Control Devices: ', value: unreadable, when: !devices },
  ];

  private async answered(): Promise<Answered[]> {
    const query = {
      checklistId: this.checklistId,
      eptw_id: this.permitId,
      submitById: this.submittedBy,
      question_for: this.set,
    };
    if (Number(this.set) === codes.EPTW_QUE_FOR_GAS_TESTER) {
      const tests = listed(await this.api.getCheckListQUEAnswersForEPTW(query));
      return gasTests(tests.question?.length ? tests.question : await this.questions(query), tests.data);
    }
    const answer = this.api.getCheckListAnswersForEPTW(query).then(rowsOf);
    const [questions, rows] = await Promise.all([this.questions(query), answer]);
    return answersOf(questions, rows);
  }

  /** The device may have older ones, without those that were answered: it helps only where the server fails. */
  private async questions(query: { checklistId: Id; question_for: Id }): Promise<StageChecklistQuestion[]> {
    try {
      return rowsOf(await this.api.loadCheckListQuestionsForEPTW(query));
    } catch (error) {
      const { data } = await this.api.getCheckListQuestionsForEPTW(query);
      if (!data?.length) throw error;
      return data;
    }
  }

  private async lockOut() {
    if (!this.isIssuers && !this.isIsolators) return undefined;
    const ask = (submitById: string | null, question_for: Id) => {
      const permit = { checklist_ref_id: this.checklistId, eptwId: this.permitId };
      return this.api.getLOTOSequenceAnswers({ ...permit, submitById, question_for });
    };
    const [issuers, isolators] = await Promise.all([
      ask(this.issuerId, codes.EPTW_QUE_FOR_ISSUER),
      this.isIsolators ? ask(this.submittedBy, this.set) : undefined,
    ]);
    // The isolator has the last word.
    const required = (isolators ?? issuers).loto_required;
    return {
      /** Any number but 0 is a yes to the question itself. */
      isRequired: Number(required ?? 0) !== 0,
      /** What was said of it counts. */
      applies: isOn(required),
      ...issuersLockOut(rowsOf(issuers)),
      ...isolatorsLockOut(isolators && rowsOf(isolators)),
    };
  }
}
