import { Injectable, inject, signal } from '@angular/core';
import type { AccessFlags } from './access-flags';
import { Id } from './identifiers';
import { CachedLists } from './outbox/cached-lists';
import { Queue } from './outbox/queue';
import { SignedInUser, UserDetails } from './signed-in-user';
import {
  Answer,
  Counted,
  Created,
  Inserted,
  ManDays,
  Page,
  PermitPage,
  Rows,
  TransportError,
  listed,
  rowsThere,
} from './wire/answer';
import { API, Endpoint } from './wire/endpoints';
import { decryptResponse, encryptPayload, exchange, patience } from './wire/exchange';
import type * as accidents from './wire/rows/accidents';
import type * as account from './wire/rows/account';
import type * as checklists from './wire/rows/checklists';
import type * as eptw from './wire/rows/eptw';
import type * as incidents from './wire/rows/incidents';
import type * as observations from './wire/rows/observations';
import type * as ptw from './wire/rows/ptw';
import type * as shared from './wire/rows/shared';
import { within } from './within';

// Whoever asks the server reads its answers too.
export * from './wire/answer';

const json = { 'Content-Type': 'application/json' };
const get = { method: 'GET', body: null };

/** The server's operations. Each sends a plain record in an encrypted body and gives the decrypted answer. */
@Injectable({ providedIn: 'root' })
export class RestApi {
  private readonly user = inject(SignedInUser);
  private readonly kept = inject(CachedLists);
  private readonly queue = inject(Queue);

  /** The server no longer knows who is signed in here. */
  readonly sessionEnded = signal(false);

  // Sent in a way of their own: without access headers, by GET, in plain, without a time limit, to any path
  readonly nodeUserLogin = (record: object) =>
    this.call<Answer<account.SignIn>>(API.API_N_USER_LOGIN, record, {
      headers: json,
      signal: AbortSignal.timeout(patience.saving),
    });
  readonly nodeGetForceUpdate = () => this.call<Rows<account.AppVersion>>(API.API_N_FORCE_UPDATE, {}, get);
  readonly logoutUser = () => this.call<Answer>(API.API_N_LOGOUT, {}, get);
  readonly getMapToken = (record: object = {}) =>
    this.call<Rows<{ mapmyindia_token: string }>>(API.API_MAP_TOKEN, record, {
      body: JSON.stringify(record),
    });
  readonly getAIRDashboardByDownTime = (record: object) =>
    this.call<ManDays>(API.API_AIR_DOWNTIME, record, { signal: null });
  /** Sends a record of the offline queue to the path stored with it. An answer that can't be read is a failure. */
  readonly sendDataToServerNew = async (path: string, params: object) => {
    const answer = await this.call<Answer>(path, params);
    if ('res' in answer) throw new Error('The answer could not be read.');
    return answer;
  };

  /**
   * Permits by any query, as they are once the server has what waits here. What comes is kept for screens without
   * network.
   */
  readonly getEPTWListDetails = async (query: object) => this.amended(await this.loadPermits(query));

  /**
   * The first page of the permits. Never fails: the one that came last takes the place of a failure, and of an
   * answer slower than a minute. Null when there is none.
   */
  readonly getEPTWList = async (query: object) => {
    const kept = this.kept.retrieveEPTWListRespObject<PermitPage>();
    const answer = this.loadPermits(query).then(listed);
    void answer.then(this.kept.saveEPTWListResponseObject, () => undefined);
    const page = await orKept(answer, kept && { ...kept, isCopy: true as const }, 60_000);
    return page && this.amended(page);
  };

  /**
   * Never fails either: a checklist opens within 1.5 s with the questions last kept. Where none were, it waits 15 s
   * for the server.
   */
  readonly getCheckListQuestionsForEPTW = (record: { checklistId: Id; question_for: Id }) => {
    const data = this.kept.retrieveChecklistFor<eptw.StageChecklistQuestion>(
      record.checklistId,
      record.question_for,
    );
    const answer = this.loadCheckListQuestionsForEPTW(record).then((given) => ({ data: rowsThere(given) }));
    return orKept(answer, { data }, data.length ? 1500 : patience.needed);
  };
  /** The same for who keeps them: waits for the server alone, and fails like any call. */
  readonly loadCheckListQuestionsForEPTW = this.posts<Rows<eptw.StageChecklistQuestion>>(
    API.API_EPTW_GET_QUESTIONS,
  );

