import { SeverityListSettings, TabListSettings } from './shared/list-settings';
import { ResponseSettings } from './shared/observation-response';
import { ViewSettings } from './shared/observation-view';
import { WizardSettings } from './shared/wizard-settings';

/** What one generation of the observation forms has of its own; each kind of screen reads its section. */
export interface Generation<View = ViewSettings> {
  userList: TabListSettings;
  adminList: TabListSettings;
  severityList: SeverityListSettings;
  wizard: WizardSettings;
  view: View;
  response: ResponseSettings;
}
