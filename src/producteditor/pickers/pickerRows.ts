import type { ProductLookupOptions } from '@/inventory/lookups/lookupRecords';
import { groupedBy } from '@/ui/list/groupedBy';
import { occursIn } from '@/ui/words';

export const KINDS = {
  category: 'Category',
  material: 'Material',
  finish: 'Finish',
  style: 'Style',
  size: 'Size',
  supplier: 'Supplier',
} as const;

export type Kind = keyof typeof KINDS;
export type PickerType = Kind | 'hsn';

export interface Option {
  id: string;
  name: string;
  description?: string | null;
  cost_modifier?: number | null;
}

export interface Heading {
  id: string;
  heading: string;
  count: number;
}

interface Listing {
  rows: (Heading | Option)[];
  /** The message above the button "Add New …" when nothing matches the search. Null while something does. */
  nothing: string | null;
}

export interface Choices
  extends Pick<ProductLookupOptions, 'categories' | 'materials' | 'finishes' | 'styles' | 'sizes'> {
  suppliers: Option[];
}

const group = (id: string, heading: string, options: Option[]) =>
  options.length ? [{ id, heading, count: options.length }, ...options] : [];

/** The rows of a picker for this search. Once the product has a category, only its sizes are offered. */
export function pickerRows(kind: Kind, choices: Choices, search: string, categoryId: string): Listing {
  const wanted = search.toLowerCase();
  const matches = (...texts: (string | null | undefined)[]) => occursIn(wanted, ...texts);
  const described = (list: Option[]) => list.filter(({ name, description }) => matches(name, description));
  const listing = (rows: Listing['rows'], known: unknown[], whenEmpty?: string): Listing => ({
    rows,
    nothing: known.length ? null : (!search && whenEmpty) || `No results for "${search}"`,
  });
  const { categories } = choices;

  switch (kind) {
    case 'category': {
      const children = groupedBy(categories, ({ parent_id }) => parent_id ?? '');
      const rows = search
        ? categories
            .filter(({ parent_id, name, parent_name }) => parent_id && matches(name, parent_name))
            .map((category) => ({ ...category, description: category.parent_name }))
        : (children.get('') ?? []).flatMap(({ id, name }) => group(id, name, children.get(id) ?? []));
      return listing(rows, described(categories));
    }
    case 'material':
    case 'finish': {
      const list = kind === 'material' ? choices.materials : choices.finishes;
      const rows = list.filter(({ name }) => matches(name));
      return listing(rows, described(list));
    }
    case 'style': {
      const rows = described(choices.styles);
      return listing(rows, rows);
    }
    case 'size': {
      const names = new Map(categories.map(({ id, name }) => [id, name]));
      // A retired category isn't among the categories, and a size just added brings no name of its own.
      const categoryOf = (size: Choices['sizes'][number]) =>
        size.category_name || names.get(size.category_id ?? '');
      const sizes = choices.sizes.filter(
        (size) => matches(size.name, categoryOf(size)) && (!categoryId || size.category_id === categoryId),
      );
      if (categoryId) return listing(sizes, sizes, 'No sizes for selected category');
      const groups = [...groupedBy(sizes, (size) => categoryOf(size) ?? 'Other')];
      const rows = groups.flatMap(([name, members]) => group(name, name, members));
      return listing(rows, sizes);
    }
    case 'supplier': {
      const rows = choices.suppliers.filter(({ name }) => matches(name));
      return listing(rows, rows, 'No suppliers found. Tap + to add one!');
    }
  }
}
