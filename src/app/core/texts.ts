/** A stored text for the screen: several ways of saying "nothing" show as nothing. */
export function cleaned(value: unknown): string {
  const text = String(value ?? '');
  return text === 'null' || text === '-NA-' ? '' : text;
}

/** The entries of a stored list in one line. */
export function joined(list: readonly unknown[] | null | undefined): string {
  return cleaned(list?.join(', '));
}

/** What counts when texts are compared: neither case nor blanks at the ends. */
export const comparable = (text: unknown): string =>
  String(text ?? '')
    .trim()
    .toLowerCase();
