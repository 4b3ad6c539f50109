import { identifier } from '../postgres/identifier';
import type { Catalog, ForeignKey, Table } from './catalog';
import { RestError } from './errors';
import type { Embed } from './selection';

/** How the rows of an embedded table belong to a row of the table around it. */
export interface Relation {
  table: Table;
  /** At most one row belongs to it. */
  single: boolean;
  foreignKey: ForeignKey;
  /** The SQL condition between the two aliases. */
  link(parent: string, child: string): string;
}

export function findRelation(catalog: Catalog, parent: Table, embed: Embed): Relation {
  const found = catalog.foreignKeys.flatMap((key) => [
    ...referencedRow(catalog, parent, embed, key),
    ...referencingRows(catalog, parent, embed, key),
  ]);
  const [relation] = found;
  if (!relation) {
    const tables = `'${parent.name}' and '${embed.name}'`;
    const using = embed.hint ? ` using the hint '${embed.hint}'` : '';
    throw new RestError(
      400,
      'PGRST200',
      `Could not find a relationship between ${tables} in the schema cache`,
      `Searched for a foreign key relationship between ${tables}${using} in the schema 'public', but no matches were found.`,
    );
  }
  if (found.length > 1) {
    const choices = found.map(({ foreignKey }) => `'${embed.name}!${foreignKey.name}'`).join(', ');
    throw new RestError(
      300,
      'PGRST201',
      `Could not embed because more than one relationship was found for '${parent.name}' and '${embed.name}'`,
      found.map(({ foreignKey: { name, from, columns, to } }) => ({
        relationship: `${name} using ${from}(${columns}) and ${to}`,
      })),
      `Try changing '${embed.name}' to one of the following: ${choices}.`,
    );
  }
  return relation;
}

const isColumn = (key: ForeignKey, name?: string) => key.columns.length === 1 && key.columns[0] === name;
const hinted = (key: ForeignKey, { hint }: Embed) => !hint || key.name === hint || isColumn(key, hint);

/** The row that the parent's foreign key points to. */
function referencedRow(catalog: Catalog, parent: Table, embed: Embed, key: ForeignKey): Relation[] {
  const table = catalog.tables.get(key.to);
  const { name } = embed;
  // `employees!manager_id` inside `employees` means those who are managed, see below.
  const byTable = key.to === name && !(key.from === key.to && isColumn(key, embed.hint));
  const meant = byTable || key.name === name || isColumn(key, name);
  if (!table || key.from !== parent.name || !meant || !hinted(key, embed)) return [];
  return [
    {
      table,
      single: true,
      foreignKey: key,
      link: (outer, inner) => pairs(inner, key.referenced, outer, key.columns),
    },
  ];
}

/** The rows whose foreign key points to the parent. */
function referencingRows(catalog: Catalog, parent: Table, embed: Embed, key: ForeignKey): Relation[] {
  const table = catalog.tables.get(key.from);
  const meant = key.from === embed.name || (key.name === embed.name && key.from !== key.to);
  if (!table || key.to !== parent.name || !meant || !hinted(key, embed)) return [];
  const single = table.uniqueKeys.some((unique) => unique.every((column) => key.columns.includes(column)));
  return [
    {
      table,
      single,
      foreignKey: key,
      link: (outer, inner) => pairs(inner, key.columns, outer, key.referenced),
    },
  ];
}

function pairs(left: string, leftColumns: string[], right: string, rightColumns: string[]): string {
  return leftColumns
    .map((column, i) => `${left}.${identifier(column)} = ${right}.${identifier(rightColumns[i] ?? '')}`)
    .join(' and ');
}