  // Sign-in, account and device
  readonly loadUserDetails = this.posts<Rows<UserDetails>>(API.API_N_EMP_PROFILE);
  readonly getNodeImageAPI = this.posts<{ emp_profilepic: { emp_profilepic: string | null }[] }>(
    API.API_N_EMP_IMAGE,
  );
  readonly nodeUpdateEmpDetails = this.saves(API.API_N_EMP_UPDATE);
  readonly nodeUpdateEmpPWD = this.saves(API.API_N_EMP_UPDATE_PWD);
  readonly nodeStorePlayerID = this.posts(API.API_ADD_PLAYER_ID);
  readonly getNodeUserAccess = this.posts<Rows<AccessFlags>>(API.API_N_USER_ACCESS);

  // Notifications
  readonly getNodeNCount = this.posts<Rows<{ count: Id }>>(API.API_N_NOTI_COUNT);
  readonly getNodeNotification = this.posts<Rows<account.Notice>>(API.API_N_NOTIFICATION);

  // Organisations, plants, areas, locations, departments, employees, shifts and categories
  readonly nodeGetOrgList = this.posts<Rows<shared.Organisation>>(API.API_N_ORG_LIST);
  readonly nodeGetIncOrgDetails = this.posts<Rows<{ organization_ref_id: Id }>>(API.API_INC_ORG_DTL);
  readonly nodeGetPlantByOrgId = this.posts<Rows<shared.Named>>(API.API_N_PLANT_LIST);
  readonly nodeGetIncPlantDetailsUAUC3 = this.posts<Rows<shared.Membership> & { status: number }>(
    API.API_INC_PLANT_DTL,
  );
  readonly nodeGetAreabyPlantUAUC3 = this.posts<Answer & { areaIds: shared.Named[] }>(
    API.API_N_AREA_LIST_UAUC3,
  );
  readonly nodeGetAllArea = this.posts<Rows<shared.Named>>(API.API_N_ALL_AREA_LIST);
  readonly nodeGetLocationByArea = this.posts<Rows<shared.Location>>(API.API_AREA_LOCATION_LIST);
  readonly saveUAUC3Location = this.saves<Answer<Id>>(API.API_UAUC3_LOCATION_SAVE);
  readonly getNodeDeptListByPlant = this.posts<Rows<shared.Department>>(API.API_GET_DEPTS_BYPLANT);
  readonly getNodeEMPList = this.posts<Rows<shared.Employee>>(API.API_N_EMP_LIST);
  readonly getNodeEMPListByDept = this.posts<Rows<shared.Employee>>(API.API_EMP_BY_DEPT);
  readonly getIRDeptEmpList = this.posts<Rows<shared.Employee>>(API.API_IR_GET_DEPTEMP);
  readonly getORGShifts = this.posts<Rows<shared.Shift>>(API.API_N_ORG_SHIFTS);
  readonly getORGShiftsIR = this.posts<Rows<{ shift_ref_id: Id; name: string }>>(API.API_ORG_SHIFT_LIST_NEW);
  readonly nodeGetOrgCat = this.posts<Answer & { cat: shared.Category[] }>(API.API_N_CAT_LIST_ORG);
  readonly getCatListByOrg = this.posts(API.API_N_CAT_LIST);
  readonly saveOtherCategoryUAUC1 = this.saves<Answer & { categoryId: Id; areaId: Id }>(
    API.API_UAUC1_SAVE_CAT,
  );

