import { isOn } from './stored';

/** The features that an organisation can switch on for its people. */
export type Feature =
  | 'issue_selected'
  | 'observation2_selected'
  | 'observation3_selected'
  | 'observation4_selected'
  | 'checklist_selected'
  | 'sd_selected'
  | 'work_permit_selected'
  | 'accident_selected'
  | 'ir_selected'
  | 'eptw_permit_selected';

export type AccessFlags = Partial<Record<Feature, number | string | null>> & { org_name?: string | null };

/** What needs no feature is offered to everybody, the rest when one of its features is on. */
export const isOffered = (features: Feature[] | undefined, flags: AccessFlags) =>
  !features || features.some((feature) => isOn(flags[feature]));
