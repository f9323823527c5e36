import { ListSettings } from './shared/list-settings';
import { WizardSettings } from './shared/wizard-settings';

/** What one generation of the observation forms has of its own; each kind of screen reads its section. */
export interface Generation {
  list: ListSettings;
  wizard: WizardSettings;
}