  // Electronic permits
  readonly getEPTWTypeForLoginUser = this.posts<Rows<{ eptw_type: Id | null }>>(API.API_GET_USER_EPTW_TYPE);
  readonly saveEPTW = this.saves<Answer<Id>>(API.API_SAVE_EPTW);
  readonly editEPTWByCustodian = this.saves<Answer<Id>>(API.API_EPTW_CUST_EDIT);
  readonly getEPTWCampusList = this.posts<Rows<eptw.Campus> & { eptw_total?: Id }>(
    API.API_EPTW_GET_CAMPUS_LIST,
  );
  readonly getEPTWCSELocationList = this.posts<Rows<eptw.CampusLocation>>(API.API_EPTW_GET_CSE_LOCATION_LIST);
  readonly getEPTWCSEList = this.posts<Rows<eptw.ConfinedSpace>>(API.API_EPTW_GET_CSE_LIST);
  readonly getEPTWTypeOfWorkList = this.posts<Rows<eptw.WorkType>>(API.API_EPTW_CHKLIST_LIST);
  readonly updateCSELocationCustodian = this.saves(API.API_UPDATE_CSE_LOCATION);
  readonly saveCustodianLocation = this.saves<Created>(API.API_SAVE_CUSTODIAN_LOCATION);
  readonly saveCustodianCSE = this.saves<Created>(API.API_SAVE_CUSTODIAN_CSE);
  readonly getIssuerPrevComments = this.posts(API.API_ISSUER_PREV_COMMENT);
  readonly getLOTOSequenceAnswers = this.posts<
    Rows<eptw.LockOutRow> & { loto_required?: Id | boolean | null }
  >(API.API_GET_LOTO_ANSWERS);
  readonly getCheckListAnswersForEPTW = this.posts<Rows<eptw.StoredAnswer>>(
    API.API_EPTW_VIEW_CHECKLIST_ANSWERS,
  );
  readonly getCheckListQUEAnswersForEPTW = this.posts<
    Rows<eptw.StoredAnswer[]> & { question: eptw.StageChecklistQuestion[] }
  >(API.API_EPTW_VIEW_CHECKLIST_QUE_ANSWERS);
  readonly getTBTToolkitChecklistForEPTW = this.posts<Rows<eptw.TalkRow>>(API.API_TOOLKIT_TBT_DETAILS);

  // Classic permits to work
  readonly getPTWCategory = this.posts<Rows<ptw.ClassicPermitCategory>>(API.API_N_PTW_CATEGORY);
  readonly getPTWList = this.posts<Rows<ptw.ClassicPermitRow> & { emp_id?: Id }>(API.API_N_PTW_LIST);
  readonly getPTWDetails = this.posts<Rows<ptw.ClassicPermit> & { empId?: Id }>(API.API_N_PTW_DETAILS);
  readonly getPreviousDetails = this.posts<Rows<ptw.ClassicPermit>>(API.API_N_PTW_PRI);
  readonly getPTWQuestion = this.posts<Rows<ptw.ClassicPermitQuestion>>(API.API_N_PTW_Q_LIST);
  readonly savePTWQ_answer = this.saves(API.API_N_PTW_Q_SAVE);
  readonly loadPTWQAnswer = this.posts<Rows<ptw.ClassicPermitAnswer>>(API.API_N_PTW_Q_ANS);
  readonly savePTW = this.saves<Answer<Id>>(API.API_N_PTW_SAVE);
  readonly savePTWComment = this.saves(API.API_N_PTW_COMMENT_SAVE);
  readonly updatePTWStatus = this.saves(API.API_N_STATUS_CHANGE);
  readonly ptwVCount = this.posts<Answer<Id>>(API.API_N_PTW_V_COUNT);

