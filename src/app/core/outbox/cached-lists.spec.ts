import { TestBed } from '@angular/core/testing';
import { LocalStore } from '../local-store';
import { CachedLists } from './cached-lists';

describe('CachedLists', () => {
  let lists: CachedLists;
  const permits = () => TestBed.inject(LocalStore).json('eptw_list_data');

  beforeEach(() => (lists = TestBed.inject(CachedLists)));

  it('takes in what an answer tells of permits, and keeps the others', () => {
    const open = [{ id: 1 }, { id: 2, status: 1 }, { id: 3 }];
    lists.saveEPTWList(open);
    const cancelled = { id: '2', status: 0 };
    lists.saveEPTWList([{ id: 4 }, cancelled]);
    expect(permits()).toEqual([{ id: 4 }, cancelled, { id: 1 }, { id: 3 }]);
  });

  it('changes a permit by its identifier, and no other', () => {
    const rows = [{ permit_no: 'new' }, { id: 1 }, { id: 2, status: 1 }];
    const changed = { id: 2, status: 2 };
    lists.saveEPTWList(rows);
    lists.saveEPTWListResponseObject({ success: 1, data: rows });
    for (const id of [2, 3, '']) lists.saveChangedEPTW(id, { status: 2 });
    expect(permits()).toEqual([rows[0], rows[1], changed]);
    expect(lists.retrieveEPTWListRespObject()).toEqual({ success: 1, data: [rows[0], rows[1], changed] });
    expect([2, '2', 0, 9].map((id) => lists.retrieveEPTWDetailResponse(id))).toEqual([
      changed,
      changed,
      '',
      '',
    ]);
  });

  it("keeps the initiator's and the custodian's version with their permit", () => {
    const permit = { id: 1, agency_name: 'North', description: 'Paint' };
    const initiators = { ...permit, agency_name: 'South' };
    lists.saveEPTWList([permit], { oldData: [initiators], newData: [permit] });
    // A list names no custodian's version.
    lists.saveEPTWList([{ ...permit, status: 1 }, { id: 2 }], {
      oldData: [initiators, { id: 2 }],
      newData: [],
    });
    expect(lists.retrieveEPTWPage('1')).toEqual({
      data: [{ ...permit, status: 1 }],
      oldData: [{ ...initiators, status: 1 }],
      newData: [{ ...permit, status: 1 }],
    });
  });

  it('keeps the newest 500 permits, and older ones that still wait for this user', () => {
    TestBed.inject(LocalStore).set('user_id', '3');
    const rows = Array.from({ length: 504 }, (_, id) => ({ id, issuer_id: id === 2 || id === 3 ? 3 : 4 }));
    lists.saveEPTWList([{ ...rows[2], close_date: '2026-01-01' }, ...rows.filter(({ id }) => id !== 2)]);
    expect(lists.retrieveEPTWList()).toHaveLength(501);
    expect(lists.retrieveEPTWDetailResponse(3)).toBeTruthy();
  });

  it('keeps one set of questions for each checklist and stage, the newest first', () => {
    lists.addDataToCheckListQuestions({ chklist_id: '7', queFor: 1, array: ['old'] });
    lists.addDataToCheckListQuestions({ chklist_id: 7, queFor: 2, array: ['tester'] });
    lists.addDataToCheckListQuestions({ chklist_id: 7, queFor: '1', array: ['new'] });
    expect([1, 2, 3].map((stage) => lists.retrieveChecklistFor(7, stage))).toEqual([['new'], ['tester'], []]);
    expect(TestBed.inject(LocalStore).json('all_checklist_questions')).toHaveLength(2);
  });

  it('finds employees of permit role 0', () => {
    const rows = [
      { eptw_type: '0', emp_type_ref_id: 1 },
      { eptw_type: 0, emp_type_ref_id: 2 },
      { eptw_type: null, emp_type_ref_id: 1 },
    ];
    lists.saveNodeEmpList(rows);
    expect(lists.retrieveNodeEmpList(0)).toEqual(rows.slice(0, 2));
    expect(lists.retrieveInitiatorsFromNodeEmp()).toEqual(rows.slice(0, 1));
  });

  it('splits CSE numbers at their commas', () => {
    lists.saveEPTWCSENameList([{ id: 4, location_id: 1, cse_no: '7, 8,9' }]);
    expect(lists.retrieveCSENoList('4')).toEqual([{ name: '7' }, { name: ' 8' }, { name: '9' }]);
    expect(lists.retrieveCSENoList(5)).toEqual([]);
  });

  it('keeps the last figures of each plant', () => {
    lists.saveEPTWDashboardCount(4, ['old']);
    lists.saveEPTWDashboardCount('7', ['seven']);
    lists.saveEPTWDashboardCount('4', { create: 1 });
    lists.saveEPTWDashboardCount('', ['nobody']);
    expect([4, 7, ''].map((plant) => lists.retrieveEPTWCount(plant))).toEqual([{ create: 1 }, ['seven'], []]);
    expect(lists.retrieveEPTWDashboarByActivity(4)).toEqual([]);
  });
});
