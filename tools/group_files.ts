/**
 * Which files of the module application belong together. The Angular builder gives each set of screens that shares something
 * a file for it: hundreds of files, most of them below 1 kB. On a phone's line a file costs more than its content, so two
 * become one wherever that is cheaper for those who need either, even if some then load a little that they don't need.
 */
export interface SourceFile {
  name: string;
  /** The size as it crosses the line. */
  size: number;
  /** Names of the files that run before it. */
  imports: readonly string[];
}

/** Fetched at once, with all that it imports. The more shoppers wait for it, the greater its weight. */
export interface Entry {
  file: string;
  weight: number;
}

/** What a file costs beside its content: a sixth of 150 ms, because browsers ask for six at a time, on a line of 200 kB/s. */
const FILE_COST_BYTES = 4000;

interface Group {
  files: string[];
  size: number;
  /** Places in the list of entries. */
  users: Set<number>;
  imports: Set<Group>;
}

export function groupFiles(files: readonly SourceFile[], entries: readonly Entry[]): string[][] {
  const groups = new Map(files.map(({ name, size }) => [name, { files: [name], size, users: new Set(), imports: new Set() } as Group]));
  for (const { name, imports } of files) groups.get(name)!.imports = new Set(imports.flatMap(imported => groups.get(imported) ?? []));
  entries.forEach(({ file }, place) => {
    for (const group of reachable(groups.get(file)!)) group.users.add(place);
  });

  const weigh = (users: ReadonlySet<number>) => [...users].reduce((sum, place) => sum + entries[place]!.weight, 0);
  const gainOf = (one: Group, other: Group) => {
    const both = weigh(one.users.intersection(other.users));
    return FILE_COST_BYTES * both - one.size * (weigh(other.users) - both) - other.size * (weigh(one.users) - both);
  };
  let all = [...groups.values()];
  let pairs = all.flatMap((one, index) => all.slice(index + 1).map(other => ({ one, other, gain: gainOf(one, other) })));
  for (;;) {
    pairs = pairs.filter(({ gain }) => gain > 0);
    if (!pairs.length) return all.map(group => group.files);
    const best = pairs.reduce((best, pair) => (pair.gain > best.gain ? pair : best));
    const { one, other } = best;
    if (isBetween(one, other) || isBetween(other, one)) {
      best.gain = 0;
      continue;
    }
    const isOld = (group: Group) => group === one || group === other;
    const merged: Group = {
      files: [...one.files, ...other.files],
      size: one.size + other.size,
      users: one.users.union(other.users),
      imports: new Set([...one.imports, ...other.imports].filter(group => !isOld(group))),
    };
    all = all.filter(group => !isOld(group));
    for (const { imports } of all) if ([one, other].filter(group => imports.delete(group)).length) imports.add(merged);
    pairs = pairs.filter(pair => !isOld(pair.one) && !isOld(pair.other));
    pairs.push(...all.map(group => ({ one: merged, other: group, gain: gainOf(merged, group) })));
    all.push(merged);
  }
}

function reachable(...starts: Group[]): Set<Group> {
  const found = new Set(starts);
  // A set also visits what is added meanwhile.
  for (const { imports } of found) for (const group of imports) found.add(group);
  return found;
}

/** Something that the first one imports imports the other: as one file with that, both would wait for each other. */
const isBetween = (one: Group, other: Group) => reachable(...[...one.imports].filter(group => group !== other)).has(other);
