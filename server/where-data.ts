import { Refusal, text, type Fields } from './call';

/** The columns that a list may be filtered by, under the names that clauses use, back-quotes left out. */
export type Columns<Row> = Record<string, (row: Row) => unknown>;

interface Clause {
  column: string;
  value: string;
  or: boolean;
  nested: string;
}

/** The rows that meet a list query's `whereData`, and of those the page that it asks for. */
export function select<Row>(
  rows: Row[],
  query: Fields,
  columns: Columns<Row>,
): { data: Row[]; pages: number } {
  const clauses = readClauses(query['whereData'], columns);
  const found = rows.filter((row) =>
    meets(clauses, ({ column, value }) => text(columns[column](row)).toLowerCase() === value.toLowerCase()),
  );
  const page = Number(query['page']) || 0;
  if (page < 1) return { data: found, pages: 1 };
  const limit = Number(query['limit']) || 50;
  return { data: found.slice((page - 1) * limit, page * limit), pages: Math.ceil(found.length / limit) };
}

function readClauses(whereData: unknown, columns: object): Clause[] {
  if (!Array.isArray(whereData)) return [];
  return whereData.map((clause: Fields | null) => {
    const column = text(clause?.['field']).replaceAll('`', '');
    if (!Object.hasOwn(columns, column)) throw new Refusal(`Unknown column "${column}".`, 400);
    return {
      column,
      value: text(clause?.['value']),
      or: text(clause?.['type']).toUpperCase() === 'OR',
      nested: text(clause?.['nested']),
    };
  });
}

/** Clauses join what stands before them; "(" opens a group before its clause, ")" closes one after it. */
function meets(clauses: Clause[], test: (clause: Clause) => boolean): boolean {
  const groups: { result?: boolean; or: boolean }[] = [{ or: false }];
  const join = (value: boolean, or: boolean) => {
    const group = groups[groups.length - 1];
    group.result = group.result === undefined ? value : or ? group.result || value : group.result && value;
  };
  const close = () => {
    const group = groups.pop()!;
    join(group.result ?? true, group.or);
  };
  for (const clause of clauses) {
    if (clause.nested === '(') groups.push({ or: clause.or });
    join(test(clause), clause.or);
    if (clause.nested === ')' && groups.length > 1) close();
  }
  while (groups.length > 1) close();
  return groups[0].result ?? true;
}
