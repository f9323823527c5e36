import { Injectable, computed, effect, inject, signal } from '@angular/core';
import { formatInstant } from '../core/dates';
import { type Id, createUniqueIdForAIR, sameId } from '../core/identifiers';
import { RestApi, rowsOf, rowsSoFar } from '../core/rest-api';
import { today } from '../core/screen/today';
import { SignedInUser } from '../core/signed-in-user';
import { organisation, sites } from '../core/sites';
import { isOn } from '../core/stored';
import { patience } from '../core/wire/exchange';
import { clause, listQuery } from '../core/wire/list-query';
import type { AccidentInvestigation, AccidentReport, InjuredPersonEntry } from '../core/wire/rows/accidents';
import { within } from '../core/within';
import { type Position, currentPosition } from '../device/position';
import { recordOf } from '../ui/fields/form-fields';
import { localText } from '../ui/fields/time-field';
import type { Attachment } from '../ui/files/attachments';
import { addresses } from '../ui/files/file-tiles';
import { areasOf, members } from './accident';
import {
  type AccidentFields,
  accidentFields,
  fillInvestigation,
  fillReport,
  happened,
  reportRecord,
  wizardTime,
} from './fields';
import { injuredOf } from './report-rows';

/** Somebody who has to investigate the accident. */
export interface Investigator {
  name: string;
  id: Id;
  department: Id;
  /** The server knows already that they have to. */
  isTold?: boolean;
}

/** A report that the server has, as far as its own saves need it. */
interface Stored {
  id: Id;
  investigate_further: boolean;
}

/** What the server knows of an accident, and what the signed-in person has found out about it. */
export interface StoredAccident {
  report: AccidentReport;
  found?: AccidentInvestigation;
  /** The signed-in employee, as the server's list names them. */
  empId: Id;
}

const investigatorsOf = (report: AccidentReport): Investigator[] => {
  const [names, departments] = [members(report.responsible_name), members(report.responsible_dept_id)];
  return members(report.responsible_personnel).map((id, i) => ({
    name: names[i] ?? '',
    id,
    department: departments[i] ?? '',
    isTold: true,
  }));
};

/** Day and time by the phone's clock. */
const clockNow = () => formatInstant(new Date(), 'yyyy-MM-dd HH:mm').split(' ');

