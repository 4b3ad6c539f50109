import type { Catalog, Table } from './catalog';
import { type Condition, type OrderTerm, parseFilter, parseGroup, parseOrder } from './conditions';
import { RestError } from './errors';
import { findRelation, type Relation } from './relations';
import type { Embed, SelectedColumn, Selection } from './selection';

/** No answer and no embedded list is longer than this. */
const MAX_ROWS = 1000;

/** What is asked of one table: the root, or a table embedded in another. */
export interface ReadPlan {
  table: Table;
  /** A name of its own within the statement. */
  alias: string;
  columns: SelectedColumn[];
  embeds: EmbedPlan[];
  conditions: Condition[];
  order: OrderTerm[];
  limit: number;
  offset: number;
}

export interface EmbedPlan extends Pick<Embed, 'name' | 'inner'> {
  /** The key under which its rows are answered. */
  label: string;
  relation: Relation;
  plan: ReadPlan;
}

export function planRead(catalog: Catalog, table: Table, selection: Selection, place = ''): ReadPlan {
  const embeds = selection.embeds.map((embed, i) => {
    const relation = findRelation(catalog, table, embed);
    const plan = planRead(catalog, relation.table, embed.selection, `${place}_${i + 1}`);
    return { name: embed.name, label: embed.alias ?? embed.name, inner: embed.inner, relation, plan };
  });
  return {
    table,
    // Shortened, since the database cuts long names and two could become one.
    alias: place ? table.name.slice(0, 40) + place : table.name,
    columns: selection.columns,
    embeds,
    conditions: [],
    order: [],
    limit: MAX_ROWS,
    offset: 0,
  };
}

/** Gives filters, orders and limits to the table that each names, such as `customer.city=eq.Oslo`. */
export function applyQuery(root: ReadPlan, query: Iterable<[string, string]>) {
  for (const [key, value] of query) {
    const path = key.split('.');
    const last = path.pop() ?? '';
    const plan = path.reduce((outer, name) => embedNamed(outer, name).plan, root);
    if (last === 'order') plan.order.push(...parseOrder(value));
    else if (last === 'limit') plan.limit = Math.min(wholeNumber(last, value), MAX_ROWS);
    else if (last === 'offset') plan.offset = wholeNumber(last, value);
    else if (last === 'and' || last === 'or') plan.conditions.push(parseGroup(last, value));
    else plan.conditions.push(parseFilter(last, value));
  }
}

export function embedNamed(plan: ReadPlan, name: string): EmbedPlan {
  const found = plan.embeds.find((embed) => embed.label === name || embed.name === name);
  if (found) return found;
  throw new RestError(
    400,
    'PGRST108',
    `'${name}' is not an embedded resource in this request`,
    null,
    `Verify that '${name}' is included in the 'select' query parameter.`,
  );
}

function wholeNumber(name: string, text: string): number {
  if (/^\d{1,15}$/.test(text)) return Number(text);
  throw new RestError(400, 'PGRST100', `"failed to parse ${name} (${text})"`);
}
