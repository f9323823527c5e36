import { dateText, todayText } from '../core/dates';
import { type Id, sameId } from '../core/identifiers';
import { type RestApi, rowsOf } from '../core/rest-api';
import { tabOf, toNotices } from '../core/screen/leave-to';
import { isOn } from '../core/stored';
import { cleaned } from '../core/texts';
import type { AccidentReport } from '../core/wire/rows/accidents';
import type { Named } from '../core/wire/rows/shared';

/** Back to the list of the user's tab bar, which reloads when a report has changed. */
export const toList = tabOf('air', 'dataUpdateAdminAcc');
/** Back to where a report was opened. */
export const waysBack = [toNotices, ...toList];

/** Asks for the areas of a plant. */
export const areasOf =
  (api: RestApi) =>
  async (plantId: Id): Promise<Named[]> => {
    const answer = await api.nodeGetAreabyPlantUAUC3({ plantId });
    return rowsOf({ ...answer, data: answer.areaIds });
  };

/** The members of a list that a row joins by commas. Where nobody is named it says 0, or nothing. */
export function members(list: Id | null | undefined): string[] {
  const text = cleaned(list);
  return text && text !== '0' ? text.split(',') : [];
}

/**
 * The reporter and those who are responsible may, up to the target day. A report that is to be investigated has
 * none until somebody is responsible: its reporter is the one who can see to that.
 */
export function mayEdit(report: AccidentReport, empId: Id): boolean {
  const isReporter = sameId(report.created_by, empId);
  const responsible = members(report.responsible_personnel);
  if (isReporter && !responsible.length && isOn(report.investigate_further)) return true;
  const today = todayText();
  return (
    (isReporter || responsible.some((id) => sameId(id, empId))) &&
    dateText(report.target_date, 'yyyy-MM-dd') >= today
  );
}
