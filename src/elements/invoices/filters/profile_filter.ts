/** A property by which a list of the profile can be narrowed. Filters are values: a change makes a new list. */
export interface ProfileFilter {
  label: string;
  /** The search criterion that gets the active options. */
  key: string;
  options: ProfileFilterOption[];
}

export interface ProfileFilterOption {
  key: string;
  label: string;
  active: boolean;
}

export type ProfileFilters = readonly ProfileFilter[];

/** The filters with one option, all options of one filter, or all of all set to `active`. */
export function withOptions(filters: ProfileFilters, active: boolean, filterKey?: string, optionKey?: string): ProfileFilter[] {
  return filters.map(filter => ({
    ...filter,
    options: filter.options.map(option => {
      const isMeant = (filterKey ?? filter.key) === filter.key && (optionKey ?? option.key) === option.key;
      return { ...option, active: isMeant ? active : option.active };
    }),
  }));
}

/** `{ invoice_state_in: ['paid', 'failed'] }` */
export function filterCriteria(filters: ProfileFilters): Record<string, string[]> {
  const criteria = filters.map(({ key, options }) => [key, options.filter(({ active }) => active).map(option => option.key)] as const);
  return Object.fromEntries(criteria.filter(([, keys]) => keys.length > 0));
}