  // Observations of generation 1 and 2.0
  readonly saveIncidentByNode = this.saves<Answer<Id>>(API.API_N_SAVE_INC);
  readonly getIssueListByFilter = this.posts<Page<observations.Observation>>(API.API_N_ISSUE_LIST);
  readonly getUAUC2ListByFilter = this.posts<Page<observations.Observation>>(API.API_UAUC2_LIST);
  readonly nodeGetIncDetailsObs2 = this.posts<
    Rows<observations.ObservationDetails> & { soName?: string | null }
  >(API.API_N_INC_DETAILS_OBS2);
  readonly nodeGetIncImages = this.posts<Rows<{ name: string }>>(API.API_N_INC_IMAGES);
  readonly getDescriptionPerSeverity = this.posts<Rows<shared.Description>>(API.API_GET_DESCRIPTION);
  readonly assignObservationBySO = this.saves(API.API_ASSIGN_OBSERVATION);
  readonly getObservationAssigned2ID = this.posts<Rows<observations.Assignment>>(
    API.API_GET_OBSERVATION_ASSIGNEDTO,
  );
  readonly saveObsRecommendationBySO = this.saves(API.API_SO_RECOMMENDATION);
  readonly saveINCStatus = this.saves<Inserted>(API.API_N_UPDATE_STATUS);
  readonly saveNEditAPoints = this.saves(API.API_N_EDIT_AP);
  readonly changeActionStatus = this.saves(API.API_N_CHK_UCHK_VALUE);
  readonly saveObservationForReview = this.saves(API.API_SUBMIT_OBS_REVIEW);
  readonly closeIssue = this.saves<Inserted>(API.API_N_CLOSE_STATUS);

  // Observations of generation 3
  readonly saveObservationUAUC3 = this.saves<Answer<Id>>(API.API_SAVE_UAUC3);
  readonly getUAUC3ListByFilter = this.posts<Page<observations.Observation>>(API.API_UAUC3_LIST);
  readonly nodeGetIncDetailsObs3 = this.posts<
    Rows<observations.ObservationDetails> & { areaHead: observations.AreaHead[] }
  >(API.API_INC_DETAILS_OBS3);
  readonly assignObservationUAUC3 = this.saves(API.API_ASSIGN_OBS_UAUC3);
  readonly getUAUC3Assigned2ID = this.posts<Rows<observations.Assignment>>(API.API_GET_UAUC3_ASSIGNEDTO);
  readonly saveObs3RecommendationByAreaHead = this.saves(API.API_AreaHead_RECOMMENDATION);
  readonly saveUAUC3ProgressStatus = this.saves<Inserted>(API.API_PROGRESS_UAUC3);
  readonly saveUAUC3ForReview = this.saves(API.API_REVIEW_UAUC3);
  readonly closeUAUC3 = this.saves<Inserted>(API.API_CLOSE_UAUC3);

  // Incident reports
  readonly getIRList = this.posts<Page<incidents.IncidentReport>>(API.API_FETCH_IR_LIST);
  readonly saveIncidentIR = this.saves<Answer<Id>>(API.API_IR_SAVE_INCIDENT);
  readonly getIRReportsDetailsFinal = this.posts<Rows<incidents.IncidentDetails>>(
    API.API_IR_GET_REPORT_DETAILS,
  );
  readonly nodeGetIncReportDetails = this.posts<Rows<incidents.IncidentResponse>>(API.API_IR_GET_DETAILS);
  readonly getINCTypeForIR = this.posts<Rows<{ id: Id; inc_type_name: string }>>(API.API_INCREPORT_TYPE_LIST);
  readonly getSectionsIR = this.posts<Rows<{ id: Id; section: string }>>(API.API_IR_GET_SECTIONS);
  readonly getIRBuildingStructureList = this.posts<Rows<shared.Named>>(API.API_IR_BUILDING_STRUCTURE);
  readonly getIRFireExtByList = this.posts<Rows<shared.Named>>(API.API_IR_GET_EXTINGUISHED_BY);
  readonly getIRInjuryCausedByList = this.posts<Rows<{ injury_type: Id; injury_cause_name: string }>>(
    API.API_GET_IR_CAUSED_BY,
  );
  readonly getIRInjuryNatureList = this.posts<Rows<{ injury_type_name: string; injury_details: string }>>(
    API.API_IR_EXTENT_OF_INJURY_LIST,
  );
  readonly saveOtherLocationIncReporting = this.saves<Answer<Id>>(API.API_IR_SAVE_OTHER_LOCATION);
  readonly saveOtherSectionIncReporting = this.saves<Answer<Id>>(API.API_IR_SAVE_OTHER_SECTION);
  readonly saveOtherStructureIncReporting = this.saves<Answer<Id>>(API.API_IR_SAVE_OTHER_STRUCTURE);
  readonly saveOtherFireExtByIncReporting = this.saves<Answer<Id>>(API.API_IR_SAVE_OTHER_EXTINGUISHED);
  readonly saveOtherInjuryCausedBy = this.saves<Answer<Id>>(API.API_IR_SAVE_OTHER_INJURY_CAUSED_BY);

