import { Injectable, inject, signal } from '@angular/core';
import { todayText } from '../core/dates';
import { type Id, sameId } from '../core/identifiers';
import { RestApi, rowsOf, rowsSoFar } from '../core/rest-api';
import { type Role, SignedInUser } from '../core/signed-in-user';
import { isOn } from '../core/stored';
import { type Clause, clause, listQuery } from '../core/wire/list-query';
import type { ChecklistAssignment } from '../core/wire/rows/checklists';

/** How often a checklist falls due, by the server's code. The last one is no multiple of a year. */
export const FREQUENCIES: readonly (readonly [code: number, label: string])[] = [
  [1, 'Daily'],
  [7, 'Weekly'],
  [15, 'Fortnightly'],
  [30, 'Monthly'],
  [90, 'Quarterly'],
  [180, 'Half Yearly'],
  [365, 'Yearly'],
  [1095, '3 Yearly'],
  [1865, '5 Yearly'],
];

/** Whose checklists each role is told of, by the numbers of their roles. */
const ASSIGNEES: Partial<Record<Role, readonly number[]>> = { 'plant admin': [1, 2] };
const SUBMITTERS: Partial<Record<Role, readonly number[]>> = {
  'plant admin': [1, 2, 5, 3],
  'plant super admin': [1, 2, 3, 5, 4],
  '5': [1, 2, 3, 5, 4],
  'org admin': [1, 2, 3, 5, 4],
};

/** The checklists that people are to answer, and what the signed-in user may do with them. */
@Injectable({ providedIn: 'root' })
export class Assignments {
  private readonly api = inject(RestApi);
  private readonly user = inject(SignedInUser);
  /** What the user has made final here, with the day: the server's lists tell of it a moment later. */
  private readonly finished = signal<readonly { checklist: Id | null; day: string }[]>([]);

  /** Those that the server tells the user of, the least advanced first. They may not see all of these. */
  async load(): Promise<ChecklistAssignment[]> {
    const place = this.user.isORGAdmin() ? this.organisation() : this.plant();
    const whereData = [place, ...ofRoles(ASSIGNEES[this.user.role] ?? [1, 4, 5, 2])];
    const answer = await this.api.getChkListAssignedList(listQuery({ sortby: '', whereData }));
    // Without that list all of them show, as not begun.
    const progress = answer.data_percent ?? rowsOf(answer).map(() => ({ percent: 0 }));
    return rowsOf(answer)
      .map((row, i) => ({ ...row, ...progress[i] }))
      .sort((one, other) => Number(one.percent) - Number(other.percent));
  }

  /** Whose submissions the user may see. */
  submitters(): Clause[] {
    const places = this.user.isORGAdmin() ? [this.organisation()] : [this.organisation(), this.plant()];
    return [...places, ...ofRoles(SUBMITTERS[this.user.role] ?? [1])];
  }

  isOwn({ emp_id }: ChecklistAssignment): boolean {
    return sameId(emp_id, this.user.userId);
  }

  mayAnswer(row: ChecklistAssignment): boolean {
    const isFree = this.user.isUser() || (this.user.isPlnatAdmin() && isOn(row.share));
    return this.isOwn(row) && (isFree || isOn(row.is_filled));
  }

  /** Administrators also see what they have assigned to others. */
  isVisible(row: ChecklistAssignment): boolean {
    const isFromUser = isOn(row.is_filled) && sameId(row.assigned_by, this.user.userId);
    return this.mayAnswer(row) || (isFromUser && !this.user.isUser());
  }

  finish(checklist: Id | null): void {
    this.finished.update((known) => [...known, { checklist, day: todayText() }]);
  }

  /** What a list said of a checklist, unless the user has made it final since. */
  asFinished<Found extends { row?: ChecklistAssignment; isSubmitted: boolean }>(found: Found): Found {
    const { row } = found;
    const isFinished =
      row &&
      this.isOwn(row) &&
      this.finished().some(
        ({ checklist, day }) => sameId(checklist, row.checklist_id) && day === todayText(),
      );
    return isFinished ? { ...found, row: { ...row, percent: 100 }, isSubmitted: true } : found;
  }

  /**
   * Whether the answers are final. That all questions are answered doesn't say it: the final submit may have failed.
   * Others' answers can't be asked for, and a self-declaration ends with its last answer.
   */
  async isSubmitted(row: ChecklistAssignment): Promise<boolean> {
    if (Number(row.percent) < 100) return false;
    if (!this.isOwn(row) || row.identifier === 'SD') return true;
    const answers = rowsSoFar(await this.api.getCHKAnsByList({ checklistId: row.checklist_id }));
    return answers.some(({ is_final_submit }) => isOn(is_final_submit));
  }

  private readonly organisation = () => clause('employee', 'organization_ref_id', this.user.getORGId());
  private readonly plant = () => clause('employee', 'plant_ref_id', this.user.getPlantId());
}

/** One of several roles, as one group; a single one has none. */
function ofRoles(roles: readonly number[]): Clause[] {
  const last = roles.length - 1;
  return roles.map((role, i) => {
    const nested = !last ? '' : i === 0 ? '(' : i === last ? ')' : '';
    return clause('employee', 'emp_type_ref_id', String(role), i ? 'OR' : 'AND', nested);
  });
}
