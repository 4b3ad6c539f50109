import { hashKey } from '@tanstack/react-query';
import type { Changed } from './writes';

export type Columns = Record<string, unknown>;

const TIME = /^\d{4}-\d\d-\d\dT/;

/**
 * Whether two values of a column are the same, although the backend may write them differently: a time in another zone, an object with its
 * keys in another order.
 */
export function isSame(one: unknown, other: unknown): boolean {
  if (typeof one === 'string' && typeof other === 'string' && TIME.test(one) && TIME.test(other))
    return Date.parse(one) === Date.parse(other);
  return hashKey([one ?? null]) === hashKey([other ?? null]);
}

/** The columns whose values differ between the two rows. Columns that are undefined in `now` are ignored. */
export const differing = (before: object, now: object): string[] =>
  Object.entries(now)
    .filter(([column, value]) => value !== undefined && !isSame((before as Columns)[column], value))
    .map(([column]) => column);

/**
 * Finds what an edit form has to save: the columns that the user has edited since the form was opened, so that a colleague's changes to
 * others stay. Call the answered function for every save. A column that was sent once is sent again, even if the user has changed it back:
 * the first save may have been stored without an answer. The columns in `together`, such as a street and its position, are always sent
 * together.
 */
export function editsOf<Row extends object>(start: Row, together: readonly (keyof Row & string)[] = []) {
  const sent = new Set<string>();
  return (now: Row): Partial<Row> => {
    for (const column of differing(start, now)) sent.add(column);
    if (together.some((column) => sent.has(column))) for (const column of together) sent.add(column);
    return Object.fromEntries(Object.entries(now).filter(([column]) => sent.has(column))) as Partial<Row>;
  };
}

/** For `editsOf`, a form before any edit. Defaults that it shows for empty columns are left out, so that they are saved like edits. */
export const withoutDefaults = <Input extends object>(input: Input, stored?: object | null) =>
  Object.fromEntries(
    Object.entries(input).map(([column, value]) => {
      const isDefault = !!value && !stored?.[column as never];
      return [column, isDefault ? null : value];
    }),
  ) as Input;

/** How a commit has changed the row with this id, by what its writes answered. A check of the row changes nothing. */
export function changeOf(id: string, answers: unknown[] = []) {
  const around = (answers as (Changed<Columns> | null)[]).filter((answer) => answer?.after?.id === id);
  return around.find((answer) => answer && differing(answer.before, answer.after).length) ?? around[0];
}

export const pick = (row: object, columns: readonly string[]): Columns =>
  Object.fromEntries(columns.map((column) => [column, (row as Columns)[column]]));
