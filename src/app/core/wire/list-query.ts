export interface Clause {
  field: string;
  value: unknown;
  type: string;
  nested: string;
}

export interface ListQuery {
  searchText: string;
  sortby: string;
  sorttype?: string;
  /** 0 asks for the whole list, 1 and upward for its pages. */
  page: number;
  limit?: number;
  whereData?: Clause[];
}

/** Unless `rest` says otherwise, the whole list by its identifiers. */
export function listQuery(rest: Partial<ListQuery> & Record<string, unknown> = {}): ListQuery {
  return { searchText: '', sortby: 'id', page: 0, ...rest };
}

/** One condition on a column; `nested` "(" opens a group with it, ")" closes one after it. */
export function clause(table: string, column: string, value: unknown, type = 'AND', nested = ''): Clause {
  return { field: `\`${table}\`.\`${column}\``, value, type, nested };
}
