import { Injectable, inject } from '@angular/core';
import { PERSONAL_KEYS } from '../constants';
import { Id, sameId } from '../identifiers';
import { LocalStore } from '../local-store';
import type { PermitPage } from '../wire/answer';
import type { PermitRow } from '../wire/rows/eptw';
import { Queue, amend } from './queue';

/** One checklist's questions for one stage (an EPTW_QUE_FOR_ code). */
interface ChecklistQuestions {
  chklist_id: Id;
  queFor: Id;
  array: unknown[];
}

/** Copies of what the server gave, for screens that can't reach it. */
@Injectable({ providedIn: 'root' })
export class CachedLists {
  protected readonly queue = inject(Queue);
  protected readonly store = inject(LocalStore);

  // Kept as given, each under its own key
  readonly saveUserAccessData = this.keeps(PERSONAL_KEYS.access);
  readonly retrieveUserAccessData = this.gives(PERSONAL_KEYS.access);
  /**
   * The answer that `RestApi.getEPTWList` falls back on: nothing but the first page of the list, asked for without
   * a search text.
   */
  readonly saveEPTWListResponseObject = this.keeps(PERSONAL_KEYS.permitsAnswer);
  readonly saveEPTWCampusList = this.keeps(PERSONAL_KEYS.campuses);
  readonly retrieveCampusList = this.gives(PERSONAL_KEYS.campuses);
  readonly saveEPTWCSELocationList = this.keeps(PERSONAL_KEYS.spaceLocations);
  readonly saveEPTWCSENameList = this.keeps(PERSONAL_KEYS.spaces);
  readonly saveNodeEmpList = this.keeps(PERSONAL_KEYS.staff);
  readonly saveEPTWTypeOfWorkList = this.keeps(PERSONAL_KEYS.workTypes);
  readonly retrieveEPTWTypeOfWork = this.gives(PERSONAL_KEYS.workTypes);
  readonly savePlantListForDashboard = this.keeps(PERSONAL_KEYS.plants);
  readonly retrievePlantList = this.gives(PERSONAL_KEYS.plants);
  readonly saveOrgListForDashboard = this.keeps(PERSONAL_KEYS.organisations);
  readonly retrieveOrgList = this.gives(PERSONAL_KEYS.organisations);
  readonly saveMapToken = (token: string) => this.store.set('map_token', token);
  readonly retrieveMapToken = () => this.store.get('map_token');

  // Permit dashboard figures per plant: lists or records; an empty list when none are kept
  readonly saveEPTWDashboardCount = this.keepsFigures('eptw_count_list');
  readonly retrieveEPTWCount = this.givesFigures('eptw_count_list');
  readonly saveEPTWDashboarByActivity = this.keepsFigures('eptw_by_activity_list');
  readonly retrieveEPTWDashboarByActivity = this.givesFigures('eptw_by_activity_list');
  readonly saveEPTWDashboarByCategory = this.keepsFigures('eptw_by_category_list');
  readonly retrieveEPTWDashboarByCategory = this.givesFigures('eptw_by_category_list');

  // No screen calls these: `SignedInUser` knows the profile, `NotificationBadge` the count, the server the talks
  readonly getUserProfileDetails = this.gives(PERSONAL_KEYS.profile);
  readonly saveEPTWTBTCheckList = this.keeps('eptw_tbt_list');
  readonly retrieveEPTWTBTChecklist = this.gives('eptw_tbt_list');
  readonly saveNotiCount = (count: string) => this.store.set(PERSONAL_KEYS.noticesOffline, count);
  readonly getNotiCount = () => this.store.get(PERSONAL_KEYS.noticesOffline);

  saveUserProfileDetails(row: { emp_email?: string; emp_mobile?: Id; emp_name?: string }): void {
    this.store.set(PERSONAL_KEYS.email, String(row.emp_email ?? ''));
    this.store.set(PERSONAL_KEYS.mobile, String(row.emp_mobile ?? ''));
    this.store.set(PERSONAL_KEYS.name, String(row.emp_name ?? ''));
    this.store.setJson(PERSONAL_KEYS.profile, row);
  }

