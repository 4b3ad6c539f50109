/**
 * The writes that `commit` takes. What returns a `Write`, here or elsewhere, writes nothing by itself: it does so once `commit` gets it.
 * All are done in their order, in one transaction, and each has its answer:
 *
 *     const session = callForSuccess('create_sales_session', { … });
 *     const writes = [
 *       session,
 *       update('visits', { id }, { set: { session_id: answerOf(session, 'session_id') } }),
 *       update('chart_of_accounts', { id: cash }, { add: { current_balance: 500 } }),
 *     ];
 */
export type Write =
  | { do: 'insert'; table: string; row: object; on?: string[]; keep?: boolean }
  | { do: 'update'; table: string; match: Match; set: object; add: Amounts; was: object }
  | { do: 'update all'; table: string; match: Match; set: object; count?: number }
  | { do: 'delete' | 'absent'; table: string; match: Match }
  | { do: 'call'; procedure: string; arguments: object; doneIfUnsaid: boolean }
  | { do: 'group'; writes: Write[] };

/** Columns that hold these values; a list stands for any of its values. */
export type Match = Record<string, unknown>;
type Amounts = Record<string, number>;

/** What `update` answers: the row around the change. */
export interface Changed<Row> {
  before: Row;
  after: Row;
}

/** Answers the row as written. A column that is undefined takes its default. */
export const insert = (table: string, row: object): Write => ({ do: 'insert', table, row });

/** Where a row with the same values in the columns `on` is there already, it takes the new ones; with `keep` it stays as it is. */
export const upsert = (table: string, row: object, on: string[], { keep = false } = {}): Write => ({
  do: 'insert',
  table,
  row,
  on,
  keep,
});

/**
 * Changes the one row that is matched, and answers a `Changed`. `add` adds to numbers, whatever they are by now: balances and stock
 * are moved by it, since others move them at the same time. What is worked out from the row as it was read needs `was`, the columns
 * it was worked out from: where they hold something else by now, or the row is gone, nothing of the commit is written (`ChangedMeanwhile`).
 */
export const update = (
  table: string,
  match: Match,
  { set: columns = {}, add = {}, was = {} }: { set?: object; add?: Amounts; was?: object },
): Write => ({ do: 'update', table, match, set: columns, add, was });

/** Makes sure that the row still holds what was read, until the commit is through. */
export const check = (table: string, match: Match, was: object): Write => update(table, match, { was });

/**
 * Changes any number of rows, and answers how many. With a `count` it is all of them or none: where another number of rows is found,
 * nothing of the commit is written (`ChangedMeanwhile`).
 */
export const updateAll = (table: string, match: Match, set: object, count?: number): Write => ({
  do: 'update all',
  table,
  match,
  set,
  count,
});

/** Deletes any number of rows, and answers how many. */
export const remove = (table: string, match: Match): Write => ({ do: 'delete', table, match });

/** Makes sure that no such row exists: a document number that somebody took meanwhile is drawn again. */
export const absent = (table: string, match: Match): Write => ({ do: 'absent', table, match });

/**
 * Takes a flag from the row of a group that carries it, before a write that gives it to another, such as a company's default warehouse.
 * Two who give it at once take turns: "absent" holds up the second one, also where it finds nothing.
 */
export const lowerFlag = (table: string, group: Match, flag: string): Write[] => [
  absent(table, { ...group, id: null }),
  updateAll(table, { ...group, [flag]: true }, { [flag]: false }),
];

/** Calls a procedure of the backend. A failure, or the answer `success: false`, undoes the whole commit. */
export const call = (procedure: string, args: object, doneIfUnsaid = true): Write => ({
  do: 'call',
  procedure,
  arguments: args,
  doneIfUnsaid,
});

/** The same for a procedure that answers whether it has succeeded: whatever else it answers than `success: true` is a refusal. */
export const callForSuccess = (procedure: string, args: object) => call(procedure, args, false);

/** Writes whose refusal the user need not hear of: they are undone, and the others stand. Answers `{ refused }`, null when done. */
export const mayFail = (writes: Write[]): Write => ({ do: 'group', writes });

/** Stands for what an earlier write of the same commit answers, or for a text around it. */
export class Reference {
  constructor(readonly parts: (string | { write: Write; path: string[] })[]) {}
}

/** `answerOf(quote, 'id')`, and for an update `answerOf(balance, 'after', 'current_balance')`. Fits every column. */
export const answerOf = (write: Write, ...path: string[]) => new Reference([{ write, path }]) as never;

/** A text with answers in it: textWith`Quote ${answerOf(quote, 'quote_number')} needs your approval` */
export const textWith = (words: TemplateStringsArray, ...answers: unknown[]) =>
  new Reference(
    words.flatMap((word, index) => {
      const answer = answers[index];
      if (answer instanceof Reference) return [word, ...answer.parts];
      return [word + (answer ?? '')];
    }),
  ) as never;
