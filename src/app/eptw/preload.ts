import { Injectable, inject } from '@angular/core';
import type { Id } from '../core/identifiers';
import { OfflineStorage } from '../core/outbox/offline-storage';
import { RestApi, Rows, rowsOf } from '../core/rest-api';
import { SignedInUser } from '../core/signed-in-user';
import { clause, listQuery } from '../core/wire/list-query';
import type { WorkType } from '../core/wire/rows/eptw';
import { OptionPictures } from './option-pictures';
import { ofPlant } from './queries';
import { QUESTIONED } from './steps';

const questionSets = QUESTIONED.map(({ questions }) => questions!);

interface KeptList {
  ask: () => Promise<Rows<unknown>>;
  save: (rows: unknown) => void;
}

/** Keeps on the device what permits need where there is no network. What can't be had stays as it was. */
@Injectable({ providedIn: 'root' })
export class Preload {
  private readonly api = inject(RestApi);
  private readonly offline = inject(OfflineStorage);
  private readonly pictures = inject(OptionPictures);
  private readonly user = inject(SignedInUser);

  /** How each list is asked for, and where it is kept. */
  private readonly lists = {
    campuses: {
      ask: () => this.api.getEPTWCampusList(ofPlant('eptw_campus', this.user)),
      save: this.offline.saveEPTWCampusList,
    },
    locations: {
      ask: () => this.api.getEPTWCSELocationList(ofPlant('eptw_location', this.user)),
      save: this.offline.saveEPTWCSELocationList,
    },
    confinedSpaces: {
      ask: () => this.api.getEPTWCSEList(ofPlant('eptw_cse', this.user)),
      save: this.offline.saveEPTWCSENameList,
    },
    employees: {
      ask: () => {
        const inOrganisation = clause('employee', 'organization_ref_id', this.user.getORGId(), '');
        const inPlant = clause('employee', 'plant_ref_id', this.user.getPlantId());
        return this.api.getNodeEMPList(listQuery({ sorttype: 'desc', whereData: [inOrganisation, inPlant] }));
      },
      save: this.offline.saveNodeEmpList,
    },
    typesOfWork: {
      ask: () => {
        const ours = clause('eptw_checklist', 'organization_ref_id', this.user.getORGId());
        return this.api.getEPTWTypeOfWorkList(listQuery({ sorttype: 'desc', whereData: [ours] }));
      },
      save: this.offline.saveEPTWTypeOfWorkList,
    },
  };

  async keepAll(): Promise<void> {
    await this.keep('campuses', 'locations', 'confinedSpaces', 'employees', 'typesOfWork');
    for (const { id } of this.offline.retrieveEPTWTypeOfWork<WorkType[]>() ?? []) {
      await this.keepQuestions(id, questionSets);
    }
  }

  async keep(...names: (keyof Preload['lists'])[]): Promise<void> {
    await Promise.all(
      names.map(async (name) => {
        const { ask, save }: KeptList = this.lists[name];
        const rows = await ask()
          .then(rowsOf)
          .catch(() => undefined);
        if (rows) save(rows);
      }),
    );
  }

  /** The sets are told by their EPTW_QUE_FOR_ codes. */
  async keepQuestions(chklist_id: Id, sets: readonly number[]): Promise<void> {
    const keepSet = async (queFor: number) => {
      const array = await this.api
        .loadCheckListQuestionsForEPTW({ checklistId: chklist_id, question_for: queFor })
        .then(rowsOf)
        .catch(() => []);
      if (!array.length) return;
      this.offline.addDataToCheckListQuestions({ chklist_id, queFor, array });
      await this.pictures.keep(array);
    };
    await Promise.all(sets.map(keepSet));
  }
}
