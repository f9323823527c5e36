/** The lists of one generation. */
export interface ListSettings {
  title: string;
}
