export type SortDirection = 'ascending' | 'descending';

/** A column is sorted down, then up, then not at all. */
export function nextSort(sort: string, column: string): string {
  if (sort === `${column} desc`) return `${column} asc`;
  return sort === `${column} asc` ? '' : `${column} desc`;
}

export function sortDirection(sort: string, column: string): SortDirection | null {
  if (sort === `${column} asc`) return 'ascending';
  return sort === `${column} desc` ? 'descending' : null;
}
