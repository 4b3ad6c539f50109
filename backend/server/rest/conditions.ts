/*
 * Turns the filter, logic and order texts of a query string into plain objects, without writing
 * any SQL. Each parser runs a Scanner of its own, so nothing carries over between calls, and what
 * the scanner fails on becomes a 400 refusal. Filters and groups nest as Condition, which
 * readSql.ts walks to build the where clause. The list of an `in` filter stays raw text until
 * then, when parseList splits it.
 */
import { Scanner } from './scanner';

/** The comparisons that a filter may name, and their SQL. */
export const comparisons = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  cs: '@>',
  cd: '<@',
  ov: '&&',
} as const;

/**
 * `in` and `is` stand apart from `comparisons` because filterSql builds their SQL in its own way.
 */
type Operator = keyof typeof comparisons | 'in' | 'is';

export interface Filter {
  column: string;
  negated: boolean;
  operator: Operator;
  value: string;
}

interface Group {
  joinedBy: 'and' | 'or';
  negated: boolean;
  conditions: Condition[];
}

export type Condition = Filter | Group;

export interface OrderTerm {
  /** The embedded row that the column belongs to. */
  embed?: string;
  column: string;
  direction: 'asc' | 'desc';
  nulls?: 'first' | 'last';
}

/**
 * Scanner.match sets lastIndex before each use, so the parsers can share this one sticky pattern.
 */
const operatorPattern = /(not\.)?(eq|neq|gte|gt|lte|lt|like|ilike|in|is|cs|cd|ov)\./y;

/** The filter of `column=eq.value`: the value runs to the end. */
export function parseFilter(column: string, text: string): Filter {
  const scanner = new Scanner(text, 'filter');
  const [, not, operator] = scanner.match(operatorPattern) ?? scanner.fail();
  return { column, negated: !!not, operator: operator as Operator, value: scanner.rest() };
}

/** The conditions of `or=(a.eq.1,and(b.gt.2,c.is.null))`. */
export function parseGroup(joinedBy: 'and' | 'or', text: string): Group {
  const scanner = new Scanner(text, 'logic tree');
  // Unlike the value in parseFilter, this one must stop before the next comma or bracket of the
  // tree. In `(id.in.(1,2),b.is.null)` the second pattern takes `(1,2)` whole, with its brackets,
  // since parseList expects them.
  const value = (operator: string) =>
    scanner.quoted() ??
    (operator === 'in' ? scanner.match(/\((?:"(?:[^"\\]|\\.)*"|[^")])*\)/sy)?.[0] : undefined) ??
    scanner.match(/\{[^}]*\}/y)?.[0] ??
    scanner.match(/[^,)]*/y)?.[0] ??
    '';
  const condition = (): Condition => {
    const group = scanner.match(/(not\.)?(and|or)\(/y);
    if (group) {
      const conditions = scanner.itemsInBrackets(condition);
      return { joinedBy: group[2] as 'and' | 'or', negated: !!group[1], conditions };
    }
    const column = scanner.name();
    if (!scanner.take('.')) scanner.fail();
    const [, not, operator = ''] = scanner.match(operatorPattern) ?? scanner.fail();
    return { column, negated: !!not, operator: operator as Operator, value: value(operator) };
  };
  if (!scanner.take('(')) scanner.fail();
  const conditions = scanner.itemsInBrackets(condition);
  if (!scanner.atEnd) scanner.fail();
  return { joinedBy, negated: false, conditions };
}

/** The members of `(a,"b,c",d)`. */
export function parseList(text: string): string[] {
  const scanner = new Scanner(text, 'filter');
  if (!scanner.take('(')) scanner.fail();
  return scanner.itemsInBrackets(() => scanner.quoted() ?? scanner.match(/[^,)]*/y)?.[0] ?? '');
}

export function parseOrder(text: string): OrderTerm[] {
  const scanner = new Scanner(text, 'order');
  return scanner.itemsToEnd(() => {
    let column = scanner.name();
    let embed: string | undefined;
    if (scanner.take('(')) {
      // The right side is evaluated first, so `customer(name).desc` ends with embed `customer` and
      // column `name`.
      [embed, column] = [column, scanner.name()];
      if (!scanner.take(')')) scanner.fail();
    }
    const direction = scanner.match(/\.(asc|desc)/y)?.[1] === 'desc' ? 'desc' : 'asc';
    const nulls = scanner.match(/\.nulls(first|last)/y)?.[1] as OrderTerm['nulls'];
    return { embed, column, direction, nulls };
  });
}