  // Accident reports
  readonly getAIReportList = this.posts<Rows<accidents.AccidentReport> & { empId: Id }>(
    API.API_ACCIDENT_LIST,
  );
  readonly saveAIRAccident = this.saves<Answer<Id>>(API.API_SAVE_AIREPORT);
  readonly saveAIRAccidentNew = this.saves<Answer<Id>>(API.API_SAVE_AIREPORT_PIR);
  readonly updateAIRRAccidentPIR = this.saves(API.API_UPDATE_ACCIDENT_PIR);
  readonly updateAIRResponsiblePerson = this.saves(API.API_ACC_UPDATE_RESP);
  readonly getAccidentResponseDetails = this.posts<Rows<accidents.AccidentResponse>>(
    API.API_GET_ACC_RESPONSE,
  );
  readonly getAccidentIncTypeList = this.posts<Rows<shared.Named>>(API.API_ACC_INCTYPE_LIST);
  readonly getAccidentDescriptionList = this.posts<Rows<shared.Description>>(API.API_ACC_DESC_LIST);
  readonly getIncCriticalityList = this.posts<Rows<{ id: Id; critical: string }>>(
    API.API_GET_INC_CRITICAL_TYPES,
  );

  // Checklists, inspections and self-declarations
  readonly getCheckList = this.posts<Rows<checklists.Checklist>>(API.API_N_CHECK_LIST);
  /** How far each row has come stands at the same place of the list beside it. */
  readonly getChkListAssignedList = this.posts<
    Rows<checklists.ChecklistAssignment> & {
      data_percent?: Pick<checklists.ChecklistAssignment, 'percent'>[];
    }
  >(API.API_N_CHK_ASSIGNED_LIST);
  readonly getQuestionByID = this.posts<Rows<checklists.ChecklistQuestion>>(API.API_N_CHK_ANS_LIST);
  readonly getCHKAnsByList = this.posts<Rows<checklists.ChecklistAnswer>>(API.API_N_CHK_S_ANS_LIST);
  readonly getDynamicDropdowns = this.posts<Rows<checklists.DynamicDropdown>>(API.API_GET_DYNAMIC_DROPDOWNS);
  readonly saveQuestionAnswer = this.saves<Answer & { answerId: Id }>(API.API_N_SAVE_ANSWER);
  readonly saveInspectionFinalSubmit = this.saves(API.API_INSPECTION_FINAL_SUBMIT);
  readonly getCheckListAnswerDetails = this.posts<Rows<checklists.ChecklistAnswer>>(API.API_CHK_ANSWER_R);
  readonly getNodeCHKAns = this.posts<Rows<checklists.ChecklistAnswer>>(API.API_N_CHECKLIST_ANS);
  readonly getSDReportedUser = this.posts<
    Rows<checklists.ChecklistPerson> & { datapast?: checklists.ChecklistPerson[] }
  >(API.API_N_SD_USERS);
  readonly getChkProgress = this.posts<Rows<checklists.ChecklistPerson>>(API.API_N_CHK_PROGRESS);

