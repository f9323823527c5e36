import { Injectable, computed, inject, linkedSignal, signal } from '@angular/core';
import { ConnectionService } from '../../core/connection';
import { getyyyyMMddFormattedDate, todayText } from '../../core/dates';
import { FileUploadService, KeepableUpload } from '../../core/file-upload';
import { Id, createUniqueIdForEPTW } from '../../core/identifiers';
import { Queue } from '../../core/outbox/queue';
import { routeParam } from '../../core/screen/navigation';
import { today } from '../../core/screen/today';
import { SignedInUser } from '../../core/signed-in-user';
import { listIn, storedJson } from '../../core/stored';
import type { Row } from '../../core/wire/rows/shared';
import { fillFrom, recordOf } from '../../ui/fields/form-fields';
import { MissingPart } from '../../ui/fields/missing-part';
import type { DayRange } from '../../ui/fields/range-calendar';
import { Signature } from '../../ui/fields/signature-pad';
import type { Attachment } from '../../ui/files/attachments';
import { DOCUMENTS, DocumentSection, StoredDocuments, documentsOf, sectionsOf } from '../documents';
import { PERMIT_TYPES, Permit, PermitKind, PermitType, permitNumber, typeOf } from '../permit';
import { PermitPlace } from '../place';
import { checksOf, isLacking } from './checks';
import {
  Staff,
  Worker,
  detailsByKind,
  generalFields,
  periodFields,
  signedFields,
  staffRows,
  workerRows,
} from './fields';

/** A permit as far as it has been filled in. Lives as long as its page. */
@Injectable()
export class PermitDraft {
  private readonly connection = inject(ConnectionService);
  private readonly missingPart = inject(MissingPart);
  private readonly queue = inject(Queue);
  private readonly uploader = inject(FileUploadService);
  private readonly user = inject(SignedInUser);
  readonly place = inject(PermitPlace);

  /** Custodians change what initiators have raised and signed. */
  readonly isCustodian = routeParam('role') === 'custodian';
  /** The stored permit that is being edited. */
  readonly permit = signal<Permit | undefined>(undefined);

  readonly type = signal<PermitType>(PERMIT_TYPES[0]);
  readonly hasWorkers = computed(() => this.type().hasRescuePlan);
  readonly fields = generalFields(this.place, this.type);
  readonly details = detailsByKind();
  private readonly today = today();
  /** Until somebody chooses other ones: today, also when the form stands open over midnight. */
  readonly days = linkedSignal<DayRange, DayRange | undefined>({
    source: () => ({ first: this.today(), last: this.today() }),
    computation: (today, before) => (before && before.value !== before.source ? before.value : today),
  });
  readonly times = periodFields();
  readonly staff = staffRows();
  readonly workers = workerRows();
  readonly signed = signedFields();
  readonly signature = new Signature();
  /** The version of the permit whose documents count, as the server last told it. */
  readonly version = signal<Permit>({});
  /** Documents that the custodian has taken out. The same file may stand in another section too. */
  private readonly takenOut = signal<readonly { section: DocumentSection; address: string }[]>([]);
  /** By section: those that the permit has already, those that were added, and whether more are on their way. */
  private readonly allDocuments = DOCUMENTS.map((section) => ({
    section,
    isComing: () => this.isComing(section),
    stored: computed(() =>
      documentsOf(this.version(), section).filter(
        (address) => !this.takenOut().some((one) => one.section === section && one.address === address),
      ),
    ),
    added: signal<readonly Attachment[]>([]),
  }));
  /** Those that the type asks for. */
  readonly documents = computed(() => {
    const sections = sectionsOf(this.type());
    return this.allDocuments.filter(({ section }) => sections.includes(section));
  });

  /** Of the plant where a new permit belongs. */
  readonly plantName = signal('');
  readonly number = computed(() => {
    const campus_name = this.place.campus.chosen()?.campus_name;
    const plantName = this.permit()?.plantName ?? this.plantName();
    const permit = { permit_type: this.type().id, plantName, campus_name };
    return campus_name ? permitNumber(permit, this.untouched()['count']) : '';
  });

  private readonly general = Object.values({ ...this.fields, ...this.signed });
  /** What the details hold that has no control goes back as it came. */
  private readonly untouched = computed(() => {
    const stored = storedJson<StoredDetails>(this.permit()?.permit_response);
    // The next running number is for new permits.
    return stored ?? { count: this.permit() ? 0 : this.place.count(), ...unseen[this.type().kind] };
  });

  /** What has to be said before the permit can be saved; the part of the form comes into view. */
  readonly missing = (): string | undefined =>
    this.missingPart.firstOf(checksOf(this, this.connection.isConnectionAvailable()));

  /** Another type names its places otherwise. */
  changeType(type: PermitType): void {
    if (type === this.type()) return;
    this.type.set(type);
    this.place.location.chosen.set(undefined);
  }

  takeOut(section: DocumentSection, address: string): void {
    this.takenOut.update((documents) => [...documents, { section, address }]);
  }

