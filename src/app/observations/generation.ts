import { ListSettings } from './shared/list-settings';

/** What one generation of the observation forms has of its own; each kind of screen reads its section. */
export interface Generation {
  list: ListSettings;
}