  // Dashboards
  readonly getChkCatList = this.posts<Rows<{ id: Id; cat_name: string }>>(API.API_N_CHK_CAT_LIST);
  /** The percentages are joined by commas, in the order of the rows. */
  readonly getChkListByCatP = this.posts<Rows<shared.Named> & { data_percent?: string }>(
    API.API_N_CHK_P_LIST,
  );
  readonly getCheckListData = this.posts<Rows<Id> & { date?: string[] }>(API.API_N_CHK_LIST);
  readonly getChkListDetail = this.posts<Answer<Id> & Record<'user_completed' | 'user_not_completed', Id>>(
    API.API_N_CHK_DETAIL_LIST,
  );
  readonly getAreaChartData = this.posts<Rows<string> & { data_percent?: Id[] }>(API.API_N_CHK_AREA_CHART);
  readonly getEPTWDashboardCount = this.posts<Answer & eptw.PermitCounts>(API.API_EPTW_DASHBOARD_COUNT);
  readonly getEPTWDashboardByActivity = this.posts<Answer & { date: string[]; activity: Id[][] }>(
    API.API_EPTW_BY_ACTIVITY,
  );
  readonly getEPTWDashboardByCategory = this.posts<Rows<Id>>(API.API_EPTW_BY_CATEGORY);
  readonly getAIRDashboardByIncType = this.posts<Rows<{ name: string }> & { count: Id[] }>(
    API.API_AIR_INC_TYPE,
  );
  readonly getAIRDashboardByIncCause = this.posts<Counted>(API.API_AIR_INC_CAUSE);
  readonly getAIRDashboardByIncTrend = this.posts<Rows<Id> & { month: string[] }>(API.API_AIR_INC_TREND);
  readonly getAIRDashboardByLocation = this.posts<ManDays>(API.API_AIR_LOCATION);
  readonly getAIRDashboardByPersonInvolved = this.posts<Answer & accidents.InjuredCounts>(
    API.API_AIR_PERSON_INVOLVED,
  );
  readonly getIRDashboardByIncType = this.posts<Counted>(API.API_GET_IRDB_INCTYPE);
  readonly getIRDashboardByDept = this.posts<Counted>(API.API_GET_IRDB_DEPT);
  readonly getIRDashboardBySection = this.posts<Counted>(API.API_GET_IRDB_SECTION);
  readonly getIRDashboardByShift = this.posts<Counted>(API.API_GET_IRDB_SHIFT);
  readonly getIRDashboardBySeverity = this.posts<Counted>(API.API_GET_IRDB_SEVERITY);
  readonly getIRDashboardByBodyParts = this.posts<Counted>(API.API_GET_IRDB_BODYPARTS);
  readonly getIRDashboardByCorrective = this.posts<Counted>(API.API_GET_IRDB_CORRECTIVE);
  readonly getIRDashboardByInjuryCausedBy = this.posts<Counted>(API.API_GET_IRDB_INJURY_CAUSED_BY);
  readonly getIRDashboardByInjuryNature = this.posts<Counted>(API.API_GET_IRDB_INJURY_NATURE);
  readonly getIRDashboardByPersonInvolved = this.posts<Counted>(API.API_GET_IRDB_PERSONINVOLVED);
  readonly nodeGetUAUCDashboard = this.posts<Rows<observations.ObservationCounts>>(API.API_N_UAUC_DASHBOARD);
  readonly getStatsByArea = this.posts<
    Rows<{ inc_cat_name: string; incident_count: Id }> & { data1: { name: string; area_count: Id }[] }
  >(API.API_N_STATS_BY_AREA);
  readonly getLastIncDays = this.posts<Rows<{ days: Id }>>(API.API_N_LAST_DAYS);
  readonly getUAUC2StatsByAssignedUsers = this.posts<
    Answer & { emp_name: string[] } & Record<'opens' | 'in_progress' | 'review' | 'closed', Id[]>
  >(API.API_UAUC2_DASHBOARD_BY_ASSIGNED);
  readonly getUAUC3StatsByAssignedEmployees = this.posts<
    Rows<string> & Record<'high' | 'med' | 'low' | 'total_assigned', Id[]>
  >(API.API_UAUC3_DASHBOARD_BY_EMPLOYEE);
  readonly getPTWStats = this.posts<Answer & ptw.ClassicPermitCounts>(API.API_N_PTW_STATS);
  readonly getPTWDashboard = this.posts<
    Answer & { date: string[] } & Record<'openn' | 'inProgress' | 'close', Id[]>
  >(API.API_N_PTW_DASHBOARD);
  readonly getPTWCatDashboard = this.posts<Rows<Id> & { name: string[] }>(API.API_N_PTW_CAT_BOARD);
  readonly getPTWTOpen = this.posts<Answer<Id>>(API.API_N_PTW_T_OPEN);

