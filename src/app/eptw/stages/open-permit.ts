import { Injectable, computed, inject, signal } from '@angular/core';
import { ConnectionService } from '../../core/connection';
import { type Id, sameId } from '../../core/identifiers';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { Queue, type Subject, amend } from '../../core/outbox/queue';
import { RestApi, listed } from '../../core/rest-api';
import { routeParam } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import { meanwhile, patience } from '../../core/wire/exchange';
import { clause, listQuery } from '../../core/wire/list-query';
import type { Employee } from '../../core/wire/rows/shared';
import { within } from '../../core/within';
import { currentPosition } from '../../device/position';
import { Choice } from '../../ui/fields/choice';
import { hasPassed } from '../flow';
import { OwnPart } from '../own-part';
import type { Permit } from '../permit';
import { Preload } from '../preload';
import { type PermitStep, QUESTIONED, STEPS, type StepName } from '../steps';
import type { Sheet } from './stage-sheet';

interface Loaded {
  permit: Permit;
  /** As its initiator raised it, and as a custodian has changed it */
  initiators?: Permit;
  custodians?: Permit;
  /** The server may know better: it is what the device knows, or counts what still waits there. */
  isEarly: boolean;
}

/** The permit that the page shows, and all that its sheets share. Provided by the page. */
@Injectable()
export class OpenPermit {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  private readonly offline = inject(OfflineStorage);
  private readonly ownPart = inject(OwnPart);
  private readonly preload = inject(Preload);
  private readonly queue = inject(Queue);
  private readonly user = inject(SignedInUser);

  readonly id = routeParam('eptwID') ?? '';
  readonly userId = this.user.userId;
  readonly userName = this.user.getLoginUserName();
  private readonly reading = new Reading<Loaded>(
    () => this.ask(),
    ({ isEarly }) => isEarly,
  );
  readonly state = this.reading.state;
  readonly load = () => this.reading.reload();
  /** Others may have gone on with it while the page stood open. Without an answer all stays as known. */
  readonly catchUp = () => meanwhile(this.load());

  readonly permit = computed(() => this.reading.value()?.permit ?? {});
  readonly initiatorsVersion = computed(() => this.reading.value()?.initiators);
  readonly custodiansVersion = computed(() => this.reading.value()?.custodians);

  /** The permit's custodian; as long as it has none, any of the plant's. */
  readonly isCustodian = computed(() => {
    const permit = this.permit();
    const isAssigned = hasPassed(permit, 'custodian');
    return isAssigned ? sameId(permit.custodian_id, this.userId) : this.ownPart.isCustodian();
  });

  /** The sheet that the user has asked for. */
  readonly sheet = signal<Sheet | undefined>(undefined);
  /** Something was saved here: the list has to reload. */
  readonly isChanged = signal(false);
  /** Where the device was when a sheet was last opened. */
  readonly position = signal({ latitude: 0, longitude: 0 });

  private employees? = this.preload.keep('employees');

  constructor() {
    void this.ownPart.refresh().then(() => {
      // The network may be gone by the time they are needed.
      if (this.ownPart.isCustodian()) {
        void this.preload.keep('campuses', 'locations', 'confinedSpaces', 'typesOfWork');
      }
    });
  }

  /** Whether there is a rescue plan. The row may not say so before the issuer has acted. */
  readonly hasPlan = (): boolean => !!this.permit().prepared_by_name || this.queue.planned.has(this.id);

  /** Whether this step is the user's. */
  takes(name: StepName): boolean {
    const { whoId }: PermitStep = STEPS[name];
    if (whoId === 'custodian_id') return this.isCustodian();
    const version = whoId === 'initiator_id' ? this.initiatorsVersion() : this.permit();
    return !!whoId && sameId(version?.[whoId], this.userId);
  }

  /** Somebody of the plant's staff with one of these parts in permits (EPTW_TYPE_ codes), also without network. */
  person(part: string, ...types: number[]): Choice<Employee> {
    const missing = `Please select ${part}`;
    const choice = new Choice<Employee>({ idField: 'id', textField: 'emp_name', missing });
    void choice.load(() => this.staff(types));
    return choice;
  }

  async locate(): Promise<void> {
    const position = await currentPosition();
    if (position) this.position.set(position);
  }

  /** What a save is called when it is spoken of later: by the sheet that is open, unless it has a name of its own. */
  subject(step = this.sheet()?.link ?? ''): Subject {
    return { permit: this.permit().permit_no ?? this.id, step };
  }

  /** What was just saved holds at once. */
  amend(changes: Permit): void {
    this.isChanged.set(true);
    this.reading.amend((known) => ({ ...known, permit: amend(known.permit, changes) }));
  }

  private async ask(): Promise<Loaded | undefined> {
    // What waits may still be turned down.
    const isUnsent = this.queue.isAwaited(this.id) || this.queue.waitingFiles(this.id).length > 0;
    const isKept = !!this.offline.retrieveEPTWDetailResponse(this.id);
    const whereData = [clause('eptw_permit', 'id', this.id)];
    const answer = await within(
      isKept ? patience.needed : undefined,
      this.api.getEPTWListDetails(listQuery({ sortby: '', whereData })).then(listed),
    ).catch(() => undefined);
    const isThere = !!answer?.data?.[0];
    const { data, oldData, newData } = isThere ? answer : this.offline.retrieveEPTWPage(this.id);
    const [permit] = data;
    if (!permit) return undefined;
    if (isThere) void this.keepQuestions(permit);
    return {
      permit,
      initiators: oldData?.[0],
      custodians: newData?.[0],
      isEarly: !isThere || isUnsent,
    };
  }

  /** For the day on which there is no network. */
  private async keepQuestions(permit: Permit): Promise<void> {
    const own = QUESTIONED.filter(({ whoId }) => sameId(permit[whoId!] as Id, this.userId));
    const sets = own.map(({ questions }) => questions!);
    if (permit.checklist_id) await this.preload.keepQuestions(permit.checklist_id, sets);
  }

  private async staff(types: readonly number[]): Promise<Employee[]> {
    const kept = () => types.flatMap((type) => this.offline.retrieveNodeEmpList<Employee>(type));
    if (!kept().length) await (this.employees ??= this.preload.keep('employees'));
    // The next tap asks anew.
    if (!kept().length) this.employees = undefined;
    const isAlone = !this.connection.isConnectionAvailable() && sameId(this.user.getORGId(), 4);
    return [...kept(), ...(isAlone ? this.offline.retrieveInitiatorsFromNodeEmp<Employee>() : [])];
  }
}
