import { Injectable, inject } from '@angular/core';
import { LocalStore } from '../core/local-store';
import type { StageChecklistQuestion } from '../core/wire/rows/eptw';
import { dataAddress } from '../device/picture';
import { optionsOf } from './question-options';

const key = 'checklist_pictures';

/** Twice as wide as they show */
const longest = 360;

/** Small copies of the pictures that checklists offer as answers, for where there is no network. */
@Injectable({ providedIn: 'root' })
export class OptionPictures {
  private readonly store = inject(LocalStore);
  private readonly copies = this.store.json<Record<string, string>>(key) ?? {};

  /** Those that can't be had are tried again with the next questions. */
  async keep(questions: readonly StageChecklistQuestion[]): Promise<void> {
    const pictures = questions.filter(({ question_type }) => Number(question_type) === 4).flatMap(optionsOf);
    const fresh = pictures.filter((address) => !this.copies[address]);
    if (!fresh.length) return;
    await Promise.allSettled(
      fresh.map(async (address) => (this.copies[address] = await dataAddress(address, longest))),
    );
    this.store.setJson(key, this.copies);
  }

  /** What shows in the place of one that can't be loaded; empty when there is none. */
  copyOf(address: string): string {
    return this.copies[address] ?? '';
  }
}