  // Changing these changes nothing: the stages of a permit send their records to the same paths through
  // `OfflineStorage.sendOrKeep`
  readonly eptwAssignUser = this.saves(API.API_EPTW_ASSIGN_USER);
  readonly saveIssuerResponseForEPTW = this.saves(API.API_SAVE_ISSUER_RESP);
  readonly saveEPTWIssuerComment = this.saves(API.API_EPTW_ISSUER_UPDATE);
  readonly saveRescuePlabSelectionForEPTW = this.saves(API.API_SAVE_ISSUER_RESCUE_PLAN_INFO);
  readonly saveIsoltionRequiredEPTW = this.saves(API.API_EPTW_ISOLATION_REQD);
  readonly saveLotoResponseForEPTW = this.saves(API.API_EPTW_LOTO_ANSWERS);
  readonly saveChecklistResponseForEPTW = this.saves(API.API_SAVE_CHECKLIST_RESPONSE);
  readonly saveTBTRespForEPTW = this.saves(API.API_TBT_RESP_SAVE);
  readonly saveTBTChecklistForEPTW = this.saves(API.API_TBT_CHECKLIST_SAVE);
  readonly reviewEPTW = this.saves(API.API_REVIEW_EPTW);
  readonly eptwCancelPermit = this.saves(API.API_CANCEL_EPTW);
  readonly closeEPTW = this.saves(API.API_CLOSE_EPTW);

  // The server knows these too; no screen calls them
  readonly eptwChecklistAnswerID = this.posts(API.API_EPTW_RESP_ANSWERID);
  readonly getCheckListCat = this.posts(API.API_N_CHECK_CAT);
  readonly getChkCatListAssigned = this.posts(API.API_N_CHK_ASSIGNED_LIST_CAT);
  readonly getChkScore = this.posts(API.API_N_CHK_SCORE);
  readonly getNodeEMPListByPlant = this.posts<Rows<shared.Employee>>(API.API_N_EMP_LIST_BY_PLANT);
  readonly nodeGetAreabyPlant = this.posts<{ areaIds: Id[] }>(API.API_N_AREA_LIST);

  private async loadPermits(query: object): Promise<PermitPage> {
    const { waiting } = this.queue;
    const answer = await this.call<PermitPage>(API.API_EPTW_LIST, query);
    if (!answer.data) return answer;
    // What has arrived while the server was answering may be missing here: nobody is to do that step again.
    const arrived = waiting.filter((save) => !this.queue.waiting.includes(save));
    const data = answer.data.map((permit) => this.queue.amended(permit, arrived));
    this.kept.saveEPTWList(data, answer);
    return { ...answer, data };
  }

  private readonly amended = <Given extends PermitPage>(page: Given): Given =>
    page.data ? { ...page, data: page.data.map((permit) => this.queue.amended(permit)) } : page;

  private posts<Result = Answer>(path: Endpoint) {
    return (record: object = {}) => this.call<Result>(path, record);
  }

  /** The same for what a form saves. */
  private saves<Result = Answer>(path: Endpoint) {
    return (record: object = {}) =>
      this.call<Result>(path, record, { signal: AbortSignal.timeout(patience.saving) });
  }

  /** Posts the encrypted record with the access headers; what stands in `request` takes the place of that. */
  private async call<Result>(path: string, record: object, request: RequestInit = {}): Promise<Result> {
    const body = JSON.stringify(encryptPayload(record));
    try {
      return decryptResponse(
        await exchange(path, { headers: this.getNodeRequestHeader(), body, ...request }),
      ) as Result;
    } catch (error) {
      // At the sign-in it means a wrong password, and after a sign-out nothing.
      const ended = (error as TransportError).status === 401 && path !== API.API_N_USER_LOGIN;
      if (ended && this.user.getNodeToken()) this.sessionEnded.set(true);
      throw error;
    }
  }

  private getNodeRequestHeader(): Record<string, string> {
    return {
      ...json,
      'Access-Control-Allow-Origin': '*',
      'x-access-token': this.user.getNodeToken() ?? '',
      'x-access-type': this.user.getXAccessType(),
    };
  }
}

/** The first of answer, failure and timer decides. */
function orKept<Result, Kept>(answer: Promise<Result>, kept: Kept, after?: number): Promise<Result | Kept> {
  return within(
    after,
    answer.catch(() => kept),
    kept,
  );
}
