import type { Kind, LookupEntry, LookupLists } from './customDraft';
import { byRecommendation, named, searchEverything } from './customSteps';

/** A card of a step: an entry of its list, or one that skips the step or adds an entry. */
export type Cell = LookupEntry | 'skip' | 'add';

export type ChoiceRow =
  | { key: string; cells: [Cell, Cell?] }
  | { key: string; label: string }
  | { key: string; match: LookupEntry; kind: Kind }
  /** The row that opens and closes the entries which are not recommended. */
  | { key: string; others: number };

interface ChoiceRowsInput {
  kind: Kind;
  entries: readonly LookupEntry[];
  search: string;
  /** The material or finish groups that are recommended for the chosen category. */
  groups?: readonly string[] | null;
  categoryName?: string;
  othersOpen: boolean;
}

/** What a step of the builder shows, in rows of two cards. */
export function choiceRows({
  kind,
  entries,
  search,
  groups,
  categoryName = '',
  othersOpen,
}: ChoiceRowsInput): ChoiceRow[] {
  const found = named(entries, search);
  const { recommended, others } = byRecommendation(found, groups);
  const nothing =
    found.length === 0 && search.trim() ? [{ key: 'nothing', label: `No results for "${search}"` }] : [];
  if (!recommended) {
    return [
      ...pairs('entry', [...(kind === 'supplier' ? ['skip' as const] : []), ...others, 'add']),
      ...nothing,
    ];
  }
  return [
    ...(recommended.length > 0 ? [{ key: 'recommended', label: `Recommended for ${categoryName}` }] : []),
    ...pairs('entry', [...recommended, 'add']),
    ...nothing,
    ...(others.length > 0 ? [{ key: 'others', others: others.length }] : []),
    ...(othersOpen ? pairs('other', others) : []),
  ];
}

const SECTIONS: Record<Kind, string> = {
  category: 'Categories',
  subcategory: 'Subcategories',
  material: 'Materials',
  finish: 'Finishes',
  supplier: 'Suppliers',
};

/** Matches of the search that goes over all lists. */
export function matchRows(lists: LookupLists, search: string): ChoiceRow[] {
  const rows = searchEverything(lists, search).flatMap(({ kind, entries }): ChoiceRow[] => [
    { key: kind, label: SECTIONS[kind] },
    ...entries.map((match) => ({ key: match.id, match, kind })),
  ]);
  return rows.length > 0 ? rows : [{ key: 'nothing', label: `No results for "${search}"` }];
}

function pairs(name: string, cells: readonly Cell[]): ChoiceRow[] {
  const rows: ChoiceRow[] = [];
  for (let index = 0; index < cells.length; index += 2) {
    rows.push({ key: `${name} ${index}`, cells: [cells[index] as Cell, cells[index + 1]] });
  }
  return rows;
}