  /**
   * Takes over a stored permit; `version` is the one whose documents count. False when a part of it can't be read:
   * then saving would wipe that part out.
   */
  fill(permit: Permit, version: Permit): boolean {
    const type = typeOf(permit);
    const period = storedJson<Period>(permit.expected_work_period);
    const response = storedJson<StoredDetails>(permit.permit_response);
    this.permit.set(permit);
    this.type.set(type);
    this.place.fill(permit);
    // A date that the permit doesn't have is not the present one.
    fillFrom({ date_time_2: null, ...permit }, this.general, 'stored');
    this.days.set(period?.from_date ? { first: period.from_date, last: period.to_date } : undefined);
    fillFrom({ from_time: null, to_time: null, ...period }, Object.values(this.times));
    fillFrom(response ?? {}, this.details[type.kind]?.fields ?? []);
    this.staff.rows.set(listIn(response?.empBp).map(staffOf));
    this.workers.rows.set(listIn(response?.workers));
    this.version.set(version);
    return ![period, response, storedJson(version.permit_docs)].includes(undefined);
  }

  /** Whether documents of the permit are missing, as far as the form knows. */
  lacksDocuments(): boolean {
    return this.documents().some((documents) => isLacking(documents, this.type()));
  }

  /** The record that the server gets. */
  async record(): Promise<object> {
    const permit = this.permit();
    const general = await recordOf(this.general, 'sent');
    const { cse_location_name, ...place } = this.place.record();
    const days = this.days();
    const period = {
      from_date: days?.first,
      to_date: days?.last,
      ...(await recordOf(Object.values(this.times))),
    };
    return {
      ...(permit ? storedPart(permit) : this.newPart()),
      ...(permit ? { date_time_2: general['date_time'] } : { agency_name: general['company'] }),
      ...general,
      org_ref_id: this.user.getORGId(),
      plant_ref_id: this.user.getPlantId(),
      ...place,
      ...((!permit || this.place.location.isOthers()) && { cse_location_name }),
      expected_work_period: JSON.stringify(period),
      permit_type: this.type().id,
      response: await this.response(),
      ...(this.isCustodian && this.keptDocuments()),
    };
  }

  /** The files that follow the record. Its answer tells the identifier that they lack. */
  async uploads(): Promise<KeepableUpload[]> {
    const uploads = this.documents()
      .filter(({ added }) => added().length)
      .map(({ section, added }) =>
        section.upload(this.uploader)(added(), '', this.isCustodian, section.label),
      );
    if (this.signature.isEmpty()) return uploads;
    const picture = this.signature.picture();
    return [...uploads, this.uploader.uploadEPTW_S_Image_INIT_GENERAL(picture, '')];
  }

  /** Whether documents of this kind, saved earlier, still wait on the device. */
  private isComing(section: DocumentSection): boolean {
    const { path, form } = section.upload(this.uploader)([], '', false, section.label);
    const waiting = this.queue.waitingFiles(this.permit()?.id ?? '');
    return waiting.some((file) => file.url === path && file.form['sl_no'] === form['sl_no']);
  }

  private newPart(): Permit {
    return {
      permit_no: createUniqueIdForEPTW(),
      issue_date: todayText(),
      initiator_name: this.user.getLoginUserName(),
      initiator_id: this.user.userId,
    };
  }

  private async response(): Promise<Row> {
    const { kind, notesPressure } = this.type();
    if (kind === 'general') return {};
    return {
      ...this.untouched(),
      ...(await recordOf(this.details[kind]?.fields ?? [])),
      ...(notesPressure && { empBp: this.staff.rows().map(storedStaff) }),
      ...(this.hasWorkers() && { workers: this.workers.rows() }),
    };
  }

  /** What the custodian leaves of the documents. What nobody touched goes back as it came. */
  private keptDocuments(): Row {
    if (this.type().papers === 'general') {
      return Object.fromEntries(
        this.documents().map(({ section, stored }) => [section.keptField, stored().join(',')]),
      );
    }
    const version = this.version();
    const entries = storedJson<StoredDocuments[]>(version.permit_docs) ?? [];
    for (const { section, stored } of this.documents()) {
      const entry = entries.find(({ sl_no }) => String(sl_no) === section.sl_no);
      const kept = stored();
      if (entry && kept.length < documentsOf(version, section).length) entry.doc = [...kept];
    }
    return { permit_docs: JSON.stringify(entries) };
  }
}

/** The details of a permit's type, as far as they are no fields. */
export interface StoredDetails extends Row {
  count?: Id;
  empBp?: StoredStaff[] | null;
  workers?: Worker[] | null;
}

interface StoredStaff {
  emp_name: string;
  /** "120/80" */
  emp_bp: string;
}

function staffOf({ emp_name, emp_bp }: StoredStaff): Staff {
  const [systolic, ...rest] = emp_bp.split('/');
  return { emp_name, systolic, diastolic: rest.join('/') };
}

const storedStaff = ({ emp_name, systolic, diastolic }: Staff): StoredStaff => ({
  emp_name,
  emp_bp: `${systolic}/${diastolic}`,
});

/** Between when the work is expected to be done. */
export interface Period {
  from_date: string;
  from_time: string;
  to_date: string;
  to_time: string;
}

/** Names without a control, for new permits. */
const unseen: Partial<Record<PermitKind, Row>> = {
  'hot work': { hot_permit_no: '' },
  'confined space': { csPermit_no: '' },
};

/** What an edit leaves as it was. */
function storedPart({ id, permit_no, issue_date, initiator_name, initiator_id }: Permit): object {
  return {
    permit_no,
    updateId: id,
    permitId: id,
    id,
    issue_date: getyyyyMMddFormattedDate(issue_date),
    initiator_name,
    initiator_id,
  };
}