/** An accident as far as it has been entered, with the lists to choose from. Lives as long as its page. */
@Injectable()
export class AccidentDraft {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);

  /** About the injured, the single forms ask for more than the wizard, and in other words. */
  readonly page: 'wizard' | 'form' = 'wizard';
  /** The page was opened for a new report. */
  isNew = false;
  /** Nothing until a new report has been saved. */
  readonly stored = signal<Stored | undefined>(undefined);
  /** Whose report it is; the others leave alone what that one told. */
  readonly isReporter = signal(true);
  readonly fields = accidentFields(
    () => !this.isReporter(),
    () => (this.datedAt = clockNow()),
  );
  /** How many were injured. */
  readonly injured = computed(() => Number(this.fields.injured.value()));
  readonly persons = signal<readonly InjuredPersonEntry[]>([]);
  readonly investigators = signal<readonly Investigator[]>([]);
  readonly targetDate = signal('');
  readonly files = signal<readonly Attachment[]>([]);
  /** The addresses of those that the server has. */
  readonly storedFiles = signal<readonly string[]>([]);

  /** Stays the same when a save is tried again, so that the server knows the report. */
  protected accidentId = createUniqueIdForAIR();
  private readonly reportedAt = formatInstant(new Date(), 'yyyy-MM-dd HH:mm');
  /** When somebody chose the day or the time of the accident, or a save settled them. */
  private datedAt?: readonly string[];
  private position: Position = { latitude: 0, longitude: 0 };
  /** The details as they were last sent: what follows them repeats them. */
  private details: object = {};
  /** What this person has found out before of the corrective action. Its field shows the report's instead. */
  private ownAction?: string;
  /** What that field showed when they began to investigate. */
  private reportedAction = '';
  /** Files that have arrived for an investigation that is still to be saved. */
  private arrived: readonly string[] = [];

  constructor() {
    const { api, fields, user } = this;
    const latest = listQuery({ sortby: '_updatedAt' });
    void fields.organisation.choice.load(() => organisation(api, user.getORGId()));
    void fields.plant.choice.load(sites());
    fields.area.choice.follow(fields.plant.choice, areasOf(api));
    void fields.type.choice.load(async () => rowsOf(await api.getAccidentIncTypeList(latest)));
    void fields.criticality.choice.load(async () =>
      rowsOf(await api.getIncCriticalityList(listQuery({ type: 1 }))),
    );
    // "Others" ends the list in any case.
    void fields.cause.choice.load(async () =>
      rowsOf(await api.getAccidentDescriptionList(latest)).filter(
        ({ description }) => description !== 'Others',
      ),
    );
  }

  /** Begins a new report. The names of organisation and plant come with their lists. */
  begin(plantId: string | null): void {
    this.isNew = true;
    const { organisation, plant, day } = this.fields;
    const date = today();
    organisation.choice.chosen.set({ id: this.user.getORGId(), org_name: '' });
    if (Number(plantId)) plant.choice.chosen.set({ id: plantId!, name: '' });
    effect(() => {
      if (!this.datedAt) day.value.set(date());
    });
  }

  async locate(): Promise<void> {
    this.position = (await currentPosition()) ?? this.position;
  }

  async read(id: Id): Promise<StoredAccident | undefined> {
    const { report, empId } = await this.readRow(id);
    if (!report) return undefined;
    const own = { airId: id, responsible_personnel_id: empId };
    const [response] = rowsSoFar(await this.api.getAccidentResponseDetails(own));
    return { report, found: response?.accident_response?.[0], empId };
  }

  private async readRow(id: Id): Promise<{ report?: AccidentReport; empId: Id }> {
    const whereData = [clause('accident_incident', 'id', id)];
    const answer = await this.api.getAIReportList(listQuery({ whereData }));
    return { report: rowsOf(answer)[0], empId: answer.empId };
  }

  /** Goes on with a stored report and with what this person has found out before. */
  fill({ report, found, empId }: StoredAccident): void {
    fillReport(report, this.fields);
    if (found) {
      fillInvestigation(found, this.fields);
      if (found.corrective !== undefined) this.ownAction = found.corrective ?? '';
      this.persons.set(injuredOf(found));
    }
    this.investigators.set(investigatorsOf(report));
    this.targetDate.set(localText(report.target_date, 'date'));
    this.storedFiles.set(addresses(report.accident_image));
    this.accidentId = report.accident_id ?? '';
    this.isReporter.set(sameId(empId, report.created_by));
    this.stored.set({ id: report.id, investigate_further: isOn(report.investigate_further) });
  }

  /** Where nobody has chosen when it happened, that is when it is saved first: later saves leave it there. */
  protected settleTime(): void {
    const { day, time } = this.fields;
    const [date, clock] = clockNow();
    if (this.isNew && !this.datedAt) day.value.set(date);
    const [chosenOn, chosenAt] = (this.datedAt ??= [date, clock]);
    // Whoever chose "today" before midnight doesn't mean the first minutes of that day.
    const isOver = chosenOn === day.value() && chosenOn < date;
    if (!time.value()) time.value.set(isOver ? chosenAt : clock);
  }

  /** The record of the details, new or changed. */
  async detailsRecord(investigate: boolean): Promise<object> {
    const stored = this.stored();
    this.settleTime();
    const fields = await this.detailFields();
    const incident_date_time = happened(fields, wizardTime);
    this.details = {
      ...(stored && { updateId: stored.id }),
      incident_id: this.accidentId,
      injures: '',
      person_involved: 'employee',
      employee: '',
      gender: '',
      ...(await reportRecord(fields, 'savenew')),
      date_time: stored ? incident_date_time : this.reportedAt,
      incident_date_time,
      lattitude: this.position.latitude,
      longitude: this.position.longitude,
      investigate_further: investigate ? 1 : 0,
      ...(stored && { responsible_dept_id: [] }),
    };
    return this.sentDetails();
  }

  /** Whoever may not change the details sends them as they are stored by now, not as they were when the page opened. */
  private async detailFields(): Promise<AccidentFields> {
    const stored = this.stored();
    if (!stored || this.isReporter()) return this.fields;
    const { report } = (await within(patience.saving, this.readRow(stored.id))) ?? {};
    if (!report) throw new Error('The report could not be read.');
    const fields = accidentFields(() => true);
    // The page's own list. One that comes too late for this save is there for the next.
    const { choice } = this.fields.criticality;
    void fields.criticality.choice.load(() => choice.canOpen().then(() => choice.rows()!));
    fillReport(report, fields);
    this.investigators.set(investigatorsOf(report));
    return fields;
  }

  /** Says who investigates until when. */
  assignmentRecord(): object {
    const investigators = this.investigators();
    return {
      Id: this.stored()?.id,
      responsible_dept_id: investigators.map(({ department }) => department),
      responsible_name: investigators.map(({ name }) => name),
      responsible_personel_id: investigators.map(({ id }) => id),
      target_date: this.targetDate(),
      addIncObj: this.sentDetails(),
    };
  }

  /** The new files have arrived under these addresses. */
  keep(sent: readonly Attachment[], stored: readonly string[]): void {
    this.arrived = [...this.arrived, ...stored];
    this.storedFiles.update((files) => [...files, ...stored]);
    this.files.update((files) => files.filter((file) => !sent.includes(file)));
  }

  /** From here on the fields hold what this person finds out. */
  investigate(): void {
    this.reportedAction = this.fields.action.value();
  }

  async investigationRecord(): Promise<object> {
    if (!this.isReporter()) await this.detailsRecord(!!this.stored()?.investigate_further);
    const isUntouched = this.fields.action.value() === this.reportedAction;
    const response = {
      ...(await recordOf(Object.values(this.fields), 'response')),
      ...(isUntouched && this.ownAction !== undefined && { corrective: this.ownAction }),
      image: this.arrived.join(','),
      inc_resp: this.injured() ? this.persons() : [],
    };
    return { ...this.sentDetails(), Id: this.stored()?.id, responsible_response: [response] };
  }

  /** What is wrong with the number of persons that have been entered. */
  wrongCount(): string | undefined {
    const [count, entered] = [this.injured(), this.persons().length];
    if (entered < count) return 'Please enter details for all the injured people';
    return entered > count
      ? `Only ${count} injured people details shoule be entered. Please remove other details.`
      : undefined;
  }

  /** Only the departments follow the investigators, where they were sent. */
  private sentDetails(): object {
    const departments = this.investigators().map(({ department }) => department);
    return {
      ...this.details,
      ...('responsible_dept_id' in this.details && { responsible_dept_id: departments }),
    };
  }
}