  /**
   * Takes in the rows of any answer: they come first, and take the place of what was known of the same permits. Their
   * versions stand in the same order.
   */
  saveEPTWList(permits: readonly PermitRow[], { oldData, newData }: Partial<PermitPage> = {}): void {
    const known = this.permits();
    const fresh = permits.map((permit, place): KeptPermit => {
      const before = known.find(({ id }) => sameId(id, permit.id));
      const initiators = oldData?.[place] ?? versionOf(before, 'initiators');
      // Only who asks for a single permit hears whether a custodian has changed it.
      const custodians = newData && permits.length === 1 ? newData[0] : versionOf(before, 'custodians');
      const versions = {
        ...(initiators && { initiators: differences(permit, initiators) }),
        ...(custodians && { custodians: differences(permit, custodians) }),
      };
      return (initiators ?? custodians) ? { ...permit, versions } : permit;
    });
    const others = known.filter((row) => !permits.some(({ id }) => sameId(id, row.id)));
    this.store.setJson(PERSONAL_KEYS.permits, this.worthKeeping([...fresh, ...others]));
  }

  /** All permits that the server has told of, with what waits here; those that are still to be sent are in `unsentEPTW`. */
  retrieveEPTWList<Permit extends PermitRow>(): Permit[] {
    return this.retrieveEPTWPage().data as Permit[];
  }

  /** What the device knows, in the shape of the server's answer: of all permits, or of one. */
  retrieveEPTWPage(id?: Id): Pick<PermitPage, 'data' | 'oldData' | 'newData'> {
    const permits = this.permits().filter((row) => id === undefined || sameId(row.id, id));
    const version = (name: 'initiators' | 'custodians') =>
      permits.map((permit) => versionOf(permit, name) as PermitRow);
    return {
      data: permits.map(({ versions: _, ...permit }) => this.queue.amended(permit)),
      oldData: version('initiators'),
      newData: version('custodians'),
    };
  }

  /** The rows are as the server last told of them, in whatever answer. */
  retrieveEPTWListRespObject<Page extends { data?: PermitRow[] }>(): Page | null {
    const page = this.store.json<Page>(PERSONAL_KEYS.permitsAnswer);
    if (!page?.data) return page;
    const newest = new Map(this.permits().map(({ versions: _, ...permit }) => [String(permit.id), permit]));
    return { ...page, data: page.data.map((permit) => newest.get(String(permit.id)) ?? permit) };
  }

  /** For what the server has accepted, until it is asked again. */
  saveChangedEPTW(id: Id, changes: PermitRow): void {
    if (changes.prepared_by_name) this.queue.planned.add(String(id));
    const permits = this.permits();
    const place = permits.findIndex((row) => sameId(row.id, id));
    if (place < 0) return;
    permits[place] = amend(permits[place], changes);
    this.store.setJson(PERSONAL_KEYS.permits, permits);
  }

  /** The cached permit, or the empty text. */
  retrieveEPTWDetailResponse<Permit extends PermitRow>(id: Id): Permit | '' {
    return (this.retrieveEPTWPage(id).data[0] as Permit | undefined) ?? '';
  }

  addDataToCheckListQuestions(entry: ChecklistQuestions): void {
    const entries = this.rows<ChecklistQuestions>('all_checklist_questions');
    if (!replaceLast(entries, entry, isFor(entry.chklist_id, entry.queFor))) entries.unshift(entry);
    this.store.setJson('all_checklist_questions', entries);
  }

  retrieveChecklistFor<Question>(checklistId: Id, queFor: Id): Question[] {
    const entries = this.rows<ChecklistQuestions>('all_checklist_questions');
    return (entries.find(isFor(checklistId, queFor))?.array ?? []) as Question[];
  }

  retrieveCSELocationList<Row extends { campus_id: Id }>(campusId: Id): Row[] {
    return this.rows<Row>(PERSONAL_KEYS.spaceLocations).filter((row) => sameId(row.campus_id, campusId));
  }

  retrieveCSENameList<Row extends { location_id: Id }>(locationId: Id): Row[] {
    return this.rows<Row>(PERSONAL_KEYS.spaces).filter((row) => sameId(row.location_id, locationId));
  }

  retrieveNodeEmpList<Row extends { eptw_type?: Id | null }>(type: Id): Row[] {
    return this.rows<Row>(PERSONAL_KEYS.staff).filter((row) => String(row.eptw_type) === String(type));
  }

  retrieveInitiatorsFromNodeEmp<Row extends { eptw_type?: Id | null; emp_type_ref_id?: Id | null }>(): Row[] {
    return this.retrieveNodeEmpList<Row>(0).filter((row) => sameId(row.emp_type_ref_id, 1));
  }

