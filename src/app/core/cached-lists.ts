import { Injectable, inject } from '@angular/core';
import { PERSONAL_KEYS } from './constants';
import { Id, sameId } from './identifiers';
import { LocalStore } from './local-store';

/** One checklist's questions for one stage (an EPTW_QUE_FOR_ code). */
interface ChecklistQuestions {
  chklist_id: Id;
  queFor: Id;
  array: unknown[];
}

/** Copies of what the server gave, for screens that can't reach it. */
@Injectable({ providedIn: 'root' })
export class CachedLists {
  protected readonly store = inject(LocalStore);

  // Kept as given, each under its own key
  readonly saveUserAccessData = this.keeps(PERSONAL_KEYS.access);
  readonly retrieveUserAccessData = this.gives(PERSONAL_KEYS.access);
  /**
   * The answer that `RestApi.getEPTWList` falls back on: nothing but the first page of the list, asked for without
   * a search text.
   */
  readonly saveEPTWListResponseObject = this.keeps(PERSONAL_KEYS.permitsAnswer);
  readonly retrieveEPTWListRespObject = this.gives(PERSONAL_KEYS.permitsAnswer);
  readonly saveEPTWCampusList = this.keeps('campus_list_data');
  readonly retrieveCampusList = this.gives('campus_list_data');
  readonly saveEPTWCSELocationList = this.keeps('cse_loc_list_data');
  readonly saveEPTWCSENameList = this.keeps('cse_name_list_data');
  readonly saveNodeEmpList = this.keeps('node_emp_list');
  readonly saveEPTWTypeOfWorkList = this.keeps('eptw_type_of_work');
  readonly retrieveEPTWTypeOfWork = this.gives('eptw_type_of_work');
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

  /** Takes in the rows of any answer: they come first, and take the place of what was known of the same permits. */
  saveEPTWList(permits: readonly { id?: Id }[]): void {
    const others = this.retrieveEPTWList().filter((row) => !permits.some(({ id }) => sameId(id, row.id)));
    this.store.setJson(PERSONAL_KEYS.permits, [...permits, ...others]);
  }

  /** All permits that the server has told of; those that still wait to be sent are in `unsentEPTW`. */
  retrieveEPTWList<Permit extends { id?: Id }>(): Permit[] {
    return this.rows<Permit>(PERSONAL_KEYS.permits);
  }

  /** For each change to a permit that the app learns of: writes it into both caches, if they have it. */
  saveChangedEPTW(permit: { id?: Id }): void {
    const isMeant = (row: { id?: Id }) => sameId(row.id, permit.id);
    const permits = this.retrieveEPTWList();
    if (replaceLast(permits, permit, isMeant)) this.store.setJson(PERSONAL_KEYS.permits, permits);
    const answer = this.retrieveEPTWListRespObject<{ data?: { id?: Id }[] }>();
    if (answer?.data && replaceLast(answer.data, permit, isMeant)) this.saveEPTWListResponseObject(answer);
  }

  /** The cached permit, or the empty text. */
  retrieveEPTWDetailResponse<Permit extends { id?: Id }>(id: Id): Permit | '' {
    return this.retrieveEPTWList<Permit>().find((permit) => sameId(permit.id, id)) ?? '';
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
    return this.rows<Row>('cse_loc_list_data').filter((row) => sameId(row.campus_id, campusId));
  }

  retrieveCSENameList<Row extends { location_id: Id }>(locationId: Id): Row[] {
    return this.rows<Row>('cse_name_list_data').filter((row) => sameId(row.location_id, locationId));
  }

  retrieveNodeEmpList<Row extends { eptw_type?: Id | null }>(type: Id): Row[] {
    return this.rows<Row>('node_emp_list').filter((row) => String(row.eptw_type) === String(type));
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
    const cse = this.rows<{ id: Id; cse_no: string | null }>('cse_name_list_data').find((row) =>
      sameId(row.id, cseId),
    );
    return cse ? (cse.cse_no ?? '').split(',').map((name) => ({ name })) : [];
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
