import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ConnectionService } from '../../core/connection';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import type { Permit } from '../permit';
import { OpenPermit } from './open-permit';
import { Questions } from './questions';

describe('The checklist of a stage', () => {
  const permit = signal<Permit>({});
  const api = {
    getCheckListQuestionsForEPTW: async ({ checklistId }: { checklistId: string }) => ({
      data: [{ id: Number(checklistId) + 1, question: 'Is it dead?', question_type: 1, option_a: 'Yes' }],
    }),
    getCheckListAnswersForEPTW: async ({ checklistId }: { checklistId: string }) => ({
      data: [{ eptw_question_ref_id: Number(checklistId) + 1, selected_options: 'Yes' }],
    }),
  };

  function questions(isOnline = true, more = {}): Questions {
    permit.set({ checklist_id: 301, issuer_id: 306 });
    TestBed.configureTestingModule({
      providers: [
        { provide: ConnectionService, useValue: { isConnectionAvailable: () => isOnline } },
        { provide: OpenPermit, useValue: { id: '61', permit } },
        { provide: Overlays, useValue: {} },
        { provide: RestApi, useValue: { ...api, ...more } },
      ],
    });
    return TestBed.runInInjectionContext(() => new Questions());
  }

  it('sends answers under the checklist that asks, and gives way to that of another type of work', async () => {
    const asked = questions();
    const sent = () => asked.records().map(({ params }) => params);
    await asked.load(1);
    asked.list()[0].answer.set('Yes');
    permit.set({ checklist_id: '301' });
    expect(asked.isOutdated()).toBe(false);

    permit.set({ checklist_id: 302 });
    expect(asked.isOutdated()).toBe(true);
    expect(sent()).toMatchObject([{ checklist_ref_id: '301', question_ref_id: 302 }]);
    await asked.load(1);
    expect(asked.isOutdated()).toBe(false);
    expect(sent()).toMatchObject([{ checklist_ref_id: '302', question_ref_id: 303, selected_options: '' }]);
  });

  it.each([
    ['with the earlier answers', true, {}, true, ['Yes']],
    ['not without them', true, { getCheckListAnswersForEPTW: () => Promise.reject(new Error()) }, false, []],
    ['without network', false, { getCheckListAnswersForEPTW: () => Promise.reject(new Error()) }, true, ['']],
  ])('is edited %s', async (_, isOnline, more, isReady, answers) => {
    const asked = questions(isOnline, more);
    expect(await asked.load(1, true)).toBe(isReady);
    expect(asked.list().map(({ answer }) => answer())).toEqual(answers);
  });
});
