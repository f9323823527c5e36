import { nextId, type Handlers } from './call';
import type { Employee } from './people';
import type { Data } from './store';

export interface Notice {
  id: number;
  /** The one who reads it */
  employee_ref_id: number;
  by_name: string;
  title: string;
  created_at: string;
  type: string | null;
  permit_id: number | null;
  accident_id: number | null;
  ir_id: number | null;
  incident_id: number | null;
  checklist_id: number | null;
  eptw_id: number | null;
}

type About = Partial<
  Pick<Notice, 'incident_id' | 'permit_id' | 'eptw_id' | 'ir_id' | 'accident_id' | 'checklist_id'>
>;

/** Tells everybody named but the caller, who did it. */
export function notify(
  data: Data,
  readers: (number | null)[],
  by: Employee,
  title: string,
  about: About,
): void {
  for (const reader of new Set(readers)) {
    if (reader === null || reader === by.id) continue;
    data.notices.push({
      id: nextId(data.notices),
      employee_ref_id: reader,
      by_name: by.emp_name,
      title,
      created_at: new Date().toISOString(),
      type: null,
      permit_id: null,
      accident_id: null,
      ir_id: null,
      incident_id: null,
      checklist_id: null,
      eptw_id: null,
      ...about,
    });
  }
}

// Requests name a plant or an organisation and a role; the token says the same, and more surely.
const noticesOf = (data: Data, caller: Employee) =>
  data.notices.filter((notice) => notice.employee_ref_id === caller.id).reverse();

export const notifications: Handlers = {
  'notification/countlist': (_scope, { data, caller }) => ({
    success: true,
    data: [{ count: noticesOf(data, caller).length }],
  }),
  'notification/list': (_scope, { data, caller }) => ({ data: noticesOf(data, caller) }),
};
