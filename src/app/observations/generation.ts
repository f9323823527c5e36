import { SeverityListSettings, TabListSettings } from './shared/list-settings';
import { AssignmentSettings } from './shared/observation-assignment';
import { ResponseSettings } from './shared/observation-response';
import { ViewSettings } from './shared/observation-view';
import { WizardSettings } from './shared/wizard-settings';

/** What one generation of the observation forms has of its own; each kind of screen reads its section. */
export interface Generation {
  userList: TabListSettings;
  adminList: TabListSettings;
  severityList: SeverityListSettings;
  wizard: WizardSettings;
  view: ViewSettings;
  /** Absent where observations are given to nobody. */
  assignment?: AssignmentSettings;
  response: ResponseSettings;
}
