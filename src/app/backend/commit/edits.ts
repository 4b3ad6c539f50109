import { hashKey } from '@tanstack/react-query';

type Columns = Record<string, unknown>;

const TIME = /^\d{4}-\d\d-\d\dT/;

/** Whether a column holds a value, which the backend may write in another way: a time in its own zone, an object's keys in its own order. */
export function isSame(one: unknown, other: unknown): boolean {
  if (typeof one === 'string' && typeof other === 'string' && TIME.test(one) && TIME.test(other)) {
    return Date.parse(one) === Date.parse(other);
  }
  return hashKey([one ?? null]) === hashKey([other ?? null]);
}

/** The columns of `now` that hold something else in `before`. One that is undefined says nothing. */
export const differing = (before: object, now: object): string[] =>
  Object.entries(now)
    .filter(([column, value]) => value !== undefined && !isSame((before as Columns)[column], value))
    .map(([column]) => column);

/**
 * What an edit form has to write: the columns that its user has edited since it opened, so that a colleague's stay. Called for
 * every try. What one has sent goes out again, since it may have landed unheard and been set back in the form. The columns that go
 * `together` say one thing, such as a street and its position, and must not come half from a colleague's edit.
 */
export function editsOf<Row extends object>(start: Row, together: readonly (keyof Row & string)[] = []) {
  const sent = new Set<string>();
  return (now: Row): Partial<Row> => {
    for (const column of differing(start, now)) sent.add(column);
    if (together.some((column) => sent.has(column))) for (const column of together) sent.add(column);
    return Object.fromEntries(Object.entries(now).filter(([column]) => sent.has(column))) as Partial<Row>;
  };
}