  saveUserIsInitiatorOrNot(userId: Id, isInitiator: boolean): void {
    const answers = this.rows<InitiatorAnswer>('is_initiator');
    const value = isInitiator ? '1' : '0';
    // Every look at the list asks anew.
    if (answers.some((answer) => sameId(answer.user_id, userId) && answer.value === value)) return;
    this.store.setJson('is_initiator', [...answers, { user_id: userId, value }]);
  }

  checkIfUserInitiator(userId: Id): boolean {
    const answers = this.rows<InitiatorAnswer>('is_initiator');
    return answers.some((answer) => sameId(answer.user_id, userId) && answer.value === '1');
  }

  /** No screen calls it: a confined space is chosen with its row, which has the numbers. */
  retrieveCSENoList(cseId: Id): { name: string }[] {
    const cse = this.rows<{ id: Id; cse_no: string | null }>(PERSONAL_KEYS.spaces).find((row) =>
      sameId(row.id, cseId),
    );
    return cse ? (cse.cse_no ?? '').split(',').map((name) => ({ name })) : [];
  }

  private readonly permits = () => this.rows<KeptPermit>(PERSONAL_KEYS.permits);

  /** The newest, and those on which this user may still have to act */
  private worthKeeping(permits: readonly KeptPermit[]): readonly KeptPermit[] {
    if (permits.length <= mostPermits) return permits;
    const ids = permits.map(({ id }) => Number(id)).sort((a, b) => b - a);
    const userId = this.store.get(PERSONAL_KEYS.userId);
    return permits.filter((permit) => {
      const initiator = permit.versions?.initiators?.initiator_id;
      const isOwn = [initiator, ...people.map((name) => permit[name])].some((id) => sameId(id, userId));
      return Number(permit.id) >= ids[mostPermits - 1] || (isOwn && !permit.close_date);
    });
  }

  private rows<Row>(key: string): Row[] {
    return this.store.json<Row[]>(key) ?? [];
  }

  private keeps(key: string) {
    return (value: unknown) => this.store.setJson(key, value);
  }

  private gives(key: string) {
    return <Value>() => this.store.json<Value>(key);
  }

  private keepsFigures(key: string) {
    return (plantKey: Id, figures: unknown) => {
      if (plantKey === '') return;
      const plants = this.rows<PlantFigures>(key);
      const entry = { plant_id: plantKey, arr: figures };
      if (!replaceLast(plants, entry, (plant) => sameId(plant.plant_id, plantKey))) plants.push(entry);
      this.store.setJson(key, plants);
    };
  }

  private givesFigures(key: string) {
    return <Figures>(plantKey: Id) =>
      (this.rows<PlantFigures>(key).findLast((plant) => sameId(plant.plant_id, plantKey))?.arr ?? []) as
        Figures | [];
  }
}

/** A permit with what its initiator and its custodian have entered: only the fields that differ, to save room */
type KeptPermit = PermitRow & { versions?: Partial<Record<'initiators' | 'custodians', PermitRow>> };

function versionOf(permit: KeptPermit | undefined, name: 'initiators' | 'custodians'): PermitRow | undefined {
  const { versions, ...row } = permit ?? {};
  return versions?.[name] && { ...row, ...versions[name] };
}

const differences = (permit: PermitRow, version: PermitRow): PermitRow =>
  Object.fromEntries(
    Object.entries(version).filter(([name, value]) => value !== permit[name as keyof PermitRow]),
  );

const mostPermits = 500;
const people = [
  'initiator_id',
  'custodian_id',
  'custodian_update_initiator',
  'issuer_id',
  'gas_tester_id',
  'isolator_id',
  'trainer_id',
] as const;

interface InitiatorAnswer {
  user_id: Id;
  value: string;
}

interface PlantFigures {
  plant_id: Id;
  arr: unknown;
}

const isFor = (checklistId: Id, queFor: Id) => (entry: ChecklistQuestions) =>
  sameId(entry.chklist_id, checklistId) && sameId(entry.queFor, queFor);

/** Puts the row in the place of the last one that is meant; false when there is none. */
function replaceLast<Row>(rows: Row[], row: Row, isMeant: (row: Row) => boolean): boolean {
  const place = rows.findLastIndex(isMeant);
  if (place >= 0) rows[place] = row;
  return place >= 0;
}
