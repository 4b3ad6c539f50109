/*
 * Reads the `select` text into a tree of columns and embeds, which planRead follows. One recursive
 * item parser serves both the top level, which must run to the end of the text, and the inside of
 * each embed's brackets. writeTable.ts also uses it for the names in `columns`.
 */
import { Scanner } from './scanner';

export interface SelectedColumn {
  /** A column's name, or "*" for all. */
  name: string;
  alias?: string;
}

/** Rows of a related table inside each row, such as `customer:customers!inner(name)`. */
export interface Embed {
  name: string;
  alias?: string;
  /** The foreign key, or its column, that is meant. */
  hint?: string;
  inner: boolean;
  selection: Selection;
}

export interface Selection {
  columns: SelectedColumn[];
  embeds: Embed[];
}

export function parseSelection(text: string): Selection {
  const scanner = new Scanner(text, 'select parameter');
  const item = (): SelectedColumn | Embed => {
    if (scanner.take('*')) return { name: '*' };
    let name = scanner.name();
    let alias: string | undefined;
    if (scanner.take(':')) [alias, name] = [name, scanner.name()];
    let inner = false;
    let hint: string | undefined;
    // The hint and `inner` may come in either order; `left` is the default and changes nothing.
    while (scanner.take('!')) {
      const word = scanner.name();
      if (word === 'inner') inner = true;
      else if (word !== 'left') hint = word;
    }
    // An opening bracket is what tells an embed from a column.
    if (!scanner.take('(')) return { name, alias };
    return { name, alias, hint, inner, selection: sorted(scanner.itemsInBrackets(item)) };
  };
  return sorted(scanner.itemsToEnd(item));
}

function sorted(items: (SelectedColumn | Embed)[]): Selection {
  const isEmbed = (item: SelectedColumn | Embed): item is Embed => 'selection' in item;
  return { columns: items.filter((item) => !isEmbed(item)), embeds: items.filter(isEmbed) };
}
